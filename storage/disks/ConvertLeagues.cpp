#include "storage/disks/ConvertLeagues.h"

#include <algorithm>
#include <set>
#include <utility>

#include "platform/Text.h"
#include "storage/disks/DistributedLeague.h"
#include "storage/files/RecordFile.h"
#include "storage/files/Texts.h"
#include "storage/season/Schedule.h"
#include "storage/teams/DataDisk.h"
#include "storage/teams/OrganizationGroup.h"
#include "storage/teams/PlayerKeys.h"

namespace fs = std::filesystem;

namespace storage {

namespace {

template <class TRecord>
RDFSFile<TRecord> ReadRecords(const fs::path& file) {
  return {platform::GetDisk().Read(file), file};
}

class TLeagueConverter {
public:
  TLeagueConverter(platform::TSave& save, const RLeagueConversion& conversion)
      : FSave(save),
        FConversion(conversion),
        FLeagueFile(conversion.Source / ("LRECS." + conversion.Season.Extension)),
        FTeamFile(conversion.Source / ("TRECS." + conversion.Season.Extension)),
        FTeams(ReadRecords<RDistributedTeam>(FTeamFile)) {}

  void Run() {
    const auto leagues = ReadRecords<RDistributedLeague>(FLeagueFile);
    for (std::size_t i = 0; i < leagues.DFSFileRecordCount(); ++i) {
      const RDistributedLeague league = leagues.DFSFileReadRecord(i);
      if (league.Flags != 0) Convert(league, static_cast<int>(i) + 1);
    }
  }

private:
  void Check(const RDistributedLeague& league, int number) const;
  void CheckSchedule(const platform::TBytes& schedule, const fs::path& file) const;
  void Convert(const RDistributedLeague& league, int number);
  void Add(TOrganizationGroup& components, RComponentRecord record) const;
  void AddTeam(TOrganizationGroup& components, const RDistributedLeague::RTeam& place, int sequence);
  void WriteRoster(const RDistributedTeam& team, const std::string& name) const;
  void WriteLineups(const RDistributedTeam& team, const std::string& name) const;
  void Write(const std::string& name, TObjWriter& content) const;

  platform::TSave& FSave;
  const RLeagueConversion& FConversion;
  const fs::path FLeagueFile, FTeamFile;
  const RDFSFile<RDistributedTeam> FTeams;

  // Of the league that is converted.
  fs::path FFolder;
  bool FHasStandings = false;  // the season's
  RDFSFile<RComponentRecord> FOriginals;
};

// Their ids go down from the organization's, the divisions' behind 15 conferences.
constexpr int GetConferenceId(int place) {
  return ToInt(TComponentId::Organization) - place;
}
constexpr int GetDivisionId(int place) {
  return ToInt(TComponentId::Organization) - 15 - place;
}

// The highest bit of a place says nothing here.
constexpr int GetPlace(std::uint8_t place) {
  return place & 0x7F;
}

RComponentRecord MakeComponent(TComponentKind kind, int id, int parent, int sequence, const std::string& name) {
  return {.Id = TComponentId(id),
          .Parent = TComponentId(parent),
          .Sequence = static_cast<std::int16_t>(sequence),
          .Name = CollapseSpaces(name),
          .Abbreviation = platform::ToUpper(Abbreviate(name)),
          .Kind = kind};
}

int GetParentId(int conference) {
  return conference != 0 ? GetConferenceId(conference) : ToInt(TComponentId::Organization);
}

// The rules of the two leagues of an official season.
TRules::TBlock MakeConferenceRules(bool hasDesignatedHitter) {
  TRules rules{TRules::TBlock{}};
  rules.DesignatedHitter = hasDesignatedHitter;
  rules.ExitDuringGame = true;
  return rules.GetBlock();
}

// With what its original has besides its names and its place.
void TLeagueConverter::Add(TOrganizationGroup& components, RComponentRecord record) const {
  for (std::size_t i = 0; i < FOriginals.DFSFileRecordCount(); ++i) {
    const RComponentRecord original = FOriginals.DFSFileReadRecord(i);
    if (original.Kind != record.Kind || original.Name != record.Name || original.SecondName != record.SecondName)
      continue;
    record.Abbreviation = original.Abbreviation;
    record.Ballpark = original.Ballpark;
    record.HasRules = original.HasRules;
    record.Rules = original.Rules;
    break;
  }
  components.AddRecord(record);
}

void TLeagueConverter::Check(const RDistributedLeague& league, int number) const {
  const auto require = [&](bool condition, const char* what) {
    if (condition) return;
    throw platform::EFileError(platform::TFileErrorKind::Damaged, FLeagueFile,
                               "League " + std::to_string(number) + " " + what);
  };
  require(league.ConferenceCount <= league.Conferences.size(), "has too many conferences.");
  require(league.DivisionCount <= league.Divisions.size(), "has too many divisions.");
  require(league.TeamCount <= league.Teams.size(), "has too many teams.");
  for (int i = 0; i < league.DivisionCount; ++i) {
    require(GetPlace(league.Divisions[static_cast<std::size_t>(i)].Conference) <= league.ConferenceCount,
            "has a division in a conference that doesn't exist.");
  }
  std::set<int> teams;
  for (int i = 0; i < league.TeamCount; ++i) {
    const RDistributedLeague::RTeam& team = league.Teams[static_cast<std::size_t>(i)];
    require(team.Number >= 1 && team.Number <= FTeams.DFSFileRecordCount(), "has a team that doesn't exist.");
    require(teams.insert(team.Number).second, "has a team twice.");
    require(GetPlace(team.Conference) <= league.ConferenceCount && GetPlace(team.Division) <= league.DivisionCount,
            "has a team in a division that doesn't exist.");
  }
}

void TLeagueConverter::Convert(const RDistributedLeague& league, int number) {
  Check(league, number);
  FFolder = FConversion.Target / ("ORG" + PadNumber(number, 5));
  const fs::path scheduleFile = FConversion.Source / ("SCHEDULE." + PadNumber(number, 3));
  const auto schedule = platform::ReadIfPresent(scheduleFile);
  const bool isPlayed = FConversion.IsOfficial && (number == 1 || schedule);
  FHasStandings = FConversion.IsOfficial && number == 1;

  const fs::path originals = FConversion.Source / ("ORG." + PadNumber(number, 3));
  FOriginals = {platform::ReadIfPresent(originals).value_or(platform::TBytes()), originals};

  TOrganizationGroup components(FFolder);
  RComponentRecord organization =
      MakeComponent(TComponentKind::Organization, ToInt(TComponentId::Organization), 0, 1, league.Name);
  constexpr unsigned isUsed = 1;
  organization.Flags = static_cast<std::uint16_t>(league.Flags & ~isUsed);
  if (isPlayed) organization.Flags |= static_cast<std::uint16_t>(TOrganizationFlag::StatisticsLocked);
  Add(components, organization);

  for (int place = 1; place <= league.ConferenceCount; ++place) {
    RComponentRecord conference =
        MakeComponent(TComponentKind::Conference, GetConferenceId(place), ToInt(TComponentId::Organization), place,
                      league.Conferences[static_cast<std::size_t>(place - 1)]);
    conference.HasRules = isPlayed && league.ConferenceCount == 2;
    if (conference.HasRules) conference.Rules = MakeConferenceRules(place == 1 && FConversion.Season.Year > 1972);
    Add(components, conference);
  }
  for (int place = 1; place <= league.DivisionCount; ++place) {
    const RDistributedLeague::RDivision& division = league.Divisions[static_cast<std::size_t>(place - 1)];
    const int conference = GetPlace(division.Conference);
    Add(components, MakeComponent(conference != 0 ? TComponentKind::Division : TComponentKind::Conference,
                                  GetDivisionId(place), GetParentId(conference), place, division.Name));
  }
  for (int place = 1; place <= league.TeamCount; ++place) {
    AddTeam(components, league.Teams[static_cast<std::size_t>(place - 1)], place);
  }
  components.Save(FSave);
  if (!schedule) return;
  CheckSchedule(*schedule, scheduleFile);
  FSave.Write(FFolder / "SCHEDULE.ORG", *schedule);
}

// It is read for an organization that is never saved.
void TLeagueConverter::CheckSchedule(const platform::TBytes& schedule, const fs::path& file) const {
  TDataDisk disk(FConversion.Target.parent_path(), FConversion.Target.stem().string());
  TObjReader(schedule, file).Object(disk.CreateOrganization("").GetSchedule());
}

void TLeagueConverter::AddTeam(TOrganizationGroup& components, const RDistributedLeague::RTeam& place, int sequence) {
  const RDistributedTeam team = FTeams.DFSFileReadRecord(place.Number - 1u);
  const int division = GetPlace(place.Division), conference = GetPlace(place.Conference);
  const int parent = division != 0 ? GetDivisionId(division) : GetParentId(conference);
  RComponentRecord record = MakeComponent(TComponentKind::Team, place.Number, parent, sequence, team.Name);
  record.SecondName = CollapseSpaces(team.City);
  record.Abbreviation = platform::ToUpper(Abbreviate(team.City));
  if (FHasStandings) {
    record.Wins = static_cast<std::int16_t>(place.Wins);
    record.Losses = static_cast<std::int16_t>(place.Losses);
  }
  Add(components, record);
  const std::string name = "T" + PadNumber(place.Number, 5);
  WriteLineups(team, name + "LU.ORG");
  WriteRoster(team, name + "RS.ORG");
}

void TLeagueConverter::WriteRoster(const RDistributedTeam& team, const std::string& name) const {
  std::set<TPlayerId> players;
  for (const std::uint16_t id : team.Roster) players.insert(TPlayerId(id));
  players.erase(TPlayerId::None);
  if (!players.empty() && std::cmp_greater(ToInt(*players.rbegin()), FConversion.PlayerCount)) {
    throw platform::EFileError(platform::TFileErrorKind::Damaged, FTeamFile,
                               "A roster names a player who isn't in the file of players.");
  }
  TObjWriter content;
  StoreKeyList(content, FConversion.Target.stem().string(), {players.begin(), players.end()});
  Write(name, content);
}

void TLeagueConverter::WriteLineups(const RDistributedTeam& team, const std::string& name) const {
  TLineupCollection lineups;
  for (const RDistributedTeam::RLineup& source : team.Lineups) {
    if (source.Name.empty()) continue;
    TLineup lineup(CollapseSpaces(source.Name));
    for (int slot = 1; slot <= TLineup::SlotCount; ++slot) {
      const auto& [place, position] = source.Slots[static_cast<std::size_t>(slot - 1)];
      if (place < 1 || place > team.Roster.size()) continue;
      if (position > ToInt(TPosition::DesignatedHitter)) {
        throw platform::EFileError(platform::TFileErrorKind::Damaged, FTeamFile,
                                   "A lineup has a player at an unknown position.");
      }
      lineup.SetSlot(slot, TPlayerId(team.Roster[place - 1u]), TPosition(position));
    }
    lineup.SetProtected(FHasStandings);
    lineups.AddSymbol(std::move(lineup));
  }
  TObjWriter content;
  content.Object(lineups);
  Write(name, content);
}

void TLeagueConverter::Write(const std::string& name, TObjWriter& content) const {
  FSave.Write(FFolder / name, content.TakeBytes());
}

}  // namespace

void ConvertDosLeagues(platform::TSave& save, const RLeagueConversion& conversion) {
  TLeagueConverter(save, conversion).Run();
}

}  // namespace storage
