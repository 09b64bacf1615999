#include "playbyplay/ui/SpeedBarBeginPlay.h"

namespace playbyplay {

using engine::TCommand;
using engine::TGameEvent;

namespace {

constexpr int Columns = 2, Rows = 5;

struct RButton {
  TCommand Command;
  std::vector<const char*> Pictures;
  const char* Hint;
};

const RButton Buttons[Columns * Rows] = {
    {TCommand::Pitch, {"BTNDEFENSEPITCH"}, QT_TR_NOOP("Pitch the ball")},
    {TCommand::IntentionalWalk, {"BTNDEFENSEINTENTIONALWALK"}, QT_TR_NOOP("Intentional Walk")},
    {TCommand::HoldRunner, {"BTNDEFENSEHOLD", "BTNDEFENSENOHOLD"}, ""},
    {TCommand::Stretch, {"BTNDEFENSESTRETCH", "BTNDEFENSEWINDUP"}, ""},
    {TCommand::InfieldIn, {"BTNDEFENSEIN", "BTNDEFENSEDEEP"}, ""},
    {TCommand::HitAway, {"BTNOFFENSESWINGAWAY"}, QT_TR_NOOP("Swing Away")},
    {TCommand::HitAndRun, {"BTNOFFENSEHITANDRUN"}, QT_TR_NOOP("Hit and Run")},
    {TCommand::Bunt, {"BTNOFFENSELAYITDOWN"}, QT_TR_NOOP("Bunt")},
    {TCommand::Steal, {"BTNOFFENSESTEAL"}, QT_TR_NOOP("Steal")},
    {TCommand::TimeOut, {"BTNOFFENSETIMEOUT"}, QT_TR_NOOP("Timeout")},
};

}  // namespace

TSpeedBarBeginPlay::TSpeedBarBeginPlay(TQueryCommand query, QWidget* parent)
    : TMovablePanel(parent), FQuery(std::move(query)) {
  for (const RButton& row : Buttons) {
    auto* button = new TPlayButton(row.Command, row.Pictures, this);
    if (*row.Hint) button->setToolTip(tr(row.Hint));
    connect(button, &TPlayButton::clicked, this, [this, command = row.Command] {
      if (FQuery(command)) emit CommandChosen(command);  // the game may have moved on since the button was painted
    });
    FButtons.push_back(button);
  }
  hide();
}

void TSpeedBarBeginPlay::Handle(const engine::RGameEvent& event) {
  if (ChangesButtons(event.Kind) && !isHidden()) RefreshButtons();
}

void TSpeedBarBeginPlay::setVisible(bool visible) {
  if (visible) RefreshButtons();
  TMovablePanel::setVisible(visible);
}

void TSpeedBarBeginPlay::RefreshButtons() {
  for (TPlayButton* button : FButtons) button->ShowState(FQuery(button->GetCommand()));
}

QSize TSpeedBarBeginPlay::sizeHint() const {
  const QSize button = TPlayButton::GetSize(*window());
  return {Columns * button.width(), Rows * button.height()};
}

void TSpeedBarBeginPlay::resizeEvent(QResizeEvent*) {
  const QSize cell(width() / Columns, height() / Rows);
  for (int i = 0; i < Columns * Rows; ++i) {
    const QPoint corner(i / Rows * cell.width(), i % Rows * cell.height());
    FButtons[static_cast<std::size_t>(i)]->setGeometry({corner, cell});
  }
}

}  // namespace playbyplay
