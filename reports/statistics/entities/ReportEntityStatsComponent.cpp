#include "reports/statistics/entities/ReportEntityStatsComponent.h"

#include "reports/statistics/Formula.h"
#include "reports/statistics/PositionText.h"
#include "reports/statistics/entities/LeagueCounts.h"
#include "storage/season/OrgStats.h"
#include "storage/teams/Organization.h"

namespace statistics {

using enum TStatId;
using storage::TComponentKind;
using storage::TTeamCount;

namespace {

int Sum(const storage::TTeamCounts& counts, TTeamCount first, int firstInning, int lastInning) {
  int sum = 0;
  for (int inning = firstInning; inning <= lastInning; ++inning) sum += counts[InInning(first, inning)];
  return sum;
}

const storage::RStreak* FindStreak(TStatId id, const storage::RTeamStreaks& streaks) {
  switch (id) {
    case aidtsrCurBatSHO:
    case aidtsrLongBatSHO: return &streaks.ScorelessAtBat;
    case aidtsrCurPitSHO:
    case aidtsrLongPitSHO: return &streaks.ScorelessInField;
    case aidtsrCurQS:
    case aidtsrLongQS: return &streaks.QualityStart;
    default: return nullptr;
  }
}

RNumber GetTeamStreak(TStatId id, const std::optional<storage::RTeamStreaks>& streaks) {
  const storage::RStreak* streak = streaks ? FindStreak(id, *streaks) : nullptr;
  if (!streak) return {};
  const bool isCurrent = id == aidtsrCurBatSHO || id == aidtsrCurPitSHO || id == aidtsrCurQS;
  return Whole(isCurrent ? streak->Current : streak->Longest);
}

}  // namespace

TReportEntityStatsComponent::TReportEntityStatsComponent(RSources sources, TRunsRow runs, bool isMember,
                                                         ROptions options)
    : TReportEntityStatistical(options), FSources(std::move(sources)), FRuns(runs), FIsMember(isMember) {}

// What a player does per game counts here per game of the team.
RNumber TReportEntityStatsComponent::GetNumber(const TStatDef& def) const {
  TFormula rate(*this, AskForSums(def));
  switch (def.Id) {
    case aidbRpG: return rate.DataValueSetCheckedRatio(1, rate[aidbR], rate[aidtsrG]);
    case aidfTCG: return rate.DataValueSetCheckedRatio(2, rate[aidfTC], rate[aidtsrG]);
    case aidpGFP: return rate.DataValueSetCheckedRatio(1, 100 * rate[aidpGF], rate[aidtsrG]);
    default: return TReportEntityStatistical::GetNumber(def);
  }
}

RDataValue TReportEntityStatsComponent::GetValue(const TStatDef& def) const {
  constexpr const char* runs[] = {"Runs", "OppR", "Pct", "Pct"};
  switch (def.Id) {
    case aidtsrRunsRowDescriptor: return RDataValue(runs[static_cast<int>(FRuns)]);
    case aidIdentity: return RDataValue(GetIdentity());
    case colTeamInitials:
      if (FRuns != TRunsRow::Own) return {};
      return RDataValue(FSources.Component->GetKind() == TComponentKind::Team ? FSources.Component->GetAbbreviation()
                                                                              : " Tot");
    case colTeamLeagueInitials: return FRuns == TRunsRow::Own ? RDataValue(GetLeagueInitials()) : RDataValue();
    default: return TReportEntityStatistical::GetValue(def);
  }
}

RNumber TReportEntityStatsComponent::GetCount(const TStatDef& def) const {
  switch (def.Id) {
    case colRank: return RankNumber > 0 ? Whole(RankNumber) : RNumber();
    case colCurrentTeam:  // a player's columns, which tables of players and totals have
    case aidaPrimePosandRating:
    case aidaSecPosandRatings:
    case aidaShortPositionName:
    case aidaDefAsgnRating: return {};
    default: break;
  }
  const bool isKnown = def.Source == TStatSource::sdsQD && FSources.Stats;
  if (def.Id >= aidtsrG && def.Id <= aidtsrLongQS) return isKnown ? GetTeamCount(def) : RNumber();
  const auto count = isKnown ? GetLeagueCount(def.Id, RLeagueCounts(*FSources.Stats)) : std::nullopt;
  if (count) return Whole(*count);
  return isKnown || def.Id > aidrpPCT ? TReportEntityStatistical::GetCount(def) : RNumber();
}

RNumber TReportEntityStatsComponent::GetTeamCount(const TStatDef& def) const {
  const storage::TTeamCounts counts = FSources.Stats->Team.value_or(storage::TTeamCounts());
  const auto sumOfInnings = [&](TTeamCount own, TTeamCount opponents) {
    if (FRuns == TRunsRow::Own) return Whole(Sum(counts, own, 1, ExtraInnings));
    return FRuns == TRunsRow::Opponents ? Whole(Sum(counts, opponents, 1, ExtraInnings)) : RNumber();
  };
  switch (def.Id) {
    case aidtsrG: return GetTeamGames();
    case aidtsrDP: return Whole(counts[TTeamCount::DoublePlays]);
    case aidtsrTP: return Whole(counts[TTeamCount::TriplePlays]);
    case aidtsrOFAssists: return Whole(counts[TTeamCount::OutfieldAssists]);
    case aidtsrLOBTotal: return sumOfInnings(TTeamCount::LeftOnBase, TTeamCount::OpponentsLeftOnBase);
    case aidtsrRunsTotal: return sumOfInnings(TTeamCount::Runs, TTeamCount::RunsAllowed);
    case aidtsrRunsByInning:
      return def.Param >= 1 && def.Param <= ExtraInnings ? GetRuns(def.Param, def.Param) : RNumber();
    case aidtsrRunsEarly: return GetRuns(1, 3);
    case aidtsrRunsMiddle: return GetRuns(4, 6);
    case aidtsrRunsLate: return GetRuns(7, ExtraInnings);
    case aidtsrRunsCreated: return GetRunsCreated(def);
    default: return GetTeamStreak(def.Id, FSources.Stats->Streaks);
  }
}

// A group's games are half of its teams'. That is partial for one group among several, whose teams also play others.
RNumber TReportEntityStatsComponent::GetTeamGames() const {
  const int games = FSources.Stats->Team.value_or(storage::TTeamCounts())[TTeamCount::Games];
  if (FSources.Component->GetKind() == TComponentKind::Team) return Whole(games);
  return Whole(games / 2, FIsMember ? TValueStatus::Partial : TValueStatus::Valid);
}

RNumber TReportEntityStatsComponent::GetRuns(int firstInning, int lastInning) const {
  const storage::TTeamCounts counts = FSources.Stats->Team.value_or(storage::TTeamCounts());
  const bool isOwn = FRuns == TRunsRow::Own || FRuns == TRunsRow::OwnPercent;
  const TTeamCount which = isOwn ? TTeamCount::Runs : TTeamCount::RunsAllowed;
  const int runs = Sum(counts, which, firstInning, lastInning);
  if (FRuns == TRunsRow::Own || FRuns == TRunsRow::Opponents) return Real(0, runs);
  const int all = Sum(counts, which, 1, ExtraInnings);
  return all != 0 ? Real(0, 100.0 * runs / all) : Real(0, 0, TValueStatus::Undefined);
}

// A row of percentages tells the runs scored against the runs created.
RNumber TReportEntityStatsComponent::GetRunsCreated(const TStatDef& def) const {
  const RNumber created = GetNumber({def.Source, aidbRCt});
  if (FRuns == TRunsRow::Own) return created;
  if (FRuns != TRunsRow::OwnPercent) return {};
  const storage::TTeamCounts counts = FSources.Stats->Team.value_or(storage::TTeamCounts());
  if (created.Value == 0) return Real(1, 0, TValueStatus::Undefined);
  return Real(1, 100 * Sum(counts, TTeamCount::Runs, 1, ExtraInnings) / created.Value);
}

std::string TReportEntityStatsComponent::GetLeagueInitials() const {
  switch (FSources.Component->GetKind()) {
    case TComponentKind::Organization: return "Org";
    case TComponentKind::Conference: return "Lg";
    case TComponentKind::Division: return "Div";
    default: {
      const storage::TConference* league = FSources.Component->GetConference();
      return league ? league->GetAbbreviation() : "";
    }
  }
}

// A total over some positions in the field is named after them.
std::string TReportEntityStatsComponent::GetIdentity() const {
  const std::bitset<16>& positions = FSources.Positions;
  if (FIsMember || positions.none() || positions == storage::RStatsRequest::AllPositions) {
    return FSources.Component->GetLongName();
  }
  if (positions == GetPositionBits(Outfield)) return GetPositionText(Outfield, TPositionForm::Players) + " Total";
  if (positions.count() != 1) return "Position";
  int position = 0;
  while (!positions[static_cast<std::size_t>(position)]) ++position;
  return GetPositionText(position, TPositionForm::Players) + " Total";
}

}  // namespace statistics
