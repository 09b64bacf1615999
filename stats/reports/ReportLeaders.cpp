#include "stats/reports/ReportLeaders.h"

#include "stats/reports/Leaders.h"
#include "stats/reports/ReportRows.h"
#include "stats/reports/StatsTable.h"

namespace stats {

using enum statistics::TStatId;
using reports::Blue, reports::Green, reports::Red;
using reports::TColor;
using statistics::TStatId;
using storage::TBBComponent;

namespace {

constexpr bool Lowest = false;

struct RCategory {
  RCategory(TStatId id, bool highest = true) : Id(id), Highest(highest) {}
  TStatId Id;
  bool Highest;
};

struct RBoxColors {
  TColor Box, Statistic, TieLine;
};
constexpr RBoxColors AllIn(TColor color) {
  return {color, color, color};
}

// Adds one box after the other to a report, left and right in turn.
class TLeaderBoxes {
public:
  TLeaderBoxes(reports::TReportShell& report, const TBBComponent& component, TTeamSearch search)
      : FReport(report), FComponent(component), FGatherer(component, search) {}

  void Gather(RRowSource source) {
    FPlayers = FGatherer.GatherPlayers(source);
    FPosition = source.Position;
  }

  void Add(const std::vector<RCategory>& categories, RBoxColors colors) {
    constexpr int gap = 4;
    for (const RCategory& category : categories) {
      const bool isLeft = FPair.Parts.empty();
      FPair.AddReport(MakeBox(category, colors));
      if (isLeft) {
        FPair.AddGap(gap);
      } else {
        FReport.Add(std::exchange(FPair, {}));
        FReport.AddGap();
      }
    }
  }

private:
  reports::TReportShell MakeBox(const RCategory& category, RBoxColors colors) const {
    constexpr std::size_t top = 10;
    constexpr int nameWidth = 24, teamWidth = 7, figureWidth = 8;
    std::vector<const statistics::TReportEntity*> qualified;
    for (const auto& player : FPlayers) {
      if (player->IsQualified(category.Id)) qualified.push_back(player.get());
    }
    auto keys = statistics::GetSortKeys({category.Id, category.Highest});
    if (category.Id == aidpWiLo) keys[statistics::RankingKey].Def.Id = aidpW;  // a record is ranked by its wins
    const RLeaders leaders = FindLeaders(std::move(qualified), keys, top);

    reports::TReportShell box;
    box.Add(reports::MakeBanner(LeaderCountText(leaders.Listed.size() + leaders.Tied, true), colors.Box, 1));
    box.Add(reports::MakeBanner(GetLeaderHeading(category.Id, category.Highest, FPosition), colors.Box, 1));
    TStatsTable table;
    table.AddNames("Name", HasLeagues(FComponent) ? nameWidth : nameWidth + teamWidth);
    table.AddTeams(FComponent, teamWidth, teamWidth);
    table.AddFigure({.Id = category.Id}, colors.Statistic, figureWidth);
    table.AddFigure(keys[statistics::TieBreakKey].Def, reports::Ink, figureWidth);
    table.AddHeadings();
    for (const RLeaders::REntry& entry : leaders.Listed) table.AddRow(*entry.Row);
    table.MoveTo(box);
    if (leaders.Tied > 0) box.Add(reports::MakeLine(TieText(leaders.Tied, leaders.CutOff, true), colors.TieLine));
    return box;
  }

  reports::TReportShell& FReport;
  const TBBComponent& FComponent;
  const TRowGatherer FGatherer;
  TPlayerRows FPlayers;
  int FPosition = 0;
  reports::TReportsLine FPair;
};

std::vector<RCategory> GetCategories(TStatId first, TStatId last) {
  const std::vector<TStatId> ids = GetStatistics(first, last);
  return {ids.begin(), ids.end()};
}

// Each with its lowest, then with its highest.
std::vector<RCategory> GetBothEnds(std::initializer_list<TStatId> ids) {
  std::vector<RCategory> categories;
  for (const TStatId id : ids) categories.insert(categories.end(), {{id, Lowest}, {id}});
  return categories;
}

}  // namespace

tBattingLeadersReport::tBattingLeadersReport(const TBBComponent& component)
    : TReportShell(GetReportTitle(component, "Batting Leaders")) {
  TLeaderBoxes boxes(*this, component, TTeamSearch::InItsPartner);
  boxes.Gather({RRowSource::TKind::Batting});
  boxes.Add(
      {aidbAVG, aidbSLG, aidbOBP, aidbRCt, aidbHitCur, aidbHitLong, aidbTA,   aidbRCON, aidbR,       aidbRBI, aidbH,
       aidbB2,  aidbB3,  aidbHR,  aidbBB,  aidbSO,     aidbLOB,     aidbGIDP, aidbMHG,  aidruSBLong, aidruSB, aidruSBP},
      AllIn(Blue));
}

tPitchingLeadersReport::tPitchingLeadersReport(const TBBComponent& component)
    : TReportShell(GetReportTitle(component, "Pitching Leaders")) {
  constexpr RBoxColors colors = {Red, Blue, Blue};
  TLeaderBoxes boxes(*this, component, TTeamSearch::OnItsFarm);
  boxes.Gather({RRowSource::TKind::Pitching});
  boxes.Add({aidpWiLo, aidpPCT, {aidpER9, Lowest}, aidpERPT, aidpIP, {aidpOBA, Lowest}, aidspG, aidpQS}, colors);
  boxes.Add({aidpCG, aidpSHOG, aidpWCur, aidp0WCur, {aidpSUP9, Lowest}, aidpSUP9, aidpSO, aidspSO9}, colors);
  boxes.Add(GetBothEnds({aidspBR9, aidspH9, aidspBB9, aidspHR9}), colors);
}

tFieldingLeadersReport::tFieldingLeadersReport(const TBBComponent& component)
    : TReportShell(GetReportTitle(component, "Fielding Leaders")) {
  using enum storage::TPosition;
  TLeaderBoxes boxes(*this, component, TTeamSearch::InItsPartner);
  for (const auto position :
       {SecondBase, ThirdBase, Shortstop, LeftField, CenterField, RightField, FirstBase, Pitcher, Catcher}) {
    boxes.Gather({RRowSource::TKind::Fielding, ToInt(position)});
    if (position > FirstBase) boxes.Add({aidfRNG}, AllIn(Green));
    boxes.Add({aidfFLD}, AllIn(Green));
    if (position == Catcher) boxes.Add({{aidfOSBA, Lowest}}, AllIn(Green));
  }
}

tRelieversLeadersReport::tRelieversLeadersReport(const TBBComponent& component)
    : TReportShell(GetReportTitle(component, "Relief Leaders")) {
  constexpr RBoxColors colors = {Red, Blue, Red};
  TLeaderBoxes boxes(*this, component, TTeamSearch::OnItsFarm);
  boxes.Gather({RRowSource::TKind::Relief});
  boxes.Add({aidpS, aidpSOPP, {aidrpER9, Lowest}, aidrpERPT, aidrpIP, aidpRPT, aidrpG, aidpGF}, colors);
  boxes.Add({aidpBS, aidpHLD, aidpIR, {aidpIRSP, Lowest}, aidrpSO, aidrpSO9}, colors);
  boxes.Add(GetBothEnds({aidrpBR9, aidrpH9, aidrpBB9, aidrpHR9}), colors);
}

tStreaksLeadersReport::tStreaksLeadersReport(const TBBComponent& component)
    : TReportShell(GetReportTitle(component, "Streak Leaders")) {
  TLeaderBoxes boxes(*this, component, TTeamSearch::Nowhere);
  boxes.Gather({});
  boxes.Add(GetCategories(aidbHitCur, aidb0SOLong), AllIn(Blue));
  boxes.Add(GetCategories(aidruSBCur, aidruSBLong), AllIn(Blue));
  boxes.Add(GetCategories(aidpWCur, aidpSHOILong), AllIn(Red));
  boxes.Add(GetCategories(aidpSCur, aidpSLong), AllIn(Red));
  boxes.Add(GetCategories(aidf0ECur, aidfELong), AllIn(Green));
}

}  // namespace stats
