#include "bench/safety/LeagueAtPlay.h"

#include "game/league/LeagueGame.h"
#include "game/reports/GameReports.h"
#include "game/reports/ReportBenchAndBullpen.h"
#include "game/reports/ReportGameScript.h"
#include "game/reports/ReportWhosePitching.h"
#include "league/season/setup/GameSetup.h"
#include "platform/Installation.h"
#include "reports/ReportHtml.h"
#include "reports/ReportStandings.h"
#include "reports/ReportTeamAIMStatus.h"
#include "storage/disks/SaveDataDisk.h"
#include "storage/teams/Organization.h"
#include "tests/midseason/LeaguePlayer.h"

namespace fs = std::filesystem;

namespace bench {

using storage::TSide;

void Require(bool holds, const std::string& what) {
  if (!holds) throw std::logic_error(what);
}

TLeagueAtPlay::TLeagueAtPlay(std::uint32_t seed)
    : FTables(engine::TTables::LoadAnnouncerTables(INSTALLATION "/Tables", *this)),
      FSymbols(playbyplay::LoadAnnouncerSymbols(INSTALLATION "/Audio", *this)),
      FRandom(seed),
      FWordRandom(seed) {
  ReadAnew();
}

void TLeagueAtPlay::ReadAnew() {
  FAnnouncer.reset();
  FGame.reset();
  FDisks.emplace(FSettings);
}

storage::TDataDisk& TLeagueAtPlay::GetDisk() {
  if (FDisks->GetDataDiskList().empty()) throw std::runtime_error("There is no data disk.");
  return *FDisks->GetDataDiskList().back();
}

storage::TOrganization& TLeagueAtPlay::GetOrganization() {
  constexpr storage::TOrganizationId first{1};
  GetDisk().CheckOrganization(first);
  if (!GetDisk().FindOrganization(first)) throw std::runtime_error("There is no league.");
  return *GetDisk().FindOrganization(first);
}

season::TGameResults TLeagueAtPlay::GetResults() {
  return {GetOrganization().GetSchedule(), season::UsualCutoffs, FRandom, *this};
}

int TLeagueAtPlay::CountResults() {
  const storage::TSchedule& schedule = GetOrganization().GetSchedule();
  int count = 0;
  for (int day = 0; day <= schedule.GetCurrentDay(); ++day) {
    for (const storage::TGame* game : schedule.GetGames(day)) {
      count += IsFinal(game->GetGameState(1)) + IsFinal(game->GetGameState(2));
    }
  }
  return count;
}

void TLeagueAtPlay::BeginGame(const engine::RPark& park) {
  using enum storage::TGameControl;
  const storage::TSchedule& schedule = GetOrganization().GetSchedule();
  const int day = schedule.GetCurrentDay();
  const auto games = schedule.CreateGameList(day, {storage::TGameStatus::Ready}, {Manual, Automatic});
  if (games.empty()) throw std::runtime_error("There is no game to play.");
  FScheduled = games.front();

  FAnnouncer.reset();
  platform::TNotices& notices = *this;
  FGame.emplace(FTables, FRandom, notices);
  FAnnouncer.emplace(playbyplay::RAnnouncer{*FGame, FSymbols, FWordRandom, notices});
  FGame->SetObserver(this);
  FGame->SetSoundOptions({.BroadcastLevel = 4});
  auto setup = season::PrepareGame(schedule, FScheduled.HomeTeam, day, FScheduled.GameOfDay, {}, FRandom).value();
  setup.Rules.BallparkEffects = true;
  game::LoadSetup(*FGame, GetOrganization(), setup);
  FGame->SetPark(park);
  FGame->SetGameIdentity({.Date = FScheduled.Date,
                          .LeagueValueA = FScheduled.VisitorsGameNumber,
                          .LeagueValueB = FScheduled.HomeGameNumber});
  FGame->ExecuteCommand(engine::TCommand::PlayGame);
  if (FGame->GetState() == engine::TGameState::BeforeGame) throw std::runtime_error("A lineup is incomplete.");
}

void TLeagueAtPlay::PlayGame() {
  engine::TManagerLibrary managers;
  midseason::PlayToEnd(*FGame, managers, *this);
}

void TLeagueAtPlay::MakeGameReports() {
  using reports::WriteHTML;
  WriteHTML(game::MakeBoxscoreReport(*FGame));
  WriteHTML(game::TReportGameScript(*FGame, FAnnouncer->GetLines(), {}));
  for (const auto kind : {game::TBenchReport::DefensiveBullpen, game::TBenchReport::OffensiveBatters}) {
    if (FGame->IsInProgress()) WriteHTML(game::TReportBenchAndBullpen(*FGame, kind));
  }
  for (const TSide side : {TSide::Visitors, TSide::Home}) {
    const engine::TLineupCardForGame& card = FGame->GetLineupCard(side);
    const auto shown = side == TSide::Home ? storage::TPosition::Pitcher : storage::TPosition::Catcher;
    WriteHTML(game::TReportWhosePitching(*FGame, side));
    if (const storage::TPlayer* player = card.GetPlayer(card.GetPositionPlayer(shown))) {
      WriteHTML(reports::TReportPlayer(game::FindPlayer(*FGame, side, player->GetId())));
    }
  }
}

void TLeagueAtPlay::MakeSeasonReports() {
  reports::WriteHTML(reports::TReportStandings(GetOrganization()));
  if (const storage::TTeam* team = GetOrganization().FindTeam(FScheduled.HomeTeam)) {
    reports::WriteHTML(reports::TReportTeamAIMStatus(*team));
  }
}

void TLeagueAtPlay::FinishGame() {
  season::TGameResults results = GetResults();
  results.FinishGame(FScheduled.HomeTeam, FScheduled.Day, FScheduled.GameOfDay, FGame->GetGameResult(),
                     FGame->CreateBoxscore());
  const storage::TSchedule& schedule = GetOrganization().GetSchedule();
  while (schedule.IsCurrentDayComplete() && schedule.GetCurrentDay() < schedule.GetSeasonLength()) results.AdvanceDay();
}

void TLeagueAtPlay::Save() {
  storage::SaveDataDisk(GetDisk());
}

void TLeagueAtPlay::PlayAndSave(int games) {
  for (; games > 0; --games) {
    BeginGame();
    PlayGame();
    FinishGame();
    Save();
  }
}

void InstallSeason(int days) {
  platform::GetDisk().CreateFolder(platform::GetDataFolder());
  midseason::InstallLeagues(INSTALLATION);
  TLeagueAtPlay league;
  storage::TSchedule& schedule = league.GetOrganization().GetSchedule();
  for (int day = schedule.GetSeasonLength() - 1; day >= days; --day) {
    for (const storage::TGame* game : schedule.GetGames(day)) schedule.DeleteGame(game->Home.Team, day);
  }
  storage::RSeasonSettings settings = schedule.GetSeasonSettings();
  settings.InjuryRules = storage::TInjuryRules::AllInjuries;
  schedule.SetSeasonSettings(settings);
  league.Save();
}

TSeasonHome::TSeasonHome(int games, int days, const fs::path& parent) : TTestFolder(parent) {
  setenv("YOLT_HOME", GetPath().c_str(), 1);
  platform::GetDisk().CreateFolder(platform::GetDataFolder());
  fs::copy(INSTALLATION "/Managers", platform::GetDataFolder() / "Managers", fs::copy_options::recursive);
  InstallSeason(days);
  TLeagueAtPlay().PlayAndSave(games);
}

void TSeasonHome::Restore(const TContent& content) const {
  for (const std::string& disk : platform::FindFiles(*this / "Data", "*.WDD")) {
    if (!content.contains("Data/" + disk + "/PLAYERS.DAT")) fs::remove_all(*this / "Data" / disk);
  }
  const TContent now = GetContent();
  for (const auto& [file, bytes] : now) {
    if (!content.contains(file)) fs::remove(*this / file);
  }
  for (const auto& [file, bytes] : content) {
    if (const auto there = now.find(file); there == now.end() || there->second != bytes) Put(file, bytes);
  }
}

}  // namespace bench
