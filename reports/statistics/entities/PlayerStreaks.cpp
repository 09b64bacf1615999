#include "reports/statistics/entities/PlayerStreaks.h"

#include "reports/statistics/Formula.h"
#include "storage/season/OrgStats.h"

namespace statistics {

using enum TStatId;
using storage::RBattingStreaks;
using storage::RFieldingStreaks;
using storage::RPitchingStreaks;
using storage::RStreak;

namespace {

// The identifier of the season's longest follows that of the current one.
template <class TStreaks>
struct RStreakRow {
  TStatId Current;
  RStreak TStreaks::*Streak;
};

constexpr RStreakRow<RBattingStreaks> Batting[] = {
    {aidbHitCur, &RBattingStreaks::Hit},          {aidbHit2Cur, &RBattingStreaks::Double},
    {aidbHit3Cur, &RBattingStreaks::Triple},      {aidbHitHRCur, &RBattingStreaks::HomeRun},
    {aidbEBHCur, &RBattingStreaks::ExtraBaseHit}, {aidbBBCur, &RBattingStreaks::Walk},
    {aidbOnBCur, &RBattingStreaks::OnBase},       {aidb0HCur, &RBattingStreaks::NoHit},
    {aidb0HRCur, &RBattingStreaks::NoHomeRun},    {aidb0SOCur, &RBattingStreaks::NoStrikeout},
    {aidruSBCur, &RBattingStreaks::StolenBases},
};
constexpr RStreakRow<RFieldingStreaks> Fielding[] = {
    {aidf0ECur, &RFieldingStreaks::NoError},
    {aidfECur, &RFieldingStreaks::Error},
};
constexpr RStreakRow<RPitchingStreaks> Pitching[] = {
    {aidpWCur, &RPitchingStreaks::Win},
    {aidpLCur, &RPitchingStreaks::Loss},
    {aidpSCur, &RPitchingStreaks::Save},
    {aidpQSCur, &RPitchingStreaks::QualityStart},
    {aidp0WCur, &RPitchingStreaks::NoWin},
    {aidpSHOICur, &RPitchingStreaks::ScorelessOuts},
    {aidpSHOOCur, &RPitchingStreaks::ScorelessOuts},
};

template <class TStreaks, std::size_t N>
const RStreakRow<TStreaks>* Find(const RStreakRow<TStreaks> (&rows)[N], TStatId id) {
  for (const auto& row : rows) {
    if (id == row.Current || ToInt(id) == ToInt(row.Current) + 1) return &row;
  }
  return nullptr;
}

template <class TStreaks, std::size_t N>
std::optional<int> GetLength(const RStreakRow<TStreaks> (&rows)[N], TStatId id,
                             const std::optional<TStreaks>& streaks) {
  const auto* row = Find(rows, id);
  if (!row || !streaks) return std::nullopt;
  const RStreak& streak = (*streaks).*row->Streak;
  return id == row->Current ? streak.Current : streak.Longest;
}

}  // namespace

bool IsStreak(TStatId id) {
  return (id >= aidbHitCur && id <= aidb0SOLong) || id == aidruSBCur || id == aidruSBLong ||
         (id >= aidf0ECur && id <= aidfELong) || (id >= aidpWCur && id <= aidpSHOILong) || id == aidpSCur ||
         id == aidpSLong || id == aidpSHOOCur || id == aidpSHOOLong;
}

RNumber GetStreak(const TStatDef& def, const storage::TOrgPlayerStats* stats) {
  const bool isInnings = def.Id == aidpSHOICur || def.Id == aidpSHOILong;
  switch (def.Source) {
    case TStatSource::sdsQD: {
      if (!stats) return {};
      auto length = GetLength(Batting, def.Id, stats->BattingStreaks);
      if (!length) length = GetLength(Fielding, def.Id, stats->FieldingStreaks);
      if (!length) length = GetLength(Pitching, def.Id, stats->PitchingStreaks);
      if (!length) return {};
      return isInnings ? Real(1, GetInnings(*length)) : Whole(*length);
    }
    case TStatSource::sdsDD:
    case TStatSource::sdsGM:
    case TStatSource::sdsNOW: return isInnings ? Real(1, 0, TValueStatus::Partial) : Whole(0, TValueStatus::Partial);
    default: return {};
  }
}

}  // namespace statistics
