#include "reports/statistics/entities/PlayerRatings.h"

#include <algorithm>

#include "platform/NumberText.h"
#include "reports/statistics/PositionText.h"
#include "storage/teams/Player.h"

namespace statistics {

using enum TStatId;
using platform::IntToStrWidth;
using storage::GetCardLetters;
using storage::RPlayerRecord;
using storage::THand;

namespace {

// Cards come from other people: every code that chooses a text is checked.
template <std::size_t N>
const char* Choose(const char* const (&texts)[N], std::size_t index) {
  return index < N ? texts[index] : nullptr;
}

RDataValue OptionalText(const char* text) {
  return text ? RDataValue(text) : RDataValue();
}

RNumber Rated(int rating) {
  return rating != 0 ? Whole(rating) : RNumber();
}

const char* GetHand(THand hand) {
  constexpr const char* hands[] = {"R", "L", "B"};
  return Choose(hands, static_cast<std::size_t>(hand));
}

const char* GetPlatoonType(const RPlayerRecord& card) {
  constexpr const char* types[] = {"SA", "PL", "PR", "PB"};
  return Choose(types, card.PlatoonType);
}

const char* GetStealAllowance(const RPlayerRecord& card) {
  constexpr const char* letters[] = {"A", "B", "C", "D", "E", "F", "G", "R", "N"};
  return Choose(letters, card.StealAllowance);
}

constexpr int CardPitcher = ToInt(storage::TPosition::Pitcher), CardCatcher = ToInt(storage::TPosition::Catcher);

int GetRatingAt(const RPlayerRecord& card, int position) {
  return IsOnCard(position) ? card.FieldingRatings[static_cast<std::size_t>(position - 1)] : 0;
}

std::string GetThrowingRating(const RPlayerRecord& card) {
  return (card.ThrowingRating >= 0 ? " +" : " ") + std::to_string(card.ThrowingRating);
}

// "12/5": as a starter, as a reliever. The width lines up grades of one and two digits.
std::string GetBothGrades(const RPlayerRecord& card) {
  std::string text;
  if (card.StartingGrade != 0) text = IntToStrWidth(card.StartingGrade, 2);
  if (card.ReliefGrade == 0) return text;
  if (!text.empty()) text += "/";
  return text + std::to_string(card.ReliefGrade);
}

std::string GetBothDurabilities(const RPlayerRecord& card) {
  std::string text;
  if (card.StartingGrade != 0) text = std::to_string(card.StartingDurability);
  if (card.ReliefGrade == 0) return text;
  if (!text.empty()) text += "/";
  return text + std::to_string(card.ReliefDurability);
}

// "SS+": he is rated elsewhere, too, or starts games as a pitcher.
std::string GetPrimePosition(const storage::TPlayer& player) {
  constexpr unsigned relieves = 1u << 8;
  const int primary = player.GetRecord().PrimaryPosition;
  if (!IsOnCard(primary)) return "-";
  const unsigned others = player.GetPositionMask() & ~(1u << primary) & ~relieves;
  return GetCardPositionText(primary, TPositionForm::Short) + (others != 0 ? "+" : "");
}

std::string GetPositionAndRating(const RPlayerRecord& card, int position) {
  return GetCardPositionText(position, TPositionForm::Short) + std::to_string(GetRatingAt(card, position));
}

std::string GetPrimePositionAndRating(const RPlayerRecord& card) {
  if (GetRatingAt(card, card.PrimaryPosition) == 0) return "-";
  const std::string text = GetPositionAndRating(card, card.PrimaryPosition);
  return card.PrimaryPosition == CardCatcher ? text + GetThrowingRating(card) : text;
}

std::string GetOtherPositions(const RPlayerRecord& card) {
  std::string text;
  for (int position = CardPitcher; position <= CardOutfield; ++position) {
    if (position == card.PrimaryPosition || GetRatingAt(card, position) == 0) continue;
    if (!text.empty()) text += ", ";
    text += GetPositionAndRating(card, position);
  }
  return text;
}

std::string GetFullSteal(const RPlayerRecord& card, const char* allowance) {
  return std::string(allowance ? allowance : "") + (card.StealSuccess < 10 ? "0" : "") +
         std::to_string(card.StealSuccess);
}

// How many double plays his card makes, by the results that may become one.
RNumber GetDoublePlayAbility(const RPlayerRecord& card) {
  const auto count = [&](int result) {
    return static_cast<double>(std::count(card.CardResults.begin(), card.CardResults.end(), result));
  };
  return Real(2, count(24) + count(25) + 0.25 * count(26) + 0.5 * count(27) + 0.33 * (count(28) + count(29)));
}

}  // namespace

RNumber GetRating(TStatId id, const storage::TPlayer& player, int position) {
  const RPlayerRecord& card = player.GetRecord();
  const int starting = card.StartingGrade, relief = card.ReliefGrade;
  const bool isInfielder = IsInfield(position);
  const bool isOutfielder = IsOutfield(position);
  const int ratingHere = isOutfielder ? GetRatingAt(card, CardOutfield) : GetRatingAt(card, position);

  switch (id) {
    case aidaStartGrade: return Rated(starting);
    case aidaReliefGrade: return Rated(relief);
    case aidaStartDurability: return starting != 0 ? Whole(card.StartingDurability) : RNumber();
    case aidaReliefDurability: return relief != 0 ? Whole(card.ReliefDurability) : RNumber();
    case aidaPitGradeSort:
      return Whole(starting != 0 && relief != 0 ? starting * 100 + relief : (starting + relief) * 100);
    case aidaSRGradeSort: return Whole(starting * 100 + relief);

    case aidaBatsLeft: return Whole(card.Bats == THand::Left);
    case aidaBatsRight: return Whole(card.Bats == THand::Right);
    case aidaBatsBoth: return Whole(card.Bats == THand::Both);
    case aidaThrowsLeft: return Whole(card.Throws == THand::Left);
    case aidaThrowsRight: return Whole(card.Throws == THand::Right);
    case aidaPlatoon: return Whole(card.PlatoonRating);
    case aidaPlatoonVsLeft: return Whole(card.Bats == THand::Left ? card.PlatoonRating : 0);
    case aidaPlatoonVsRight: return Whole(card.Bats == THand::Right ? card.PlatoonRating : 0);
    case aidaHitandRun: return Whole(player.CountCardResult31());
    case aidaGIDPAbility: return GetDoublePlayAbility(card);
    case aidaSpeed: return Whole(card.Speed);
    case aidaStealSuccess: return Whole(card.StealSuccess);
    case aidaStealAllowanceSort: return Whole(card.StealAllowance);
    case aidaInjury: return Whole(card.InjuryRating);

    case aidaArm: return card.PrimaryPosition != CardPitcher ? Whole(card.Arm) : RNumber();
    case aidaIFArms: return isInfielder ? Whole(card.Arm) : RNumber();
    case aidaOFArms: return isOutfielder ? Whole(card.Arm) : RNumber();
    case aidaPassedBall: return GetRatingAt(card, CardCatcher) != 0 ? Whole(card.PassedBallRating) : RNumber();
    case aidaPrimeRating: return Rated(GetRatingAt(card, card.PrimaryPosition));
    case aidaDefAsgnRating: return isInfielder || isOutfielder ? Whole(ratingHere) : RNumber();
    case aidaIFDefAsgnRating: return isInfielder ? Whole(ratingHere) : RNumber();
    case aidaOFDefAsgnRating: return isOutfielder ? Whole(ratingHere) : RNumber();
    case aidaSpecialPositionSort:  // pitchers last
      return isInfielder || isOutfielder
                 ? Whole(position == CardPitcher ? ToInt(storage::TPosition::RightField) : position - 1)
                 : RNumber();
    default: return {};
  }
}

std::optional<RDataValue> GetRatingText(const TStatDef& def, const storage::TPlayer& player, int position) {
  using enum storage::TCardSymbol;
  const RPlayerRecord& card = player.GetRecord();
  const unsigned symbols = card.GetCardSymbols();
  const bool catches = GetRatingAt(card, CardCatcher) != 0;

  switch (def.Id) {
    case aidaBothPitGrades: return RDataValue(GetBothGrades(card));
    case aidaBothDurabilities: return RDataValue(GetBothDurabilities(card));
    case aidaReliefIndicator: return RDataValue(card.ReliefGrade != 0 ? "*" : "");
    case aidaStrikeouts: return RDataValue(GetCardLetters(symbols, {X, Y}));
    case aidaControl: return RDataValue(GetCardLetters(symbols, {W, Z}));
    case aidaFullCOntrol: return RDataValue(GetCardLetters(symbols, {X, Y, Z, W}));
    case aidaHomeRuns: return RDataValue(GetCardLetters(symbols, {L, M, G, H}).substr(0, 1));
    case aidaMoveToFirst: return RDataValue("+" + std::to_string(card.MoveToFirst));
    case aidaWildPitch: return RDataValue(std::to_string(card.WildPitchRating));
    case aidaHitsBatsmen: return RDataValue(card.Has(HitBatsman) ? "0" : "");
    case aidaBalk: return RDataValue(card.Has(Balk) ? "0" : "");

    case aidaBats: return OptionalText(GetHand(card.Bats));
    case aidaThrows: return OptionalText(GetHand(card.Throws));
    case aidaType: return OptionalText(GetPlatoonType(card));
    case aidaFullPlatoon: {
      const char* type = GetPlatoonType(card);
      return RDataValue((type ? type : "") + std::to_string(card.PlatoonRating));
    }
    case aidaStealAllowance: return OptionalText(GetStealAllowance(card));
    case aidaFullSteal: return RDataValue(GetFullSteal(card, GetStealAllowance(card)));
    case aidaBuntAbility: return RDataValue("N/A");

    case aidaPositionRatingText: {
      const int rating = GetRatingAt(card, def.Param);
      return RDataValue(rating != 0 ? std::to_string(rating) : "-");
    }
    case aidaCatcherFldandThr:
      return RDataValue(catches ? std::to_string(GetRatingAt(card, CardCatcher)) + GetThrowingRating(card) : "-");
    case aidaCatcherThrow: return RDataValue(catches ? GetThrowingRating(card) : "");
    case aidaPrimePositionFlag: return card.PrimaryPosition == def.Param ? RDataValue("*") : RDataValue();
    case aidaPrimePosition: return RDataValue(GetPrimePosition(player));
    case aidaPrimePosandRating: return RDataValue(GetPrimePositionAndRating(card));
    case aidaSecPosandRatings: return RDataValue(GetOtherPositions(card));
    case aidaShortPositionName:
      return IsInLineup(position) ? RDataValue(GetPositionText(position, TPositionForm::Short)) : RDataValue();
    default: return std::nullopt;
  }
}

}  // namespace statistics
