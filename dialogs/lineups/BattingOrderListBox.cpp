#include "dialogs/lineups/BattingOrderListBox.h"

#include <QPainter>

#include "engine/game/LineupCard.h"

namespace dialogs {

using enum RBoardColumn::TKind;

TBattingOrderListBox::TBattingOrderListBox()
    : TBoard({{"", "10.", Right},
              {"", "*"},
              {"", "Fairbanks-Smith, Maximilian", Grows},
              {"Pos", "(DH)"},
              {"B", "R"},
              {"Inf", "10", Right},
              {"Def", "10", Right},
              {"", "Worn Out", Grows}},
             {.LineHeight = 23, .Lines = 10, .Gap = 16, .HasTotals = true}) {}

void TBattingOrderListBox::SetCard(const engine::TLineupCard& card) {
  FCard = &card;
  Refresh();
}

void TBattingOrderListBox::Refresh() {
  SetLineCount(FCard->GetSlotsInUse());
  const auto color = TLineupColor::LineupName;
  SetTotals({{BattingColumn::Name, "Totals", TLineupColor::Status},
             {BattingColumn::Infield, std::to_string(FCard->GetInfieldRating()), color},
             {BattingColumn::Defense, std::to_string(FCard->GetDefenseRating()), color}});
}

void TBattingOrderListBox::SetLineupName(const std::string& name) {
  SetCaption(BattingColumn::Name, name, TLineupColor::LineupName);
}

void TBattingOrderListBox::SetChanged(bool on) {
  FIsChanged = on;
  update();
}

void TBattingOrderListBox::ShowState(bool on) {
  FShowsState = on;
  update();
}

std::vector<TLineTexts> TBattingOrderListBox::GetTexts(int line) const {
  return {GetBattingTexts(*FCard, line + 1, GetStatusText(line + 1))};
}

// A green ball while the lineup is as it was, a red diamond when it has changed.
void TBattingOrderListBox::paintEvent(QPaintEvent* event) {
  TBoard::paintEvent(event);
  if (!FShowsState) return;
  QPainter painter(this);
  painter.setRenderHint(QPainter::Antialiasing);
  painter.setPen(Qt::NoPen);
  painter.translate(30, 16);
  if (FIsChanged) {
    painter.setBrush(QColor("#ffa38c"));
    painter.rotate(45);
    painter.drawRect(-4, -4, 8, 8);
  } else {
    painter.setBrush(QColor("#6dbf63"));
    painter.drawEllipse(QPoint(0, 0), 5, 5);
  }
}

}  // namespace dialogs
