#include "bench/League.h"

#include <algorithm>
#include <iterator>
#include <stdexcept>

#include "storage/teams/Organization.h"

namespace bench {

namespace fs = std::filesystem;

using storage::TLineup;
using storage::TSide;

namespace {

const TLineup& TakeTurn(const storage::TLineupList& lineups, int game) {
  if (lineups.empty()) throw std::runtime_error("A team has no rotation, or no lineups to go with it.");
  return lineups[static_cast<std::size_t>(game) % lineups.size()].value();
}

}  // namespace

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
  const storage::TGame& game = GetScheduledGame(number);
  const std::pair<TSide, const storage::TGame::RSide*> sides[] = {{TSide::Home, &game.Home},
                                                                  {TSide::Visitors, &game.Visitors}};
  for (const auto& [side, played] : sides) {
    const storage::TTeamSchedule& team = *FSchedule->FindTeamSchedule(played->Team);
    engine.SetTeam(side, FSchedule->GetOrganization().FindTeam(played->Team), team.Manager ? &*team.Manager : nullptr,
                   side == TSide::Home);  // with its rules
  }
  const bool usesDesignatedHitter = engine.GetRules().DesignatedHitter;
  for (const auto& [side, played] : sides) {
    const auto& opponent = side == TSide::Home ? game.Visitors : game.Home;
    const TLineup& opponents = TakeTurn(FSchedule->FindTeamSchedule(opponent.Team)->Rotation, opponent.Number);
    const bool isLeftHander =
        FDisk->GetPlayerById(opponents.GetInfo().Pitcher)->GetRecord().Throws == storage::THand::Left;
    const storage::TTeamSchedule& team = *FSchedule->FindTeamSchedule(played->Team);
    TLineup lineup;
    lineup.FillFrom(TakeTurn(team.Rotation, played->Number), usesDesignatedHitter, true);
    lineup.FillFrom(TakeTurn(isLeftHander ? team.AgainstLeft : team.AgainstRight, played->Number), usesDesignatedHitter,
                    true);
    engine.EditCard(side).LoadLineup(&lineup);
  }
}

}  // namespace bench
