#include <algorithm>
#include <cmath>
#include <gtest/gtest.h>

#include "storage/season/BoxscoreFiles.h"
#include "tests/midseason/Season.h"
#include "tests/stats/reports/ReportFigures.h"

// What the reports show, against sums that are made here from the season's boxscores alone.
namespace stats {
namespace {

using namespace std::string_literals;
using enum TReportKind;
using storage::Sum;
using storage::TGameFlag;
using support::GetTables;
using support::RTable;
using TSums = std::map<std::string, double>;  // by the heading of the column

// Of one player, one team or all of them.
struct RBook {
  TSums Batting, Pitching, Relief, Streaks;
  std::map<int, TSums> Fielding;  // by position; 0: all
  std::map<std::string, int> WinsAgainst;
};

void Add(TSums& sums, std::initializer_list<std::pair<const char*, int>> counts) {
  for (const auto& [heading, count] : counts) sums[heading] += count;
}

void AddLine(RBook& book, const storage::TPlayerStats& stats) {
  const storage::RPlayerGameRecord& r = stats.Now.Record;
  Add(book.Batting, {{"AB", r.AtBats},
                     {"H", Sum(r.Hits)},
                     {"2B", r.Hits[1]},
                     {"3B", r.Hits[2]},
                     {"HR", r.Hits[3]},
                     {"R", r.Runs},
                     {"RBI", r.RunsBattedIn},
                     {"SO", r.Strikeouts},
                     {"BB", r.Walks},
                     {"IBB", r.IntentionalWalks},
                     {"SB", Sum(r.StolenBases)},
                     {"CS", Sum(r.CaughtStealing)},
                     {"HBP", r.HitByPitch},
                     {"SH", r.SacrificeHits},
                     {"SF", r.SacrificeFlies},
                     {"GDP", r.DoublePlaysHitInto}});
  for (TSums* sums : {stats.PitchingRole() != storage::TPitchingRole::None ? &book.Pitching : nullptr,
                      stats.PitchingRole() == storage::TPitchingRole::Relief ? &book.Relief : nullptr}) {
    if (!sums) continue;
    Add(*sums, {{"G", 1},
                {"GS", stats.PitchingRole() == storage::TPitchingRole::Starting},
                {"outs", r.OutsPitched},
                {"H", Sum(r.HitsAllowed)},
                {"R", r.RunsAllowed},
                {"ER", r.EarnedRuns},
                {"HR", r.HitsAllowed[3]},
                {"SO", r.StrikeoutsPitched},
                {"BB", r.WalksAllowed},
                {"HB", r.HitBatsmen},
                {"WP", r.WildPitches},
                {"BK", r.Balks},
                {"BF", r.BattersFaced},
                {"W", r.Is(TGameFlag::Win)},
                {"L", r.Is(TGameFlag::Loss)},
                {"SV", r.Is(TGameFlag::Save)},
                {"HLD", r.Is(TGameFlag::Hold)},
                {"BS", r.Is(TGameFlag::BlownSave)},
                {"GF", r.Is(TGameFlag::GameFinished)},
                {"CG", r.Is(TGameFlag::CompleteGame)},
                {"SHO", r.Is(TGameFlag::Shutout)},
                {"QS", r.Is(TGameFlag::QualityStart)}});
  }
  for (std::size_t stint = 0; stint <= stats.GetStints().size(); ++stint) {
    const storage::RPlayerGameRecord s = stats.GetStintStatistics(stint);
    if (ToInt(s.Position) < 1 || ToInt(s.Position) > 9) continue;
    for (const int position : {0, ToInt(s.Position)}) {
      Add(book.Fielding[position],
          {{"PO", s.Putouts}, {"A", s.Assists}, {"E", s.Errors}, {"PB", s.PassedBalls}, {"played", s.OutsPlayed}});
    }
  }
  if (r.AtBats == 0) return;
  for (const auto& [name, goesOn] :
       {std::pair("Hitting", Sum(r.Hits) > 0), {"Doubles", r.Hits[1] > 0}, {"Hitless", Sum(r.Hits) == 0}}) {
    double &current = book.Streaks[name + std::string(" Streak Current")],
           &longest = book.Streaks[name + std::string(" Streak Season")];
    current = goesOn ? current + 1 : 0;
    longest = std::max(longest, current);
  }
}

TSums WithRates(TSums s) {
  if (s.contains("AB") && s["AB"] > 0) {
    s["AVG"] = s["H"] / s["AB"];
    s["TB"] = s["H"] + s["2B"] + 2 * s["3B"] + 3 * s["HR"];
    s["SLG"] = s["TB"] / s["AB"];
    s["OBP"] = (s["H"] + s["BB"] + s["HBP"]) / (s["AB"] + s["BB"] + s["HBP"] + s["SF"]);
  }
  if (s.contains("outs") && s["outs"] > 0) {
    s["IP"] = static_cast<int>(s["outs"]) / 3 + static_cast<int>(s["outs"]) % 3 / 10.0;
    s["ERA"] = 27 * s["ER"] / s["outs"];
  }
  if (s.contains("PO") && s["PO"] + s["A"] > 0) s["FLD"] = (s["PO"] + s["A"]) / (s["PO"] + s["A"] + s["E"]);
  return s;
}

bool Shows(const std::string& text, double value) {
  const std::size_t point = text.find('.');
  const double step = point == std::string::npos ? 1 : std::pow(0.1, static_cast<double>(text.size() - point - 1));
  return std::abs(std::stod(text) - value) <= step / 2 + 1e-9;
}

class AgainstBoxscores : public testing::Test {
protected:
  void ReadBoxscores() {
    const storage::TSchedule& schedule = League.GetSchedule();
    for (int day = 0; day < schedule.GetCurrentDay(); ++day) {
      for (const storage::TGame* game : schedule.GetGames(day)) {
        const auto boxscore = LoadBoxscore(League, storage::GetBoxscoreFileName(game->Home.Team, day, 1));
        ASSERT_TRUE(boxscore);
        if (!IsRegulation(boxscore->Status)) continue;  // a tie or a rainout counts for nothing
        AddSide(boxscore->Visitors, boxscore->Home);
        AddSide(boxscore->Home, boxscore->Visitors);
        for (int inning = 1; const storage::TInningStats& line : boxscore->Innings) {
          AddRuns(boxscore->Visitors, boxscore->Home, inning, line.Visitors.Runs);
          AddRuns(boxscore->Home, boxscore->Visitors, inning++, line.Home.Runs);
        }
      }
    }
  }

  void AddRuns(const storage::TTeamBoxscore& side, const storage::TTeamBoxscore& other, int inning, int runs) {
    const char* part = inning <= 3 ? "Early" : inning <= 6 ? "Middle" : "Late";
    const std::string column = inning <= 9 ? std::to_string(inning) : "Ext";
    for (const std::string& row : {side.Team.Abbreviation + "Runs", other.Team.Abbreviation + "OppR", "TotRuns"s}) {
      Add(Scoring[row], {{column.c_str(), runs}, {part, runs}, {"R", runs}});
    }
  }

  void AddSide(const storage::TTeamBoxscore& side, const storage::TTeamBoxscore& other) {
    const std::string team = side.GetTeamName();
    Books[team].WinsAgainst[other.Team.Abbreviation] += side.Stats.Totals.Runs > other.Stats.Totals.Runs;
    ++Games[team];
    for (const std::string& name : {team, League.GetName()}) {
      Add(Books[name].Batting, {{"LOB", side.Stats.Totals.LeftOnBase}});
      Add(Books[name].Fielding[0], {{"DP", side.Stats.Totals.DoublePlays}, {"TP", side.Stats.Totals.TriplePlays}});
    }
    for (const auto& line : side.BuildElements(storage::TTeamBoxscore::TOrder::Entry)) {
      const std::string player = line.Player->GetName(storage::TNameFormat::LastFirst);
      TeamOf[player] = team;
      for (const std::string& name : {player, team + player, team, League.GetName()}) AddLine(Books[name], *line.Stats);
    }
  }

  // Every row, in every column that is summed here. The rows of players have a prefix when they are a team's share.
  template <class TGetSums>
  void ExpectRows(const RTable& table, TGetSums getSums, const std::string& prefix = "") {
    for (std::size_t row = 0; row < table.Rows.size(); ++row) {
      const std::string& name = table.Rows[row].front();
      const bool isPlayer = TeamOf.contains(name);
      if (!Books.contains(name)) continue;  // the total of a position
      TSums sums = WithRates(getSums(Books.at(isPlayer ? prefix + name : name)));
      if (!isPlayer && !table.GetRow(row).contains("GS") && !table.GetRow(row).contains("GF")) sums.erase("G");
      for (const auto& [heading, text] : table.GetRow(row)) {
        if (!sums.contains(heading)) continue;
        EXPECT_TRUE(Shows(text, sums[heading])) << name << ' ' << heading << ": " << text << ", not " << sums[heading];
        ++Compared;
      }
    }
  }

  void ExpectPlayers(const storage::TBBComponent& component, const std::string& prefix) {
    const std::pair<TReportKind, TSums RBook::*> lists[] = {
        {PlayerBatting, &RBook::Batting}, {PlayerPitching, &RBook::Pitching}, {ReliefPitching, &RBook::Relief}};
    for (const auto& [kind, sums] : lists) {
      for (const RTable& table : GetTables(CreateReport(component, {kind}))) {
        ExpectRows(
            table, [sums = sums](RBook& book) { return book.*sums; }, prefix);
      }
    }
  }

  // The listed and the tied are the best of those who have the figure.
  template <class TGetValue>
  void ExpectLeaders(const std::vector<RTable>& boxes, const std::string& heading, TGetValue getValue) {
    const auto box = std::ranges::find(boxes, heading, [](const RTable& table) { return table.Above.back(); });
    ASSERT_NE(box, boxes.end()) << heading;
    std::vector<double> values;
    for (const auto& [player, team] : TeamOf) {
      if (const std::optional<double> value = getValue(Books[player], Games[team])) values.push_back(*value);
    }
    std::ranges::sort(values);
    if (!heading.starts_with("lowest")) std::ranges::reverse(values);
    const auto tied = values[9] == values[10] ? std::ranges::count(values, values[10]) : 0;
    const auto listed = tied > 0 ? std::ranges::find(values, values[10]) - values.begin() : 10;
    ASSERT_EQ(std::ssize(box->Rows), listed) << heading;
    EXPECT_EQ(box->Below.empty() ? 0 : std::stoi(box->Below), tied) << heading;
    for (std::size_t row = 0; row < box->Rows.size(); ++row) {
      const std::string& player = box->Rows[row].front();
      EXPECT_TRUE(Shows(box->Rows[row].end()[-2], values[row])) << heading << ' ' << player;
      EXPECT_EQ(getValue(Books[player], Games[TeamOf[player]]), values[row]) << heading << ' ' << player;
    }
  }

  std::unique_ptr<midseason::TSeason> Season;
  storage::TOrganization& League;
  std::map<std::string, RBook> Books;
  std::map<std::string, std::string> TeamOf;
  std::map<std::string, int> Games;
  std::map<std::string, TSums> Scoring;  // by the first two cells of the row
  int Compared = 0;

  explicit AgainstBoxscores(int days = 60)
      : Season(std::make_unique<midseason::TSeason>(days)), League(Season->GetOrganization()) {}
};

TEST_F(AgainstBoxscores, ClubsPlayersLeadersAndRecordsAgree) {
  ReadBoxscores();
  ExpectRows(GetTables(CreateReport(League, {ClubBatting}))[0], [](RBook& book) { return book.Batting; });
  ExpectRows(GetTables(CreateReport(League, {ClubPitching}))[0], [](RBook& book) { return book.Pitching; });
  ExpectRows(GetTables(CreateReport(League, {ClubFielding}))[0], [](RBook& book) { return book.Fielding[0]; });
  EXPECT_EQ(Compared, 17 * (14 + 15 + 7)) << "sixteen clubs and their total";

  Compared = 0;
  for (const auto& division : League.GetDivisions()) {
    const std::vector<RTable> summary = GetTables(CreateReport(*division, {Summary}));
    ExpectRows(summary[0], [](RBook& book) { return book.Batting; });
    ExpectRows(summary[1], [](RBook& book) { return book.Pitching; });
    ExpectRows(summary[2], [](RBook& book) { return book.Fielding[0]; });
  }
  EXPECT_EQ(Compared, 16 * (14 + 15 + 7));

  Compared = 0;
  for (const RTable& table : GetTables(CreateReport(League, {ClubScoring}))) {
    for (std::size_t row = 0; row < table.Rows.size(); ++row) {
      const std::string name = table.GetRow(0)["Tm"] + table.GetRow(row)["Inn"];
      for (const auto& [heading, runs] : Scoring[name]) {
        EXPECT_TRUE(Shows(table.GetRow(row)[heading], runs)) << name << ' ' << heading;
        ++Compared;
      }
    }
  }
  EXPECT_GE(Compared, (16 * 2 + 1) * 13);

  for (const storage::TTeam* team : {League.GetTeams().front().get(), League.GetTeams().back().get()}) {
    Compared = 0;
    ExpectPlayers(*team, team->GetFullName());
    const std::vector<RTable> positions = GetTables(CreateReport(*team, {PlayerFielding}));
    const int order[] = {2, 2, 3, 4, 5, 6, 7, 8, 9, 1};
    for (std::size_t i = 0; i < std::size(order); ++i) {
      ExpectRows(
          positions.at(i), [&](RBook& book) { return book.Fielding[order[i]]; }, team->GetFullName());
    }
    EXPECT_GT(Compared, 500);
  }

  Compared = 0;
  for (const RTable& table : GetTables(CreateReport(League, {TeamVsTeam}))) {
    for (std::size_t row = 0; row < table.Rows.size(); ++row) {
      const std::string& name = table.Rows[row].front();
      for (const auto& other : League.GetTeams()) {
        const std::string text = table.GetRow(row)[other->GetAbbreviation()];
        if (text.empty()) continue;
        const auto self =
            std::ranges::find(League.GetTeams(), name, [](const auto& team) { return team->GetFullName(); });
        EXPECT_EQ(std::stoi(text), Books[name].WinsAgainst[other->GetAbbreviation()]) << name;
        EXPECT_EQ(std::stoi(text.substr(text.find('-') + 1)),
                  Books[other->GetFullName()].WinsAgainst[(*self)->GetAbbreviation()]);
        ++Compared;
      }
    }
  }
  EXPECT_GE(Compared, 16 * 7);

  const auto expectCounts = [&](TReportKind kind, TSums RBook::*sums, const std::map<std::string, std::string>& boxes) {
    const std::vector<RTable> tables = GetTables(CreateReport(League, {kind}));
    for (const auto& [heading, column] : boxes) {
      ExpectLeaders(tables, heading, [&, &key = column](RBook& book, int games) -> std::optional<double> {
        TSums s = WithRates(book.*sums);
        if (key == "AVG" && s["AB"] + s["BB"] + s["HBP"] + s["SH"] + s["SF"] < (games * 31 + 5) / 10) return {};
        if (key == "ERA" && s["outs"] < 3 * games) return {};
        return s[key];
      });
    }
  };
  expectCounts(BattingLeaders, &RBook::Batting,
               {{"highest Batting Average", "AVG"},
                {"most Hits", "H"},
                {"most Triples", "3B"},
                {"most Runs Batted In", "RBI"},
                {"most Stolen Bases", "SB"}});
  expectCounts(PitchingLeaders, &RBook::Pitching,
               {{"lowest Earned Run Average", "ERA"},
                {"most Strikeouts", "SO"},
                {"most Innings Pitched", "IP"},
                {"most Quality Starts", "QS"},
                {"best Wins - Losses", "W"}});
  expectCounts(ReliefLeaders, &RBook::Relief,
               {{"most Saves", "SV"},
                {"most Games in Relief", "G"},
                {"most Holds", "HLD"},
                {"most Blown Saves", "BS"},
                {"most Games Finished", "GF"}});
  for (const std::string streak : {"Hitting Streak Current", "Hitting Streak Season", "Doubles Streak Season",
                                   "Hitless Streak Current", "Hitless Streak Season"}) {
    expectCounts(StreakLeaders, &RBook::Streaks, {{"longest " + streak, streak}});
  }
  const std::vector<RTable> fielders = GetTables(CreateReport(League, {FieldingLeaders}));
  for (const auto& [position, name] : std::map<int, std::string>{
           {2, "Catcher"}, {3, "First Base"}, {4, "Second Base"}, {6, "Shortstop"}, {8, "Center Field"}}) {
    ExpectLeaders(fielders, "highest Fielding Average " + name, [at = position](RBook& book, int games) {
      TSums s = WithRates(book.Fielding[at]);
      return s["played"] / 11.11 >= games ? std::optional(s["FLD"]) : std::nullopt;
    });
  }
}

class AfterATrade : public AgainstBoxscores {
protected:
  AfterATrade() : AgainstBoxscores(10) {}
};

TEST_F(AfterATrade, APlayerHasOneRowInTheOrganizationAndHisShareWithEachTeam) {
  storage::TTeam* teams[] = {League.GetTeams()[0].get(), League.GetTeams()[1].get()};
  const auto findShortstop = [](const storage::TTeam& team) {
    int slot = 1;
    while (team.GetLineups().front().GetSlot(slot).Position != storage::TPosition::Shortstop) ++slot;
    return team.GetLineups().front().GetSlot(slot).Player;
  };
  const storage::TPlayerId traded[] = {findShortstop(*teams[0]), findShortstop(*teams[1])};
  for (const int side : {0, 1}) {
    storage::TTeamSchedule& plans = League.GetSchedule().EditTeamSchedule(teams[side]->GetId());
    for (storage::TLineupList* lineups : {&plans.AgainstLeft, &plans.AgainstRight}) {
      for (auto& lineup : *lineups) {
        const int slot = lineup ? lineup->FindPlayerSlot(traded[side]) : 0;
        if (slot > 0) lineup->SetSlot(slot, traded[1 - side], lineup->GetSlot(slot).Position);
      }
    }
    teams[side]->RemovePlayer(traded[side]);
    teams[side]->AddPlayer(traded[1 - side]);
  }
  const auto playGame = [&] {
    Season->PlayOn();
    Season->AddGameToSeason();
  };
  for (int day = 0; day < 5; ++day) {
    const int today = League.GetSchedule().GetCurrentDay();
    for (std::size_t game = League.GetSchedule().GetGames(today).size(); game > 0; --game) playGame();
  }
  ReadBoxscores();

  const std::string name = League.GetDataDisk().GetPlayerById(traded[0])->GetName(storage::TNameFormat::LastFirst);
  for (const storage::TBBComponent* component : std::vector<storage::TBBComponent*>{&League, teams[0], teams[1]}) {
    const std::string prefix = component == &League ? "" : component->GetLongName();
    ASSERT_GT(Books[prefix + name].Batting["AB"], 0);
    const RTable table = GetTables(CreateReport(*component, {PlayerBatting}))[0];
    EXPECT_EQ(std::ranges::count(table.Rows, name, [](const auto& row) { return row.front(); }), 1);
    ExpectPlayers(*component, prefix);
  }
}

}  // namespace
}  // namespace stats
