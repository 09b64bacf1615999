#include "bench/PlayedSeason.h"

#include <chrono>
#include <cstdio>

#include "league/season/play/LeaguePlay.h"
#include "league/season/schedules/ScheduleGenerator.h"
#include "storage/disks/SaveDataDisk.h"
#include "tests/midseason/League.h"
#include "tests/midseason/LeaguePlayer.h"

namespace bench {

namespace {

using TClock = std::chrono::steady_clock;
using TSeconds = std::chrono::duration<double>;

int CountGames(const storage::TSchedule& schedule) {
  std::size_t games = 0;
  for (int day = 0; day < schedule.GetSeasonLength(); ++day) games += schedule.GetGames(day).size();
  return static_cast<int>(games);
}

// Every team's game of every tenth day.
void MakeDoubleheaders(storage::TSchedule& schedule) {
  for (int day = 3; day < schedule.GetSeasonLength(); day += 10) {
    for (const storage::TGame* game : schedule.GetGames(day)) {
      const storage::TComponentId home = game->Home.Team, visitors = game->Visitors.Team;
      schedule.DeleteGame(home, day);
      schedule.AddScheduledGame(day, home, storage::TGameKind::DoubleHeader, visitors);
    }
  }
}

// Compares the lineups that take the field with those that were planned.
class TLineupTally {
public:
  TLineupTally(const storage::TDataDisk& disk, int shown) : FDisk(disk), FShown(shown) {}

  void Add(const storage::TLineup& planned, const storage::TLineup& played) {
    constexpr int showsEach = 97;  // so that they come from all over the season
    ++FLineups;
    FPlannedStarts += planned.GetInfo().Pitcher == played.GetInfo().Pitcher;
    const bool isRebuilt = Describe(planned, false) != Describe(played, false);
    if (isRebuilt && ++FRebuilt % showsEach == 0 && FShown-- > 0) {
      std::printf("planned:%s\nplayed: %s\n\n", Describe(planned, true).c_str(), Describe(played, true).c_str());
    }
  }

  void Print() const {
    std::printf("planned_starts %.3f\nrebuilt_lineups %.3f\n", FPlannedStarts / FLineups, FRebuilt / FLineups);
  }

private:
  std::string Describe(const storage::TLineup& lineup, bool withPitcher) const {
    constexpr const char* positions[] = {"-", "P", "C", "1B", "2B", "3B", "SS", "LF", "CF", "RF", "DH"};
    std::string text;
    for (int slot = 1; slot <= storage::TLineup::SlotCount; ++slot) {
      const auto [id, position] = lineup.GetSlot(slot);
      const storage::TPlayer* player = FDisk.GetPlayerById(id);
      if (!player || (!withPitcher && position == storage::TPosition::Pitcher)) continue;
      const int own = player->GetPrimaryPosition();
      const char* usual = own == ToInt(storage::TPosition::LeftField) ? "OF" : positions[own];
      text += " " + player->GetRecord().LastName + "(" + usual + ") " + positions[ToInt(position)] + ",";
    }
    return text;
  }

  const storage::TDataDisk& FDisk;
  int FShown;
  double FLineups = 0;
  int FPlannedStarts = 0, FRebuilt = 0;
};

}  // namespace

void PrepareSeason(const std::filesystem::path& dataFolder, const RSeasonPlan& plan) {
  const auto disk = midseason::OpenFirstDisk(dataFolder);
  storage::TSchedule& schedule = disk->GetOrganizations().front()->GetSchedule();
  season::RGenerateOptions options{.NoDoubleheaders = true};
  options.DivisionGames.fill(30);
  options.LeagueGames.fill(18);
  platform::TRandom random(1);
  while (CountGames(schedule) < plan.Games) season::BuildSchedule(options, schedule, random);
  if (plan.Doubleheaders) MakeDoubleheaders(schedule);

  storage::RSeasonSettings settings = schedule.GetSeasonSettings();
  settings.InjuryRules = plan.InjuryRules;
  settings.PitcherDurability = plan.Durability;
  settings.ReducedInjuries = plan.ReducedInjuries;
  settings.PregamePlatoon = plan.Platoon;
  settings.BenchRotation = plan.BenchRotation;
  schedule.SetSeasonSettings(settings);
  storage::SaveDataDisk(*disk);
}

void PlaySeason(const std::filesystem::path& installation, int games, int shownLineups, std::uint32_t seed,
                platform::TNotices& notices) {
  storage::TBaseballProfile profile;
  storage::TDataDiskCollection disks(profile);
  const storage::TDataDisk& disk = *disks.GetDataDiskList().at(0);
  season::TLeagueState state(disks, notices, seed);
  state.SetCurrentOrganization(*disk.GetOrganizations().at(0));
  season::TLeaguePlay play(state);
  midseason::TLeaguePlayer player(installation, seed, notices);
  TLineupTally lineups(disk, shownLineups);

  constexpr platform::TConnectionId conversation{1};
  const auto start = TClock::now();
  TSeconds saving{};
  int played = 0;
  for (; played < games; ++played) {
    const auto list = play.OfferGames(conversation, storage::TGameControl::Automatic);
    if (!list || list->Games.empty() || !play.ClaimGame(conversation, list->Games.front())) break;
    const storage::TGameListElement& game = list->Games.front();
    const season::RAuthorizedGame authorized = play.AuthorizeGame(conversation).value();
    const auto planned = season::GetGameSetup(*state.GetSchedule(), game.HomeTeam, game.Day, game.GameOfDay, {});
    for (const auto team : {game.HomeTeam, game.VisitingTeam}) {
      lineups.Add(planned->Of(team).Lineup, authorized.Setup.Of(team).Lineup);
    }
    const season::RReportedGame reported = player.Play(game, authorized);
    const auto over = TClock::now();
    if (!play.UpdateScore(conversation, reported)) throw std::runtime_error("A result wasn't taken.");
    saving += TClock::now() - over;
  }
  play.EndConversation(conversation);
  std::printf("season_seconds %.1f\nsaving_ms %.2f\n", TSeconds(TClock::now() - start).count(),
              1000 * saving.count() / played);
  lineups.Print();
}

}  // namespace bench
