#include "league/season/transfer/LeagueGames.h"

#include <algorithm>
#include <tuple>

#include "league/season/transfer/EntryNames.h"
#include "platform/DataLock.h"
#include "platform/Installation.h"
#include "platform/Text.h"

namespace season {

namespace {

TLeagueHeader ReadLeagueHeader(const storage::TOrganization& organization, const std::string& file) {
  try {
    const auto record = storage::ReadRecord<storage::RLeagueBoxscoreHeader>(organization.GetFiles().Peek(file).value());
    return {file, record, organization.FindTeam(record.HomeTeam), organization.FindTeam(record.VisitingTeam)};
  } catch (const std::exception&) {
    return {file};
  }
}

// Damaged files come last.
void SortGames(std::vector<TLeagueHeader>& games, bool byTeam) {
  std::ranges::sort(games, {}, [byTeam](const TLeagueHeader& game) {
    const auto record = game.Record.value_or(storage::RLeagueBoxscoreHeader());
    const std::string team = !byTeam ? "" : game.Home ? platform::ToUpper(game.Home->GetFullName()) : "ZZZZZZZZ";
    return std::tuple(!game.Record, team, record.Day, record.HomeTeam, record.GameOfDay, game.File);
  });
}

}  // namespace

tLeagueGameColl::tLeagueGameColl(storage::TOrganization& organization) : FOrganization(organization) {
  for (const std::string& file : organization.GetFiles().Find(storage::LeagueBoxscores)) {
    FGames.push_back(ReadLeagueHeader(organization, file));
  }
  SortGames(FGames, FIsInTeamOrder);
}

void tLeagueGameColl::ToggleSort() {
  FIsInTeamOrder = !FIsInTeamOrder;
  SortGames(FGames, FIsInTeamOrder);
}

void tLeagueGameColl::Delete(const std::vector<TLeagueHeader>& games) {
  std::vector<std::string> files;
  for (const TLeagueHeader& game : games) files.push_back(game.File);
  DeleteLeagueBoxscores(FOrganization, files);
  std::erase_if(FGames, [&](const TLeagueHeader& game) { return std::ranges::count(files, game.File) > 0; });
}

void AddToBox(platform::TSave& save, const std::filesystem::path& organizationFolder, std::string_view file,
              const platform::TBytes& content) {
  const int number = std::stoi(std::string(file.substr(file.find('.') + 1))) - 1;
  const auto free = FindLeagueBoxscoreFileName(GetTeamOfFile(file), number, [&](const std::string& name) {
    const auto waiting = save.Read(organizationFolder / name);
    return waiting && *waiting != content;
  });
  if (!free) throw std::runtime_error("The Commissioners Box has no room for more games of this team.");
  save.Write(organizationFolder / *free, content);
}

int UpdateGamesFromLeagueBoxscores(TLeaguePlay& play, std::vector<TLeagueHeader> games,
                                   const std::function<bool(const RGameRefusal&)>& refused) {
  TLeagueState& state = play.GetState();
  SortGames(games, false);
  int applied = 0;
  for (const TLeagueHeader& game : games) {
    const std::optional<RGameRefusal> refusal = ApplyLeagueBoxscore(state, game.File);
    if (!refusal) ++applied;
    if (refusal && (refusal->IsKnown || refused(*refusal))) {
      DeleteLeagueBoxscores(*state.GetOrganization(), {game.File});
    }
  }
  if (applied > 0) play.NextIncompleteDay();
  return applied;
}

void DeleteLeagueBoxscores(storage::TOrganization& organization, const std::vector<std::string>& files) {
  organization.GetFiles().RemoveNow(files);
}

}  // namespace season
