#include "reports/ReportBoxscore.h"

#include <algorithm>
#include <array>

#include "reports/WindText.h"
#include "reports/statistics/ReportEntityGame.h"
#include "reports/statistics/ReportEntityStatsPlayerTotals.h"
#include "storage/season/Boxscore.h"
#include "storage/season/OrgStats.h"

namespace reports {

using enum statistics::TStatId;
using statistics::TLineName;
using statistics::TReportEntityStatsPlayer;
using statistics::TReportEntityStatsPlayerTotalsGame;
using statistics::TRowName;
using statistics::TStatDef;
using statistics::TStatId;
using statistics::TStatSource;
using storage::TBoxscoreElement;
using storage::TRole;
using storage::TSide;
using storage::TTeamBoxscore;

namespace {

using TOrder = TTeamBoxscore::TOrder;

constexpr TColor White = storage::MakeColor(255, 255, 255);  // the sheet is complete

// All figures stand exactly below each other: the columns at one place are equally wide in every table.
constexpr int NameWidth = -1, FatigueWidth = -2;
constexpr std::array FigureWidths = {5, 4, 3, 3, 4, 3, 3, 3, 4, 3, 3, 4, 4, 3, 3, 3, 3, 4, 5};
using TFigures = std::array<TStatId, FigureWidths.size()>;  // the last is the season's average

constexpr TFigures BattersFigures = {TStatId::None, aidbAB,  aidbR,   aidbH,    aidbRBI, aidbB2,  aidbB3,
                                     aidbHR,        aidbTB,  aidbSO,  aidbBB,   aidbIBB, aidbHBP, aidbSH,
                                     aidbSF,        aidruSB, aidruCS, aidbGIDP, aidbAVG};
constexpr TFigures PitchersFigures = {aidgsrGameScore, aidpIP, aidpH,  aidpR,  aidpER,  aidpB2, aidpB3,
                                      aidpHR,          aidpBF, aidpSO, aidpBB, aidpIBB, aidpHB, aidpSH,
                                      aidpSF,          aidpWP, aidpBK, aidpIR, aidpER9};

std::string OrUnknown(const std::string& name) {
  return name.empty() ? "??" : name;
}

const char* GetWindDirectionText(const storage::TRules& rules) {
  if (rules.WindStrength == storage::TWindStrength::None) return "NONE";
  switch (rules.WindDirection) {
    case storage::TWindDirection::In:
      return "IN";
    case storage::TWindDirection::Out:
      return "OUT";
    default:
      return "NONE";
  }
}

// "INJURIES  :   A. Smith (3 days), B. Jones (1 day)"
std::string MakeNote(std::string label, const std::vector<std::string>& names) {
  for (const std::string& name : names) label += (&name == &names.front() ? "" : ", ") + name;
  return label;
}

// The season as it stood when the game was over. Other counts aren't kept with a boxscore.
storage::TOrgPlayerStats MakeSeason(const storage::RStatsToDate& stats) {
  using enum storage::TBattingCount;
  using TPitching = storage::TPitchingCount;
  storage::TOrgPlayerStats season;
  season.Player = stats.Player;
  auto& batting = season.Batting.emplace();
  batting[AtBats] = stats.AtBats;
  batting[Singles] = stats.Singles;
  batting[Doubles] = stats.Doubles;
  batting[Triples] = stats.Triples;
  batting[HomeRuns] = stats.HomeRuns;
  auto& pitching = season.Pitching.emplace();
  pitching[TPitching::Wins] = stats.Wins;
  pitching[TPitching::Losses] = stats.Losses;
  pitching[TPitching::OutsPitched] = stats.OutsPitched;
  pitching[TPitching::EarnedRuns] = stats.EarnedRuns;
  pitching[TPitching::Saves] = stats.Saves;
  pitching[TPitching::Holds] = stats.Holds;
  pitching[TPitching::BlownSaves] = stats.BlownSaves;
  return season;
}

// Outside a league's season the rules may ask for injuries, but nobody's condition is known.
bool HasConditions(const storage::TBoxscore& boxscore) {
  const auto hasCondition = [](const auto& status) { return status && status->Condition; };
  return boxscore.Rules.InjuryRules != storage::TInjuryRules::None &&
         (std::ranges::any_of(boxscore.Visitors.Statuses, hasCondition) ||
          std::ranges::any_of(boxscore.Home.Statuses, hasCondition));
}

class TBoxscoreBuilder {
public:
  TBoxscoreBuilder(TReportShell& report, const storage::TBoxscore& boxscore, const TReportBoxscore::RGame& game)
      : FReport(report),
        FBoxscore(boxscore),
        FGame(game),
        FHasConditions(HasConditions(boxscore)),
        FHasStatsToDate(game.IsOver && boxscore.Rules.StatisticsToDate),
        FHasSeason(game.VisitorsNumber > 0 && (FHasStatsToDate || game.Season)) {}

  void Build() {
    AddLineScore();
    for (const TSide side : {TSide::Visitors, TSide::Home}) AddTeam(side);
    AddGameData();
    if (FBoxscore.Rules.BallparkEffects) AddBallpark();
    FReport.AddGap(0.5);
  }

private:
  void AddLineScore() {
    constexpr int usualInnings = 9, inningsPerTable = 12;
    const int innings = std::max(FBoxscore.GetInningCount(), usualInnings);
    for (int first = 1; first <= innings; first += inningsPerTable) {
      if (first > 1) FReport.AddGap(0.75);
      AddInnings(first, std::min(first + inningsPerTable - 1, innings), first + inningsPerTable > innings);
    }
  }

  void AddInnings(int first, int last, bool withTotals) {
    TEntyMajorLine table;
    const auto addColumn = [&](const TStatDef& def, int width) {
      table.AddColumn(def, {.HAlign = THAlign::Right, .Width = width});
    };
    table.AddColumn({.Id = aidIdentity}, {.Text = "Team", .TextColor = Ink, .Width = NameWidth});
    for (int inning = first; inning <= last; ++inning) addColumn({.Id = colInningRuns, .Param = inning}, 4);
    if (withTotals) {
      for (const TStatId id : {colLineRuns, colLineHits, colLineErrors}) addColumn({.Id = id}, 6);
      addColumn({.Id = colBlank}, 3);
      for (const TStatId id : {colLineLeftOnBase, colLineDoublePlays}) addColumn({.Id = id}, 4);
      const bool hasTriplePlay = HasTriplePlay(FBoxscore.Visitors) || HasTriplePlay(FBoxscore.Home);
      if (hasTriplePlay) addColumn({.Id = colLineTriplePlays}, 4);
    }
    table.AddHeadings();
    for (const TSide side : {TSide::Visitors, TSide::Home})
      table.AddRow(statistics::TReportEntityGameTeam(FBoxscore, side), {.TextColor = GetTeamColor(side)});
    FReport.Add(std::move(table));
  }

  static bool HasTriplePlay(const TTeamBoxscore& team) { return team.Stats.Totals.TriplePlays > 0; }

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
    if (FHasConditions) table.AddColumn({.Id = colFatigueCode}, {.TextColor = Ink, .Width = FatigueWidth});
    for (std::size_t i = 0; i + 1 < figures.size(); ++i) addColumn({.Id = figures[i]}, FigureWidths[i]);
    const bool hasAverage = FHasSeason || !FGame.IsOver;
    addColumn({.Source = season, .Id = hasAverage ? figures.back() : TStatId::None}, FigureWidths.back());
    for (const TStatId id : {aidfPO, aidfA}) addColumn({.Id = id}, 4, true);
    for (const TStatId id : {aidfE, aidfDP}) addColumn({.Id = id}, 3, true);
    if (HasTriplePlay(team)) addColumn({.Id = aidfTP}, 3, true);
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

  // What a pitcher did in the field stands in the pitchers' table.
  void AddBatters(const TTeamBoxscore& team, TColor color) {
    constexpr int pitchersSlot = 10;  // where a designated hitter bats for him
    TEntyMajorLine table = BeginTable(team, color, false);
    int previousSlot = 0;
    for (const TBoxscoreElement& element : team.GetElements(TOrder::Batting)) {
      const storage::RPlayerGameRecord& line = element.Stats->Now.Record;
      if (line.SlotAtEntry == pitchersSlot) continue;
      const bool pitched = line.Position == storage::TPosition::Pitcher || line.BattersFaced > 0;
      const TLineName name = line.SlotAtEntry == previousSlot ? TLineName::Indented : TLineName::WithPositions;
      AddPlayer(table, element, GetSeason(team, element, {.Batting = true}), name,
                {.TextColor = Ink, .Suppress = pitched});
      previousSlot = line.SlotAtEntry;
    }
    table.AddRow(TReportEntityStatsPlayerTotalsGame(team),
                 {.TextColor = Ink, .Rule = TRule::TopInset, .Suppress = true});
    FReport.Add(std::move(table));
  }

  void AddPitchers(const TTeamBoxscore& team, TColor color) {
    TEntyMajorLine table = BeginTable(team, color, true);
    for (const TBoxscoreElement& element : team.GetElements(TOrder::Pitching)) {
      AddPlayer(table, element, GetSeason(team, element, {.Pitching = storage::TPitchingRole::All}),
                TLineName::WithDecision, {.TextColor = Ink});
    }
    table.AddRow(TReportEntityStatsPlayerTotalsGame(team), {.TextColor = Ink, .Rule = TRule::TopInset});
    FReport.Add(std::move(table));
  }

  using TSeason = std::shared_ptr<const storage::TOrgPlayerStats>;

  static void AddPlayer(TEntyMajorLine& table, const TBoxscoreElement& element, TSeason season, TLineName name,
                        const RRowFormat& format) {
    const TReportEntityStatsPlayer row({.Player = element.Player,
                                        .LeagueStats = std::move(season),
                                        .GameStats = element.Stats,
                                        .PlayerStatus = element.Status},
                                       {.Source = TStatSource::sdsGM}, TRowName::None, name);
    table.AddRow(row, format);
  }

  TSeason GetSeason(const TTeamBoxscore& team, const TBoxscoreElement& element,
                    const storage::RStatsRequest& request) const {
    if (!FHasSeason || !element.Player) return nullptr;
    const storage::TPlayerId player = element.Player->GetId();
    if (FHasStatsToDate) {
      const auto stats = std::ranges::find(team.StatisticsToDate, player, &storage::RStatsToDate::Player);
      if (stats != team.StatisticsToDate.end()) return std::make_shared<storage::TOrgPlayerStats>(MakeSeason(*stats));
    }
    return FGame.Season ? std::make_shared<storage::TOrgPlayerStats>(player, *FGame.Season, request) : nullptr;
  }

  void AddNotes(const TTeamBoxscore& team) {
    std::vector<std::string> grandSlams, ejections, injuries;
    for (const TBoxscoreElement& element : team.GetElements(TOrder::Batting)) {
      const std::string name = element.Player ? statistics::GetInitialLast(*element.Player) : "??";
      if (element.Stats->Now.Record.GrandSlams > 0) grandSlams.push_back(name);
      const TRole role = element.Status ? element.Status->Role : TRole::None;
      if (role == TRole::Ejected) ejections.push_back(name);
      if (role != TRole::Injured) continue;
      const int days = element.Status->Value;
      injuries.push_back(name + " (" + std::to_string(days) + (days == 1 ? " day)" : " days)"));
    }
    FReport.Add(MakeLine(grandSlams.empty() ? "" : MakeNote("GRAND SLAM :   ", grandSlams), Green, 1.5));
    if (!ejections.empty()) FReport.Add(MakeLine(MakeNote("EJECTIONS :   ", ejections), Red, 1.5));
    if (!injuries.empty()) FReport.Add(MakeLine(MakeNote("INJURIES  :   ", injuries), Red, 1.5));
  }

  void AddGameData() {
    constexpr int lastKnownTables = 6;
    const auto date = FGame.Date.value_or(storage::RDate());
    const statistics::TReportEntityGameSummary summary({.Result = &FGame.Result, .Date = date});
    const auto getText = [&](TStatId id) { return std::string(summary.GetValue({.Id = id}).GetText()); };

    TTitleLine heading = MakeLine("GAME DATA", Ink, 1.75);
    heading.Cell.VAlign = TVAlign::Bottom;
    heading.Cell.IsBold = true;
    FReport.Add(std::move(heading));
    FReport.Add(MakeLine(
        "  " + getText(aidgsrLongGameType) + (FGame.Date ? " played on " + getText(aidgsrScheduleData) : ""), Ink));
    const std::string status = getText(aidgsrGameStatus);
    FReport.Add(
        MakeLine("  " + (status.empty() ? "" : status + ", ") + "  Time: " + getText(aidgsrElapsedTime) + "  ", Ink));
    const int program = FBoxscore.Rules.ProgramUpdate, tables = FBoxscore.Rules.TableUpdate;
    FReport.Add(MakeLine("  YKZ Update #" + (program != 0 ? std::to_string(program) : " ???"), Ink));
    FReport.Add(MakeLine("  PbP Update #" + (tables <= lastKnownTables ? std::to_string(tables) : " ???"), Ink));
  }

  void AddBallpark() {
    const storage::TRules& rules = FBoxscore.Rules;
    FReport.AddGap(0.5);
    if (rules.Domed) {
      FReport.Add(MakeLine("  Domed Stadium ", Ink));
    } else {
      FReport.Add(MakeLine(std::string("  Wind Strength = ") + GetWindStrengthText(rules.WindStrength) +
                               "  Wind Direction = " + GetWindDirectionText(rules),
                           Ink));
    }
    FReport.Add(MakeLine("  BallPark Rating = " + std::to_string(rules.BallparkRating), Ink, 1.1));
  }

  TReportShell& FReport;
  const storage::TBoxscore& FBoxscore;
  const TReportBoxscore::RGame& FGame;
  const bool FHasConditions, FHasStatsToDate, FHasSeason;
};

}  // namespace

TReportBoxscore::TReportBoxscore(const storage::TBoxscore& boxscore, const RGame& game)
    : TReportShell(OrUnknown(boxscore.Visitors.GetTeamName()) + " at " + OrUnknown(boxscore.Home.GetTeamName()),
                   {.X = 8, .Y = 8}) {
  if (game.IsOver) SetBackgroundColor(White);
  TBoxscoreBuilder(*this, boxscore, game).Build();
}

}  // namespace reports
