#include "dialogs/lineups/DlgColorsDlgLineup.h"

#include "dialogs/lineups/LineupColors.h"

namespace dialogs {

namespace {

constexpr int ToPlace(TLineupColor color) {
  return static_cast<int>(color);
}

constexpr int Back = ToPlace(TLineupColor::Background), Frame = ToPlace(TLineupColor::FocusFrame);

void DrawPlayer(TSamplePainter& sample, int line, const QString& text, const QString& position, int ink, bool isFramed,
                bool isChosen) {
  constexpr double Position = 17;
  const int front = isChosen ? Back : ink, ground = isChosen ? ink : TSamplePainter::None;
  sample.DrawText(1, line, text, front, ground, isFramed ? Frame : TSamplePainter::None);
  sample.DrawText(Position, line, position, ink);
}

}  // namespace

TDlgColorsDlgLineupForm::TDlgColorsDlgLineupForm(storage::TGenericProfile& settings, const storage::TPalette& colors,
                                                 const QFont& orderFont, const QFont& rosterFont, QWidget* parent)
    : TDlgColorsCommonForm(settings, tr("Select Lineup Dialog Colors"), storage::TFieldPalette::DlgLineup, colors,
                           parent),
      FVisiting(new QRadioButton(tr("Visiting"))),
      FHome(new QRadioButton(tr("Home"))) {
  SetSample(orderFont, {38, 12}, [this, rosterFont](TSamplePainter& sample) { Draw(sample, rosterFont); });
  FVisiting->setChecked(true);
  auto* line = new QHBoxLayout;
  line->addWidget(FVisiting);
  line->addWidget(FHome);
  AddGroup(tr("Display"))->addRow(line);
  connect(FHome, &QRadioButton::toggled, this, [this] { InvalidateSample(); });
}

void TDlgColorsDlgLineupForm::Draw(TSamplePainter& sample, const QFont& rosterFont) const {
  using enum TLineupColor;
  const bool isHome = FHome->isChecked();
  const int available = ToPlace(isHome ? HomeNotInLineup : VisitorNotInLineup);
  const int inLineup = ToPlace(isHome ? HomeInLineup : VisitorInLineup);
  sample.DrawGround(Back);
  sample.DrawText(1, 0, "1.", available);
  sample.DrawLine(4, 0, 14, ToPlace(LineupMarker));
  for (const auto& [line, position] : {std::pair(1, "3B"), std::pair(2, "2B")}) {
    sample.DrawText(1, line, QString("%1.").arg(line + 1), available);
    sample.DrawText(4, line, "PLAYER NAME", available, TSamplePainter::None, line == 2 ? Frame : TSamplePainter::None);
    sample.DrawText(20, line, position, available);
    sample.DrawText(26, line, "AT BAT", ToPlace(Status));
  }
  sample.SetFont(rosterFont);
  for (int i = 0; i < 3; ++i) {
    DrawPlayer(sample, 4 + i, "IN LINEUP", "OF   2 L   9", inLineup, i == 1, i == 2);
    DrawPlayer(sample, 7 + i, "NOT IN LINEUP", "OF   1 L  12", available, i == 1, i == 2);
  }
  sample.DrawText(1, 11, "LINEUP NAME", ToPlace(LineupName));
  sample.DrawText(16, 11, "DESCRIPTION", available);
}

}  // namespace dialogs
