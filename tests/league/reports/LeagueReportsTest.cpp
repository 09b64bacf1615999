#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <map>
#include <set>

#include "league/reports/ReportNewBoxscore.h"
#include "league/reports/ScheduleReports.h"
#include "league/reports/ScheduledBoxscore.h"
#include "league/reports/StarterReports.h"
#include "league/season/results/GameResults.h"
#include "league/season/results/HighlightSearch.h"
#include "league/season/schedules/BoxscoreDeletion.h"
#include "league/season/schedules/ScheduleGenerator.h"
#include "league/season/setup/GameSetup.h"
#include "reports/ReportInjuries.h"
#include "storage/season/BoxscoreFiles.h"
#include "tests/midseason/Season.h"
#include "tests/support/ReportText.h"

namespace reports {

namespace {

using namespace storage;
using testing::ElementsAre;
using TOrder = TTeamBoxscore::TOrder;
using TRow = std::map<std::string, std::string>;  // by the headings, the first of two alike; the first cell is "Name"

// The rows of all tables that have this heading.
std::vector<TRow> GetRows(const TReportShell& report, const std::string& heading) {
  std::vector<TRow> rows;
  for (const TReportLine& line : report.GetLines()) {
    if (const auto* parts = std::get_if<TReportsLine>(&line)) {
      for (const auto& part : parts->Parts) {
        if (part.Report) std::ranges::copy(GetRows(*part.Report, heading), std::back_inserter(rows));
      }
    }
    const auto* table = std::get_if<TTableLine>(&line);
    for (std::size_t i = 1; table && i < table->GetRows().size(); ++i) {
      const auto &names = table->GetRows()[0].Cells, &cells = table->GetRows()[i].Cells;
      TRow row;
      for (std::size_t at = 0; at < cells.size(); ++at) {
        if (names[at] && cells[at]) row.emplace(at == 0 ? "Name" : names[at]->Text, cells[at]->Text);
      }
      if (row.contains(heading)) rows.push_back(row);
    }
  }
  return rows;
}

std::string Join(const TReportShell& report) {
  std::string text;
  for (const std::string& line : support::GetText(report))
    text += (line.starts_with("    ") ? line.substr(4) : "\n" + line);
  std::erase(text, ' ');
  return text + "\n";
}

struct RStart {
  int Day;
  TComponentId Opponent;
  RPlayerGameRecord Line;
};

// "2-1|17.2|3.06|"
std::string Summarize(const std::vector<RStart>& starts) {
  int outs = 0, runs = 0, wins = 0, losses = 0;
  for (const RStart& start : starts) {
    outs += start.Line.OutsPitched;
    runs += start.Line.EarnedRuns;
    wins += start.Line.Is(TGameFlag::Win);
    losses += start.Line.Is(TGameFlag::Loss);
  }
  if (outs == 0) return "|||";
  const auto whole = [](int number) { return number > 0 ? std::to_string(number) : ""; };
  const int average = (5400 * runs + outs) / (2 * outs);
  return std::to_string(wins) + "-" + std::to_string(losses) + "|" + whole(outs / 3) + "." + std::to_string(outs % 3) +
         "|" + whole(average / 100) + "." + std::to_string(100 + average % 100).substr(1) + "|";
}

class LeagueReports : public testing::Test, protected platform::TNotices {
protected:
  static constexpr int Days = 24;

  void ForEachBoxscore(const std::function<void(const TGame&, int day, const TBoxscore&)>& check) const {
    for (int day = 0; day < FSchedule.GetCurrentDay(); ++day) {
      for (const TGame* game : FSchedule.GetGames(day)) {
        check(*game, day, LoadBoxscore(FOrganization, GetBoxscoreFileName(game->Home.Team, day, 1)).value());
      }
    }
  }

  void Notify(platform::TNoticeKind, std::string_view, std::string_view text) override { ADD_FAILURE() << text; }
  bool Ask(std::string_view, std::string_view) override { return true; }

  midseason::TSeason FSeason{Days, TInjuryRules::AllInjuries};
  TOrganization& FOrganization = FSeason.GetOrganization();
  TSchedule& FSchedule = FOrganization.GetSchedule();
  platform::TRandom FRandom{1};
};

}  // namespace

TEST_F(LeagueReports, TheNewspaperHasTheFiguresOfTheStandardBoxscore) {
  std::map<TPlayerId, int> homeRuns;
  ForEachBoxscore([&](const TGame& game, int day, const TBoxscore& boxscore) {
    const auto paper = *MakeScheduledBoxscore(FSchedule, game.Visitors.Team, day, 1, TBoxscoreStyle::Newspaper);
    const auto standard = *MakeScheduledBoxscore(FSchedule, game.Home.Team, day, 1, TBoxscoreStyle::Standard);
    const std::string notes = Join(paper);
    for (const char* table : {"1", "AB", "IP"}) {
      const std::vector<TRow> own = GetRows(paper, table), others = GetRows(standard, table);
      ASSERT_EQ(own.size(), others.size());
      ASSERT_GE(own.size(), 2u);
      for (std::size_t i = 0; i < own.size(); ++i) {
        for (const auto& [heading, text] : own[i]) {
          if (heading == "T" || heading == "LOB") continue;
          ASSERT_EQ(text, others[i].at(heading)) << paper.GetTitle() << " on day " << day << ": " << heading;
        }
      }
    }
    for (const TTeamBoxscore* team : {&boxscore.Visitors, &boxscore.Home}) {
      std::string note;
      for (const TBoxscoreElement& batter : team->BuildElements(TOrder::Batting)) {
        const int hit = batter.Stats->Now.Record.Hits[3];
        if (hit == 0) continue;
        const RPlayerRecord& card = batter.Player->GetRecord();
        const int total = homeRuns[batter.Player->GetId()] += IsRegulation(boxscore.Status) ? hit : 0;
        note += (note.empty() ? "\nHR:" : ",") + card.FirstName.substr(0, 1) + "." + card.LastName +
                (hit > 1 ? std::to_string(hit) : "") + (total > 0 ? "(" + std::to_string(total) + ")" : "");
      }
      std::erase(note, ' ');
      EXPECT_TRUE(notes.find(note + "\n") != notes.npos) << paper.GetTitle() << " on day " << day << note;
    }
  });
}

TEST_F(LeagueReports, StartersRecordsFollowFromTheBoxscores) {
  std::map<TPlayerId, std::vector<RStart>> starts;  // the newest first
  ForEachBoxscore([&](const TGame&, int day, const TBoxscore& boxscore) {
    if (boxscore.Status == TGameStatus::RainOut) return;  // nobody has started that game
    for (const TSide side : {TSide::Visitors, TSide::Home}) {
      const TBoxscoreElement starter = boxscore.Of(side).BuildElements(TOrder::Pitching).front();
      std::vector<RStart>& own = starts[starter.Player->GetId()];
      own.insert(own.begin(), {day, boxscore.Of(Other(side)).Key.Team, starter.Stats->Now.Record});
    }
  });
  season::ClearRemainingSchedule(FSchedule);
  season::BuildSchedule({.NoDoubleheaders = true, .DivisionGames = {2, 2, 2, 2}}, FSchedule, FRandom);
  for (int day = FSchedule.GetCurrentDay(); day < FSchedule.GetSeasonLength(); ++day) {
    const std::vector<std::string> all = support::GetText(tAllStartersReport(FSchedule, day, {}));
    for (const TGame* game : FSchedule.GetGames(day)) {
      const season::RGameSetup setup = *season::GetGameSetup(FSchedule, game->Home.Team, day, 1, {});
      const std::vector<TRow> listed = GetRows(tStartingPitcherReport(FSchedule, game->Home.Team, day, 1, {}), "Dec");
      std::size_t row = 0;
      for (const season::RSideSetup* side : {&setup.Visitors, &setup.Home}) {
        const std::vector<RStart>& own = starts[side->Lineup.GetInfo().Pitcher];
        std::vector<RStart> recent, versus;
        for (const RStart& start : own) {
          const TRow& shown = listed.at(row++);
          EXPECT_EQ(shown.at("Name"), DateTextSlashYYYY(FSchedule.GetDate(start.Day)));
          EXPECT_EQ(shown.at("Opponent"), FOrganization.FindTeam(start.Opponent)->GetFullName());
          EXPECT_EQ(shown.at("SO"), std::to_string(start.Line.StrikeoutsPitched));
          EXPECT_EQ(shown.at("ER"), std::to_string(start.Line.EarnedRuns));
          EXPECT_EQ(shown.at("Dec"), start.Line.Is(TGameFlag::Win) ? "W" : start.Line.Is(TGameFlag::Loss) ? "L" : "-");
          if (recent.size() < 3) recent.push_back(start);
          if (start.Opponent == game->GetOpponent(side->Team).Team) versus.push_back(start);
        }
        const std::string team = FOrganization.FindTeam(side->Team)->GetFullName() + "|";
        std::string line = *std::ranges::find_if(all, [&](const auto& text) { return text.find(team) != text.npos; });
        std::erase(line, ' ');
        for (int column = 0; column < 6; ++column) line.erase(0, line.find('|') + 1);
        EXPECT_THAT(line + "|||", testing::StartsWith(Summarize(recent) + Summarize(versus)));
      }
      EXPECT_EQ(row, listed.size());
    }
  }
}

TEST_F(LeagueReports, SchedulesAndInjuriesAreListedWhole) {
  std::vector<std::string> totals;
  for (const TRow& row : GetRows(tScheduleSummaryReport(FOrganization), "Total")) totals.push_back(row.at("Total"));
  EXPECT_EQ(totals, std::vector<std::string>(16, "81-81"));

  const int last = FSchedule.GetSeasonLength() - 1;
  const TTeam& team = *FOrganization.GetTeams().front();
  const auto isGame = [](const std::string& line) { return line.ends_with(")|"); };
  EXPECT_EQ(std::ranges::count_if(support::GetText(tDayByDayReport(FSchedule, nullptr, 0, last)), isGame), 1296);
  EXPECT_EQ(std::ranges::count_if(support::GetText(tDayByDayReport(FSchedule, &team, 0, last)), isGame), 162);

  // Sorted by date, a season that goes over New Year stays in its order.
  RSeasonSettings settings = FSchedule.GetSeasonSettings();
  settings.StartDate = {.Day = 20, .Month = 12, .Year = 2025};
  FSchedule.SetSeasonSettings(settings);
  const std::vector<tYTDInjuredPlayer> injuries = GetInjuries(FOrganization);
  const std::vector<TRow> rows = GetRows(tYTDInjuriesReport(FOrganization, injuries), "End Date");
  ASSERT_EQ(rows.size(), injuries.size());
  EXPECT_THAT(rows.at(0).at("Name"), testing::EndsWith("/2025"));

  int out = 0;
  for (const auto& club : FOrganization.GetTeams()) {
    for (const auto& status :
         FSchedule.GetTeamAIMStatuses(*club, club->GetRosterPlayers(), FSchedule.GetCurrentDay())) {
      out += status->Condition->Restriction != TRestriction::None;
    }
  }
  EXPECT_EQ(std::ssize(GetRows(tInjuriesReport(FOrganization), "Status")), out);
}

TEST_F(LeagueReports, SortedInjuriesKeepEqualValuesTogether) {
  using enum statistics::TStatId;
  const std::vector<tYTDInjuredPlayer> injuries = GetInjuries(FOrganization);
  for (const auto& [id, heading] : {std::pair(aidaSpecialPositionSort, "Pos"), std::pair(colRoleSort, "Role"),
                                    std::pair(colInjuryDays, "Days"), std::pair(colInjuryTeam, "TM")}) {
    std::vector<std::string> values;
    for (const TRow& row : GetRows(tYTDInjuriesReport(FOrganization, injuries, {.Statistic = id}), heading)) {
      std::string value = row.at(heading);
      std::erase(value, '+');  // he plays other positions, too
      if (values.empty() || values.back() != value) values.push_back(value);
    }
    EXPECT_GT(values.size(), 1u) << heading;
    EXPECT_EQ(values.size(), std::set(values.begin(), values.end()).size()) << testing::PrintToString(values);
  }
}

TEST_F(LeagueReports, TheSearchFindsTheGamesByTheNewCutoff) {
  using season::THighlight;
  season::THighlightCutoffs cutoffs = season::UsualCutoffs;
  cutoffs[GetHighlightIndex(THighlight::BatterHomeRuns)] = 1;
  season::TGameResults(FSchedule, cutoffs, FRandom, *this).RecomputeHighlights();

  season::RHighlightSearch search{.Kinds = GetHighlightBit(THighlight::BatterHomeRuns)};
  for (const bool isOneLeftOut : {false, true}) {
    for (const auto& team : FOrganization.GetTeams()) search.Teams.insert(team->GetId());
    if (isOneLeftOut) search.Teams.erase(FindHighlights(FSchedule, search).at(0).Home.Team);
    std::set<std::pair<int, TComponentId>> expected;
    ForEachBoxscore([&](const TGame& game, int day, const TBoxscore& boxscore) {
      for (const TTeamBoxscore* team : {&boxscore.Visitors, &boxscore.Home}) {
        for (const TBoxscoreElement& batter : team->BuildElements(TOrder::Batting)) {
          const bool counts = batter.Stats->Now.Record.Hits[3] > 1 && search.Teams.contains(team->Key.Team);
          if (counts && IsRegulation(boxscore.Status)) expected.emplace(day, game.Home.Team);
        }
      }
    });
    std::vector<std::pair<int, TComponentId>> found;
    for (const auto& game : FindHighlights(FSchedule, search)) found.emplace_back(game.Day, game.Home.Team);
    EXPECT_THAT(found, testing::ElementsAreArray(expected));
  }
}

TEST_F(LeagueReports, ABoxscoreThatTheStatisticsWaitForIsNotDeleted) {
  const TComponentId home = FSchedule.GetGames(0).front()->Home.Team;
  FSchedule.EditTeamGame(home, 0)->EditGameHistory(1).Applied = false;
  season::DeleteBoxscoreFiles(FSchedule);
  SaveDataDisk(FOrganization.GetDataDisk());
  EXPECT_THAT(FOrganization.GetFiles().Find(StandardBoxscores), ElementsAre(GetBoxscoreFileName(home, 0, 1)));
}

TEST(NewspaperNote, BreaksAfterTheFirstCommaFromPlace54On) {
  const std::string start = "RBI: " + std::string(46, 'a');
  EXPECT_THAT(WrapNote(start + "a, b, c, d"), ElementsAre(start + "a, b, ", "    c, d"));
  EXPECT_THAT(WrapNote(start + "aa, b"), ElementsAre(start + "aa, ", "    b"));
  EXPECT_THAT(WrapNote(start + start), ElementsAre(start + start));
}

}  // namespace reports
