#include "league/app/window/StatusTexts.h"

#include "storage/teams/Organization.h"

namespace league {

namespace {

std::string GetStopText(const season::TLeaguePlay& play) {
  switch (play.GetStopMode()) {
    case season::TStopMode::EndOfGame:
      return "Stop at end of games...";
    case season::TStopMode::EndOfDay:
      return "Stop at end of day...";
    case season::TStopMode::OnDate:
      return "Stop on date " + storage::DateText(play.GetState().GetSchedule()->GetDate(play.GetStopDay()));
    case season::TStopMode::LeagueGame:
      return "Stop at end of series...";
    case season::TStopMode::None:
      break;
  }
  return "";
}

std::string GetActiveText(const season::TLeaguePlay& play) {
  const int games = play.GetConversationCount();
  if (games == 0) return "";
  if (games == 1) return play.IsPlayingLeagueGame() ? "League Game Active" : "1 Game Active";
  return std::to_string(games) + " Games Active";
}

}  // namespace

std::string GetHeaderText(const season::TLeagueState& state) {
  const storage::TOrganization* organization = state.GetOrganization();
  if (!organization) return "(No Organization)";
  const std::string name = organization->GetDataDisk().GetShownName() + " - " + organization->GetName();
  if (state.IsLocked()) return name + "(PROTECTED)";
  return name + (organization->GetRecord().HasRules ? "(r)" : "") +
         (state.GetSchedule()->GetSeasonSettings().LeaguePlay ? "(lp)" : "");
}

std::vector<std::string> GetStatusLines(const season::TLeaguePlay& play, int unscheduledGames) {
  std::vector<std::string> lines;
  if (play.IsActive() && play.GetPlayKind() != season::TPlayKind::None) {
    lines.push_back(play.GetPlayKind() == season::TPlayKind::Spectator ? "Spectator Mode" : "Background Mode");
  } else if (unscheduledGames > 0) {
    lines.push_back(std::to_string(unscheduledGames) + " Unscheduled");
  }
  if (play.IsActive()) lines.insert(lines.end(), {GetActiveText(play), GetStopText(play)});
  std::erase(lines, "");
  return lines;
}

std::string GetAdvice(const season::TLeaguePlay& play) {
  const season::TLeagueState& state = play.GetState();
  const storage::TSchedule* schedule = state.GetSchedule();
  if (!schedule) return "Select > Load Organization opens a league.";
  if (!state.IsReady()) return "A season needs two teams or more. Fennick adds them.";
  if (state.IsLocked()) return "The statistics are protected: no games can be played.";
  if (!schedule->HasGames()) return "No games yet. Schedule > Generate New Schedule makes a season.";
  if (schedule->GetCurrentDay() >= schedule->GetSeasonLength()) {
    return "The season is over. Reports > Standings shows how it ended.";
  }
  if (schedule->IsCurrentDayComplete()) return "No game is left today. Schedule > Next Day goes on.";
  if (play.IsWaiting()) return "The other games wait for yours: Select > Play Manual Game.";
  if (play.CanPlay(season::TPlayCommand::Background))
    return "Select > Play Automatic Games plays a day, or the season.";
  return "Select > Play Manual Game starts your game.";
}

}  // namespace league
