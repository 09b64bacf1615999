#include "league/app/calendar/CalendarCell.h"

#include "league/season/results/HighlightOptions.h"
#include "league/season/schedules/ScheduleLimits.h"
#include "league/season/setup/GameSetup.h"
#include "platform/Files.h"
#include "storage/season/BoxscoreFiles.h"
#include "storage/season/Schedule.h"
#include "storage/teams/Organization.h"
#include "storage/teams/Player.h"

namespace league {

namespace {

using storage::TGameKind;
using storage::TGameStatus;
using storage::TSide;

constexpr int RegulationInnings = 9;

// "Hbp," for a side that has marked highlights of batting and pitching.
std::string GetHighlightFlags(char side, std::uint32_t marked) {
  using enum season::THighlightGroup;
  constexpr std::pair<char, season::THighlightGroup> Groups[] = {{'b', Batting}, {'p', Pitching}, {'f', Fielding}};
  if (marked == 0) return "";
  std::string flags(1, side);
  for (const auto& [letter, group] : Groups) {
    if (marked & GetHighlightSet(group)) flags += letter;
  }
  return flags + ",";
}

std::string GetStatusText(TGameStatus state, int inning) {
  const std::string inBrackets = "(" + std::to_string(inning) + ")";
  switch (state) {
    case TGameStatus::InProgress: return std::to_string(inning);
    case TGameStatus::Final: return inning == RegulationInnings ? "F" : "F" + inBrackets;
    case TGameStatus::Tie: return "Suspended";
    case TGameStatus::Called: return "Rain" + inBrackets;
    case TGameStatus::Forfeit:
    case TGameStatus::EarlyForfeit: return "Forfeit" + inBrackets;
    case TGameStatus::RainOut: return "Rain Out";
    default: return "";
  }
}

class TCellMaker {
public:
  TCellMaker(const storage::TSchedule& schedule, const storage::TGame& game, storage::TComponentId team, int day,
             const RCellOptions& options)
      : FSchedule(schedule), FGame(game), FTeam(team), FDay(day), FOptions(options) {}

  RCalendarCell Make() const {
    const bool isFirstOver = IsFinal(FGame.GetGameState(1));
    const int shownGame = isFirstOver ? CountGames() : 1;
    const TGameStatus state = FGame.GetGameState(shownGame);
    RCalendarCell cell{.Tone = GetTone(state), .Text = GetText()};
    if (!FOptions.DetailView) return cell;

    if (IsFinal(state) || state == TGameStatus::InProgress) cell.Text.clear();
    if (state == TGameStatus::InProgress && IsAway()) return cell;  // the home team's row has the score
    for (int game = 1; game <= shownGame; ++game) AddScore(cell, game);
    if (IsFinal(state)) {
      cell.Label = GetLabel(&TCellMaker::GetResultFlags);
    } else if (!isFirstOver && state != TGameStatus::InProgress) {
      cell.Label = GetLabel(&TCellMaker::GetSetUpFlags);
      for (int game = 1; game <= CountGames(); ++game) cell.Starters.push_back(GetStarters(game));
    }
    return cell;
  }

private:
  bool IsAway() const { return FGame.IsAway(FTeam); }
  int CountGames() const { return season::CountGames(FGame.Kind); }

  std::string GetAbbreviation(const storage::TGame::RSide& side) const {
    const storage::TTeam* team = FSchedule.GetOrganization().FindTeam(side.Team);
    return team ? team->GetAbbreviation() : "???";
  }

  TCellTone GetTone(TGameStatus state) const {
    if (state == TGameStatus::NotReady) return TCellTone::Waiting;
    if (state == TGameStatus::InProgress) return TCellTone::InProgress;
    if (IsPostponed(state)) return TCellTone::Postponed;
    if (IsFinal(state)) return TCellTone::Final;
    return IsAway() ? TCellTone::Away : TCellTone::Home;
  }

  std::string GetText() const {
    const char* kind = FGame.Kind == TGameKind::Night ? " (N)" : FGame.Kind == TGameKind::DoubleHeader ? " (2)" : "";
    return (IsAway() ? "at " : "") + GetAbbreviation(FGame.GetOpponent(FTeam)) + kind;
  }

  std::string GetLabel(std::string (TCellMaker::*getFlags)(int) const) const {
    std::string label;
    for (int game = 1; game <= CountGames(); ++game) {
      label += (game > 1 ? "," : "") + std::to_string(FGame.GetSide(FTeam).Number + game) + (this->*getFlags)(game);
    }
    return label;
  }

  std::string GetSetUpFlags(int game) const {
    const auto index = static_cast<std::size_t>(game - 1);
    const storage::TGame::RSide& side = FGame.GetSide(FTeam);
    const bool hasRules = !IsAway() && FGame.Rules[index];
    if (side.Lineups[index] || side.Managers[index]) return hasRules ? "(r,l)" : "(l)";
    return hasRules ? "(r)" : "";
  }

  std::string GetResultFlags(int game) const {
    const bool hasBoxscore = FOptions.HasFile(storage::GetBoxscoreFileName(FGame.Home.Team, FDay, game));
    const storage::TGameHistory* history = FGame.GetGameHistory(game);
    if (!history || history->GetState() == TGameStatus::Ready) return hasBoxscore ? "(b)" : "(!)";

    const storage::RGameNotes notes = history->Notes.value_or(storage::RGameNotes());
    const std::string rescheduled = notes.GetMakeUpDay() ? "r," : "";
    if (!hasBoxscore && history->GetState() == TGameStatus::RainOut) return "(" + rescheduled + "ng)";

    std::string flags = hasBoxscore ? "(b," : "(";
    if (notes.Interruptions > 0) flags += "c*" + std::to_string(notes.Interruptions) + ",";
    flags += rescheduled;
    if (notes.HighlightsComputed) {
      flags += GetHighlightFlags('H', notes.HomeHighlights & FOptions.MarkedHighlights);
      flags += GetHighlightFlags('V', notes.VisitorHighlights & FOptions.MarkedHighlights);
    }
    return flags + (history->Applied ? "s)" : "?)");
  }

  std::string GetStarter(const season::RSideSetup& side) const try {
    const storage::TPlayer* pitcher = side.FindStarter(FSchedule.GetOrganization());
    if (!pitcher) return "???";
    const storage::THand hand = pitcher->GetRecord().Throws;
    const char* letter = hand == storage::THand::Right ? "(R)" : hand == storage::THand::Left ? "(L)" : "(B)";
    return pitcher->GetName(storage::TNameFormat::Last) + letter;
  } catch (const platform::EFileError&) {  // the game stays in sight when a roster is damaged
    return "???";
  }

  // The opponent's pitcher comes first.
  std::string GetStarters(int game) const {
    const auto setup = season::GetGameSetup(FSchedule, FGame.Home.Team, FDay, game, storage::TRules());
    if (!setup) return "";
    const std::string visitors = GetStarter(setup->Visitors);
    const std::string home = GetStarter(setup->Home);
    return IsAway() ? home + " v " + visitors : visitors + " v " + home;
  }

  void AddScore(RCalendarCell& cell, int game) const {
    const storage::TGameHistory* history = FGame.GetGameHistory(game);
    if (!history || !history->Result) return;
    const storage::RGameResult& result = *history->Result;
    const TGameStatus state = history->GetState();
    RScoreBox score{.VisitorsRuns = result.Visitors.Runs,
                    .HomeRuns = result.Home.Runs,
                    .Status = GetStatusText(state, result.Inning)};
    if (cell.Scores.empty()) {
      score.Visitors = GetAbbreviation(FGame.Visitors);
      score.Home = GetAbbreviation(FGame.Home);
    }
    if (state == TGameStatus::InProgress) {
      score.Batting = result.BattingSide == TSide::Visitors ? TSide::Visitors : TSide::Home;
    } else if (!IsPostponed(state) && score.VisitorsRuns != score.HomeRuns) {
      score.Winner = score.VisitorsRuns > score.HomeRuns ? TSide::Visitors : TSide::Home;
    }
    cell.Scores.push_back(std::move(score));
  }

  const storage::TSchedule& FSchedule;
  const storage::TGame& FGame;
  storage::TComponentId FTeam;
  int FDay;
  const RCellOptions& FOptions;
};

}  // namespace

RCalendarCell MakeCalendarCell(const storage::TSchedule& schedule, storage::TComponentId team, int day,
                               const RCellOptions& options) {
  const storage::TGame* game = schedule.GetTeamGame(team, day);
  return game ? TCellMaker(schedule, *game, team, day, options).Make() : RCalendarCell();
}

}  // namespace league
