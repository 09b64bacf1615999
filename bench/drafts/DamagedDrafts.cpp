// damaged_drafts FIRST COUNT: damaged draft and profile files are loaded, and then drafted with. Build it with the
// sanitizers.
#include <cstdio>

#include "bench/safety/Trials.h"
#include "editor/drafts/DraftTexts.h"
#include "editor/drafts/PickEdits.h"
#include "tests/editor/SampleDraft.h"
#include "tests/support/Damage.h"

namespace {

using namespace editor;
namespace fs = std::filesystem;

constexpr const char* ExportedScout = "Scout.exported";
constexpr const char* ExportedGM = "GM.exported";

// A person cuts a player if he may, and then lets the time run out.
void PlayTurns(TDraft& draft, TTestUser& user, int turns) {
  for (; turns > 0 && !draft.GetEnd(); --turns) {
    for (const tDraftChoice& pick : draft.PlayComputersTurn()) DescribePick(draft.GetOrganization(), pick);
    if (draft.GetEnd() || draft.IsComputersTurn()) continue;
    TTeam& team = *draft.GetTeam();
    draft.BeginPersonsTurn();
    if (draft.GetKind() == TDraftKind::Waiver && !team.GetRoster().empty()) {
      TRosterMoves(user.Editing, TDraftKind::Waiver).Release(team, *team.GetRosterPlayers().front());
    }
    while (draft.GetSecondsLeft() > 0) draft.CountSecond();
    draft.ActAtTimeLimit();
  }
}

// Four teams in the middle of both drafts, with scouts and GMs of every type.
void MakeLeague(TStarterDisks& disks) {
  TOrganization& league = MakeDraftLeague(disks, 4, 50);
  TProfiles profiles(platform::GetDataFolder());
  EnterAllTeams(league, nullptr);
  for (int type = 0; type < 4; ++type) {
    const std::string name = "Number " + std::to_string(type);
    const RGMPolicy policy{.Type = TGMType(type), .TakesBestStarter = type == 1, .TakesBestPlayer = type == 2};
    TTeam& team = *league.GetTeams()[static_cast<std::size_t>(type)];
    AssignGM(team, profiles.GetGMProfiles().Find(profiles.GetGMProfiles().Store(name, policy)));
    AssignScout(team, profiles.GetScout(profiles.GetScoutProfiles().Store(name, {.Average = std::int16_t(type)})));
  }
  profiles.SaveProfiles();
  ExportProfile(platform::GetDataFolder() / ExportedScout, profiles.GetScout(1));
  ExportProfile(platform::GetDataFolder() / ExportedGM, *profiles.GetGMProfiles().Find(3));

  TTestUser user;
  InitializeDraft(league, {.Rounds = 5, .TimeLimit = TTimeLimit::DefaultPlayer, .Minutes = 1});
  SetWaiverRules(league, {.Type = TWaiverType::FromWaiverList, .HasTimeLimit = true});
  TPlayerDraft draft(league, {user.Changes, profiles});
  PlayTurns(draft, user, 6);
  for (int run = 0; run < 3; ++run) {
    TWaiverDraft waivers(league, {user.Changes, profiles});
    PlayTurns(waivers, user, INT_MAX);
  }
  storage::SaveDataDisk(disks.GetOwn());
}

template <class TKind>
void Draft(TOrganization& league, const TProfiles& profiles, bool keepsResults) {
  TTestUser user;
  TKind draft(league, {user.Changes, profiles});
  PlayTurns(draft, user, INT_MAX);
  DescribeEnd(draft);
  if (!keepsResults) draft.ThrowAway();
}

void TradeAndEdit(TOrganization& league) {
  const TChanges changes;
  TPickTrades trades(league);
  if (trades.GetPicks().empty()) return;
  trades.Trade(0, *league.GetTeams().back());
  trades.Void(trades.GetPicks().size() - 1);
  trades.Apply(changes);
  TPickEdits edits(league);
  if (!edits.GetPicks().empty()) edits.Replace(0, *edits.GetUndrafted().front());
  edits.Apply(changes);
}

// False: a file was refused. Any other exception ends the process, and counts as a fault.
bool UseFiles(bool keepsResults) try {
  const fs::path folder = platform::GetDataFolder();
  TDataDisk disk(folder, "Mine");
  TOrganization& league = *disk.GetOrganizations().at(0);
  TProfiles profiles(folder);
  profiles.GetScoutProfiles();
  profiles.GetGMProfiles();
  const bool areRead = profiles.TakeFailures().empty();
  if (areRead) {
    profiles.GetScoutProfiles().Store("Number 0", ImportProfile<tUserScout>(folder / ExportedScout).Settings);
    profiles.GetGMProfiles().Store("Number 2", ImportProfile<tUserGM>(folder / ExportedGM).Settings);
  }
  TradeAndEdit(league);
  Draft<TPlayerDraft>(league, profiles, keepsResults);
  Draft<TWaiverDraft>(league, profiles, keepsResults);
  return areRead;
} catch (const platform::EFileError&) {
  return false;
}

// Most faults in a line of numbers are refused at once; other digits get further.
platform::TBytes ChangeDigits(platform::TBytes bytes, platform::TRandom& random) {
  for (int changes = 1 + random.Draw(20); changes > 0; --changes) {
    std::uint8_t& byte = bytes[static_cast<std::size_t>(random.Draw(static_cast<int>(bytes.size())))];
    if (std::isdigit(byte)) byte = static_cast<std::uint8_t>('0' + random.Draw(10));
  }
  return bytes;
}

}  // namespace

int main(int argc, char** argv) {
  if (argc != 3) return std::fputs("damaged_drafts FIRST COUNT\n", stderr), 2;
  TStarterDisks disks;
  MakeLeague(disks);
  const fs::path data = platform::GetDataFolder(), league = disks.GetOwn().GetOrganizations()[0]->GetFolder();
  std::vector<std::pair<fs::path, platform::TBytes>> files;
  for (const fs::path& file : {league / "DRAFT.ORG", league / "WDRAFT.ORG", data / "DRSCOUT.DAT", data / "DRSCOUT.INX",
                               data / "DRAUTOGM.DAT", data / ExportedScout, data / ExportedGM}) {
    files.emplace_back(file, platform::GetDisk().Read(file));
  }
  if (!UseFiles(true)) return std::fputs("The sound files were refused.\n", stderr), 1;
  bench::RunTrials("drafts", std::stoi(argv[1]), std::stoi(argv[2]), [&](int number) {
    platform::TRandom random(static_cast<std::uint32_t>(number) * 2654435761u);
    const auto& [file, sound] = files[static_cast<std::size_t>(number) % files.size()];
    const bool keepsShape = file.extension() == ".ORG" && random.Draw(2) == 0;
    platform::GetDisk().Write(file, keepsShape ? ChangeDigits(sound, random) : support::Damage(sound, random));
    const bool wentThrough = UseFiles(random.Draw(2) == 0);
    platform::GetDisk().Write(file, sound);
    return wentThrough;
  });
}
