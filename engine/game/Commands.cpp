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
  std::string (*GetCaption)(TEngine engine) = nullptr;
  const char* Shortcut = "";
};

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
  const storage::TTeam* visitors = engine.GetCard(TSide::Visitors).GetTeam();
  const storage::TTeam* home = engine.GetCard(TSide::Home).GetTeam();
  if (!visitors || !home || &visitors->GetOrganization() != &home->GetOrganization()) return nullptr;
  return &home->GetOrganization();
}

RCommandAnswer Exit(TEngine engine, int) {
  const bool isAllowed = engine.GetRules().ExitDuringGame;
  if (engine.IsInProgress()) return {isAllowed && !IsPlayWaiting(engine), 1};
  return IsIn(engine, TGameState::BetweenGames) ? RCommandAnswer{isAllowed, 1} : RCommandAnswer{true};
}

RCommandAnswer SetRules(TEngine engine, int) {
  return {engine.HasTeam(TSide::Home) && !IsPlayWaiting(engine), IsSettingUp(engine) ? 0 : 1};
}

std::string GetRulesCaption(TEngine engine) {
  return IsSettingUp(engine) ? "Set &Rules" : "Display &Rules";
}

TSide GetSide(int index) {
  return index == 0 ? TSide::Visitors : TSide::Home;
}

RCommandAnswer EditLineup(TEngine engine, int index) {
  return {IsSettingUp(engine) && engine.HasTeam(GetSide(index))};
}

template <TSide Side>
std::string GetLineupCaption(TEngine engine) {
  const storage::TTeam* team = engine.GetCard(Side).GetTeam();
  const char* nobody = Side == TSide::Visitors ? "Visiting" : "Home";
  return (team ? team->GetCity() : nobody) + " Lineup\\Manager";
}

RCommandAnswer ShowEndOfGameOptions(TEngine engine, int) {
  return {IsIn(engine, TGameState::BetweenGames) || IsIn(engine, TGameState::GameOver)};
}

RCommandAnswer SaveStatistics(TEngine engine, int) {
  using storage::TOrganizationFlag;
  const storage::TOrganization* organization = GetOrganization(engine);
  const bool isPossible = organization && !organization->Is(TOrganizationFlag::AIMActive) &&
                          !organization->Is(TOrganizationFlag::StatisticsLocked) && !engine.IsEndedByUser() &&
                          engine.GetCard(TSide::Visitors).GetTeam() != engine.GetCard(TSide::Home).GetTeam();
  return {isPossible, ShowEndOfGameOptions(engine, 0) ? 2 : 1};
}

RCommandAnswer MoveInfield(TEngine engine, int) {
  const bool isPossible = engine.GetRules().InfieldInWithThirdEmpty || engine.GetBase(3).IsOccupied();
  return {IsIn(engine, TGameState::DefenseDecides) && isPossible,
          engine.IsInProgress() && !engine.IsInfieldBack() ? 1 : 0};
}

RCommandAnswer HoldRunner(TEngine engine, int) {
  return {IsIn(engine, TGameState::DefenseDecides) && engine.GetBase(1).IsOccupied(),
          engine.IsInProgress() && engine.IsHoldingRunner() ? 1 : 0};
}

RCommandAnswer Stretch(TEngine engine, int) {
  const bool isPossible = engine.GetBase(3).IsOccupied() && engine.GetBaseSituation() != FirstAndThird;
  return {IsIn(engine, TGameState::DefenseDecides) && isPossible,
          engine.IsInProgress() && engine.IsPitchingFromStretch() ? 1 : 0};
}

RCommandAnswer WalkIntentionally(TEngine engine, int) {
  return {IsIn(engine, TGameState::DefenseDecides) &&
          (engine.GetRules().WalkWithBasesFull || engine.GetBaseSituation() != BasesLoaded) &&
          engine.IsDefenseValid() && engine.IsOffenseValid()};
}

RCommandAnswer Pitch(TEngine engine, int) {
  if (!IsIn(engine, TGameState::DefenseDecides)) return {};
  return {true, engine.IsDefenseValid() ? 0 : 1};
}

RCommandAnswer HitAway(TEngine engine, int) {
  if (!IsIn(engine, TGameState::OffenseDecides)) return {};
  return {true, engine.IsOffenseValid() ? 0 : 1};
}

RCommandAnswer HitAndRun(TEngine engine, int) {
  return {IsIn(engine, TGameState::OffenseDecides) && engine.GetBase(1).IsOccupied() &&
          !engine.GetBase(2).IsOccupied() && engine.IsOffenseValid()};
}

RCommandAnswer Bunt(TEngine engine, int) {
  if (!IsIn(engine, TGameState::OffenseDecides)) return {};
  const bool isForHit = engine.GetBaseSituation() == BasesEmpty;
  const storage::TRules& rules = engine.GetRules();
  const bool isAllowed = isForHit ? rules.BuntForHit : rules.SacrificeWithTwoOuts || engine.GetOuts() != 2;
  return {isAllowed && engine.IsOffenseValid()};
}

RCommandAnswer Steal(TEngine engine, int) {
  if (!IsIn(engine, TGameState::OffenseDecides)) return {};
  const int bases = engine.GetBaseSituation();
  return {(engine.IsPitchingFromStretch() ? bases == FirstAndThird : bases != BasesEmpty) && engine.IsOffenseValid()};
}

RCommandAnswer TakeTimeOut(TEngine engine, int) {
  return {IsIn(engine, TGameState::OffenseDecides)};
}

// What the lineup dialog may do: 0 substitute, 1 only show, 2 only change the manager.
enum : int { Substitute = 0, Display = 1, ChangeManager = 2 };

RCommandAnswer OpenDefense(TEngine engine, int) {
  switch (engine.GetState()) {
    case TGameState::DefenseDecides:
      return {true, Substitute};
    case TGameState::OffenseDecides: {
      const bool isManaged = engine.GetCard(engine.GetFieldingSide()).GetManagerMode() != TManagerMode::Manual;
      return {true, isManaged ? ChangeManager : Display};
    }
    case TGameState::Paused:
      return {true, ChangeManager};
    case TGameState::BetweenGames:
    case TGameState::GameOver:
      return {true, Display};
    default:
      return {};
  }
}

RCommandAnswer OpenOffense(TEngine engine, int) {
  switch (engine.GetState()) {
    case TGameState::DefenseDecides: {
      const bool isManaged = engine.GetCard(engine.GetBattingSide()).GetManagerMode() != TManagerMode::Manual;
      return {true, isManaged ? ChangeManager : Substitute};
    }
    case TGameState::OffenseDecides:
      return {true, Substitute};
    case TGameState::Paused:
      return {true, ChangeManager};
    case TGameState::BetweenGames:
    case TGameState::GameOver:
      return {true, Display};
    default:
      return {};
  }
}

std::string GetDialogCaption(const RCommandAnswer& answer, const char* substitute) {
  if (!answer) return {};
  return answer.Word == Substitute ? substitute : answer.Word == Display ? "Display" : "Change Manager";
}

RCommandAnswer AnswerForDefense(TEngine engine, int button) {
  if (!IsIn(engine, TGameState::DefenseAnswers)) return {};
  if (button == 0) return {true};
  const auto caption = engine.GetDecisionOption(engine.GetFieldingSide(), button);
  return {caption.has_value(), caption.value_or(0)};
}

RCommandAnswer AnswerForOffense(TEngine engine, int button) {
  if (!IsIn(engine, TGameState::OffenseAnswers)) return {};
  if (button == 0) return {true};
  const auto caption = engine.GetDecisionOption(engine.GetBattingSide(), button);
  return {caption.has_value(), caption.value_or(0)};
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

RCommandAnswer BeforeGame(TEngine engine, int) {
  return {IsIn(engine, TGameState::BeforeGame)};
}

RCommandAnswer ShowStandings(TEngine engine, int) {
  return {GetOrganization(engine) != nullptr};
}

RCommandAnswer ReportInjuries(TEngine engine, int index) {
  const TLineupCard& card = engine.GetCard(GetSide(index));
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
  if (IsSettingUp(engine)) return {true, 1};
  return {engine.GetRules().ExitDuringGame && !IsPlayWaiting(engine)};
}

std::string GetCancelCaption(TEngine engine) {
  if (IsSettingUp(engine)) return "&Reset Game";
  return engine.IsSeries() ? "&Cancel Series" : "&Cancel Game";
}

constexpr RCommandRow Rows[] = {
    {TCommand::PlayGame, 3, WhileSettingUp},
    {TCommand::StatisticsProgram, 1, Always},
    {TCommand::Exit, 1, Exit},
    {TCommand::Rules, 1, SetRules, GetRulesCaption},
    {TCommand::SelectTeams, 1, WhileSettingUp},
    {TCommand::VisitingLineup, 1, EditLineup, GetLineupCaption<TSide::Visitors>, "F5"},
    {TCommand::HomeLineup, 1, [](TEngine engine, int) { return EditLineup(engine, 1); }, GetLineupCaption<TSide::Home>,
     "F6"},
    {TCommand::EndOfGameOptions, 1, ShowEndOfGameOptions},
    {TCommand::SaveStatistics, 1, SaveStatistics},
    {TCommand::PrintBoxscore, 4, WithReport},

    {TCommand::InfieldIn, 1, MoveInfield, [](TEngine e) -> std::string { return e.IsInfieldBack() ? "In" : "Deep"; },
     "I"},
    {TCommand::HoldRunner, 1, HoldRunner,
     [](TEngine e) -> std::string { return e.IsHoldingRunner() ? "No Hold" : "Hold"; }, "H"},
    {TCommand::Stretch, 1, Stretch,
     [](TEngine e) -> std::string { return e.IsPitchingFromStretch() ? "Windup" : "Stretch"; }, "S"},
    {TCommand::IntentionalWalk, 1, WalkIntentionally},
    {TCommand::Pitch, 1, Pitch},
    {TCommand::DefenseSubstitute, 1, OpenDefense,
     [](TEngine e) { return GetDialogCaption(OpenDefense(e, 0), "Substitute\\Manager"); }, "F7"},
    {TCommand::DefenseBullpen, 2, WhilePlaying},
    {TCommand::DefenseDefault, 5, AnswerForDefense},

    {TCommand::HitAway, 1, HitAway},
    {TCommand::HitAndRun, 1, HitAndRun},
    {TCommand::Bunt, 1, Bunt},
    {TCommand::Steal, 1, Steal},
    {TCommand::TimeOut, 1, TakeTimeOut},
    {TCommand::OffenseSubstitute, 1, OpenOffense,
     [](TEngine e) { return GetDialogCaption(OpenOffense(e, 0), "Pinch\\Manager"); }, "F8"},
    {TCommand::OffenseBullpen, 3, WhilePlaying},
    {TCommand::OffenseDefault, 5, AnswerForOffense},

    {TCommand::PitcherReport, 9, ReportFielder},
    {TCommand::OnDeckReport, 1, ReportOnDeckBatter},
    {TCommand::BatterReport, 4, ReportRunner},
    {TCommand::DesignatedHitterReport, 1, ReportDesignatedHitter},
    {TCommand::InstantReplay, 2, WithReport},
    {TCommand::BeforeGame, 1, BeforeGame},
    {TCommand::Boxscore, 1, WithReport},
    {TCommand::Standings, 1, ShowStandings},
    {TCommand::VisitorsInjuryReport, 2, ReportInjuries},

    {TCommand::DisplayOptions, 1, UnlessPlayWaits},
    {TCommand::PersonalOptions, 1, WithoutGame},
    {TCommand::PrinterFont, 1, UnlessPlayWaits},
    {TCommand::DefaultRules, 1, WithoutGame},
    {TCommand::SeriesOptions, 6, UnlessPlayWaits},
    {TCommand::Pause, 1, Pause},
    {TCommand::Resume, 1, Resume,
     [](TEngine e) -> std::string { return e.IsSeries() ? "&Resume Series" : "&Resume Game"; }, "SPACE"},
    {TCommand::Credits, 2, Always},
    {TCommand::CancelGame, 1, CancelGame, GetCancelCaption},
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

RCommandAnswer TBaseballEngine::QueryCommand(TCommand command) const {
  const RCommandRow* row = FindRow(command);
  return row ? row->Query(*this, ToInt(command) - ToInt(row->First)) : RCommandAnswer();
}

RCommandState TBaseballEngine::GetCommandState(TCommand command) const {
  const RCommandRow* row = FindRow(command);
  if (!row) return {};
  return {QueryCommand(command), row->GetCaption ? row->GetCaption(*this) : "", row->Shortcut};
}

}  // namespace engine
