#include "engine/game/Engine.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "engine/game/InPlayDecisions.h"
#include "storage/files/Texts.h"
#include "storage/teams/Organization.h"

namespace engine {

int RPlay::FindFieldingCredit(int start, TCredit kind) const {
  for (int i = start; i <= CreditCount; ++i) {
    if (Credits[static_cast<std::size_t>(i)].Kind == kind) return i;
  }
  return 0;
}

TBaseballEngine::TBaseballEngine(platform::TRandom& random, platform::TNotices& notices)
    : FRandom(random), FNotices(notices) {
  FIdentity.Date = storage::GetToday();
  for (const TSide side : {TSide::Visitors, TSide::Home}) {
    auto& card = FCards[Index(side)] = std::make_unique<TLineupCardForGame>(*this, side);
    card->OnPlayerStatusChange = [this, side](TRosterIndex player) {
      Notify({TGameEvent::PlayerStatusChanged, side, ToInt(player)});
    };
    card->OnLineupSlotChange = [this, side](int slot) { Notify({TGameEvent::LineupSlotChanged, side, slot}); };
  }
}

void TBaseballEngine::SetRules(const storage::TRules& rules) {
  if (FState != TGameState::BeforeGame) return;
  FRules = rules;
  for (const auto& card : FCards) card->SetRules(FRules);
}

void TBaseballEngine::SetTeam(TSide side, const storage::TTeam* team, const storage::TManager* manager,
                              bool takeRules) {
  if (FState != TGameState::BeforeGame) return;
  TLineupCardForGame& card = EditCard(side);
  if (!team || team != card.GetTeam()) ClearSeriesLineups(side);
  card.SetTeam(team, manager);
  if (const auto rules = takeRules && team ? team->GetEffectiveRules() : std::nullopt) SetRules(*rules);
  Notify({TGameEvent::TeamChanged, side});
}

void TBaseballEngine::SetGameIdentity(const RGameIdentity& identity) {
  FIdentity = identity;
  FIdentity.Number = std::clamp(identity.Number, 1, 2);
}

void TBaseballEngine::SetPark(const RPark& park) {
  FNextPark = park;
  Notify({TGameEvent::OptionsChanged});
}

void TBaseballEngine::SetSeriesLineups(TSide side, RSeriesLineups lineups) {
  FSeriesLineups[Index(side)] = std::move(lineups);
}

const RSeriesLineups* TBaseballEngine::GetSeriesLineups(TSide side) const {
  const RSeriesLineups& lineups = FSeriesLineups[Index(side)];
  return lineups.Rotation.empty() ? nullptr : &lineups;
}

void TBaseballEngine::SetLocalOptions(const storage::RLocalOptions& options) {
  FLocalOptions = options;
  Notify({TGameEvent::OptionsChanged});
}

void TBaseballEngine::SetSpeedOptions(const storage::RSpeedOptions& options) {
  FSpeedOptions = options;
  Notify({TGameEvent::OptionsChanged});
}

void TBaseballEngine::SetSoundOptions(const storage::RSoundOptions& options) {
  FSoundOptions = options;
  Notify({TGameEvent::OptionsChanged});
}

void TBaseballEngine::ApplyLineupCard(const TLineupCard& card, TSide side) {
  const int slots = card.HasDHRule() ? TLineupCard::SlotCount : 9;
  // A pitcher who takes another position goes first: his successor would put him out of the game with the tenth slot.
  const TRosterIndex pitcher = GetCard(side).GetSlotPlayer(TLineupCard::SlotCount);
  if (const TPlayerGameStatus* status = card.GetStatus(pitcher);
      status && card.GetSlotPlayer(status->Slot) == pitcher) {
    AssignSlotInGame(side, status->Slot, pitcher, card.GetSlotPosition(status->Slot));
  }
  for (int slot = 1; slot <= slots; ++slot) {
    AssignSlotInGame(side, slot, card.GetSlotPlayer(slot), card.GetSlotPosition(slot));
  }
  TLineupCardForGame& own = EditCard(side);
  if (FState == TGameState::BeforeGame) {
    for (int i = 0; i < card.GetPlayerCount(); ++i) {
      const auto player = static_cast<TRosterIndex>(i);
      const TPlayerGameStatus* status = card.GetStatus(player);
      if (status) own.SetPlayerStatus(player, status->Role, status->Value, status->Slot, status->Position);
    }
  }
  own.SetManager(card.GetManager());
  Notify({TGameEvent::LineupApplied, side});
}

void TBaseballEngine::AssignSlotInGame(TSide side, int slot, TRosterIndex player, TPosition position) {
  TLineupCardForGame& card = EditCard(side);
  const TRosterIndex replaced = card.GetSlotPlayer(slot);
  const TPosition present = card.GetSlotPosition(slot);
  if (replaced == player && present == position) return;
  if (present == TPosition::DesignatedHitter && position == TPosition::None) position = present;

  const int base = FindPlayerOnBase(side, replaced);
  const auto kind = base < 0 ? RLineupChange::TKind::Slot : RLineupChange::TKind::Runner;
  if (FInProgress) RunLineupChange({kind, side, slot, player, position, base});
  card.AssignSlot(slot, player, position, base);
  if (base >= 0) FBases[static_cast<std::size_t>(base)].Runner = card.GetSlotPlayer(slot);
  if (base == 0) FPAContinues = false;
  card.RefreshDHInEffect();
  if (!FInProgress) return;
  if (base < 0) {
    NotifyDefenseChange(ToInt(TCommand::DefenseSubstitute), ToInt(card.GetSlotPosition(slot)));
  } else {
    NotifyOffenseChange(ToInt(TCommand::OffenseSubstitute), base);
  }
}

void TBaseballEngine::ClearEarnedRuns(TSide side) {
  if (side == FFieldingSide) FHalf.EarnedRuns = 0;
}

int TBaseballEngine::HandOverRunners(TSide side, TRosterIndex pitcher) {
  if (side != FFieldingSide) return 0;
  int inherited = 0;
  for (std::size_t base = 1; base < FBases.size(); ++base) {
    if (!FBases[base].IsOccupied() || FBases[base].ResponsiblePitcher == pitcher) continue;
    FBases[base].InheritingPitcher = pitcher;
    ++inherited;
  }
  return inherited;
}

TGameStatus TBaseballEngine::GetGameStatus() const {
  if (FInProgress) return TGameStatus::InProgress;
  if (FState == TGameState::BeforeGame) {
    const bool isReady = HasTeam(TSide::Visitors) && HasTeam(TSide::Home) && IsLineupValid(TSide::Visitors) &&
                         IsLineupValid(TSide::Home);
    return isReady ? TGameStatus::Ready : TGameStatus::NotReady;
  }
  const bool isOver = FState == TGameState::BetweenGames || FState == TGameState::GameOver;
  return isOver ? FFinalStatus : TGameStatus::None;
}

TGameStatus TBaseballEngine::DecideStatus() const {
  const int homeLead = GetRunLead(TSide::Home);
  const bool isRegulation = FInning > 5 || (FInning == 5 && FBattingSide == TSide::Home && homeLead > 0);
  if (!isRegulation) return FForfeit ? TGameStatus::EarlyForfeit : TGameStatus::RainOut;
  if (FForfeit) return TGameStatus::Forfeit;
  if (homeLead == 0) return TGameStatus::Tie;
  return FGameEnd == TGameEnd::Called ? TGameStatus::Called : TGameStatus::Final;
}

int TBaseballEngine::GetBaseSituation() const {
  return engine::GetBaseSituation(FBases[1].IsOccupied(), FBases[2].IsOccupied(), FBases[3].IsOccupied());
}

int TBaseballEngine::GetNextBattingSlot(TSide side) const {
  return GetBattingSlot(side) % 9 + 1;
}

TRosterIndex TBaseballEngine::GetUpcomingBatter(TSide side, int slots) const {
  return GetCard(side).GetSlotPlayer((GetBattingSlot(side) + slots + 8) % 9 + 1);
}

int TBaseballEngine::FindPlayerOnBase(TSide side, TRosterIndex player) const {
  if (!FInProgress || side != FBattingSide || player == NoPlayer) return -1;
  const auto found = std::ranges::find(FBases, player, &TBase::Runner);
  return found == FBases.end() ? -1 : static_cast<int>(found - FBases.begin());
}

int TBaseballEngine::CountOccupiedBases() const {
  return static_cast<int>(std::ranges::count_if(FBases, &TBase::IsOccupied));
}

int TBaseballEngine::GetGaugeValue() const {
  const bool isWindy = FInProgress && FPark.WindStrength > 0 && FPark.Wind != RPark::TWind::None;
  return isWindy ? FPark.PlayRating - FPark.Rating : 0;
}

int TBaseballEngine::GetPlayResultCode() const {
  if (FPlay.HitBases > 0) return FPlay.HitBases - 1;
  if (FPlay.Walk) return FOffensivePlay == TOffensivePlay::IntentionalWalk ? 5 : 4;
  if (FPlay.Sacrifice != RPlay::TSacrifice::None) return FPlay.Sacrifice == RPlay::TSacrifice::Bunt ? 6 : 7;
  const std::pair<bool, int> codes[] = {{FPlay.HitBatsman, 8},  {FPlay.FieldersChoice, 9},
                                        {FPlay.Strikeout, 10},  {FPlay.WildPitch, 11},
                                        {FPlay.PassedBall, 12}, {FPlay.RunnerAdvanced, 13},
                                        {FPlay.Balk, 27},       {FPlay.DoublePlay && FPlay.DoublePlayKind == 2, 17},
                                        {FPlay.Errors == 0, 68}};
  for (const auto& [holds, code] : codes) {
    if (holds) return code;
  }
  const int error = FPlay.FindFieldingCredit(1, TCredit::Error);
  const int position = ToInt(FPlay.Credits[static_cast<std::size_t>(error)].Position);
  if (position < 1 || position > 9) throw std::range_error("BBE Invalid CASE case.");
  return 17 + position;
}

TSide TBaseballEngine::GetDecidingSide() const {
  if (!FInProgress) return TSide::None;
  switch (FState) {
    case TGameState::DefenseDecides:
    case TGameState::DefenseAnswers:
      return FFieldingSide;
    case TGameState::OffenseDecides:
    case TGameState::OffenseAnswers:
      return FBattingSide;
    default:
      return TSide::None;
  }
}

std::optional<int> TBaseballEngine::GetDecisionOption(TSide side, int button) const {
  const RInPlayDecision& decision = GetInPlayDecision(FPABaseSituation, FPlay.DecisionNumber);
  const bool isOffense = side == FBattingSide;
  if (!(isOffense ? decision.IsForOffense() : decision.IsForDefense())) return std::nullopt;
  const int option = decision.FindOption(button);
  if (option < 0) return std::nullopt;
  const bool hasSecondCaption =
      isOffense ? FOffensivePlay == TOffensivePlay::Steal : (decision.Flags & RInPlayDecision::SecondCaptions) != 0;
  return hasSecondCaption ? option + 5 : option;
}

TPosition TBaseballEngine::GetDecisionFielder() const {
  if (FState != TGameState::DefenseAnswers && FState != TGameState::OffenseAnswers) return TPosition::None;
  return FPlay.Credits[static_cast<std::size_t>(FPlay.FindFieldingCredit(1, TCredit::Assist))].Position;
}

bool TBaseballEngine::IsComputerVsComputer() const {
  return std::ranges::all_of(FCards, [](const auto& card) { return card->GetManagerMode() != TManagerMode::Manual; });
}

std::string TBaseballEngine::GetManagerName(TSide side) const {
  const TLineupCardForGame& card = GetCard(side);
  if (card.GetManagerMode() != TManagerMode::Manual) return card.GetManagerDisplayName();
  const std::string name = storage::JoinWords(FLocalOptions.FirstName, FLocalOptions.LastName);
  return name.empty() ? "YOU" : name;
}

bool TBaseballEngine::IsOffenseValid() const {
  if (!FInProgress) return false;
  return std::ranges::all_of(FBases, [this](const TBase& base) {
    const TPlayerGameStatus* runner = GetCard(FBattingSide).GetStatus(base.Runner);
    return !base.IsOccupied() || (runner && runner->Role == TRole::InGame);
  });
}

bool TBaseballEngine::IsDefenseValid() const {
  const auto missing = GetCard(FFieldingSide).GetMissing();
  return missing.IsComplete || missing.Positions == TPositionSet(1u << ToInt(TPosition::DesignatedHitter));
}

bool TBaseballEngine::IsLineupValid(TSide side) const {
  if (FInProgress) return side == FBattingSide ? IsOffenseValid() : IsDefenseValid();
  return FState == TGameState::BeforeGame && GetCard(side).IsComplete();
}

bool TBaseballEngine::HasFlaggedBatter(TSide side) const {
  return FState == TGameState::BeforeGame && GetCard(side).HasFlaggedBatter();
}

bool TBaseballEngine::CannotContinue(TSide side) const {
  const TLineupCardForGame& card = GetCard(side);
  if (!FInProgress) return card.GetPlayerCount() < 9;
  const TRoleSet bench = 1u << static_cast<unsigned>(TRole::Bench);
  const TRoleSet inGame = 1u << static_cast<unsigned>(TRole::InGame);
  if (side == FFieldingSide) return card.CountPlayersInRoles(bench | inGame) < 9;
  const auto runnersOut = std::ranges::count_if(FBases, [&](const TBase& base) {
    return base.IsOccupied() && card.GetStatus(base.Runner)->Role != TRole::InGame;
  });
  return card.CountPlayersInRoles(bench) < runnersOut;
}

}  // namespace engine
