#include "engine/managers/ManagerDriver.h"

#include <stdexcept>

#include "storage/teams/Manager.h"
#include "storage/teams/Organization.h"

namespace engine {

void TManagerDriver::PlayOn() {
  for (;;) {
    const TSide side = FEngine.GetDecidingSide();
    if (side == TSide::None || FEngine.GetLineupCard(side).GetManagerMode() == storage::TManagerMode::Manual) return;
    if (!Decide(side)) return;
  }
}

bool TManagerDriver::Decide(TSide side) {
  const TManagerRuntime* manager = nullptr;
  try {
    if (const storage::TManager* definition = FEngine.GetLineupCard(side).GetManager()) {
      manager = &FLibrary.GetRuntimeObject(*definition);
    }
  } catch (const std::exception&) {
    // A manager whose rules can't be loaded counts as absent.
  }
  if (!manager) {
    TellFailed(side);
    FEngine.EditLineupCard(side).SetManagerMode(storage::TManagerMode::Manual);
    return false;
  }
  const bool hasGoneOn = RunDecisions(side, *manager);
  FSolver.Detach();
  return hasGoneOn;
}

// First the substitutions, each time with a fresh look at the game, then the decision itself.
bool TManagerDriver::RunDecisions(TSide side, const TManagerRuntime& manager) {
  constexpr int RoundLimit = 100;  // a rule that always applies would substitute for ever
  TDecisionType type = TDecisionType::None;
  bool hasDecided = false;
  FSolver.Attach(manager, side);
  for (int round = 0; round < RoundLimit; ++round) {
    if (hasDecided) FSolver.Attach(manager, side);
    type = GetNextType(type, hasDecided);
    if (type == TDecisionType::None) break;  // the substitution has ended the game or the wait
    const bool isRequired = IsRequired(type);
    TExCmmdSequenceController commands = FSolver.Decide(type, FEngine.GetPlay().DecisionNumber);
    if (commands.IsEmpty() && isRequired && ConfirmDefault(side, type)) {
      TExCmmdSequenceController safe = TDefaultManager(FEngine, side).Decide(type);
      commands.Merge(safe);
    }
    hasDecided = !commands.IsEmpty();
    if (!hasDecided) {
      if (!isRequired) continue;
      TellFired(side);
      return false;
    }
    if (commands.Execute() && FEngine.GetPlayActionFlag()) return true;
  }
  if (FEngine.GetDecidingSide() != side) return true;
  TellFired(side);
  return false;
}

TDecisionType TManagerDriver::GetNextType(TDecisionType last, bool hasDecided) const {
  using enum TDecisionType;
  switch (FEngine.GetState()) {
    case TGameState::DefenseDecides:
      return last == None || (last == DefensiveSubstitution && hasDecided) ? DefensiveSubstitution : Pitching;
    case TGameState::OffenseDecides: return last == None ? OffensiveSubstitution : Batting;
    case TGameState::DefenseAnswers: return Throwing;
    case TGameState::OffenseAnswers: return Running;
    default: return None;
  }
}

bool TManagerDriver::IsRequired(TDecisionType type) const {
  if (type == TDecisionType::DefensiveSubstitution) return !FEngine.IsDefenseValid();
  if (type == TDecisionType::OffensiveSubstitution) return !FEngine.IsOffenseValid();
  return true;
}

bool TManagerDriver::ConfirmDefault(TSide side, TDecisionType type) const {
  const bool isOffense = type == TDecisionType::OffensiveSubstitution;
  if (!isOffense && type != TDecisionType::DefensiveSubstitution) return true;
  if (!FEngine.GetSpeedOptions().ConfirmManagerDefault) return true;
  const std::string club = GetClub(side);
  return FNotices.Ask("Confirm", GetLabel(side) + " cannot reach a required " +
                                     (isOffense ? "Offensive" : "Defensive") + " Substitution decision for " +
                                     (club.empty() ? "his team" : club) +
                                     ".  Confirm to allow the default manager to make a default decision.");
}

void TManagerDriver::TellFailed(TSide side) const {
  const std::string club = GetClub(side);
  FNotices.Notify(
      platform::TNoticeKind::Warning, GetLabel(side) + " - Failed!",
      (club.empty() ? "The" : club + "'s") + " manager cannot be used.\nPlease select a new manager or play manually.");
}

void TManagerDriver::TellFired(TSide side) const {
  const std::string club = GetClub(side);
  FNotices.Notify(
      platform::TNoticeKind::Warning, GetLabel(side) + " Fired for Indecisiveness!",
      (club.empty() ? "The" : club + "'s") + " manager has been unable to reach a decision.\nHe needs your help!");
}

std::string TManagerDriver::GetLabel(TSide side) const {
  const storage::TManager* manager = FEngine.GetLineupCard(side).GetManager();
  if (!manager) return "Manager";
  return manager->GetDefinition().FirstName + " " + manager->GetDefinition().LastName;
}

std::string TManagerDriver::GetClub(TSide side) const {
  const storage::TTeam* team = FEngine.GetLineupCard(side).GetTeam();
  return team ? team->GetCity() : "";
}

}  // namespace engine
