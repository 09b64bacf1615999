#include "editor/scouts/DRScoutPlayers.h"

#include <algorithm>
#include <array>

#include "storage/season/Schedule.h"

namespace editor {
namespace {

using storage::RPlayerRecord;
using storage::TCardSymbol;
using storage::TSeasonStats;

constexpr int StandardSeasonGames = 162;
constexpr int CardValueBits = 0x7F;  // the top bit is no part of a position or a starting grade

// The average of a man who seldom bats says little.
double GetAverageCredit(double atBatsPerGame) {
  return atBatsPerGame <= 1 ? 0.4 : atBatsPerGame <= 2 ? 0.5 : atBatsPerGame <= 3 ? 0.7 : 1;
}

double ScoreStealing(const storage::RBattingRecord& batting) {
  const double score = batting.StolenBases * 0.2;
  if (batting.CaughtStealing == 0) return score;
  const double success = static_cast<double>(batting.StolenBases) / (batting.StolenBases + batting.CaughtStealing);
  return success < 0.8 ? (success + 0.1) * score : score;
}

double ScoreDefense(const RPlayerRecord& card) {
  // From catcher to outfield: the lowest rating that counts, and the scores from there on. Any other rating scores 10.
  constexpr int Poor = 10;
  constexpr struct {
    int Lowest;
    std::array<int, 4> Scores;
  } scales[] = {{6, {17, 23, 27, 30}}, {2, {15, 23, 27, 30}}, {6, {15, 23, 27, 30}},
                {3, {17, 23, 27, 30}}, {7, {17, 24, 28, 30}}, {1, {16, 24, 30, Poor}}};

  int score = Poor;
  if (const int position = card.PrimaryPosition & CardValueBits;
      position >= storage::group::Catcher && position <= storage::group::Outfield) {
    const auto& scale = scales[position - storage::group::Catcher];
    const auto step = static_cast<std::size_t>(card.FieldingRatings[position - 1] - scale.Lowest);
    if (step < scale.Scores.size()) score = scale.Scores[step];
    if (position == storage::group::Catcher) score += card.ThrowingRating;
  }
  const auto positions = std::ranges::count_if(card.FieldingRatings, [](int rating) { return rating != 0; });
  return static_cast<double>(positions >= 2 ? score + positions : score);
}

// The rates of a man who pitched little say little.
double GetSampleCredit(int outs, bool starts) {
  const int full = starts ? 300 : 120, tiny = starts ? 30 : 15;
  if (outs < tiny) return 0.15;
  return std::clamp(static_cast<double>(outs) / full, 0.25, 1.0);
}

double ScoreEarnedRuns(double average, bool starts) {
  if (starts) return average > 8 ? 1 : average < 1.385 ? 55 : (8.125 - average) * 8;
  return average > 7.6 ? 1 : average < 0.975 ? 55 : (7.725 - average) * 8;
}

double ScoreInnings(double innings, int seasonGames, bool starts) {
  if (starts) {
    const double more = innings - seasonGames / 5.0 * 6;
    return more >= 0 ? std::min(35 + more / 3, 55.0) : std::max(35 + more / 4, 1.0);
  }
  const double more = innings - 0.4 * seasonGames;
  return more >= 0 ? std::min(35 + more / 1.75, 45.0) : std::max((35 + more / 1.75) * 0.8182, 1.0);
}

double ScoreWalks(const RPlayerRecord& card, double perNine) {
  const double score = perNine < 3.1   ? (3.1 - perNine) / 0.31 + 20
                       : perNine < 4.3 ? (4.3 - perNine) / 0.12 + 10
                                       : std::max((8.3 - perNine) / 0.4, 0.0);
  return score - (card.Has(TCardSymbol::Z) ? 0 : card.Has(TCardSymbol::W) ? 2 : 1);
}

double ScoreStrikeouts(const RPlayerRecord& card, double perNine) {
  return std::clamp((perNine - 1) / 0.75, 0.0, 20.0) - !card.Has(TCardSymbol::X) - !card.Has(TCardSymbol::Y);
}

double ScoreHomeRuns(const RPlayerRecord& card) {
  return card.Has(TCardSymbol::H)   ? 10
         : card.Has(TCardSymbol::G) ? 7
         : card.Has(TCardSymbol::L) ? 0
         : card.Has(TCardSymbol::M) ? -4
                                    : 4;
}

double ScoreWinsAndSaves(int wins, int saves) {
  return (wins >= 23  ? 10
          : wins < 10 ? wins / 2.5
                      : (wins - 2) * 0.5) +
         (saves >= 31  ? 10
          : saves <= 2 ? 0
                       : saves / 3.0);
}

double ScoreGrades(int starting, int relief) {
  const double score = starting * 0.7 + relief * 0.38;
  return starting != 0 && relief != 0 ? score / 2 : score;
}

}  // namespace

int GetSeasonGames(const TOrganization& organization) {
  try {
    const int games = organization.GetSchedule().GetSeasonSettings().AIMBasedOnGames;
    if (games > 0) return games;
  } catch (const platform::EFileError& error) {
    organization.GetDataDisk().GetFailures().Keep(error);
  }
  return StandardSeasonGames;
}

double TScoutRating::Rate(const TPlayer& player) const {
  static const TSeasonStats noSeason;
  const RPlayerRecord& card = player.GetRecord();
  const TSeasonStats& season = player.GetSeasonStats() ? *player.GetSeasonStats() : noSeason;
  if (player.IsPitcher()) return PitcherValue(card, season);

  const bool earnsBonus =
      player.GetPitchingGrades() != storage::TPitchingGrades::None && season.Pitching.Outs >= 3 * FWeights.BonusInnings;
  return BatterValue(card, season) + (earnsBonus ? PitcherValue(card, season) * FWeights.BonusPercent / 100 : 0);
}

// The scores are made for the weights of "DEFAULT".
double TScoutRating::Weigh(double score, std::int16_t RScoutWeights::*weight) const {
  constexpr RScoutWeights standard;
  return score * (FWeights.*weight) / (standard.*weight);
}

double TScoutRating::BatterValue(const RPlayerRecord& card, const TSeasonStats& season) const {
  const double playingTime = std::min(1.25 * season.Batting.Games / FGames, 1.0);
  const double average = season.BattingAverage(), slugging = season.SluggingAverage();
  const double averageScore =
      (average < 0.4 ? average / 0.0075 : 55) * GetAverageCredit(static_cast<double>(season.Batting.AtBats) / FGames);

  return Weigh(averageScore * playingTime, &RScoutWeights::Average) +
         Weigh(std::min(season.OnBasePercentage() * 100, 50.0) * playingTime, &RScoutWeights::OnBase) +
         Weigh((slugging < 0.7 ? slugging / 0.0125 : 55) * playingTime, &RScoutWeights::Slugging) +
         Weigh(ScoreStealing(season.Batting), &RScoutWeights::Stealing) +
         Weigh(ScoreDefense(card), &RScoutWeights::Defense);
}

double TScoutRating::PitcherValue(const RPlayerRecord& card, const TSeasonStats& season) const {
  constexpr double WithoutOuts = -2;
  const storage::RPitchingRecord& pitching = season.Pitching;
  const int grade = card.StartingGrade & CardValueBits;
  const bool starts = card.ReliefGrade == 0 || (grade != 0 && pitching.Games < 2 * pitching.GamesStarted);
  const double credit = GetSampleCredit(pitching.Outs, starts);
  const bool pitched = pitching.Outs > 0;

  return Weigh(ScoreEarnedRuns(season.EarnedRunAverage(), starts) * credit, &RScoutWeights::EarnedRuns) +
         Weigh(ScoreInnings(pitching.Outs / 3.0, FGames, starts), &RScoutWeights::Innings) +
         Weigh(pitched ? ScoreWalks(card, season.WalksPerNine()) * credit : WithoutOuts, &RScoutWeights::Walks) +
         Weigh(pitched ? ScoreStrikeouts(card, season.StrikeoutsPerNine()) * credit : WithoutOuts,
               &RScoutWeights::Strikeouts) +
         Weigh(ScoreHomeRuns(card), &RScoutWeights::HomeRuns) +
         Weigh(ScoreWinsAndSaves(pitching.Wins, pitching.Saves), &RScoutWeights::WinsAndSaves) +
         Weigh(card.MoveToFirst, &RScoutWeights::Move) +
         Weigh(ScoreGrades(grade, card.ReliefGrade), &RScoutWeights::Grade);
}

void RatePlayersWithScout(TDataDisk& disk, const TScoutRating& rating) {
  for (const auto& player : disk.GetPlayers()) player->SetValue(rating.Rate(*player));
}

}  // namespace editor
