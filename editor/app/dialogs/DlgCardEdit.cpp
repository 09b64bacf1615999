#include "editor/app/dialogs/DlgCardEdit.h"

#include <algorithm>

#include <QGridLayout>

#include "desktop/Text.h"
#include "editor/app/dialogs/HelpTopics.h"
#include "editor/players/PlayerEdit.h"
#include "reports/YoltCard.h"

namespace editor {

TdlgCardEdit::TdlgCardEdit(const storage::RPlayerRecord& card, QWidget* parent)
    : TDlgFiguresForm(tr("Edit Player Card"), help::EditCard, parent), FOriginal(card), FCard(card) {
  constexpr int Faces = 6, Lines = 12, CellsOfBlock = 4;
  const TPlayer player(TPlayerId::None, card);
  SetHead(desktop::ToQString(GetFullName(player)), {desktop::ToQString(reports::GetFieldingLine(player))});
  auto* grid = new QGridLayout;
  grid->setSpacing(4);
  AddGroup(tr("Batting Numbers"))->addRow(grid);
  for (std::size_t place = 0; place < FCard.CardResults.size(); ++place) {
    const auto throwNumber = static_cast<int>(place);
    const int line = throwNumber % Lines, cell = throwNumber / Lines * CellsOfBlock;
    grid->addWidget(new QLabel(QString("%1%2 -").arg(throwNumber / Faces + 1).arg(throwNumber % Faces + 1)), line,
                    cell);
    grid->addWidget(MakeCardField(FCard.CardResults[place], false), line, cell + 1);
    grid->setColumnStretch(cell + 3, 1);
  }
  for (int place = 0; std::uint8_t & number : FCard.SecondColumn) {  // Tab reaches them after the whole first column
    grid->addWidget(FSecondColumn.emplace_back(MakeCardField(number, true)), place % Lines,
                    place / Lines * CellsOfBlock + 2);
    ++place;
  }
  AddSaveButtons();
}

QLineEdit* TdlgCardEdit::MakeCardField(std::uint8_t& number, bool isSecond) {
  QLineEdit* field = MakeField({.IsValid = isSecond ? IsSecondColumnNumber : IsFirstColumnNumber,
                                .Message = isSecond ? tr("Second column values must be 1 through 8 or 11.")
                                                    : tr("First column values must be 0 through 42"),
                                .SaveMessage = isSecond ? tr("Second column values must be 0 through 8 or 11.")
                                                        : tr("First column values must be between 0 and 42."),
                                .Characters = isSecond ? "[1-9]" : "[0-9]",
                                .Length = 2,
                                .Get = [&number] { return number; },
                                .Set = [&number](int value) { number = static_cast<std::uint8_t>(value); }});
  QSizePolicy policy = field->sizePolicy();
  policy.setRetainSizeWhenHidden(true);
  field->setSizePolicy(policy);
  return field;
}

bool TdlgCardEdit::UsesSecondColumn() const {
  return std::ranges::count(FCard.CardResults, 0) > 0;
}

void TdlgCardEdit::Follow() {
  for (QLineEdit* field : FSecondColumn) field->setVisible(UsesSecondColumn());
}

bool TdlgCardEdit::CheckAll() {
  const auto zero = std::ranges::find(FCard.SecondColumn, 0);
  if (!UsesSecondColumn() || zero == FCard.SecondColumn.end()) return true;
  Refuse(tr("0 is not valid in 2nd column."),
         FSecondColumn[static_cast<std::size_t>(zero - FCard.SecondColumn.begin())]);
  return false;
}

storage::RPlayerRecord TdlgCardEdit::GetCard() const {
  storage::RPlayerRecord card = FCard;
  if (!UsesSecondColumn()) card.SecondColumn = {};
  return card;
}

}  // namespace editor
