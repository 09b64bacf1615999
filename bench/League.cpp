#include "bench/League.h"

#include <algorithm>
#include <stdexcept>

#include "storage/Organization.h"

namespace bench {

namespace fs = std::filesystem;

using storage::TManager;

namespace {

std::unique_ptr<storage::TDataDisk> OpenFirstDisk(const fs::path& dataFolder) {
  std::vector<std::string> names;
  for (const auto& entry : fs::directory_iterator(dataFolder)) {
    if (entry.path().extension() == ".WDD") names.push_back(entry.path().stem().string());
  }
  if (names.empty()) throw std::runtime_error("There is no data disk in " + dataFolder.string() + ".");
  return std::make_unique<storage::TDataDisk>(dataFolder, std::ranges::min(names));
}

std::vector<TManager> FindManagers() {
  std::vector<TManager> managers;
  for (int number = 1; number < 100; ++number) {
    TManager manager("", std::to_string(number), 0);
    if (manager.HasDefinition()) managers.push_back(std::move(manager));
  }
  if (managers.empty()) throw std::runtime_error("There is no computer manager.");
  return managers;
}

}  // namespace

TLeague::TLeague(const fs::path& dataFolder) : FDisk(OpenFirstDisk(dataFolder)) {
  const auto& organizations = FDisk->GetOrganizations();
  if (organizations.empty()) throw std::runtime_error("The data disk has no organization.");
  const std::vector<TManager> managers = FindManagers();
  for (const auto& team : organizations.front()->GetTeams()) {
    RClub club{team.get(), managers[FClubs.size() % managers.size()], {}};
    club.Manager.SetMode(storage::TManagerMode::Auto);
    for (const storage::TLineup& lineup : team->GetLineups()) {
      if (lineup.GetInfo().Complete) club.Lineups.push_back(&lineup);
    }
    if (!club.Lineups.empty()) FClubs.push_back(std::move(club));
  }
  if (FClubs.size() < 2) throw std::runtime_error("Fewer than two teams have a complete lineup.");
}

void TLeague::SetUpGame(engine::TBaseballEngine& engine, unsigned game) const {
  const auto count = static_cast<unsigned>(FClubs.size());
  const unsigned round = game / count;
  const RClub& home = FClubs[game % count];
  const RClub& visitors = FClubs[(game + 1 + round % (count - 1)) % count];
  const auto enter = [&](storage::TSide side, const RClub& club) {
    engine.SetTeam(side, club.Team, &club.Manager, side == storage::TSide::Home);
  };
  enter(storage::TSide::Home, home);  // with the rules
  enter(storage::TSide::Visitors, visitors);
  for (const auto& [side, club] : {std::pair(storage::TSide::Home, &home), {storage::TSide::Visitors, &visitors}}) {
    storage::TLineup lineup;
    lineup.FillFrom(*club->Lineups[round % club->Lineups.size()], engine.GetRules().DesignatedHitter, true);
    engine.EditCard(side).LoadLineup(&lineup);
  }
}

}  // namespace bench
