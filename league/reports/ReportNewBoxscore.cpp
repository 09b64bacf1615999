#include "league/reports/ReportNewBoxscore.h"

#include <span>

#include "reports/BoxscoreParts.h"
#include "reports/statistics/entities/ReportEntityStatsPlayerTotals.h"
#include "storage/season/OrgStats.h"

namespace reports {

using enum statistics::TStatId;
using statistics::TStatId;
using statistics::TStatSource;
using storage::tPlayerStatsToDate;
using storage::TSide;
using storage::TTeamBoxscore;

namespace {

// A note that names players, each with his count in the game and, where a boxscore keeps it, in the season.
struct RNoteItem {
  const char* Label;
  TStatId Count;
  std::uint16_t tPlayerStatsToDate::*Total = nullptr;
};

constexpr RNoteItem BattingItems[] = {
    {"2B: ", aidbB2, &tPlayerStatsToDate::Doubles},
    {"3B: ", aidbB3, &tPlayerStatsToDate::Triples},
    {"HR: ", aidbHR, &tPlayerStatsToDate::HomeRuns},
    {"GSHR: ", aidbGSHR},
    {"RBI: ", aidbRBI, &tPlayerStatsToDate::RunsBattedIn},
    {"S: ", aidbSH},
    {"SF: ", aidbSF},
    {"HBP: ", aidbHBP, &tPlayerStatsToDate::HitByPitch},
    {"GIDP: ", aidbGIDP, &tPlayerStatsToDate::DoublePlaysHitInto},
};
constexpr RNoteItem RunningItems[] = {{"SB: ", aidruSB, &tPlayerStatsToDate::StolenBases},
                                      {"CS: ", aidruCS, &tPlayerStatsToDate::CaughtStealing}};
constexpr RNoteItem ErrorsItem = {"E: ", aidfE, &tPlayerStatsToDate::Errors}, PassedBallsItem = {"PB: ", aidfPB};
constexpr RNoteItem PitchingItems[] = {{"IBB: ", aidpIBB},
                                       {"HB: ", aidpHB},
                                       {"HR: ", aidpHR, &tPlayerStatsToDate::HomeRunsAllowed},
                                       {"WP: ", aidpWP},
                                       {"BK: ", aidpBK}};

struct RFigureColumn {
  TStatId Id;
  int Width;
};
constexpr RFigureColumn BattingColumns[] = {{aidbAB, 4}, {aidbR, 4},  {aidbH, 3},  {aidbRBI, 3},
                                            {aidbBB, 3}, {aidbSO, 3}, {aidbLOB, 4}};
constexpr RFigureColumn PitchingColumns[] = {{aidgsrGameScore, 4}, {aidpIP, 4}, {aidpH, 3},  {aidpR, 3}, {aidpER, 3},
                                             {aidpBB, 3},          {aidpSO, 3}, {aidpBF, 3}, {aidpIR, 3}};

using TNotes = std::vector<std::string>;

class TNewspaperBuilder {
public:
  TNewspaperBuilder(const storage::TBoxscore& boxscore, const TReportBoxscore::RGame& game,
                    const storage::TOrganization& organization)
      : FBoxscore(boxscore), FGame(game), FOrganization(organization), FParts(boxscore, game) {}

  TReportShell Build() const {
    TReportShell report = FParts.MakeSheet();
    FParts.AddLineScore(report, TBoxscoreParts::TLineScore::Compact);
    report.AddGap();
    TReportsLine teams;
    teams.AddReport(MakeTeamBox(TSide::Visitors));
    teams.AddGap(3);
    teams.AddReport(MakeTeamBox(TSide::Home));
    report.Add(std::move(teams));
    report.AddGap(0.5);
    AddPitching(report);
    if (FGame.Result.Status != storage::TGameStatus::None) FParts.AddGameData(report);
    return report;
  }

private:
  TReportShell MakeTeamBox(TSide side) const {
    const TTeamBoxscore& team = FBoxscore.Of(side);
    const storage::RTeamTotals& totals = team.Stats.Totals;
    TReportShell box;
    box.Add(MakeBatters(side));

    TNotes batting = GetNotes(team, BattingItems);
    batting.push_back("Team LOB: " + std::to_string(totals.LeftOnBase));
    AddNotes(box, MakeLine("Batting:", Blue, 1.15), batting);
    AddNotes(box, MakeLine("BaseRunning:", Blue, 1.25), GetNotes(team, RunningItems));
    const auto count = [](const char* label, int plays) { return plays > 0 ? label + std::to_string(plays) : ""; };
    AddNotes(box, MakeLine("Fielding:", Blue, 1.25),
             {GetNote(team, ErrorsItem), count("DP: ", totals.DoublePlays), count("TP: ", totals.TriplePlays),
              GetNote(team, PassedBallsItem)});
    for (const std::string& note : {GetInjuriesNote(team), GetEjectionsNote(team)}) {
      for (const std::string& line : WrapNote(note)) box.Add(MakeLine(line, Red, 1.5));
    }
    return box;
  }

  TEntyMajorLine MakeBatters(TSide side) const {
    const TTeamBoxscore& team = FBoxscore.Of(side);
    TEntyMajorLine table;
    table.AddColumn({.Id = colLineName}, {.Text = team.Team.SecondName, .TextColor = Ink});
    AddFigures(table, side, BattingColumns, aidbAVG);
    FParts.ForEachBatter(team, [&](const auto& row, const auto&) { table.AddRow(row, {.TextColor = Ink}); });
    AddTotals(table, team);
    return table;
  }

  TEntyMajorLine MakePitchers(TSide side) const {
    const TTeamBoxscore& team = FBoxscore.Of(side);
    const int number = side == TSide::Visitors ? FGame.VisitorsNumber : FGame.HomeNumber;
    TEntyMajorLine table;
    table.AddColumn({.Source = TStatSource::sdsQD, .Id = colLineName},
                    {.Text = team.Team.SecondName + " (Game " + std::to_string(number) + ")",
                     .TextColor = Ink,
                     .Width = TBoxscoreParts::NameWidth});
    table.AddColumn({.Id = aidaThrows}, {.HAlign = THAlign::Right, .TextColor = Blue, .Width = 4, .Suppress = true});
    AddFigures(table, side, PitchingColumns, aidpER9);
    for (const storage::TBoxscoreElement& pitcher : team.BuildElements(TTeamBoxscore::TOrder::Pitching)) {
      table.AddRow(FParts.GetPlayerRow(team, pitcher, statistics::TLineName::WithDecision), {.TextColor = Ink});
    }
    AddTotals(table, team);
    return table;
  }

  // The other columns, and the headings.
  void AddFigures(TEntyMajorLine& table, TSide side, std::span<const RFigureColumn> columns, TStatId average) const {
    if (FParts.HasConditions()) {
      table.AddColumn({.Id = colFatigueCode}, {.TextColor = Ink, .Width = TBoxscoreParts::FatigueWidth});
    }
    RColumnFormat format{.HAlign = THAlign::Right, .TextColor = Blue, .TakesRules = true};
    for (const RFigureColumn& column : columns) {
      format.Width = column.Width;
      table.AddColumn({.Id = column.Id}, format);
    }
    format.Width = 5;
    table.AddColumn({.Source = TStatSource::sdsQD, .Id = FParts.HasSeason() ? average : TStatId::None}, format);
    table.AddRow(statistics::TTitleEntity(false),
                 {.TextColor = Chalk, .BackColor = GetTeamColor(side), .SpacingFactor = 1.15, .Override = true});
  }

  static void AddTotals(TEntyMajorLine& table, const TTeamBoxscore& team) {
    table.AddRow(statistics::TReportEntityStatsPlayerTotalsGame(team),
                 {.TextColor = Ink, .Rule = TRule::TopInset, .Suppress = true});
  }

  void AddPitching(TReportShell& report) const {
    TTitleLine heading = MakeLine("Pitching", Blue, 1.25);
    heading.Cell.HAlign = THAlign::Center;
    heading.Cell.IsBold = true;
    heading.FrameColor = Ink;
    heading.PageBreak = TPageBreak::Group;
    report.Add(std::move(heading));
    for (const TSide side : {TSide::Visitors, TSide::Home}) {
      report.AddGap(0.5);
      report.Add(MakePitchers(side));
    }
    TNotes notes;
    for (const RNoteItem& item : PitchingItems) {
      TNotes entries = GetEntries(FBoxscore.Visitors, item);
      for (std::string& entry : GetEntries(FBoxscore.Home, item)) entries.push_back(std::move(entry));
      notes.push_back(MakeNote(item.Label, entries));
    }
    AddNotes(report, TTitleLine{.SpacingFactor = 0.5}, notes);
  }

  // Nothing when all of them are empty.
  static void AddNotes(TReportShell& report, TTitleLine heading, TNotes notes) {
    std::erase(notes, "");
    if (notes.empty()) return;
    heading.Cell.IsBold = true;
    report.Add(std::move(heading));
    for (const std::string& note : notes) {
      for (const std::string& line : WrapNote(note)) report.Add(MakeLine(line, Ink));
    }
  }

  std::string GetNote(const TTeamBoxscore& team, const RNoteItem& item) const {
    return MakeNote(item.Label, GetEntries(team, item));
  }

  TNotes GetNotes(const TTeamBoxscore& team, std::span<const RNoteItem> items) const {
    TNotes notes;
    for (const RNoteItem& item : items) notes.push_back(GetNote(team, item));
    return notes;
  }

  // "J. Smith 2(15)"
  TNotes GetEntries(const TTeamBoxscore& team, const RNoteItem& item) const {
    TNotes entries;
    for (const storage::TBoxscoreElement& player : team.BuildElements(TTeamBoxscore::TOrder::Batting)) {
      const statistics::TReportEntityStatsPlayer row({.Player = player.Player, .GameStats = player.Stats}, {});
      const int count = static_cast<int>(row.GetNumber({TStatSource::sdsGM, item.Count}).Value);
      if (count == 0) continue;
      const int total = GetTotal(team, player, item);
      const std::string figures =
          (count > 1 ? std::to_string(count) : "") + (total > 0 ? "(" + std::to_string(total) + ")" : "");
      entries.push_back(GetNoteName(player) + (figures.empty() ? "" : " ") + figures);
    }
    return entries;
  }

  // A boxscore doesn't keep the season's passed balls: they are counted as they stand now.
  int GetTotal(const TTeamBoxscore& team, const storage::TBoxscoreElement& player, const RNoteItem& item) const {
    const tPlayerStatsToDate* season = FParts.FindStatsToDate(team, player);
    if (!season) return 0;
    if (item.Count != aidfPB) return item.Total ? season->*item.Total : 0;
    const storage::TOrgPlayerStats now(season->Player, FOrganization,
                                       {.Positions = storage::RStatsRequest::AllPositions});
    return now.Fielding ? (*now.Fielding)[storage::TFieldingCount::PassedBalls] : 0;
  }

  const storage::TBoxscore& FBoxscore;
  const TReportBoxscore::RGame& FGame;
  const storage::TOrganization& FOrganization;
  const TBoxscoreParts FParts;
};

}  // namespace

std::vector<std::string> WrapNote(std::string note) {
  constexpr std::size_t longest = 54;
  std::vector<std::string> lines;
  while (note.size() > longest) {
    const std::size_t comma = note.find(',', longest - 1);
    if (comma == std::string::npos) break;
    lines.push_back(note.substr(0, comma + 2));
    note = "   " + note.substr(comma + 1);
  }
  if (!note.empty()) lines.push_back(note);
  return lines;
}

TReportNewBoxscore::TReportNewBoxscore(const storage::TBoxscore& boxscore, const TReportBoxscore::RGame& game,
                                       const storage::TOrganization& organization)
    : TReportShell(TNewspaperBuilder(boxscore, game, organization).Build()) {}

}  // namespace reports
