#include "editor/lineups/LineupRatings.h"

#include <algorithm>

#include "editor/lineups/Grades.h"
#include "reports/ReportTable.h"

namespace lineups {

namespace {

struct RLineupSums {
  explicit RLineupSums(const TLineupSpots& spots) {
    for (int slot = 1; slot <= PitchersSlot; ++slot) {
      const tLineupSpot& spot = spots.GetSpot(slot);
      if (!spot.Player) continue;
      AddFielder(*spot.Player, spot.Position);
      if (slot <= LastBattingSlot) AddBatter(*spot.Player);
    }
  }

  void AddFielder(const TPlayer& player, TPosition position) {
    if (position == TPosition::None || position == TPosition::DesignatedHitter) return;
    Defense += GetCardRating(player, position);
    if (position <= TPosition::Shortstop) Infield += GetCardRating(player, position);
    if (position >= TPosition::LeftField) Arms += player.GetRecord().Arm;
  }

  void AddBatter(const TPlayer& player) {
    const storage::RPlayerRecord& card = player.GetRecord();
    ++Batters;
    Speed += card.Speed;
    const storage::TSeasonStats* season = player.GetSeasonStats();
    if (!season) return;
    ++Seasons;
    Average += season->BattingAverage();
    OnBase += season->OnBasePercentage();
    Slugging += season->SluggingAverage();
    RunsCreated += season->RunsCreatedPerGame();
    HomeRuns += season->Batting.HomeRuns;
    Steals += season->Batting.StolenBases;
    Caught += season->Batting.CaughtStealing;
    if (card.Bats == storage::THand::Left) PlatoonVsLeft += card.PlatoonRating;
    if (card.Bats == storage::THand::Right) PlatoonVsRight += card.PlatoonRating;
  }

  int Batters = 0, Seasons = 0;  // the second: those of the batters who have one
  int Infield = 0, Defense = 0, Arms = 0, Speed = 0;
  int HomeRuns = 0, Steals = 0, Caught = 0, PlatoonVsLeft = 0, PlatoonVsRight = 0;
  double Average = 0, OnBase = 0, Slugging = 0, RunsCreated = 0;
};

std::string Classify(int count, double value, TGrades grades) {
  if (count == 0) return "-----";
  const auto grade = std::ranges::find_if(grades, [&](const statistics::RGrade& band) { return value <= band.UpTo; });
  return std::string(grade == grades.end() ? "Error" : grade->Word);
}

}  // namespace

std::vector<tRating> RateLineup(const TLineupSpots& spots) {
  const RLineupSums sums(spots);
  const auto mean = [](double sum, int count) { return count > 0 ? sum / count : 0; };
  const auto average = [&](double sum) { return sums.Seasons > 0 ? GetAverageText(sum / sums.Seasons) : "----"; };
  return {
      {"IF Defense", Classify(sums.Seasons, sums.Infield, InfieldGrades)},
      {"Team Defense", Classify(sums.Seasons, sums.Defense, DefenseGrades)},
      {"OF Arms", Classify(sums.Seasons, sums.Arms, ArmGrades)},
      {"AVG", average(sums.Average)},
      {"OBP", average(sums.OnBase)},
      {"SLG", average(sums.Slugging)},
      {"HR", std::to_string(sums.HomeRuns)},
      {"RC/G", Classify(sums.Seasons, mean(sums.RunsCreated, sums.Seasons), RunsCreatedGrades)},
      {"Platoon vs Left", Classify(sums.Seasons, sums.PlatoonVsLeft, PlatoonGrades)},
      {"Platoon vs Right", Classify(sums.Seasons, sums.PlatoonVsRight, PlatoonGrades)},
      {"Average Speed", Classify(sums.Batters, mean(sums.Speed, sums.Batters), SpeedGrades)},
      {"SB", std::to_string(sums.Steals)},
      {"CS", std::to_string(sums.Caught)},
      {"SBP", Classify(sums.Batters, mean(100.0 * sums.Steals, sums.Steals + sums.Caught), StealingGrades)},
  };
}

std::string GetAverageText(double average) {
  return reports::GetValueText(statistics::Real(3, average));
}

}  // namespace lineups
