#include "editor/players/SeasonChecks.h"

#include <algorithm>
#include <span>

#include "platform/NumberText.h"

namespace editor {

using RFielding = storage::RExtraRecord::RFielding;

namespace {

struct RCheck {
  bool Fails;
  const char* Text;
};

std::string GetFirstFailure(std::initializer_list<RCheck> checks) {
  const auto* failure = std::ranges::find(checks, true, &RCheck::Fails);
  return failure != checks.end() ? failure->Text : "";
}

}  // namespace

std::string CheckBatting(const storage::TSeasonStats& season) {
  const storage::RBattingRecord& batting = season.Batting;
  return GetFirstFailure({
      {batting.AtBats < batting.Hits + batting.Strikeouts,
       "The sum of Hits & Strikeouts cannot be greater than At Bats."},
      {batting.Hits < batting.Doubles + batting.Triples + batting.HomeRuns,
       "The sum of Doubles, Triples, & Home Runs cannot be greater than Hits."},
      {batting.Walks < season.Extra.IntentionalWalks, "Intentional BB cannot be greater than BB."},
  });
}

std::string CheckPitching(const storage::TSeasonStats& season) {
  const storage::RPitchingRecord& pitching = season.Pitching;
  return GetFirstFailure({
      {pitching.Wins + pitching.Losses + pitching.Saves > pitching.Games,
       "The sum of Wins, Losses, & Saves cannot be greater than Games."},
      {pitching.GamesStarted > pitching.Games, "Starts cannot be greater than Games."},
      {season.Extra.CompleteGames > pitching.GamesStarted, "Complete Games cannot be greater than Starts."},
      {pitching.EarnedRuns > pitching.Runs, "Earned Runs cannot be greater than Runs."},
      {pitching.Strikeouts > pitching.Outs, "Strikeouts cannot be greater than Innings Pitched * 3."},
      {season.Extra.IntentionalWalksAllowed > pitching.Walks, "Intentional Walks cannot be greater than BB."},
      {pitching.HomeRuns > pitching.Hits, "HR Allowed cannot be greater than Hits."},
  });
}

std::string CheckFielding(const storage::TSeasonStats& season) {
  const RFielding sum = SumPositions(season.Extra);
  const int most =
      std::ranges::max(std::span(season.Extra.Positions).first(EditedPositions), {}, &RFielding::Games).Games;
  const int games = season.Batting.FieldingGames;
  return GetFirstFailure({
      {games < most, "Total Defensive Games cannot be less than DG at any one position."},
      {games > sum.Games, "Total Defensive Games cannot be greater than the sum of DG at all positions."},
      {sum.Errors > 255, "Total Errors cannot be greater than 255, reduce errors at one or more positions."},
  });
}

std::string GetBattingAverageLine(const storage::RBattingRecord& batting) {
  const double average = batting.AtBats > 0 ? std::min(1.0, 1.0 * batting.Hits / batting.AtBats) : 0;
  return platform::FloatToStrWidth(average, 5, 3) + " Batting Average";
}

std::string GetEarnedRunAverageLine(const storage::TSeasonStats& season) {
  const std::string average = platform::FloatToStrWidth(season.Pitching.Outs ? season.EarnedRunAverage() : 0, 4, 2);
  return (average.starts_with(" .") ? "0" + average.substr(1) : average) + " ERA";
}

std::string GetFieldingPercentage(const RFielding& fielding) {
  const double made = fielding.Putouts + fielding.Assists, chances = made + fielding.Errors;
  return chances > 0 ? platform::FloatToStrWidth(made / chances, 5, 3) : "-";
}

RFielding SumPositions(const storage::RExtraRecord& extra) {
  RFielding sum;
  for (const RFielding& position : std::span(extra.Positions).first(EditedPositions)) {
    for (const auto figure : {&RFielding::Games, &RFielding::Putouts, &RFielding::Assists, &RFielding::Errors}) {
      sum.*figure = static_cast<std::int16_t>(sum.*figure + position.*figure);
    }
  }
  return sum;
}

int ProposeFieldingGames(const storage::TSeasonStats& season, bool isPitcher) {
  const int sum = SumPositions(season.Extra).Games, played = season.Batting.Games;
  return isPitcher || played == 0 ? sum : std::min(sum, played);
}

}  // namespace editor
