#include "storage/teams/Player.h"

#include <algorithm>
#include <iterator>
#include <optional>
#include <stdexcept>

namespace storage {

namespace {

// A season that doesn't tell a figure counts it as 0.
int Known(std::int16_t figure) {
  return std::max<int>(figure, 0);
}

double Ratio(double part, double whole) {
  return whole > 0 ? part / whole : 0;
}

constexpr double NoOutsPitched = 1000;

double PerNineInnings(int count, int outs, double withoutOuts) {
  return outs > 0 ? count * 27.0 / outs : withoutOuts;
}

constexpr int Pitcher = 1;
constexpr int SecondBase = 4;
constexpr int ThirdBase = 5;
constexpr int Shortstop = 6;
constexpr int Outfield = 7;

// Middle infielders also play the other places of the infield: the better, the better.
struct RInfielder {
  int Position;
  int LowestRating;
  std::array<int, 5> Adjustments;  // from the lowest rating up
};
constexpr RInfielder Infielders[] = {{SecondBase, 5, {0, 1, 1, 2, 2}}, {Shortstop, 6, {0, 0, 1, 2, 2}}};

int GetRating(const RPlayerRecord& record, int position) {
  return record.FieldingRatings.at(static_cast<std::size_t>(position - 1));
}

// None when his own rating is not one that a card can have. Who isn't a middle infielder adds nothing.
std::optional<int> GetInfieldAdjustment(const RPlayerRecord& record, int primaryPosition) {
  const auto* infielder = std::ranges::find(Infielders, primaryPosition, &RInfielder::Position);
  if (infielder == std::end(Infielders)) return 0;
  const int index = GetRating(record, primaryPosition) - infielder->LowestRating;
  if (index < 0 || index >= std::ssize(infielder->Adjustments)) return std::nullopt;
  return infielder->Adjustments[static_cast<std::size_t>(index)];
}

}  // namespace

double TSeasonStats::BattingAverage() const {
  return Ratio(Batting.Hits, Batting.AtBats);
}

double TSeasonStats::OnBasePercentage() const {
  const int onBase = Batting.Hits + Batting.Walks + Batting.HitByPitch;
  const int chances = Batting.AtBats + Batting.Walks + Batting.HitByPitch;
  return chances == 0 ? 0 : Ratio(onBase, chances + Known(Extra.SacrificeFlies));
}

int TSeasonStats::TotalBases() const {
  return Batting.Hits + Batting.Doubles + 2 * Batting.Triples + 3 * Batting.HomeRuns;
}

double TSeasonStats::SluggingAverage() const {
  return Ratio(TotalBases(), Batting.AtBats);
}

double TSeasonStats::IsolatedPower() const {
  return SluggingAverage() - BattingAverage();
}

double TSeasonStats::SecondaryAverage() const {
  const int extra = TotalBases() - Batting.Hits + Batting.Walks + Batting.StolenBases - Batting.CaughtStealing;
  return Ratio(extra, Batting.AtBats);
}

double TSeasonStats::RunsCreated() const {
  const int sacrifices = Batting.SacrificeHits + Known(Extra.SacrificeFlies);
  const int opportunities = Batting.AtBats + Batting.Walks + Batting.HitByPitch + sacrifices;
  const int onBase =
      Batting.Hits + Batting.Walks + Batting.HitByPitch - Batting.CaughtStealing - Known(Extra.DoublePlaysHitInto);
  const double advances = TotalBases() + 0.26 * (Batting.Walks - Known(Extra.IntentionalWalks) + Batting.HitByPitch) +
                          0.52 * (sacrifices + Batting.StolenBases);
  return Ratio(onBase * advances, opportunities);
}

double TSeasonStats::RunsCreatedPerGame() const {
  const int outs = Batting.AtBats - Batting.Hits + Batting.SacrificeHits + Batting.CaughtStealing +
                   Known(Extra.SacrificeFlies) + Known(Extra.DoublePlaysHitInto);
  return Ratio(RunsCreated() * 27, outs);
}

double TSeasonStats::TotalAverage() const {
  const int bases = TotalBases() + Batting.HitByPitch + Batting.Walks + Batting.StolenBases;
  const int outs = Batting.AtBats - Batting.Hits + Batting.CaughtStealing + Known(Extra.DoublePlaysHitInto);
  return Ratio(bases, outs);
}

double TSeasonStats::EarnedRunAverage() const {
  return PerNineInnings(Pitching.EarnedRuns, Pitching.Outs, NoOutsPitched);
}

double TSeasonStats::WalksPerNine() const {
  return PerNineInnings(Pitching.Walks, Pitching.Outs, NoOutsPitched);
}

double TSeasonStats::StrikeoutsPerNine() const {
  return PerNineInnings(Pitching.Strikeouts, Pitching.Outs, 0);
}

TPlayer::TPlayer(TPlayerId id, RPlayerRecord record, std::shared_ptr<const TSeasonStats> season)
    : FId(id), FSeason(std::move(season)) {
  SetRecord(record);
}

void TPlayer::SetRecord(const RPlayerRecord& record) {
  FRecord = record;
  if (FRecord.ReliefGrade != 0 && (FRecord.ReliefDurability < 1 || FRecord.ReliefDurability > 3)) {
    FRecord.ReliefDurability = 3;
  }
  FRecord.ThrowingRating = std::clamp<std::int8_t>(FRecord.ThrowingRating, -4, 6);
  FRecord.PassedBallRating = std::min<std::uint8_t>(FRecord.PassedBallRating, 3);
}

std::string TPlayer::GetName(TNameFormat format) const {
  switch (format) {
    case TNameFormat::Last:
      return FRecord.LastName;
    case TNameFormat::First:
      return FRecord.FirstName;
    case TNameFormat::FirstLast:
      return FRecord.FirstName + " " + FRecord.LastName;
    case TNameFormat::LastInitial:
      return FRecord.LastName + ", " + FRecord.FirstName.substr(0, 1);
    case TNameFormat::LastFirst:
      return FRecord.LastName + ", " + FRecord.FirstName;
  }
  return {};
}

std::string TPlayer::GetCodeLetters() const {
  const auto has = [this](unsigned bit) { return (FRecord.PitchingCodes >> bit & 1) != 0; };
  const bool z = has(4), y = has(5), x = has(6), w = has(7);
  std::string letters = "    ";
  if (w) letters[3] = 'W';
  if (z) letters[3] = 'Z';
  if (y) letters[2] = 'Y';
  if (x) letters[y ? 1 : 2] = 'X';
  return letters[3] == ' ' ? letters + ' ' : letters;
}

int TPlayer::CountCardResult31() const {
  return static_cast<int>(std::ranges::count(FRecord.CardResults, 31));
}

int TPlayer::GetPrimaryPosition() const {
  const int position = FRecord.PrimaryPosition & 0x7F;
  return position == 8 ? Pitcher : position;
}

int TPlayer::GetPositionGroup() const {
  const int position = GetPrimaryPosition();
  return position == Pitcher && FRecord.StartingGrade == 0 ? 8 : position;
}

int TPlayer::GetSeasonPositionGroup() const {
  if (GetPitchingRole() != TPitchingGrades::Both || !FSeason) return GetPositionGroup();
  return 2 * FSeason->Pitching.GamesStarted > FSeason->Pitching.Games ? 1 : 8;
}

unsigned TPlayer::GetPositionMask() const {
  unsigned mask = 0;
  if (FRecord.StartingGrade != 0) mask |= 1u << 1;
  if (FRecord.ReliefGrade != 0) mask |= 1u << 8;
  for (int position = 2; position <= Outfield; ++position) {
    if (GetRating(FRecord, position) != 0) mask |= 1u << position;
  }
  return mask;
}

TPitchingGrades TPlayer::GetPitchingGrades() const {
  if (FRecord.StartingGrade != 0) {
    return FRecord.ReliefGrade != 0 ? TPitchingGrades::Both : TPitchingGrades::Starting;
  }
  return FRecord.ReliefGrade != 0 ? TPitchingGrades::Relief : TPitchingGrades::None;
}

TPitchingGrades TPlayer::GetPitchingRole() const {
  return GetPrimaryPosition() == Pitcher ? GetPitchingGrades() : TPitchingGrades::None;
}

int TPlayer::GetFieldingRating(TPosition position) const {
  if (position == TPosition::DesignatedHitter) return 0;
  if (position == TPosition::None || position > TPosition::DesignatedHitter) {
    throw std::out_of_range("There is no fielding rating for position " + std::to_string(ToInt(position)) + ".");
  }
  const int place = std::min(ToInt(position), Outfield);
  if (const int rating = GetRating(FRecord, place)) return rating;

  constexpr std::array<int, 7> Defaults = {1, 5, 2, 5, 2, 6, 1};
  int rating = Defaults[static_cast<std::size_t>(place - 1)];
  if (place >= SecondBase && place <= Shortstop) {
    rating += GetInfieldAdjustment(FRecord, GetPrimaryPosition()).value_or(0);
  }
  return place == ThirdBase ? std::max(rating, 3) : rating;
}

std::string TPlayer::GetFieldingError() const {
  if (GetInfieldAdjustment(FRecord, GetPrimaryPosition())) return {};
  return "Fielding rating error for : " + GetName(TNameFormat::FirstLast) +
         ".\r\nPlease close the application and fix the error.\r\nThe error is likely in the PLAYERS.DAT file.";
}

}  // namespace storage
