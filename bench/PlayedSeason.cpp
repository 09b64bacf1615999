#include "bench/PlayedSeason.h"

#include <cstdio>
#include <map>
#include <stdexcept>

#include "bench/League.h"
#include "league/season/schedules/ScheduleGenerator.h"
#include "storage/disks/SaveDataDisk.h"
#include "storage/season/Boxscore.h"
#include "storage/season/Statistics.h"
#include "storage/teams/DataDisk.h"

namespace bench {

namespace {

using TClock = std::chrono::steady_clock;

int CountGames(const storage::TSchedule& schedule) {
  std::size_t games = 0;
  for (int day = 0; day < schedule.GetSeasonLength(); ++day) games += schedule.GetGames(day).size();
  return static_cast<int>(games);
}

void Expect(bool holds, const char* what) {
  if (!holds) throw std::runtime_error(std::string("The season's statistics don't agree: ") + what + ".");
}

// All records of one file, summed by what `getKey` makes of each.
template <class TRecord, class TGetKey>
auto Sum(const storage::TStatistics& statistics, TGetKey getKey) {
  std::map<decltype(getKey(TRecord())), decltype(TRecord::Counts)> sums;
  const auto& file = statistics.Get<TRecord>();
  for (const int number : file.GetOrder()) {
    const TRecord record = file.GetRecord(number);
    sums[getKey(record)] += record.Counts;
  }
  return sums;
}

}  // namespace

void PrepareSeason(const std::filesystem::path& source, const std::filesystem::path& target, int games) {
  namespace fs = std::filesystem;
  for (const std::string& disk : platform::FindFiles(source, "*.WDD")) {
    fs::copy(source / disk, target / disk, fs::copy_options::recursive);
  }
  const auto disk = OpenFirstDisk(target);
  storage::TSchedule& schedule = disk->GetOrganizations().front()->GetSchedule();
  season::RGenerateOptions options{.NoDoubleheaders = true};
  options.DivisionGames.fill(30);
  options.LeagueGames.fill(18);
  platform::TRandom random(1);
  while (CountGames(schedule) < games) season::BuildSchedule(options, schedule, random);
  storage::SaveDataDisk(*disk);
}

TPlayedSeason::TPlayedSeason(storage::TSchedule& schedule, platform::TRandom& random, platform::TNotices& notices)
    : FSchedule(schedule), FResults(schedule, season::UsualCutoffs, random, notices) {}

void TPlayedSeason::FinishGame(const engine::TBaseballEngine& game) {
  const auto start = TClock::now();
  const storage::TBoxscore boxscore = game.CreateBoxscore();
  FResults.FinishGame(boxscore.Home.Key.Team, FSchedule.GetCurrentDay(), 1, game.GetGameResult(), boxscore);
  while (FSchedule.IsCurrentDayComplete() && FSchedule.GetCurrentDay() < FSchedule.GetSeasonLength()) {
    FResults.AdvanceDay();
  }
  const auto applied = TClock::now();
  storage::SaveDataDisk(FSchedule.GetOrganization().GetDataDisk());
  FApplying += applied - start;
  FSaving += TClock::now() - applied;
  ++FGames;
}

void TPlayedSeason::Print() const {
  std::printf("applying_ms %.2f\nsaving_ms %.2f\n", 1000 * FApplying.count() / FGames, 1000 * FSaving.count() / FGames);
}

void CheckSeason(const std::filesystem::path& dataFolder) {
  using enum storage::TTeamCount;
  const auto disk = OpenFirstDisk(dataFolder);
  const storage::TOrganization& organization = *disk->GetOrganizations().front();
  const storage::TSchedule& schedule = organization.GetSchedule();
  const storage::TStatistics& statistics = organization.GetStatistics();

  int games = 0, runs = 0;
  std::map<storage::TComponentId, int> wins;
  for (int day = 0; day < schedule.GetSeasonLength(); ++day) {
    for (const storage::TGame* game : schedule.GetGames(day)) {
      const storage::TGameHistory* history = game->GetGameHistory(1);
      if (!history || !history->Result) continue;
      Expect(history->Applied, "a game was left out");
      const auto& result = *history->Result;
      ++games;
      runs += result.Visitors.Runs + result.Home.Runs;
      ++wins[(result.Visitors.Runs > result.Home.Runs ? game->Visitors : game->Home).Team];
    }
  }

  const auto batting = Sum<storage::RPlayerBatting>(statistics, [](const auto& record) { return record.Team; });
  const auto pitching =
      Sum<storage::RPlayerPitching>(statistics, [](const auto& record) { return std::pair(record.Team, record.Role); });
  const auto fielding = Sum<storage::RPlayerFielding>(
      statistics, [](const auto& record) { return std::pair(record.Team, record.Position); });
  const auto fieldingOfTeams = Sum<storage::RTeamFielding>(
      statistics, [](const auto& record) { return std::pair(record.Team, record.Position); });
  Expect(fielding == fieldingOfTeams, "the players' fielding and their teams'");

  storage::TBattingCounts batted;
  storage::TPitchingCounts pitched;
  int allWins = 0, allLosses = 0, scored = 0, allowed = 0;
  const auto& teams = statistics.Get<storage::RTeamBatting>();
  for (const int number : teams.GetOrder()) {
    const storage::RTeamBatting team = teams.GetRecord(number);
    Expect(batting.at(team.Team) == team.Batting, "the batters and their teams");
    Expect(pitching.at({team.Team, storage::TPitchingRole::Starting}) == team.Starters, "the starters and their teams");
    Expect(pitching.at({team.Team, storage::TPitchingRole::Relief}) == team.Relievers, "the relievers and their teams");
    const storage::RComponentRecord& record = organization.FindTeam(team.Team)->GetRecord();
    Expect(record.Wins == wins[team.Team], "a team's wins and its results");
    Expect(record.Wins + record.Losses == team.Counts[Games], "a team's record and its games");
    batted += team.Batting;
    (pitched += team.Starters) += team.Relievers;
    allWins += record.Wins;
    allLosses += record.Losses;
    for (int inning = 1; inning <= 10; ++inning) {
      scored += team.Counts[InInning(Runs, inning)];
      allowed += team.Counts[InInning(RunsAllowed, inning)];
    }
  }
  Expect(allWins == games && allLosses == games, "wins, losses and games");
  Expect(scored == runs && allowed == runs, "runs scored and allowed");

  using TBatting = storage::TBattingCount;
  using TPitching = storage::TPitchingCount;
  constexpr std::pair<TBatting, TPitching> pairs[] = {{TBatting::Runs, TPitching::Runs},
                                                      {TBatting::Singles, TPitching::Singles},
                                                      {TBatting::Doubles, TPitching::Doubles},
                                                      {TBatting::Triples, TPitching::Triples},
                                                      {TBatting::HomeRuns, TPitching::HomeRuns},
                                                      {TBatting::Walks, TPitching::Walks},
                                                      {TBatting::Strikeouts, TPitching::Strikeouts},
                                                      {TBatting::HitByPitch, TPitching::HitBatsmen},
                                                      {TBatting::StolenSecond, TPitching::StolenSecond}};
  for (const auto& [made, givenUp] : pairs)
    Expect(batted[made] == pitched[givenUp], "what batters did and pitchers gave up");
  Expect(batted[TBatting::Runs] == runs, "the players' runs and the results");
  std::printf("season_games %d\nseason_runs %d\n", games, runs);
}

}  // namespace bench
