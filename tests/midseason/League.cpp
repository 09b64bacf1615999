#include "tests/midseason/League.h"

#include <algorithm>
#include <iterator>
#include <stdexcept>

#include "game/league/LeagueGame.h"
#include "game/league/Park.h"
#include "league/season/results/AfterGame.h"
#include "league/season/results/SeasonReset.h"
#include "storage/season/Boxscore.h"
#include "storage/teams/Organization.h"

namespace midseason {

namespace fs = std::filesystem;

std::unique_ptr<storage::TDataDisk> OpenFirstDisk(const fs::path& dataFolder) {
  std::vector<std::string> names;
  for (const auto& entry : fs::directory_iterator(dataFolder)) {
    if (entry.path().extension() == ".WDD") names.push_back(entry.path().stem().string());
  }
  if (names.empty()) throw std::runtime_error("There is no data disk in " + dataFolder.string() + ".");
  return std::make_unique<storage::TDataDisk>(dataFolder, std::ranges::min(names));
}

TLeague::TLeague(const fs::path& dataFolder) : FDisk(OpenFirstDisk(dataFolder)) {
  const auto& organizations = FDisk->GetOrganizations();
  if (organizations.empty()) throw std::runtime_error("The data disk has no organization.");
  FSchedule = &organizations.front()->GetSchedule();
  for (int day = 0; day < FSchedule->GetSeasonLength(); ++day) {
    std::ranges::copy(FSchedule->GetGames(day), std::back_inserter(FGames));
  }
  if (FGames.empty()) throw std::runtime_error("The organization has no schedule.");
}

int TLeague::GetDay(unsigned number) const {
  const storage::TGame& game = GetScheduledGame(number);
  int day = 0;
  while (FSchedule->GetTeamGame(game.Home.Team, day) != &game) ++day;
  return day;
}

void TLeague::SetUpGame(engine::TBaseballEngine& engine, unsigned number) const {
  const storage::TComponentId home = GetScheduledGame(number).Home.Team;
  const auto setup = season::PrepareGame(*FSchedule, home, GetDay(number), 1, engine.GetRules(), engine.GetRandom());
  game::LoadSetup(engine, FSchedule->GetOrganization(), setup.value());
  if (const auto park = FParks.find(home); park != FParks.end()) engine.SetPark(park->second);
}

void TLeague::OpenParks(const storage::TBaseballProfile& profile) {
  for (const auto& team : FSchedule->GetOrganization().GetTeams()) {
    const storage::TFieldOptions field(profile, "FL-D" + team->GetBallparkCode(), false);
    FParks[team->GetId()] = game::GetPark(field, FSchedule->GetDate(0).Year);
  }
}

void TLeague::BeginSeason(storage::TInjuryRules injuryRules) {
  storage::RSeasonSettings settings = FSchedule->GetSeasonSettings();
  settings.InjuryRules = injuryRules;
  FSchedule->SetSeasonSettings(settings);
  if (storage::TAPMManager* manager = FSchedule->GetAPMManager()) manager->DeleteCurrentRecords();
  season::ResetTeamRecords(FSchedule->GetOrganization());
}

void TLeague::KeepCondition(engine::TBaseballEngine& engine, unsigned number) {
  storage::TAPMManager* manager = FSchedule->GetAPMManager();
  if (!manager) return;
  const auto after = season::UpdateAfterGame(*FSchedule, engine.CreateBoxscore(), GetDay(number), engine.GetRandom());
  for (const auto& record : after.Records) manager->SaveStatus(record);
  // A player's share of the season depends on the games that his team has won and lost.
  for (const storage::TSide side : {storage::TSide::Visitors, storage::TSide::Home}) {
    storage::TTeam& team = *FSchedule->GetOrganization().FindTeam(engine.GetLineupCard(side).GetTeam()->GetId());
    const int lead = engine.GetRunLead(side);
    team.SetWinsLosses(team.GetRecord().Wins + (lead > 0), team.GetRecord().Losses + (lead < 0));
  }
}

}  // namespace midseason
