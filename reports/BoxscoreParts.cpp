#include "reports/BoxscoreParts.h"

#include <algorithm>

#include "reports/WindText.h"
#include "reports/statistics/entities/ReportEntityGame.h"
#include "storage/season/OrgStats.h"

namespace reports {

using enum statistics::TStatId;
using statistics::TStatDef;
using statistics::TStatId;
using storage::TBoxscoreElement;
using storage::TSide;
using storage::TTeamBoxscore;

namespace {

std::string OrUnknown(const std::string& name) {
  return name.empty() ? "??" : name;
}

const char* GetWindDirectionText(const storage::TRules& rules) {
  if (rules.WindStrength == storage::TWindStrength::None) return "NONE";
  switch (rules.WindDirection) {
    case storage::TWindDirection::In: return "IN";
    case storage::TWindDirection::Out: return "OUT";
    default: return "NONE";
  }
}

// The season as it stood when the game was over. Other counts aren't kept with a boxscore.
storage::TOrgPlayerStats MakeSeason(const storage::tPlayerStatsToDate& stats) {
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

bool HasRole(const TBoxscoreElement& player, storage::TRole role) {
  return player.Status && player.Status->Role == role;
}

}  // namespace

std::string GetNoteName(const TBoxscoreElement& player) {
  return player.Player ? statistics::GetInitialLast(*player.Player) : "??";
}

std::vector<std::string> GetNames(const TTeamBoxscore& team, bool (*isMeant)(const TBoxscoreElement&)) {
  std::vector<std::string> names;
  for (const TBoxscoreElement& player : team.BuildElements(TTeamBoxscore::TOrder::Batting)) {
    if (isMeant(player)) names.push_back(GetNoteName(player));
  }
  return names;
}

std::string MakeNote(std::string label, const std::vector<std::string>& entries) {
  for (const std::string& entry : entries) label += (&entry == &entries.front() ? "" : ", ") + entry;
  return entries.empty() ? "" : label;
}

std::string GetEjectionsNote(const TTeamBoxscore& team) {
  const auto wasEjected = [](const TBoxscoreElement& player) { return HasRole(player, storage::TRole::Ejected); };
  return MakeNote("EJECTIONS :   ", GetNames(team, wasEjected));
}

std::string GetInjuriesNote(const TTeamBoxscore& team) {
  std::vector<std::string> injuries;
  for (const TBoxscoreElement& player : team.BuildElements(TTeamBoxscore::TOrder::Batting)) {
    if (!HasRole(player, storage::TRole::Injured)) continue;
    const auto days = static_cast<std::size_t>(player.Status->Value);
    injuries.push_back(GetNoteName(player) + " (" + CountText(days, "day") + ")");
  }
  return MakeNote("INJURIES  :   ", injuries);
}

TReportShell TBoxscoreParts::MakeSheet() const {
  constexpr TColor white = storage::MakeColor(255, 255, 255);  // the sheet is complete
  constexpr int leftBlanks = 4;  // with the usual margin, long names and the fatigue column are too wide for A4
  TReportShell sheet(OrUnknown(FBoxscore.Visitors.GetTeamName()) + " at " + OrUnknown(FBoxscore.Home.GetTeamName()),
                     {.X = 8, .Y = 8, .LeftBlanks = leftBlanks});
  if (FGame.IsOver) sheet.SetBackgroundColor(white);
  return sheet;
}

// Outside a league's season the rules may ask for injuries, but nobody's condition is known.
bool TBoxscoreParts::HasConditions() const {
  const auto hasCondition = [](const auto& status) { return status && status->Condition; };
  return FBoxscore.Rules.InjuryRules != storage::TInjuryRules::None &&
         (std::ranges::any_of(FBoxscore.Visitors.Statuses, hasCondition) ||
          std::ranges::any_of(FBoxscore.Home.Statuses, hasCondition));
}

bool TBoxscoreParts::HasSeason() const {
  return FGame.VisitorsNumber > 0 && ((FGame.IsOver && FBoxscore.Rules.StatisticsToDate) || FGame.Season);
}

const storage::tPlayerStatsToDate* TBoxscoreParts::FindStatsToDate(const TTeamBoxscore& team,
                                                                   const TBoxscoreElement& player) const {
  if (!FGame.IsOver || !FBoxscore.Rules.StatisticsToDate || !player.Player) return nullptr;
  const auto stats =
      std::ranges::find(team.StatisticsToDate, player.Player->GetId(), &storage::tPlayerStatsToDate::Player);
  return stats != team.StatisticsToDate.end() ? &*stats : nullptr;
}

statistics::TReportEntityStatsPlayer TBoxscoreParts::GetPlayerRow(const TTeamBoxscore& team,
                                                                  const TBoxscoreElement& player,
                                                                  statistics::TLineName name) const {
  constexpr storage::RStatsRequest pitching{.Pitching = storage::TPitchingRole::All}, batting{.Batting = true};
  std::shared_ptr<const storage::TOrgPlayerStats> season;
  if (const storage::tPlayerStatsToDate* stats = FindStatsToDate(team, player); stats && HasSeason()) {
    season = std::make_shared<storage::TOrgPlayerStats>(MakeSeason(*stats));
  } else if (FGame.Season && player.Player && HasSeason()) {
    const bool isPitcher = name == statistics::TLineName::WithDecision;
    season = std::make_shared<storage::TOrgPlayerStats>(player.Player->GetId(), *FGame.Season,
                                                        isPitcher ? pitching : batting);
  }
  return {{.Player = player.Player, .LeagueStats = season, .GameStats = player.Stats, .PlayerStatus = player.Status},
          {.Source = statistics::TStatSource::sdsGM},
          statistics::TRowName::None,
          name};
}

void TBoxscoreParts::ForEachBatter(
    const TTeamBoxscore& team,
    const std::function<void(const statistics::TReportEntity&, const storage::RPlayerGameRecord&)>& add) const {
  using enum statistics::TLineName;
  constexpr int pitchersSlot = 10;  // where a designated hitter bats for him
  int previousSlot = 0;
  for (const TBoxscoreElement& player : team.BuildElements(TTeamBoxscore::TOrder::Batting)) {
    const storage::RPlayerGameRecord& line = player.Stats->Now.Record;
    if (line.SlotAtEntry == pitchersSlot) continue;
    add(GetPlayerRow(team, player, line.SlotAtEntry == previousSlot ? Indented : WithPositions), line);
    previousSlot = line.SlotAtEntry;
  }
}

void TBoxscoreParts::AddLineScore(TReportShell& report, TLineScore form) const {
  constexpr int usualInnings = 9, inningsPerTable = 12;
  const int innings = std::max(FBoxscore.GetInningCount(), usualInnings);
  for (int first = 1; first <= innings; first += inningsPerTable) {
    if (first > 1) report.AddGap(0.75);
    report.Add(
        MakeInnings(first, std::min(first + inningsPerTable - 1, innings), first + inningsPerTable > innings, form));
  }
}

TEntyMajorLine TBoxscoreParts::MakeInnings(int first, int last, bool withTotals, TLineScore form) const {
  const bool isFull = form == TLineScore::Full;
  TEntyMajorLine table;
  const auto addColumn = [&](const TStatDef& def, int width) {
    table.AddColumn(def, {.HAlign = THAlign::Right, .Width = width});
  };
  table.AddColumn({.Id = aidIdentity}, {.Text = "Team", .TextColor = Ink, .Width = NameWidth});
  for (int inning = first; inning <= last; ++inning) addColumn({.Id = colInningRuns, .Param = inning}, isFull ? 4 : 3);
  if (withTotals) {
    for (const TStatId id : {colLineRuns, colLineHits, colLineErrors}) addColumn({.Id = id}, isFull ? 6 : 4);
  }
  if (withTotals && isFull) {
    addColumn({.Id = colBlank}, 3);
    for (const TStatId id : {colLineLeftOnBase, colLineDoublePlays}) addColumn({.Id = id}, 4);
    const bool hasTriplePlay =
        FBoxscore.Visitors.Stats.Totals.TriplePlays + FBoxscore.Home.Stats.Totals.TriplePlays > 0;
    if (hasTriplePlay) addColumn({.Id = colLineTriplePlays}, 4);
  }
  table.AddHeadings();
  for (const TSide side : {TSide::Visitors, TSide::Home})
    table.AddRow(statistics::TReportEntityGameTeam(FBoxscore, side), {.TextColor = GetTeamColor(side)});
  return table;
}

void TBoxscoreParts::AddGameData(TReportShell& report) const {
  constexpr int lastKnownTables = 6;
  const auto date = FGame.Date.value_or(storage::RDate());
  const statistics::TReportEntityGameSummary summary({.Result = &FGame.Result, .Date = date});
  const auto getText = [&](TStatId id) { return std::string(summary.GetValue({.Id = id}).GetText()); };

  TTitleLine heading = MakeLine("GAME DATA", Ink, 1.75);
  heading.Cell.VAlign = TVAlign::Bottom;
  heading.Cell.IsBold = true;
  report.Add(std::move(heading));
  report.Add(MakeLine(
      "  " + getText(aidgsrLongGameType) + (FGame.Date ? " played on " + getText(aidgsrScheduleData) : ""), Ink));
  const std::string status = getText(aidgsrGameStatus);
  report.Add(
      MakeLine("  " + (status.empty() ? "" : status + ", ") + "  Time: " + getText(aidgsrElapsedTime) + "  ", Ink));
  const int program = FBoxscore.Rules.ProgramUpdate, tables = FBoxscore.Rules.TableUpdate;
  report.Add(MakeLine("  YKZ Update #" + (program != 0 ? std::to_string(program) : " ???"), Ink));
  report.Add(MakeLine("  PbP Update #" + (tables <= lastKnownTables ? std::to_string(tables) : " ???"), Ink));
  if (FBoxscore.Rules.BallparkEffects) AddBallpark(report);
}

void TBoxscoreParts::AddBallpark(TReportShell& report) const {
  const storage::TRules& rules = FBoxscore.Rules;
  report.AddGap(0.5);
  if (rules.Domed) {
    report.Add(MakeLine("  Domed Stadium ", Ink));
  } else {
    report.Add(MakeLine(std::string("  Wind Strength = ") + GetWindStrengthText(rules.WindStrength) +
                            "  Wind Direction = " + GetWindDirectionText(rules),
                        Ink));
  }
  report.Add(MakeLine("  BallPark Rating = " + std::to_string(rules.BallparkRating), Ink, 1.1));
}

}  // namespace reports
