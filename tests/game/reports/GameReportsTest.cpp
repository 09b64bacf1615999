#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sstream>

#include "game/reports/GameReports.h"
#include "game/reports/ReportGameScript.h"
#include "storage/teams/Organization.h"
#include "tests/midseason/Season.h"
#include "tests/support/ReportText.h"

namespace game {
namespace {

using playbyplay::TPlayLine;
using storage::TSide;
using support::GetText;
using testing::ElementsAre;
using testing::StartsWith;
using TKind = TPlayLine::TKind;
using TMode = TReportGameScript::TMode;
using TLines = std::vector<std::string>;

class GameReports : public testing::Test {
protected:
  midseason::TSeason FSeason{0};
};

TLines Split(const std::string& row) {
  TLines cells;
  std::istringstream stream(row);
  for (std::string cell; std::getline(stream, cell, '|');) cells.push_back(cell);
  return cells;
}

// The next table of players, its totals last.
std::vector<TLines> ReadTable(const TLines& report, std::size_t& line) {
  while (!report.at(line).starts_with("Name|")) ++line;
  std::vector<TLines> rows;
  do {
    rows.push_back(Split(report.at(++line)));
  } while (rows.back()[0] != "Totals");
  return rows;
}

int ToNumber(const std::string& cell) {
  return cell.empty() ? 0 : std::stoi(cell);
}

// Of a column, without the last row.
int Sum(const std::vector<TLines>& rows, std::size_t column) {
  int sum = 0;
  for (std::size_t i = 0; i + 1 < rows.size(); ++i)
    if (column < rows[i].size()) sum += ToNumber(rows[i][column]);
  return sum;
}

// The runs by inning, while one table has room for them.
int SumInnings(const TLines& report, TSide side) {
  const TLines heading = Split(report[0]), team = Split(report[side == TSide::Visitors ? 1 : 2]);
  int sum = 0;
  for (std::size_t i = 1; heading[i] != "R"; ++i) sum += ToNumber(team[i]);
  return sum;
}

int GetOuts(const std::string& innings) {
  return 3 * (innings[0] == ' ' ? 0 : std::stoi(innings)) + innings.back() - '0';
}

TEST_F(GameReports, BoxscoresAddUp) {
  constexpr std::size_t runs = 3, hits = 4, inningsPitched = 2, runsAllowed = 4, putouts = 20;  // columns
  for (int game = 1; game <= 20; ++game) {
    SCOPED_TRACE(game);
    FSeason.PlayOn();
    const TLines report = GetText(MakeBoxscoreReport(FSeason.GetGame()));
    std::size_t line = 0;
    int allowed = 0, scored = 0;
    for (const TSide side : {TSide::Visitors, TSide::Home}) {
      const auto batters = ReadTable(report, line), pitchers = ReadTable(report, line);
      const storage::RTeamTotals& totals = FSeason.GetGame().GetLineupCard(side).GetTeamStats().Totals;
      EXPECT_EQ(Sum(batters, runs), totals.Runs);
      EXPECT_EQ(batters.back()[runs], std::to_string(totals.Runs));
      EXPECT_EQ(Sum(batters, hits), totals.Hits);
      const int outs = Sum(batters, putouts) + Sum(pitchers, putouts);
      EXPECT_EQ(outs, GetOuts(pitchers.back()[inningsPitched]));
      EXPECT_EQ(pitchers.back()[putouts], std::to_string(outs));
      scored += totals.Runs;
      allowed += Sum(pitchers, runsAllowed);
      if (FSeason.GetGame().GetInning() <= 12) {
        EXPECT_EQ(SumInnings(report, side), totals.Runs);
      }
    }
    EXPECT_EQ(scored, allowed);
  }
}

TPlayLine MakeLine(TKind kind, std::string text, int inning, TSide batting, int outs = 0) {
  return {.Kind = kind,
          .Text = std::move(text),
          .HasSnapshot = true,
          .Inning = inning,
          .BattingSide = batting,
          .Outs = outs,
          .HasScore = true};
}

TEST_F(GameReports, ScriptTellsTheGameInParagraphs) {
  FSeason.PlayOn(1);
  const auto getId = [&](TSide side, int slot) {
    const auto& card = FSeason.GetGame().GetLineupCard(side);
    return card.GetPlayer(card.GetSlotPlayer(slot))->GetId();
  };
  std::vector<TPlayLine> lines = {
      MakeLine(TKind::Talk, "Good evening.", 11, TSide::Visitors),
      MakeLine(TKind::Play, "Strike one.", 11, TSide::Visitors),
      MakeLine(TKind::Play, "He hits it...", 11, TSide::Visitors),
      {.Kind = TKind::Play, .Text = "It's gone!", .HasScore = true, .VisitorsRuns = 1},
      MakeLine(TKind::Play, "Out.", 11, TSide::Home, 2),
      {.Kind = TKind::Final, .Text = "FINAL", .HasSnapshot = true, .VisitorsRuns = 1},
  };
  lines[2].HasScore = false;
  lines[4].VisitorsRuns = 1;
  for (TPlayLine& line : lines) {
    line.Batter = getId(TSide::Visitors, 1);
    line.Pitcher = getId(TSide::Home, 9);
  }
  const auto& visitors = *FSeason.GetGame().GetLineupCard(TSide::Visitors).GetTeam();
  const auto& home = *FSeason.GetGame().GetLineupCard(TSide::Home).GetTeam();
  const auto getScore = [&](const char* runs) {
    return visitors.GetName() + "  " + runs + ", " + home.GetName() + "  0";
  };
  const auto& batter = *FSeason.GetOrganization().GetDataDisk().GetPlayerById(lines[0].Batter);
  const std::string name = batter.GetRecord().FirstName.substr(0, 1) + ". " + batter.GetRecord().LastName;

  EXPECT_THAT(GetText(TReportGameScript(FSeason.GetGame(), lines, TMode::Script)),
              ElementsAre("* TOP OF THE 11th,  " + getScore("0"), "", "Good evening.", "",
                          StartsWith("* " + name + " facing "), "Strike one.", "   He hits it... It's gone!",
                          "   " + getScore("1"), "", "* BOTTOM OF THE 11th,  " + getScore("1"), "",
                          testing::EndsWith(", B 11th, 2 Outs, Bases Empty, Behind 0-1"), "Out.", "",
                          "FINAL SCORE : " + getScore("1")));
  lines.resize(4);
  EXPECT_THAT(GetText(TReportGameScript(FSeason.GetGame(), lines, TMode::InstantReplay)),
              ElementsAre(StartsWith("* " + name), "Strike one.", "He hits it...", "It's gone!"));
  EXPECT_THAT(GetText(TReportGameScript(FSeason.GetGame(), {}, TMode::Script)),
              ElementsAre("Game has not begun. No Play by Play available."));
}

}  // namespace
}  // namespace game
