#include "game/dialogs/DlgLineupDuringGame.h"

#include <QGroupBox>
#include <QPushButton>

#include "desktop/Text.h"
#include "engine/game/Bases.h"
#include "storage/teams/Organization.h"

namespace game {

using engine::NoPlayer;
using engine::TLineupCard;
using storage::TPosition;
using storage::TRosterIndex;
namespace Command = engine::LineupCommand;

constexpr int DefenseTopic = 49003, OffenseTopic = 49004, ChangeManagerTopic = 49005, DisplayLineupTopic = 49006;

TDlgLineupDuringGameForm::TDlgLineupDuringGameForm(const TLineupCard& card, dialogs::RLineupDialogOptions options,
                                                   const ROptions& own, QWidget* parent)
    : dialogs::TDlgLineupCommonForm(card, std::move(options), parent), FMode(own.Mode) {
  const char* titles[] = {own.Title, "Change Manager for %1", "Display Lineup for %1"};
  const int topics[] = {own.HelpTopic, ChangeManagerTopic, DisplayLineupTopic};
  const auto mode = static_cast<std::size_t>(FMode);
  const std::string team = card.GetTeam() ? card.GetTeam()->GetFullName() : "";
  setWindowTitle(tr(titles[mode]).arg(desktop::ToQString(team)));
  SetHelpTopic(topics[mode]);
  if (!CanSubstitute()) SetReadOnly();
  GetManagers().setEnabled(FMode != TDuringGameMode::Display);
  if (FMode == TDuringGameMode::ChangeManager) GetManagers().setFocus();

  ShowCommands(false, {Command::New, Command::Load, Command::Save, Command::SaveAs, Command::DeleteSaved,
                       Command::DHRules, Command::Insert, Command::Remove, Command::Delete, Command::Swap});
  ShowLineupState(false);
  AddReports(tr("Defense"), {{tr("&1 Bull Pen"), dialogs::TReportRequest::DefenseBullpen},
                             {tr("&2 Bench"), dialogs::TReportRequest::DefenseBench}});
  AddReports(tr("Offense"), {{tr("&3 Bull Pen"), dialogs::TReportRequest::OffenseBullpen},
                             {tr("&4 Batters"), dialogs::TReportRequest::BenchBatters},
                             {tr("&5 Runners"), dialogs::TReportRequest::BenchRunners}});
  GetSide()->addStretch(1);
  AddLastButtons();
}

// A lineup that was only looked at hasn't changed. After a game, a change would clear that game.
void TDlgLineupDuringGameForm::accept() {
  FMode == TDuringGameMode::Display ? reject() : dialogs::TDlgLineupCommonForm::accept();
}

dialogs::RLineupHint TDlgLineupDuringGameForm::GetHint() const {
  return dialogs::GetReadOnlyHint(FMode == TDuringGameMode::ChangeManager);
}

void TDlgLineupDuringGameForm::AddReports(const QString& title,
                                          std::initializer_list<std::pair<QString, dialogs::TReportRequest>> reports) {
  auto* group = new QGroupBox(title);
  auto* layout = new QGridLayout(group);
  for (const auto& [caption, report] : reports) {
    auto* button = new QPushButton(caption);
    button->setStyleSheet("padding-left: 2px; padding-right: 2px");  // two in a row fit a small screen
    button->setEnabled(GetOptions().OnReportRequest != nullptr);
    connect(button, &QPushButton::clicked, this, [this, report = report] { RequestReport(report); });
    layout->addWidget(button, layout->count() / 2, layout->count() % 2);
  }
  GetSide()->addWidget(group);
}

TDlgLineupDuringGameDefensiveForm::TDlgLineupDuringGameDefensiveForm(const TLineupCard& card,
                                                                     dialogs::RLineupDialogOptions options,
                                                                     TDuringGameMode mode, QWidget* parent)
    : TDlgLineupDuringGameForm(card, std::move(options), {mode, "Defensive Substitution for %1", DefenseTopic},
                               parent) {
  ShowCommands(false, {Command::Bench, Command::PinchHit, Command::PinchRun, Command::PinchRun + 1,
                       Command::PinchRun + 2, Command::PinchHitForDH});
  ResetDialog();
}

bool TDlgLineupDuringGameDefensiveForm::ValidateLineup() {
  return !CanSubstitute() || TDlgLineupDuringGameForm::ValidateLineup();
}

dialogs::RLineupHint TDlgLineupDuringGameDefensiveForm::GetHint() const {
  if (!CanSubstitute()) return TDlgLineupDuringGameForm::GetHint();
  dialogs::RLineupHint hint = dialogs::GetDefenseHint(GetCard());
  if (IsChanged() && GetCard().IsComplete()) {
    hint.Second = "To take back a man who came in by mistake, choose Lineup > Reset Changes.";
  }
  return hint;
}

// After a move the next step is with the man whose position was taken.
void TDlgLineupDuringGameDefensiveForm::RunCommand(int command) {
  TDlgLineupDuringGameForm::RunCommand(command);
  if (command == Command::Move) SelectFirstOpenSlot();
}

std::string TDlgLineupDuringGameDefensiveForm::GetSlotStatusText(int slot) const {
  return slot == GetCard().GetNextBattingSlot() ? "Lead Off" : "";
}

TDlgLineupDuringGameOffensiveForm::TDlgLineupDuringGameOffensiveForm(const TLineupCard& card,
                                                                     dialogs::RLineupDialogOptions options,
                                                                     TDuringGameMode mode, QWidget* parent)
    : TDlgLineupDuringGameForm(card, std::move(options), {mode, "Pinch Hit or Run for %1", OffenseTopic}, parent) {
  ShowCommands(false, {Command::Announce, Command::Move, Command::MovePitcher, Command::Bench});
  ResetDialog();
}

// The side takes the field later: it may lack positions until then.
bool TDlgLineupDuringGameOffensiveForm::ValidateLineup() {
  const bool lacksPitcher = GetCard().IsDHInEffect() && GetCard().GetSlotPlayer(engine::PitchersSlot) == NoPlayer;
  return !CanSubstitute() || !lacksPitcher || AskToGiveUpDH();
}

dialogs::RLineupHint TDlgLineupDuringGameOffensiveForm::GetHint() const {
  if (!CanSubstitute()) return TDlgLineupDuringGameForm::GetHint();
  dialogs::RLineupHint hint = dialogs::GetOffenseHint(GetCard(), IsChanged());
  if (IsChanged()) hint.Second = "To take back the man who came in, choose Lineup > Reset Changes.";
  return hint;
}

void TDlgLineupDuringGameOffensiveForm::ResetDialog() {
  TDlgLineupDuringGameForm::ResetDialog();
  for (int slot = 1; slot <= TLineupCard::SlotCount; ++slot) FBases.at(static_cast<std::size_t>(slot)) = GetBase(slot);
}

int TDlgLineupDuringGameOffensiveForm::GetBase(int slot) const {
  return GetCard().FindPlayerOnBase(GetCard().GetSlotPlayer(slot));
}

// The new player takes over the base.
std::string TDlgLineupDuringGameOffensiveForm::GetSlotStatusText(int slot) const {
  constexpr const char* Texts[] = {"", "AT BAT", "ON 1st", "ON 2nd", "ON 3rd"};
  return Texts[FBases.at(static_cast<std::size_t>(slot)) + 1];
}

void TDlgLineupDuringGameOffensiveForm::RunCommand(int command) {
  if (!IsEnabled(command)) return;
  if (command == Command::PinchHitForDH) return MovePitcherToSlot(GetCard().GetCurrentBattingSlot());
  if (command < Command::PinchHit || command > Command::PinchHitForDH) {
    return TDlgLineupDuringGameForm::RunCommand(command);
  }
  PinchPlayer(command - Command::PinchHit);
}

void TDlgLineupDuringGameOffensiveForm::PinchPlayer(int base) {
  const TRosterIndex replaced = GetCard().GetRunnerOnBase(base);
  const auto state = GetCard().GetDialogCommandState(Command::PinchHit + base, 0, GetSelectedPlayer());
  if (!state.Enabled || replaced == NoPlayer) return;
  int position = 0;
  while (!state.Positions[static_cast<std::size_t>(position)]) ++position;
  AssignSlot(GetCard().GetStatus(replaced)->Slot, GetSelectedPlayer(), static_cast<TPosition>(position));
}

bool TDlgLineupDuringGameOffensiveForm::CanDropOnSlot(const dialogs::TBoard& source, int slot) {
  const int base = GetBase(slot);
  return IsRoster(source) && base != engine::NoBase && IsAllowed(Command::PinchHit + base, slot, GetSelectedPlayer());
}

void TDlgLineupDuringGameOffensiveForm::DropOnSlot(const dialogs::TBoard&, int slot) {
  PinchPlayer(GetBase(slot));
}

}  // namespace game
