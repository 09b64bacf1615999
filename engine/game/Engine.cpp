#include "engine/game/Engine.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "engine/game/InPlayDecisions.h"
#include "storage/files/Texts.h"
#include "storage/teams/Organization.h"

namespace engine {

int RPlay::FindFieldingCredit(int start, TCredit kind) const {
  for (int i = start; i <= FieldingCount; ++i) {
    if (FieldingCredits[i].Kind == kind) return i;
  }
  return 0;
}

TBaseballEngine::TBaseballEngine(platform::TRandom& random, platform::TNotices& notices)
    : FRandom(random), FNotices(notices) {
  FIdentity.Date = storage::GetToday();
  for (const TSide side : {TSide::Visitors, TSide::Home}) {
    auto& card = FCards[Index(side)] = std::make_unique<TLineupCardForGame>(*this, side);
    card->OnPlayerStatusChange = [this, side](TRosterIndex player) {
      Notify({.Kind = TGameEvent::PlayerStatusChanged, .Side = side, .Player = player});
    };
    card->OnLineupSlotChange = [this, side](int slot) { Notify({TGameEvent::LineupSlotChanged, side, slot}); };
  }
}

void TBaseballEngine::NotifyErrorCaption(TPosition position) const {
  Notify({.Kind = TGameEvent::PlayCaption, .Position = position, .Caption = TPlayCaption::Error});
}

void TBaseballEngine::NotifyGameOverCaption() const {
  Notify({.Kind = TGameEvent::PlayCaption, .Caption = TPlayCaption::GameOver, .Status = FFinalStatus});
}

void TBaseballEngine::NotifyDefenseChange(TCommand command, TPosition position) const {
  Notify({.Kind = TGameEvent::DefenseChange, .Side = FFieldingSide, .Position = position, .Command = command});
}

void TBaseballEngine::NotifyOffenseChange(TCommand command, int base) const {
  Notify({.Kind = TGameEvent::OffenseChange, .Side = FBattingSide, .Base = base, .Command = command});
}

void TBaseballEngine::SetRules(const storage::TRules& rules) {
  if (FGameState != TGameState::BeforeGame) return;
  FRules = rules;
  for (const auto& card : FCards) card->SetRules(FRules);
}

void TBaseballEngine::SetTeam(TSide side, const storage::TTeam* team, const storage::TManager* manager,
                              bool takeRules) {
  if (FGameState != TGameState::BeforeGame) return;
  TLineupCardForGame& card = EditLineupCard(side);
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
  const int slots = card.HasDHRule() ? TLineupCard::SlotCount : BattingSlots;
  // A pitcher who takes another position goes first: his successor would put him out of the game with the tenth slot.
  const TRosterIndex pitcher = GetLineupCard(side).GetSlotPlayer(PitchersSlot);
  if (const TPlayerGameStatus* status = card.GetStatus(pitcher);
      status && card.GetSlotPlayer(status->Slot) == pitcher) {
    AssignSlotInGame(side, status->Slot, pitcher, card.GetSlotPosition(status->Slot));
  }
  for (int slot = 1; slot <= slots; ++slot) {
    AssignSlotInGame(side, slot, card.GetSlotPlayer(slot), card.GetSlotPosition(slot));
  }
  TLineupCardForGame& own = EditLineupCard(side);
  if (FGameState == TGameState::BeforeGame) {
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
  TLineupCardForGame& card = EditLineupCard(side);
  const TRosterIndex replaced = card.GetSlotPlayer(slot);
  const TPosition present = card.GetSlotPosition(slot);
  if (replaced == player && present == position) return;
  if (present == TPosition::DesignatedHitter && position == TPosition::None) position = present;

  const int base = FindPlayerOnBase(side, replaced);
  const auto kind = base == NoBase ? RLineupChange::TKind::Slot : RLineupChange::TKind::Runner;
  if (FGameInProgress) RunLineupChange({kind, side, slot, player, position, base});
  card.AssignSlot(slot, player, position, base);
  if (base != NoBase) FBases[static_cast<std::size_t>(base)].Runner = card.GetSlotPlayer(slot);
  if (base == HomePlate) FPAContinues = false;
  card.RefreshDHInEffect();
  if (!FGameInProgress) return;
  if (base == NoBase) {
    NotifyDefenseChange(TCommand::DefenseSubstitute, card.GetSlotPosition(slot));
  } else {
    NotifyOffenseChange(TCommand::OffenseSubstitute, base);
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
  if (FGameInProgress) return TGameStatus::InProgress;
  if (FGameState == TGameState::BeforeGame) {
    const bool isReady = HasTeam(TSide::Visitors) && HasTeam(TSide::Home) && IsLineupValid(TSide::Visitors) &&
                         IsLineupValid(TSide::Home);
    return isReady ? TGameStatus::Ready : TGameStatus::NotReady;
  }
  const bool isOver = FGameState == TGameState::BetweenGames || FGameState == TGameState::GameOver;
  return isOver ? FFinalStatus : TGameStatus::None;
}

TGameStatus TBaseballEngine::DecideStatus() const {
  const int homeLead = GetRunLead(TSide::Home);
  constexpr int fewestInnings = 5;  // of a game that counts
  const bool isRegulation =
      FInning > fewestInnings || (FInning == fewestInnings && FBattingSide == TSide::Home && homeLead > 0);
  if (!isRegulation) return FForfeit ? TGameStatus::EarlyForfeit : TGameStatus::RainOut;
  if (FForfeit) return TGameStatus::Forfeit;
  if (homeLead == 0) return TGameStatus::Tie;
  return FGameEnd == TGameEnd::Called ? TGameStatus::Called : TGameStatus::Final;
}

TBaseSituation TBaseballEngine::GetBaseSituation() const {
  return engine::GetBaseSituation(FBases[1].IsOccupied(), FBases[2].IsOccupied(), FBases[3].IsOccupied());
}

int TBaseballEngine::GetNextBattingSlot(TSide side) const {
  return GetBattingSlot(side) % BattingSlots + 1;
}

TRosterIndex TBaseballEngine::GetUpcomingBatter(TSide side, int slots) const {
  return GetLineupCard(side).GetSlotPlayer((GetBattingSlot(side) + slots + BattingSlots - 1) % BattingSlots + 1);
}

int TBaseballEngine::FindPlayerOnBase(TSide side, TRosterIndex player) const {
  if (!FGameInProgress || side != FBattingSide || player == NoPlayer) return NoBase;
  const auto found = std::ranges::find(FBases, player, &TBase::Runner);
  return found == FBases.end() ? NoBase : static_cast<int>(found - FBases.begin());
}

int TBaseballEngine::CountOccupiedBases() const {
  return static_cast<int>(std::ranges::count_if(FBases, &TBase::IsOccupied));
}

int TBaseballEngine::GetGaugeValue() const {
  const bool isWindy = FGameInProgress && FPark.WindStrength > 0 && FPark.Wind != RPark::TWind::None;
  return isWindy ? FPark.PlayRating - FPark.Rating : 0;
}

TPlayResult TBaseballEngine::GetPlayResultCode() const {
  using enum TPlayResult;
  if (FPlay.HitBases > 0) return Single + (FPlay.HitBases - 1);
  if (FPlay.Walk) return FOffensivePlay == TOffensivePlay::IntentionalWalk ? IntentionalWalk : Walk;
  const std::pair<bool, TPlayResult> results[] = {{FPlay.Sacrifice == RPlay::TSacrifice::Bunt, SacrificeBunt},
                                                  {FPlay.Sacrifice == RPlay::TSacrifice::Fly, SacrificeFly},
                                                  {FPlay.HitBatsman, HitBatsman},
                                                  {FPlay.FieldersChoice, FieldersChoice},
                                                  {FPlay.Strikeout, Strikeout},
                                                  {FPlay.WildPitch, WildPitch},
                                                  {FPlay.PassedBall, PassedBall},
                                                  {FPlay.RunnerAdvanced, StolenBase},
                                                  {FPlay.Balk, Balk},
                                                  {FPlay.HasHitIntoDoublePlay(), DoublePlay},
                                                  {FPlay.Errors == 0, Out}};
  for (const auto& [holds, result] : results) {
    if (holds) return result;
  }
  const TPosition position = FPlay.GetCreditPosition(FPlay.FindFieldingCredit(1, TCredit::Error));
  if (position < TPosition::Pitcher || position > TPosition::RightField)
    throw std::range_error("BBE Invalid CASE case.");
  return PitchersError + (ToInt(position) - ToInt(TPosition::Pitcher));
}

TSide TBaseballEngine::GetDecidingSide() const {
  if (!FGameInProgress) return TSide::None;
  switch (FGameState) {
    case TGameState::DefenseDecides:
    case TGameState::DefenseAnswers: return FFieldingSide;
    case TGameState::OffenseDecides:
    case TGameState::OffenseAnswers: return FBattingSide;
    default: return TSide::None;
  }
}

std::optional<RDecisionOption> TBaseballEngine::GetDecisionOption(TSide side, int button) const {
  const RInPlayDecision& decision = GetInPlayDecision(FPABaseSituation, FPlay.DecisionNumber);
  const bool isOffense = side == FBattingSide;
  if (!(isOffense ? decision.IsForOffense() : decision.IsForDefense())) return std::nullopt;
  const std::optional<TPlayOption> option = decision.FindOption(button);
  if (!option) return std::nullopt;
  const bool hasSecondCaption =
      isOffense ? FOffensivePlay == TOffensivePlay::Steal : decision.Kind == RInPlayDecision::TKind::Cutoff;
  return RDecisionOption{*option, hasSecondCaption};
}

TPosition TBaseballEngine::GetDecisionFielder() const {
  if (FGameState != TGameState::DefenseAnswers && FGameState != TGameState::OffenseAnswers) return TPosition::None;
  return FPlay.GetCreditPosition(FPlay.FindFieldingCredit(1, TCredit::Assist));
}

bool TBaseballEngine::IsComputerVsComputer() const {
  return std::ranges::all_of(FCards, [](const auto& card) { return card->GetManagerMode() != TManagerMode::Manual; });
}

std::string TBaseballEngine::GetManagerName(TSide side) const {
  const TLineupCardForGame& card = GetLineupCard(side);
  if (card.GetManagerMode() != TManagerMode::Manual) return card.GetManagerDisplayName();
  const std::string name = storage::JoinWords(FLocalOptions.FirstName, FLocalOptions.LastName);
  return name.empty() ? "YOU" : name;
}

bool TBaseballEngine::IsOffenseValid() const {
  if (!FGameInProgress) return false;
  return std::ranges::all_of(FBases, [this](const TBase& base) {
    const TPlayerGameStatus* runner = GetLineupCard(FBattingSide).GetStatus(base.Runner);
    return !base.IsOccupied() || (runner && runner->Role == TRole::InGame);
  });
}

bool TBaseballEngine::IsDefenseValid() const {
  const auto missing = GetLineupCard(FFieldingSide).GetMissing();
  return missing.IsComplete || missing.Positions == TPositionSet(1u << ToInt(TPosition::DesignatedHitter));
}

bool TBaseballEngine::IsLineupValid(TSide side) const {
  if (FGameInProgress) return side == FBattingSide ? IsOffenseValid() : IsDefenseValid();
  return FGameState == TGameState::BeforeGame && GetLineupCard(side).IsComplete();
}

bool TBaseballEngine::HasFlaggedBatter(TSide side) const {
  return FGameState == TGameState::BeforeGame && GetLineupCard(side).HasFlaggedBatter();
}

bool TBaseballEngine::CannotContinue(TSide side) const {
  const TLineupCardForGame& card = GetLineupCard(side);
  if (!FGameInProgress) return card.GetPlayerCount() < FielderCount;
  const TRoleSet bench = 1u << static_cast<unsigned>(TRole::Bench);
  const TRoleSet inGame = 1u << static_cast<unsigned>(TRole::InGame);
  if (side == FFieldingSide) return card.CountPlayersInRoles(bench | inGame) < FielderCount;
  const auto runnersOut = std::ranges::count_if(FBases, [&](const TBase& base) {
    return base.IsOccupied() && card.GetStatus(base.Runner)->Role != TRole::InGame;
  });
  return card.CountPlayersInRoles(bench) < runnersOut;
}

}  // namespace engine
