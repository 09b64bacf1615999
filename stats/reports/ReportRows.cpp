#include "stats/reports/ReportRows.h"

#include "reports/statistics/Formula.h"
#include "reports/statistics/PositionText.h"
#include "storage/teams/DataDisk.h"
#include "storage/teams/Organization.h"

namespace stats {

using statistics::TStatId;
using statistics::TStatSource;
using storage::RStatsRequest;
using storage::TBBComponent;
using storage::TComponentKind;
using storage::TPitchingRole;
using TSourceKind = RRowSource::TKind;

namespace {

std::bitset<16> GetPositions(int position) {
  if (position == 0) return RStatsRequest::AllPositions;
  return statistics::GetPositionBits(position);
}

// The whole outfield is judged like any of its parts.
int GetRowPosition(RRowSource source) {
  return source.Position == statistics::Outfield ? ToInt(storage::TPosition::LeftField) : source.Position;
}

RStatsRequest GetRequest(RRowSource source) {
  const auto wants = [&](TSourceKind kind) { return source.Kind == kind || source.Kind == TSourceKind::Everything; };
  RStatsRequest request{.Batting = wants(TSourceKind::Batting), .Streaks = true, .Team = true};
  if (wants(TSourceKind::Fielding)) request.Positions = GetPositions(source.Position);
  request.SeparateRelief = wants(TSourceKind::Pitching) || wants(TSourceKind::Relief);
  if (request.SeparateRelief) request.Pitching = TPitchingRole::All;
  if (source.Kind == TSourceKind::ReliefOnly) request.Pitching = TPitchingRole::Relief;
  return request;
}

template <class TStats>
bool HasRecord(const TStats& sums, RRowSource source) {
  return source.Kind == TSourceKind::Relief ? sums.Relief.has_value() : sums.Batting || sums.Fielding || sums.Pitching;
}

// Without his starts, all of a pitcher's figures are those in relief.
template <class TStats>
std::shared_ptr<const TStats> Share(TStats sums, RRowSource source) {
  if (source.Kind == TSourceKind::ReliefOnly) sums.Relief = sums.Pitching;
  return std::make_shared<const TStats>(std::move(sums));
}

double GetEarnedRunAverage(const TBBComponent& component) {
  const auto pitching = storage::TOrgComponentStats(component, {.Pitching = TPitchingRole::All}).Pitching;
  const int outs = pitching ? (*pitching)[storage::TPitchingCount::OutsPitched] : 0;
  return outs == 0 ? 0 : (*pitching)[storage::TPitchingCount::EarnedRuns] * double{statistics::OutsPerGame} / outs;
}

}  // namespace

TPlayerRow::TPlayerRow(RSources sources, ROptions options, int teamGames)
    : TReportEntityStatsPlayer(std::move(sources), options, statistics::TRowName::LastFirst), FTeamGames(teamGames) {}

bool TPlayerRow::IsQualified(TStatId id) const {
  if (id == TStatId::colHomeRunsPerAppearance) id = TStatId::aidbHR;  // the catalogue has no limit for it
  return IsLeaderQualified(id, FTeamGames, GetOptions().Position);
}

TRowGatherer::TRowGatherer(const TBBComponent& component, TTeamSearch search)
    : FComponent(component), FTeams(component.GetOrganization(), search) {
  BuildLeagueERATable();
}

void TRowGatherer::BuildLeagueERATable() {
  const storage::TOrganization& organization = FComponent.GetOrganization();
  FLeagueERAs[nullptr] = GetEarnedRunAverage(organization);
  for (const auto& league : organization.GetConferences()) FLeagueERAs[league.get()] = GetEarnedRunAverage(*league);
}

double TRowGatherer::TeamLeagueERA(const TBBComponent* team) const {
  const auto found = FLeagueERAs.find(team ? team->GetConference() : nullptr);
  return found != FLeagueERAs.end() ? found->second : FLeagueERAs.at(nullptr);
}

double TRowGatherer::ComponentLeagueERA(const TBBComponent& component) const {
  return component.GetKind() == TComponentKind::Organization ? TTeamRow::NoReference : TeamLeagueERA(&component);
}

TPlayerRows TRowGatherer::GatherPlayers(RRowSource source) const {
  const RStatsRequest request = GetRequest(source);
  TPlayerRows rows;
  for (const auto& player : FComponent.GetOrganization().GetDataDisk().GetPlayers()) {
    storage::TOrgPlayerStats sums(player->GetId(), FComponent, request);
    if (!HasRecord(sums, source)) continue;
    const storage::TTeam* team = FTeams.Find(player->GetId());
    rows.push_back(std::make_unique<TPlayerRow>(
        TPlayerRow::RSources{.Player = player.get(), .Component = &FComponent, .LeagueStats = Share(sums, source)},
        TPlayerRow::ROptions{
            .Source = TStatSource::sdsQD, .Position = GetRowPosition(source), .Reference = TeamLeagueERA(team)},
        FTeams.TeamGames(player->GetId())));
  }
  return rows;
}

TTeamRows TRowGatherer::GatherMembers(const std::vector<TBBComponent*>& members, RRowSource source) const {
  TTeamRows rows;
  for (const TBBComponent* member : members) {
    if (!HasRecord(storage::TOrgComponentStats(*member, GetRequest(source)), source)) continue;
    rows.push_back(MakeRow(*member, source, true));
  }
  return rows;
}

TTeamRows TRowGatherer::GatherTeams(RRowSource source) const {
  return GatherMembers(FComponent.CreateComponentList(TComponentKind::Team), source);
}

std::unique_ptr<TTeamRow> TRowGatherer::MakeTotals(RRowSource source) const {
  return MakeRow(FComponent, source, false);
}

std::unique_ptr<TTeamRow> TRowGatherer::MakeRunsRow(const TBBComponent& component, statistics::TRunsRow runs) const {
  return MakeRow(component, {TSourceKind::Batting}, &component != &FComponent, runs);
}

std::unique_ptr<TTeamRow> TRowGatherer::MakeRow(const TBBComponent& component, RRowSource source, bool isMember,
                                                statistics::TRunsRow runs) const {
  const RStatsRequest request = GetRequest(source);
  return std::make_unique<TTeamRow>(
      TTeamRow::RSources{&component, Share(storage::TOrgComponentStats(component, request), source), request.Positions},
      runs, isMember,
      TTeamRow::ROptions{.Source = TStatSource::sdsQD,
                         .Position = GetRowPosition(source),
                         .Reference = ComponentLeagueERA(component)});
}

}  // namespace stats
