#include "editor/app/dialogs/DlgMatchLines.h"

#include <algorithm>
#include <utility>

#include <QGroupBox>
#include <QScreen>

namespace editor {

TDlgMatchLinesForm::TDlgMatchLinesForm(const QString& caption, int helpTopic, QWidget* parent)
    : TDlgBBCommonForm(parent),
      FPlaces(new TPaperTable),
      FChoices(new TPaperTable),
      FSides(new QHBoxLayout),
      FMiddle(new QVBoxLayout),
      FLastInTabOrder(FChoices) {
  setWindowTitle(caption);
  SetHelpTopic(helpTopic);
  GetBody()->addLayout(FSides);
  FSides->addWidget(FPlaces, 2);
  FSides->addLayout(FMiddle);
  FSides->addWidget(FChoices, 1);
  FMiddle->addStretch();
  FMiddle->addStretch();
  for (TPaperTable* list : {FPlaces, FChoices}) {
    list->RowsWanted = 16;
    list->setMinimumWidth((list == FPlaces ? 64 : 32) * fontMetrics().averageCharWidth());
    list->MakeDragged = [] { return true; };
    connect(list, &TPaperTable::doubleClicked, this, &TDlgMatchLinesForm::MatchCurrent);
  }
  setTabOrder(FPlaces, FChoices);

  FPlaces->GetDrop = [this](const TPaperTable& source, const std::any&, std::optional<int> row) -> TPaperTable::TDrop {
    if (&source != FChoices || !row) return nullptr;
    FPlaces->KeepRows(*row, {});
    return [this] { MatchCurrent(); };
  };
  FChoices->GetDrop = [this](const TPaperTable& source, const std::any&, std::optional<int> row) -> TPaperTable::TDrop {
    if (&source != FPlaces || (DragBackMatches && !row)) return nullptr;
    if (!DragBackMatches) return [this] { UnmatchCurrent(); };
    FChoices->KeepRows(*row, {});
    return [this] { MatchCurrent(); };
  };
}

void TDlgMatchLinesForm::NameList(TPaperTable& list, const QString& title, const QString& line) {
  auto* group = new QGroupBox(title);
  delete FSides->replaceWidget(&list, group);
  auto* layout = new QVBoxLayout(group);
  layout->addWidget(new QLabel(line));
  layout->addWidget(&list);
  setTabOrder(FPlaces, FChoices);
}

void TDlgMatchLinesForm::AddMatchButtons(const QString& match, const QString& unmatch) {
  AddMiddleButton(match, [this] { MatchCurrent(); });
  if (!unmatch.isEmpty()) AddMiddleButton(unmatch, [this] { UnmatchCurrent(); });
}

QPushButton* TDlgMatchLinesForm::AddMiddleButton(const QString& caption, std::function<void()> act) {
  auto* button = new QPushButton(caption);
  button->setAutoDefault(false);
  FMiddle->insertWidget(FMiddle->count() - 1, button);
  setTabOrder(std::exchange(FLastInTabOrder, button), button);
  connect(button, &QPushButton::clicked, this, std::move(act));
  return button;
}

void TDlgMatchLinesForm::AddResetButton(std::function<void()> reset) {
  connect(AddButton(tr("&Reset")), &QPushButton::clicked, this, [this, reset = std::move(reset)] {
    reset();
    ShowFromTop();
  });
}

void TDlgMatchLinesForm::Finish(const QString& accept) {
  AddDefaultButton(accept);
  AddCancelButton();
  ShowFromTop();
  for (TPaperTable* list : {FPlaces, FChoices}) {
    list->setMinimumWidth(
        std::max(list->minimumWidth(), std::min(list->sizeHint().width(), list->minimumWidth() * 3 / 2)));
  }
  resize(sizeHint().boundedTo(screen()->availableSize() * 0.95));  // left alone it would take two thirds at most
}

void TDlgMatchLinesForm::ShowFromTop() {
  ShowLists();
  FPlaces->SetCurrentRow(0);
  FChoices->SetCurrentRow(0);
  FPlaces->setFocus();
}

void TDlgMatchLinesForm::MatchCurrent() {
  const auto place = FPlaces->GetCurrentRow(), choice = FChoices->GetCurrentRow();
  if (!place || !choice) return;
  Match(static_cast<std::size_t>(*place), static_cast<std::size_t>(*choice));
  MoveOn(*place);
}

void TDlgMatchLinesForm::UnmatchCurrent() {
  const auto place = FPlaces->GetCurrentRow();
  if (!place) return;
  Unmatch(static_cast<std::size_t>(*place));
  MoveOn(*place);
}

void TDlgMatchLinesForm::MoveOn(int place) {
  ShowLists();
  FPlaces->SetCurrentRow(place + 1);
}

}  // namespace editor
