#include "editor/players/PlayerEdit.h"

#include <algorithm>

#include "editor/leagues/Names.h"
#include "storage/files/Texts.h"
#include "storage/season/InjuryFile.h"
#include "storage/season/Schedule.h"

namespace editor {

namespace {

using storage::RPlayerRecord;
using storage::TCardSymbol;
using TItems = std::vector<RRatingList::RItem>;

constexpr std::size_t AtPitcher = 0, AtCatcher = 1;  // places among the fielding ratings
constexpr std::uint8_t ArmOfPitchers = 20, NeverSteals = 8;

template <auto Member>
std::uint8_t& ByteOf(RPlayerRecord& card) {
  static_assert(sizeof(card.*Member) == 1);
  return reinterpret_cast<std::uint8_t&>(card.*Member);
}

template <std::size_t Place>
std::uint8_t& FieldingOf(RPlayerRecord& card) {
  return card.FieldingRatings[Place];
}

TItems Numbers(int from, int to, TItems items = {}) {
  for (int number = from; number <= to; ++number) items.push_back({std::to_string(number), number});
  return items;
}

TItems BlankOr(int from, int to) {
  return Numbers(from, to, {{"", 0}});
}

TItems Words(std::initializer_list<const char*> words, int value = 0) {
  TItems items;
  for (const char* word : words) items.push_back({word, value++});
  return items;
}

// A symbol's bit within the byte of the card that holds it.
constexpr std::uint8_t BitOf(TCardSymbol symbol) {
  const auto bit = static_cast<unsigned>(symbol);
  return static_cast<std::uint8_t>(bit | bit >> 8);
}

constexpr std::uint8_t SymbolX = BitOf(TCardSymbol::X), SymbolY = BitOf(TCardSymbol::Y);
constexpr std::uint8_t SymbolZ = BitOf(TCardSymbol::Z), SymbolW = BitOf(TCardSymbol::W);
constexpr std::uint8_t SymbolH = BitOf(TCardSymbol::H), SymbolG = BitOf(TCardSymbol::G);
constexpr std::uint8_t SymbolL = BitOf(TCardSymbol::L), SymbolM = BitOf(TCardSymbol::M);
constexpr std::uint8_t SeldomHits = BitOf(TCardSymbol::HitBatsman), SeldomBalks = BitOf(TCardSymbol::Balk);

const RRatingList RatingLists[] = {
    {"Bats", ByteOf<&RPlayerRecord::Bats>, Words({"R", "L", "B"})},
    {"Throws", ByteOf<&RPlayerRecord::Throws>, Words({"R", "L", "B"})},
    {"Type", ByteOf<&RPlayerRecord::PlatoonType>, Words({"SA", "PL", "PR", "PB"})},
    {"Platoon", ByteOf<&RPlayerRecord::PlatoonRating>, Numbers(0, 5)},
    {"Speed", ByteOf<&RPlayerRecord::Speed>, Numbers(1, 20)},
    {"Steal Allowance", ByteOf<&RPlayerRecord::StealAllowance>, Words({"A", "B", "C", "D", "E", "F", "G", "R", "N"})},
    {"Steal Success", ByteOf<&RPlayerRecord::StealSuccess>, Numbers(0, 36)},
    {"Injury", ByteOf<&RPlayerRecord::InjuryRating>, Numbers(0, 4)},
    {"Age", ByteOf<&RPlayerRecord::Age>, BlankOr(15, 70)},
    {"Primary Position", ByteOf<&RPlayerRecord::PrimaryPosition>, Words({"P", "C", "1B", "2B", "3B", "SS", "OF"}, 1)},
    {"Pitcher", FieldingOf<0>, BlankOr(1, 2)},
    {"Catcher", FieldingOf<1>, BlankOr(5, 9)},
    {"First Base", FieldingOf<2>, BlankOr(2, 5)},
    {"Second Base", FieldingOf<3>, BlankOr(5, 9)},
    {"Third Base", FieldingOf<4>, BlankOr(3, 6)},
    {"Shortstop", FieldingOf<5>, BlankOr(6, 10)},
    {"Outfield", FieldingOf<6>, BlankOr(1, 3)},
    {"Arm", ByteOf<&RPlayerRecord::Arm>, Numbers(21, 40)},
    {"Passed Ball", ByteOf<&RPlayerRecord::PassedBallRating>, Numbers(0, 3)},
    {"Catcher Throw", ByteOf<&RPlayerRecord::ThrowingRating>, Numbers(-4, 6)},
    {"Starting Grade", ByteOf<&RPlayerRecord::StartingGrade>, BlankOr(1, 30)},
    {"Durability", ByteOf<&RPlayerRecord::StartingDurability>, Numbers(0, 4)},
    {"Relief Grade", ByteOf<&RPlayerRecord::ReliefGrade>, BlankOr(1, 30)},
    {"Durability", ByteOf<&RPlayerRecord::ReliefDurability>, Numbers(1, 3)},
    {"Strikeout",
     ByteOf<&RPlayerRecord::PitchingCodes>,
     {{"XY", SymbolX | SymbolY}, {"X", SymbolX}, {"Y", SymbolY}, {"", 0}},
     SymbolX | SymbolY},
    {"Control", ByteOf<&RPlayerRecord::PitchingCodes>, {{"Z", SymbolZ}, {"", 0}, {"W", SymbolW}}, SymbolZ | SymbolW},
    {"Home Run",
     ByteOf<&RPlayerRecord::PitchingCodes>,
     {{"H", SymbolH}, {"G", SymbolG}, {"", 0}, {"L", SymbolL}, {"M", SymbolM}},
     SymbolH | SymbolG | SymbolL | SymbolM},
    {"Move to First", ByteOf<&RPlayerRecord::MoveToFirst>, Numbers(0, 3)},
    {"Wild Pitch", ByteOf<&RPlayerRecord::WildPitchRating>, Numbers(0, 3)},
    {"Hit Batsman", ByteOf<&RPlayerRecord::ControlCodes>, {{"0", SeldomHits}, {"", 0}}, SeldomHits},
    {"Balk", ByteOf<&RPlayerRecord::ControlCodes>, {{"0", SeldomBalks}, {"", 0}}, SeldomBalks},
};
static_assert(std::size(RatingLists) == static_cast<std::size_t>(TRating::Balk) + 1);

bool PlaysInTheField(const RPlayerRecord& card) {
  return std::any_of(card.FieldingRatings.begin() + AtCatcher, card.FieldingRatings.end(), std::identity());
}

bool AppliesTo(const RPlayerRecord& card, TRating rating) {
  switch (rating) {
    case TRating::Arm: return PlaysInTheField(card);
    case TRating::PassedBall:
    case TRating::CatcherThrow: return card.FieldingRatings[AtCatcher] != 0;
    case TRating::StarterDurability: return card.StartingGrade != 0;
    case TRating::RelieverDurability: return card.ReliefGrade != 0;
    default: return rating < TRating::Strikeout || card.StartingGrade != 0 || card.ReliefGrade != 0;
  }
}

void SetRating(RPlayerRecord& card, TRating rating, int value) {
  const RRatingList& list = GetRatingList(rating);
  std::uint8_t& byte = list.GetByte(card);
  byte = static_cast<std::uint8_t>((byte & ~list.Mask) | (value & list.Mask));
}

bool IsPitcherCard(const RPlayerRecord& card) {
  return TPlayer(TPlayerId::None, card).IsPitcher();
}

// A pitcher's condition counts other things than a batter's, in each organization of the disk.
void BeginConditionAnew(const TPlayer& player, const storage::TDataDisk& disk) {
  for (const auto& organization : disk.GetOrganizations()) try {
      if (!IsAIMActive(*organization)) continue;
      if (storage::TAPMManager* manager = organization->GetSchedule().GetAPMManager()) manager->AddPlayerStatus(player);
    } catch (const platform::EFileError&) {  // an organization that can't be read keeps nobody from editing the others
    }
}

}  // namespace

const RRatingList& GetRatingList(TRating rating) {
  return RatingLists[static_cast<std::size_t>(rating)];
}

TPlayerEdit::TPlayerEdit(const TPlayer& player) : Card(player.GetRecord()), FPlayer(&player) {
  if (player.GetSeasonStats()) Season = *player.GetSeasonStats();
}

std::optional<int> TPlayerEdit::GetChoice(TRating rating) const {
  if (!AppliesTo(Card, rating)) return std::nullopt;
  const RRatingList& list = GetRatingList(rating);
  RPlayerRecord card = Card;
  if (HasStoppedStealing()) card.StealSuccess = 0;
  card.PrimaryPosition = static_cast<std::uint8_t>(TPlayer(TPlayerId::None, Card).GetPrimaryPosition());
  const int stored = list.GetByte(card) & list.Mask;
  const auto isStored = [&](const RRatingList::RItem& item) {
    const int value = item.Value & list.Mask;
    const bool isOneOfSeveralLetters = list.Mask != RRatingList::WholeByte && value != 0 && (stored & value) == value;
    return value == stored || isOneOfSeveralLetters;
  };
  const auto found = std::ranges::find_if(list.Items, isStored);
  return found != list.Items.end() ? std::optional(static_cast<int>(found - list.Items.begin())) : std::nullopt;
}

bool TPlayerEdit::IsEnabled(TRating rating) const {
  if (rating == TRating::Platoon) return Card.Bats != storage::THand::Both;
  if (rating == TRating::StealSuccess) {
    return Card.StealAllowance != NeverSteals || (Card.StealSuccess != 0 && !HasStoppedStealing());
  }
  return AppliesTo(Card, rating);
}

// His success comes back with another allowance, as long as he isn't stored.
bool TPlayerEdit::HasStoppedStealing() const {
  return Card.StealAllowance == NeverSteals && FPlayer->GetRecord().StealAllowance != NeverSteals;
}

void TPlayerEdit::Choose(TRating rating, int item) {
  const RPlayerRecord before = Card;
  SetRating(Card, rating, GetRatingList(rating).Items.at(static_cast<std::size_t>(item)).Value);

  // A rating that he never had begins as the worst.
  constexpr std::pair<TRating, int> Worst[] = {{TRating::Arm, ArmOfPitchers + 1},
                                               {TRating::PassedBall, 3},
                                               {TRating::CatcherThrow, -4},
                                               {TRating::StarterDurability, 4},
                                               {TRating::RelieverDurability, 3}};
  for (const auto& [other, value] : Worst) {
    const bool isNew = AppliesTo(Card, other) && !AppliesTo(before, other) && !AppliesTo(FPlayer->GetRecord(), other);
    if (isNew) SetRating(Card, other, value);
  }
}

bool TPlayerEdit::HasPitchingRecord() const {
  return IsPitchingEdited || Season.Batting.PitchingRecord != 0 || Season.Pitching != storage::RPitchingRecord();
}

std::optional<TPlayerEdit::RObjection> TPlayerEdit::FindObjection() const {
  const RPlayerRecord card = MakeRecord();
  if (card.FirstName.empty() || card.LastName.empty()) return RObjection{"Player name cannot be blank", {}};
  const auto position = static_cast<std::size_t>(TPlayer(TPlayerId::None, card).GetPrimaryPosition());
  if (position >= 1 && position <= card.FieldingRatings.size() && card.FieldingRatings[position - 1] == 0) {
    return RObjection{"Player needs defensive rating at Primary Position!", TRating::PrimaryPos};
  }
  if (IsPitchingEdited && card.FieldingRatings[AtPitcher] == 0) {
    return RObjection{"Pitching stats were added. Player needs defensive rating at Pitcher.", TRating::Pitcher};
  }
  return std::nullopt;
}

RPlayerRecord TPlayerEdit::MakeRecord() const {
  RPlayerRecord card = Card;
  for (std::string* name : {&card.FirstName, &card.LastName}) {
    *name = storage::CollapseSpaces(*name).substr(0, PlayerNameLength);
  }
  if (card == FPlayer->GetRecord()) return card;
  if (HasStoppedStealing()) card.StealSuccess = 0;
  for (std::size_t i = 0; i < std::size(RatingLists); ++i) {
    const auto rating = static_cast<TRating>(i);
    if (!AppliesTo(Card, rating)) SetRating(card, rating, rating == TRating::Arm ? ArmOfPitchers : 0);
  }
  return card;
}

void TPlayerEdit::Store(const TChanges& changes, TOrganization& organization) const {
  const RPlayerRecord card = MakeRecord();
  if (card == FPlayer->GetRecord() && !IsSeasonEdited) return;
  const bool isOtherKind = IsPitcherCard(card) != IsPitcherCard(FPlayer->GetRecord());
  TPlayer edited = *FPlayer;
  edited.SetRecord(card);
  if (IsSeasonEdited) edited.SetSeasonStats(std::make_shared<storage::TSeasonStats>(Season));
  if (isOtherKind) BeginConditionAnew(edited, organization.GetDataDisk());
  *organization.GetDataDisk().EditPlayer(FPlayer->GetId()) = std::move(edited);
  if (isOtherKind) changes.NotifyPlayerChange(TPlayerChange::PitcherKind, {organization, *FPlayer});
  changes.NotifyPlayerChange(TPlayerChange::Edited, {organization, *FPlayer});
}

bool IsFirstColumnNumber(int number) {
  return number >= 0 && number <= 42;
}

bool IsSecondColumnNumber(int number) {
  return (number >= 1 && number <= 8) || number == 11;
}

}  // namespace editor
