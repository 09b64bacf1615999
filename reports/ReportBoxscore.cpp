#include "reports/ReportBoxscore.h"

#include <array>

#include "reports/BoxscoreParts.h"
#include "reports/statistics/entities/ReportEntityStatsPlayerTotals.h"
#include "storage/season/Boxscore.h"

namespace reports {

using enum statistics::TStatId;
using statistics::TLineName;
using statistics::TReportEntityStatsPlayerTotalsGame;
using statistics::TStatDef;
using statistics::TStatId;
using statistics::TStatSource;
using storage::TBoxscoreElement;
using storage::TSide;
using storage::TTeamBoxscore;

namespace {

using TOrder = TTeamBoxscore::TOrder;

// All figures stand exactly below each other: the columns at one place are equally wide in every table.
constexpr int NameWidth = TBoxscoreParts::NameWidth, FatigueWidth = TBoxscoreParts::FatigueWidth;
constexpr std::array FigureWidths = {5, 4, 3, 3, 4, 3, 3, 3, 4, 3, 3, 4, 4, 3, 3, 3, 3, 4, 5};
using TFigures = std::array<TStatId, FigureWidths.size()>;  // the last is the season's average

constexpr TFigures BattersFigures = {TStatId::None, aidbAB,  aidbR,   aidbH,    aidbRBI, aidbB2,  aidbB3,
                                     aidbHR,        aidbTB,  aidbSO,  aidbBB,   aidbIBB, aidbHBP, aidbSH,
                                     aidbSF,        aidruSB, aidruCS, aidbGIDP, aidbAVG};
constexpr TFigures PitchersFigures = {aidgsrGameScore, aidpIP, aidpH,  aidpR,  aidpER,  aidpB2, aidpB3,
                                      aidpHR,          aidpBF, aidpSO, aidpBB, aidpIBB, aidpHB, aidpSH,
                                      aidpSF,          aidpWP, aidpBK, aidpIR, aidpER9};

class TBoxscoreBuilder {
public:
  TBoxscoreBuilder(TReportShell& report, const storage::TBoxscore& boxscore, const TReportBoxscore::RGame& game)
      : FReport(report), FBoxscore(boxscore), FGame(game), FParts(boxscore, game) {}

  void Build() {
    FParts.AddLineScore(FReport, TBoxscoreParts::TLineScore::Full);
    for (const TSide side : {TSide::Visitors, TSide::Home}) AddTeam(side);
    FParts.AddGameData(FReport);
    FReport.AddGap(0.5);
  }

private:
  void AddTeam(TSide side) {
    const TTeamBoxscore& team = FBoxscore.Of(side);
    FReport.Add(
        TTitleLine{.SpacingFactor = 0.75, .PageBreak = side == TSide::Visitors ? TPageBreak::None : TPageBreak::Group});
    std::string heading = team.GetTeamName();
    const int number = side == TSide::Visitors ? FGame.VisitorsNumber : FGame.HomeNumber;
    if (number > 0) heading += " (Game " + std::to_string(number) + ")";
    FReport.Add(MakeBanner(std::move(heading), GetTeamColor(side)));

    AddBatters(team, GetTeamColor(side));
    AddPitchers(team, GetTeamColor(side));
    AddNotes(team);
  }

  // Both tables have the fielding columns; only the batters' names them.
  TEntyMajorLine BeginTable(const TTeamBoxscore& team, TColor color, bool isPitching) const {
    TEntyMajorLine table;
    const TFigures& figures = isPitching ? PitchersFigures : BattersFigures;
    const auto addColumn = [&](const TStatDef& def, int width, bool isFielding = false) {
      table.AddColumn(
          def,
          {.HAlign = THAlign::Right, .TextColor = color, .Width = width, .TakesRules = true, .Suppress = isFielding});
    };
    // A pitcher's decisions come with the count of them: with this game in it, unless the season has it by now.
    const TStatSource season = FGame.IsOver ? TStatSource::sdsQD : TStatSource::sdsNOW;
    const TStatSource names = FGame.IsOver ? TStatSource::sdsQD : TStatSource::sdsNONE;
    table.AddColumn({.Source = names, .Id = colLineName}, {.TextColor = Ink, .Width = NameWidth});
    if (FParts.HasConditions()) table.AddColumn({.Id = colFatigueCode}, {.TextColor = Ink, .Width = FatigueWidth});
    for (std::size_t i = 0; i + 1 < figures.size(); ++i) addColumn({.Id = figures[i]}, FigureWidths[i]);
    const bool hasAverage = FParts.HasSeason() || !FGame.IsOver;
    addColumn({.Source = season, .Id = hasAverage ? figures.back() : TStatId::None}, FigureWidths.back());
    for (const TStatId id : {aidfPO, aidfA}) addColumn({.Id = id}, 4, true);
    for (const TStatId id : {aidfE, aidfDP}) addColumn({.Id = id}, 3, true);
    if (team.Stats.Totals.TriplePlays > 0) addColumn({.Id = aidfTP}, 3, true);
    addColumn({.Id = aidfPB}, 3, true);
    table.AddRow(statistics::TTitleEntity(false), {.TextColor = Ink,
                                                   .Rule = TRule::BottomInset,
                                                   .RuleColor = Green,
                                                   .SpacingFactor = isPitching ? 1.5 : 1.25,
                                                   .Override = true,
                                                   .Suppress = isPitching,
                                                   .RepeatOnPages = true});
    return table;
  }

  // A pitcher's fielding stands in the pitchers' table.
  void AddBatters(const TTeamBoxscore& team, TColor color) {
    TEntyMajorLine table = BeginTable(team, color, false);
    FParts.ForEachBatter(team, [&](const statistics::TReportEntity& row, const storage::RPlayerGameRecord& line) {
      const bool pitched = line.Position == storage::TPosition::Pitcher || line.BattersFaced > 0;
      table.AddRow(row, {.TextColor = Ink, .Suppress = pitched});
    });
    table.AddRow(TReportEntityStatsPlayerTotalsGame(team),
                 {.TextColor = Ink, .Rule = TRule::TopInset, .Suppress = true});
    FReport.Add(std::move(table));
  }

  void AddPitchers(const TTeamBoxscore& team, TColor color) {
    TEntyMajorLine table = BeginTable(team, color, true);
    for (const TBoxscoreElement& element : team.BuildElements(TOrder::Pitching)) {
      table.AddRow(FParts.GetPlayerRow(team, element, TLineName::WithDecision), {.TextColor = Ink});
    }
    table.AddRow(TReportEntityStatsPlayerTotalsGame(team), {.TextColor = Ink, .Rule = TRule::TopInset});
    FReport.Add(std::move(table));
  }

  void AddNotes(const TTeamBoxscore& team) {
    const auto hitGrandSlam = [](const TBoxscoreElement& player) { return player.Stats->Now.Record.GrandSlams > 0; };
    FReport.Add(MakeLine(MakeNote("GRAND SLAM :   ", GetNames(team, hitGrandSlam)), Green, 1.5));
    for (const std::string& note : {GetEjectionsNote(team), GetInjuriesNote(team)}) {
      if (!note.empty()) FReport.Add(MakeLine(note, Red, 1.5));
    }
  }

  TReportShell& FReport;
  const storage::TBoxscore& FBoxscore;
  const TReportBoxscore::RGame& FGame;
  const TBoxscoreParts FParts;
};

}  // namespace

TReportBoxscore::TReportBoxscore(const storage::TBoxscore& boxscore, const RGame& game)
    : TReportShell(TBoxscoreParts(boxscore, game).MakeSheet()) {
  TBoxscoreBuilder(*this, boxscore, game).Build();
}

}  // namespace reports
