#pragma once

#include <string>

#include "editor/lineups/LineupSpots.h"

namespace lineups {

constexpr char NotNamed[] = "(Not Named)";

// The schedule takes a lineup of such a name for one without.
bool IsReservedName(std::string_view name);

// In place of one with that name, unless that is protected: then it throws.
void SaveLineup(storage::TTeam& team, const std::string& name, const TLineupSpots& spots);

// The order as it should replace that lineup: with the lineup's designated hitter, if it was made for rules without
// one. He bats in the pitcher's place, which has to be the ninth.
TLineupSpots KeepHitter(const TLineupSpots& spots, const storage::TTeam& team, const std::string& name);

// The batting order that the user works on, and the team's saved lineup that it came from. The team outlives it.
class TLineupSheet {
public:
  TLineupSheet(storage::TTeam& team, bool usesDH) : FTeam(team), FSpots(usesDH) {}

  const TLineupSpots& GetSpots() const { return FSpots; }
  TLineupSpots& EditSpots();  // marks the sheet

  // Fits the order to the rule, which is no change: until the next one the other rule brings the whole order back.
  void SetUsesDH(bool usesDH);

  bool IsModified() const { return FIsModified; }
  const storage::TLineup* GetSaved() const;  // none: it has no name yet
  std::string GetName() const;

  void New();
  void Load(const std::string& name);  // a new one when the team has none of that name
  bool CanSave() const;
  void SaveAs(const std::string& name);
  // The optimizer has saved an order under that name. If that is the sheet's own lineup, the sheet takes the order
  // over. If the optimizer was given this lineup, it also keeps what else the user has changed. A sheet without a name
  // follows as long as it is what the optimizer was given.
  void FollowSaved(const std::string& name, const TLineupSheet& source);
  void Delete(const std::string& name);  // the sheet's own stays on it, without its name
  void RenameLineup(const std::string& name, const std::string& newName);  // in the team's season, too

  // Whether the saved lineup has the sheet's batters. Loading under the other designated-hitter rule changes them.
  bool HasSavedBatters() const;
  void CalculateRunValue();  // for the saved lineup, when it has them, and they are nine

  void FollowRoster();

private:
  storage::TTeam& FTeam;
  TLineupSpots FSpots;
  std::optional<TLineupSpots> FWhole;  // the order that the spots were fitted from
  std::string FName;
  bool FIsModified = false;
};

}  // namespace lineups
