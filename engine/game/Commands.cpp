#include "engine/game/Commands.h"

#include <array>
#include <cstddef>
#include <iterator>

#include "engine/game/Engine.h"
#include "storage/teams/Organization.h"

namespace engine {

using storage::TSide;

namespace {

using TEngine = const TBaseballEngine&;

// One command, or several in a row that differ only by a number.
struct RCommandRow {
  TCommand First;
  int Count;
  RCommandAnswer (*Query)(TEngine engine, int index);  // the index runs from 0
};

TMeaning MeansIf(bool holds, TMeaning meaning) {
  return holds ? meaning : TMeaning::Usual;
}

RCommandAnswer Always(TEngine, int) {
  return {true};
}

bool IsIn(TEngine engine, TGameState state) {
  return engine.GetState() == state;
}

bool IsSettingUp(TEngine engine) {
  return IsIn(engine, TGameState::BeforeGame) || IsIn(engine, TGameState::GameOver);
}

bool IsPlayWaiting(TEngine engine) {
  return IsIn(engine, TGameState::DefenseAnswers) || IsIn(engine, TGameState::OffenseAnswers);
}

bool HasGame(TEngine engine) {
  return engine.IsInProgress() && !IsPlayWaiting(engine);
}

bool HasReport(TEngine engine) {
  return HasGame(engine) || IsIn(engine, TGameState::BetweenGames) || IsIn(engine, TGameState::GameOver);
}

RCommandAnswer WhileSettingUp(TEngine engine, int) {
  return {IsSettingUp(engine)};
}

RCommandAnswer WhilePlaying(TEngine engine, int) {
  return {HasGame(engine)};
}

RCommandAnswer WithReport(TEngine engine, int) {
  return {HasReport(engine)};
}

RCommandAnswer UnlessPlayWaits(TEngine engine, int) {
  return {!IsPlayWaiting(engine)};
}

RCommandAnswer WithoutGame(TEngine engine, int) {
  return {!engine.IsInProgress()};
}

// The organization in which both teams play.
const storage::TOrganization* GetOrganization(TEngine engine) {
  const storage::TTeam* visitors = engine.GetLineupCard(TSide::Visitors).GetTeam();
  const storage::TTeam* home = engine.GetLineupCard(TSide::Home).GetTeam();
  if (!visitors || !home || &visitors->GetOrganization() != &home->GetOrganization()) return nullptr;
  return &home->GetOrganization();
}

RCommandAnswer Exit(TEngine engine, int) {
  const bool isAllowed = engine.GetRules().ExitDuringGame;
  if (engine.IsInProgress()) return {isAllowed && !IsPlayWaiting(engine), TMeaning::GameNotOver};
  return IsIn(engine, TGameState::BetweenGames) ? RCommandAnswer{isAllowed, TMeaning::GameNotOver}
                                                : RCommandAnswer{true};
}

RCommandAnswer SetRules(TEngine engine, int) {
  return {engine.HasTeam(TSide::Home) && !IsPlayWaiting(engine), MeansIf(!IsSettingUp(engine), TMeaning::DisplayOnly)};
}

TSide GetSide(int index) {
  return index == 0 ? TSide::Visitors : TSide::Home;
}

RCommandAnswer EditLineup(TEngine engine, int index) {
  return {IsSettingUp(engine) && engine.HasTeam(GetSide(index))};
}

RCommandAnswer ShowEndOfGameOptions(TEngine engine, int) {
  return {IsIn(engine, TGameState::BetweenGames) || IsIn(engine, TGameState::GameOver)};
}

RCommandAnswer SaveStatistics(TEngine engine, int) {
  using storage::TOrganizationFlag;
  const storage::TOrganization* organization = GetOrganization(engine);
  const bool isPossible =
      organization && !organization->Is(TOrganizationFlag::AIMActive) &&
      !organization->Is(TOrganizationFlag::StatisticsLocked) && !engine.IsEndedByUser() &&
      engine.GetLineupCard(TSide::Visitors).GetTeam() != engine.GetLineupCard(TSide::Home).GetTeam();
  return {isPossible, MeansIf(!ShowEndOfGameOptions(engine, 0), TMeaning::GameNotOver)};
}

RCommandAnswer MoveInfield(TEngine engine, int) {
  const bool isPossible = engine.GetRules().InfieldInWithThirdEmpty || engine.GetBase(3).IsOccupied();
  return {IsIn(engine, TGameState::DefenseDecides) && isPossible,
          MeansIf(engine.IsInProgress() && !engine.IsInfieldBack(), TMeaning::SwitchedOn)};
}

RCommandAnswer HoldRunner(TEngine engine, int) {
  return {IsIn(engine, TGameState::DefenseDecides) && engine.GetBase(1).IsOccupied(),
          MeansIf(engine.IsInProgress() && engine.IsHoldingRunner(), TMeaning::SwitchedOn)};
}

RCommandAnswer Stretch(TEngine engine, int) {
  const bool isPossible = engine.GetBase(3).IsOccupied() && engine.GetBaseSituation() != TBaseSituation::FirstAndThird;
  return {IsIn(engine, TGameState::DefenseDecides) && isPossible,
          MeansIf(engine.IsInProgress() && engine.IsPitchingFromStretch(), TMeaning::SwitchedOn)};
}

RCommandAnswer WalkIntentionally(TEngine engine, int) {
  return {IsIn(engine, TGameState::DefenseDecides) &&
          (engine.GetRules().WalkWithBasesFull || engine.GetBaseSituation() != TBaseSituation::Loaded) &&
          engine.IsDefenseValid() && engine.IsOffenseValid()};
}

RCommandAnswer Pitch(TEngine engine, int) {
  if (!IsIn(engine, TGameState::DefenseDecides)) return {};
  return {true, MeansIf(!engine.IsDefenseValid(), TMeaning::NeedsLineupChange)};
}

RCommandAnswer HitAway(TEngine engine, int) {
  if (!IsIn(engine, TGameState::OffenseDecides)) return {};
  return {true, MeansIf(!engine.IsOffenseValid(), TMeaning::NeedsLineupChange)};
}

RCommandAnswer HitAndRun(TEngine engine, int) {
  return {IsIn(engine, TGameState::OffenseDecides) && engine.GetBase(1).IsOccupied() &&
          !engine.GetBase(2).IsOccupied() && engine.IsOffenseValid()};
}

RCommandAnswer Bunt(TEngine engine, int) {
  if (!IsIn(engine, TGameState::OffenseDecides)) return {};
  const bool isForHit = engine.GetBaseSituation() == TBaseSituation::Empty;
  const storage::TRules& rules = engine.GetRules();
  const bool isAllowed = isForHit ? rules.BuntForHit : rules.SacrificeWithTwoOuts || engine.GetOuts() != 2;
  return {isAllowed && engine.IsOffenseValid()};
}

RCommandAnswer Steal(TEngine engine, int) {
  if (!IsIn(engine, TGameState::OffenseDecides)) return {};
  const TBaseSituation bases = engine.GetBaseSituation();
  return {(engine.IsPitchingFromStretch() ? bases == TBaseSituation::FirstAndThird : bases != TBaseSituation::Empty) &&
          engine.IsOffenseValid()};
}

RCommandAnswer TakeTimeOut(TEngine engine, int) {
  return {IsIn(engine, TGameState::OffenseDecides)};
}

// A side's lineup dialog. In its own turn the side may substitute; `otherwise` is what a user may do in the other's.
RCommandAnswer OpenLineup(TEngine engine, TSide side, TGameState ownTurn, TMeaning otherwise) {
  switch (engine.GetState()) {
    case TGameState::DefenseDecides:
    case TGameState::OffenseDecides:
      if (IsIn(engine, ownTurn)) return {true};
      return {true, engine.GetLineupCard(side).GetManagerMode() == TManagerMode::Manual ? otherwise
                                                                                        : TMeaning::ChangeManager};
    case TGameState::Paused: return {true, TMeaning::ChangeManager};
    case TGameState::BetweenGames:
    case TGameState::GameOver: return {true, TMeaning::DisplayOnly};
    default: return {};
  }
}

RCommandAnswer OpenDefense(TEngine engine, int) {
  return OpenLineup(engine, engine.GetFieldingSide(), TGameState::DefenseDecides, TMeaning::DisplayOnly);
}

RCommandAnswer OpenOffense(TEngine engine, int) {
  return OpenLineup(engine, engine.GetBattingSide(), TGameState::OffenseDecides, TMeaning::Usual);
}

template <TGameState State>
RCommandAnswer AnswerPlay(TEngine engine, int button) {
  if (!IsIn(engine, State)) return {};
  if (button == RPlay::DefaultChoice) return {true};
  const std::optional<RDecisionOption> option = engine.GetDecisionOption(engine.GetDecidingSide(), button);
  return option ? RCommandAnswer{.Enabled = true, .Decision = *option} : RCommandAnswer();
}

RCommandAnswer ReportFielder(TEngine engine, int index) {
  const auto position = static_cast<TPosition>(index + 1);
  return {HasReport(engine) && engine.GetFielder(engine.GetFieldingSide(), position) != NoPlayer};
}

RCommandAnswer ReportDesignatedHitter(TEngine engine, int) {
  return ReportFielder(engine, ToInt(TPosition::DesignatedHitter) - 1);
}

RCommandAnswer ReportOnDeckBatter(TEngine engine, int) {
  return {HasReport(engine) && engine.GetUpcomingBatter(engine.GetBattingSide(), 1) != NoPlayer};
}

RCommandAnswer ReportRunner(TEngine engine, int base) {
  return {HasReport(engine) && engine.GetBase(base).IsOccupied()};
}

RCommandAnswer ShowStandings(TEngine engine, int) {
  return {GetOrganization(engine) != nullptr};
}

RCommandAnswer ReportInjuries(TEngine engine, int index) {
  const TLineupCard& card = engine.GetLineupCard(GetSide(index));
  return {card.HasStatuses() && card.GetTeam()};
}

RCommandAnswer Pause(TEngine engine, int) {
  const bool isDeciding = IsIn(engine, TGameState::DefenseDecides) || IsIn(engine, TGameState::OffenseDecides);
  return {isDeciding && engine.IsComputerVsComputer()};
}

RCommandAnswer Resume(TEngine engine, int) {
  return {IsIn(engine, TGameState::Paused) || IsIn(engine, TGameState::BetweenGames)};
}

RCommandAnswer CancelGame(TEngine engine, int) {
  if (IsSettingUp(engine)) return {true, TMeaning::ResetsGame};
  return {engine.GetRules().ExitDuringGame && !IsPlayWaiting(engine)};
}

constexpr RCommandRow Rows[] = {
    {TCommand::PlayGame, 3, WhileSettingUp},
    {TCommand::StatisticsProgram, 1, Always},
    {TCommand::Exit, 1, Exit},
    {TCommand::Rules, 1, SetRules},
    {TCommand::SelectTeams, 1, WhileSettingUp},
    {TCommand::VisitingLineup, 2, EditLineup},
    {TCommand::EndOfGameOptions, 1, ShowEndOfGameOptions},
    {TCommand::SaveStatistics, 1, SaveStatistics},
    {TCommand::PrintBoxscore, 4, WithReport},

    {TCommand::InfieldIn, 1, MoveInfield},
    {TCommand::HoldRunner, 1, HoldRunner},
    {TCommand::Stretch, 1, Stretch},
    {TCommand::IntentionalWalk, 1, WalkIntentionally},
    {TCommand::Pitch, 1, Pitch},
    {TCommand::DefenseSubstitute, 1, OpenDefense},
    {TCommand::DefenseBullpen, 2, WhilePlaying},
    {TCommand::DefenseDefault, 5, AnswerPlay<TGameState::DefenseAnswers>},

    {TCommand::HitAway, 1, HitAway},
    {TCommand::HitAndRun, 1, HitAndRun},
    {TCommand::Bunt, 1, Bunt},
    {TCommand::Steal, 1, Steal},
    {TCommand::TimeOut, 1, TakeTimeOut},
    {TCommand::OffenseSubstitute, 1, OpenOffense},
    {TCommand::OffenseBullpen, 3, WhilePlaying},
    {TCommand::OffenseDefault, 5, AnswerPlay<TGameState::OffenseAnswers>},

    {TCommand::PitcherReport, 9, ReportFielder},
    {TCommand::OnDeckReport, 1, ReportOnDeckBatter},
    {TCommand::BatterReport, 4, ReportRunner},
    {TCommand::DesignatedHitterReport, 1, ReportDesignatedHitter},
    {TCommand::InstantReplay, 2, WithReport},
    {TCommand::Boxscore, 1, WithReport},
    {TCommand::Standings, 1, ShowStandings},
    {TCommand::VisitorsInjuryReport, 2, ReportInjuries},

    {TCommand::DisplayOptions, 1, UnlessPlayWaits},
    {TCommand::PersonalOptions, 1, WithoutGame},
    {TCommand::PrinterFont, 1, UnlessPlayWaits},
    {TCommand::DefaultRules, 1, WithoutGame},
    {TCommand::SeriesOptions, 5, UnlessPlayWaits},
    {TCommand::Pause, 1, Pause},
    {TCommand::Resume, 1, Resume},
    {TCommand::Credits, 2, Always},
    {TCommand::CancelGame, 1, CancelGame},
    {TCommand::HelpIndex, 6, Always},
};

// The row of each command, counted from 1; 0 for a number that is none.
constexpr auto RowNumbers = [] {
  std::array<std::uint8_t, 256> numbers{};
  for (std::size_t row = 0; row < std::size(Rows); ++row) {
    for (int i = 0; i < Rows[row].Count; ++i) {
      numbers[static_cast<std::size_t>(ToInt(Rows[row].First) + i)] = static_cast<std::uint8_t>(row + 1);
    }
  }
  return numbers;
}();

const RCommandRow* FindRow(TCommand command) {
  const std::size_t number = RowNumbers[static_cast<std::size_t>(command)];
  return number == 0 ? nullptr : &Rows[number - 1];
}

}  // namespace

RCommandAnswer TBaseballEngine::GetCommandState(TCommand command) const {
  const RCommandRow* row = FindRow(command);
  return row ? row->Query(*this, ToInt(command) - ToInt(row->First)) : RCommandAnswer();
}

}  // namespace engine
