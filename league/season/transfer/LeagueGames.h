#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "league/season/play/LeaguePlay.h"
#include "storage/season/BoxscoreFiles.h"

// The commissioner's box: the owners' games wait as league boxscores until he applies them to his season.
namespace season {

// A game that waits. It refers to the organization's teams.
struct TLeagueHeader {
  std::string File;
  std::optional<storage::RLeagueBoxscoreHeader> Record;  // none: the file is damaged
  const storage::TTeam *Home = nullptr, *Visitors = nullptr;
};

// The games that wait in an organization's folder, by date or by home team.
class tLeagueGameColl {
public:
  explicit tLeagueGameColl(storage::TOrganization& organization);

  const std::vector<TLeagueHeader>& GetGames() const { return FGames; }
  bool IsInTeamOrder() const { return FIsInTeamOrder; }
  void ToggleSort();

  void Delete(const std::vector<TLeagueHeader>& games);  // with their files, at once

private:
  storage::TOrganization& FOrganization;
  std::vector<TLeagueHeader> FGames;
  bool FIsInTeamOrder = false;
};

// With the save. Another game that waits under the same name may be the only copy: the new one gets the next free
// number.
void AddToBox(platform::TSave& save, const std::filesystem::path& organizationFolder, std::string_view file,
              const platform::TBytes& content);

// Why a game was not applied. Texts are UTF-8.
struct RGameRefusal {
  std::string Caption, Text;
  bool HasStatistics = false;  // the schedule has another result of this game
  bool IsKnown = false;        // the schedule already has this game: the user needn't be told
};

// Whether one of them can be applied now, to a game of the schedule's current day.
bool HasGameForToday(const storage::TSchedule& schedule);

// Result, boxscore, statistics and the owner's injuries come into the season, and the league boxscore goes, in one
// save. A refusal changes nothing, and neither does a failure, which throws.
std::optional<RGameRefusal> ApplyLeagueBoxscore(TLeagueState& state, const std::string& file);

// Applies the games in the order of their dates, and goes on to the first day that isn't complete. Games that are
// already known also leave the box. For each other one, calls `refused`, which returns whether to delete its file.
// Returns the number of games that were applied.
int UpdateGamesFromLeagueBoxscores(TLeaguePlay& play, std::vector<TLeagueHeader> games,
                                   const std::function<bool(const RGameRefusal&)>& refused);

// At once. Other changes stay unsaved.
void DeleteLeagueBoxscores(storage::TOrganization& organization, const std::vector<std::string>& files);

}  // namespace season
