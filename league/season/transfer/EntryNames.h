#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>

#include "league/season/transfer/Container.h"
#include "storage/season/Statistics.h"

// Which files go into containers, and what their names mean.
namespace season {

inline constexpr std::string_view ComponentsEntry = "ORG.DAT", ComponentsIndexEntry = "ORG.I00";
inline constexpr std::string_view ScheduleEntry = "SCHEDULE.ORG", InjuriesEntry = "PLYRINJ.DAT";
inline constexpr std::string_view PlayersEntry = "Players.DAT";
inline constexpr std::array<std::string_view, 4> PlayerFileEntries = {"NStat.DAT", PlayersEntry, "PStat.DAT",
                                                                      "XStat.DAT"};

// The statistics files that a season's games fill, each with its index.
inline constexpr std::string_view SeasonFiles[] = {storage::RPlayerBatting::File,
                                                   storage::RPlayerFielding::File,
                                                   storage::RPlayerPitching::File,
                                                   storage::RTeamBatting::File,
                                                   storage::RTeamFielding::File,
                                                   storage::RBattingStreaks::File,
                                                   storage::RFieldingStreaks::File,
                                                   storage::RPitchingStreaks::File,
                                                   storage::RTeamStreaks::File,
                                                   "PLYRAPM.DAT",
                                                   InjuriesEntry};

// In these forms # is a digit.
inline constexpr std::string_view RosterForm = "T#####RS.ORG", LineupsForm = "T#####LU.ORG";
bool HasForm(std::string_view name, std::string_view form);  // in any letter case

bool IsEntryName(TTransferKind kind, TEntryType type, std::string_view name);

// Of a name that begins with T and five digits; none when no team can have that number.
storage::TComponentId GetTeamOfFile(std::string_view name);
std::string GetTeamFileName(storage::TComponentId team, std::string_view ending);

struct RBoxscoreName {
  storage::TComponentId Home;
  int Day, GameOfDay;
};
std::optional<RBoxscoreName> ParseBoxscoreName(std::string_view name);  // of a standard boxscore

// A backup has the league boxscores and notes from League.ini under names that older programs take, too: 00012034.DAT
// for T00012BX.034. There these files lie in the organization's folder and mean nothing.
inline constexpr std::string_view WaitingGameForm = "########.DAT", LeagueNotesEntry = "LEAGUE.DAT";
bool IsOnlyInBackups(std::string_view name);
std::string GetWaitingGameEntry(std::string_view leagueBoxscore);
std::string GetLeagueBoxscoreOfEntry(std::string_view waitingGame);

// Neither a disk nor a file that the user names may have these.
inline constexpr std::string_view ForbiddenInNames = "\"*,./:<>?\\|";
bool HasControlCharacter(std::string_view text);
bool IsDiskName(std::string_view name);

// An organization's folder in the folder of its disk.
std::filesystem::path GetOrganizationFolder(storage::TOrganizationId id);

}  // namespace season
