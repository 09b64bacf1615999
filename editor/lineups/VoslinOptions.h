#pragma once

#include "editor/lineups/Voslin.h"
#include "storage/settings/Profile.h"

namespace lineups {

// What a new optimizer window begins with.
struct RVoslinOptions {
  storage::THand PitcherHand = storage::THand::Right;
  bool ShowsMarks = true;  // else the scores themselves
  RPlatoonFactors Factors;
};

RVoslinOptions ReadVoslinOptions(const storage::TGenericProfile& settings);
void WriteVoslinOptions(storage::TGenericProfile& settings, const RVoslinOptions& options);

}  // namespace lineups
