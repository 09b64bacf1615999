#include "storage/teams/Player.h"

#include <algorithm>
#include <bit>
#include <iterator>
#include <optional>
#include <stdexcept>
#include <string_view>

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

void ClampRatings(RPlayerRecord& card) {
  if (card.ReliefGrade != 0 && (card.ReliefDurability < 1 || card.ReliefDurability > 3)) card.ReliefDurability = 3;
  card.ThrowingRating = std::clamp<std::int8_t>(card.ThrowingRating, -4, 6);
  card.PassedBallRating = std::min<std::uint8_t>(card.PassedBallRating, 3);
}

// Middle infielders also play the other places of the infield: the better, the better.
struct RInfielder {
  int Position;
  int LowestRating;
  std::array<int, 5> Adjustments;  // from the lowest rating up
};
constexpr RInfielder Infielders[] = {{group::SecondBase, 5, {0, 1, 1, 2, 2}}, {group::Shortstop, 6, {0, 0, 1, 2, 2}}};

int GetRating(const RPlayerRecord& record, int position) {
  return record.FieldingRatings.at(static_cast<std::size_t>(position - 1));
}

// None when his own rating is not one that a card can have. Only middle infielders add anything.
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
  ClampRatings(FRecord);
}

std::string TPlayer::GetName(TNameFormat format) const {
  switch (format) {
    case TNameFormat::Last: return FRecord.LastName;
    case TNameFormat::First: return FRecord.FirstName;
    case TNameFormat::FirstLast: return FRecord.FirstName + " " + FRecord.LastName;
    case TNameFormat::LastInitial: return FRecord.LastName + ", " + FRecord.FirstName.substr(0, 1);
    case TNameFormat::LastFirst: return FRecord.LastName + ", " + FRecord.FirstName;
  }
  return {};
}

std::string GetCardLetters(unsigned symbols, std::initializer_list<TCardSymbol> shown) {
  constexpr std::string_view letters = "MLGHZYXW";  // by their bits
  std::string text;
  for (const TCardSymbol symbol : shown) {
    const auto bit = static_cast<unsigned>(symbol);
    if ((symbols & bit) != 0) text += letters.at(static_cast<std::size_t>(std::countr_zero(bit)));
  }
  return text;
}

std::string TPlayer::GetCodeLetters() const {
  using enum TCardSymbol;
  std::string letters = "    ";
  if (FRecord.Has(W)) letters[3] = 'W';
  if (FRecord.Has(Z)) letters[3] = 'Z';
  if (FRecord.Has(Y)) letters[2] = 'Y';
  if (FRecord.Has(X)) letters[FRecord.Has(Y) ? 1 : 2] = 'X';
  return letters[3] == ' ' ? letters + ' ' : letters;
}

int TPlayer::CountCardResult31() const {
  return static_cast<int>(std::ranges::count(FRecord.CardResults, 31));
}

int TPlayer::GetPrimaryPosition() const {
  const int position = FRecord.PrimaryPosition & 0x7F;
  return position == group::ReliefPitcher ? group::StartingPitcher : position;
}

int TPlayer::GetPositionGroup() const {
  return IsPitcher() && FRecord.StartingGrade == 0 ? group::ReliefPitcher : GetPrimaryPosition();
}

int TPlayer::GetSeasonPositionGroup() const {
  if (GetPitchingRole() != TPitchingGrades::Both || !FSeason) return GetPositionGroup();
  return 2 * FSeason->Pitching.GamesStarted > FSeason->Pitching.Games ? group::StartingPitcher : group::ReliefPitcher;
}

unsigned TPlayer::GetPositionMask() const {
  unsigned mask = 0;
  if (FRecord.StartingGrade != 0) mask |= 1u << group::StartingPitcher;
  if (FRecord.ReliefGrade != 0) mask |= 1u << group::ReliefPitcher;
  for (int position = group::Catcher; position <= group::Outfield; ++position) {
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
  return IsPitcher() ? GetPitchingGrades() : TPitchingGrades::None;
}

int TPlayer::GetFieldingRating(TPosition position) const {
  if (position == TPosition::DesignatedHitter) return 0;
  if (position == TPosition::None || position > TPosition::DesignatedHitter) {
    throw std::out_of_range("There is no fielding rating for position " + std::to_string(ToInt(position)) + ".");
  }
  const int place = std::min(ToInt(position), group::Outfield);
  if (const int rating = GetRating(FRecord, place)) return rating;

  constexpr std::array<int, 7> Defaults = {1, 5, 2, 5, 2, 6, 1};
  int rating = Defaults[static_cast<std::size_t>(place - 1)];
  if (place >= group::SecondBase && place <= group::Shortstop) {
    rating += GetInfieldAdjustment(FRecord, GetPrimaryPosition()).value_or(0);
  }
  return place == group::ThirdBase ? std::max(rating, 3) : rating;
}

std::string TPlayer::GetFieldingError() const {
  if (GetInfieldAdjustment(FRecord, GetPrimaryPosition())) return {};
  return "Fielding rating error for : " + GetName(TNameFormat::FirstLast) +
         ".\r\nPlease close the application and fix the error.\r\nThe error is likely in the PLAYERS.DAT file.";
}

}  // namespace storage
