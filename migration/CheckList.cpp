#include "migration/CheckList.h"

#include <QHelpEvent>
#include <QToolTip>

namespace migration {

namespace {

bool IsEnabled(const QListWidgetItem& item) {
  return item.flags().testFlag(Qt::ItemIsEnabled);
}

}  // namespace

TCheckList::TCheckList(const QString& title) : QGroupBox(title) {
  FList->setObjectName("lines");
  FList->setAccessibleName(title);
  FList->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
  FList->viewport()->installEventFilter(this);
  FEmpty->setAlignment(Qt::AlignCenter);
  FEmpty->setWordWrap(true);
  (new QVBoxLayout(FList->viewport()))->addWidget(FEmpty);

  setStyleSheet("QPushButton { min-width: 40px; }");  // three lists stand side by side, even on a small screen
  FButtons->setSpacing(8);
  FButtons->addWidget(FAll);
  FButtons->addWidget(FNone);
  FButtons->addStretch();
  auto* layout = new QVBoxLayout(this);
  layout->addWidget(FList);
  layout->addLayout(FButtons);

  connect(FAll, &QPushButton::clicked, this, [this] { CheckAll(Qt::Checked); });
  connect(FNone, &QPushButton::clicked, this, [this] { CheckAll(Qt::Unchecked); });
  connect(FList, &QListWidget::itemChanged, this, &TCheckList::RefreshButtons);
}

void TCheckList::AddEnableAll() {
  FEnableAll = new QPushButton(tr("&Enable All"));
  FButtons->addWidget(FEnableAll);
  connect(FEnableAll, &QPushButton::clicked, this, [this] { Fill(true); });
}

void TCheckList::SetOffers(std::vector<ROffer> offers, const QString& textWhenEmpty) {
  FOffers = std::move(offers);
  FEmpty->setText(textWhenEmpty);
  FEmpty->setVisible(FOffers.empty());
  Fill(false);
}

void TCheckList::Fill(bool enablesAll) {
  constexpr int RowHeight = 26;
  FList->clear();
  for (const ROffer& offer : FOffers) {
    auto* item = new QListWidgetItem(QString::fromStdString(offer.Text));
    item->setCheckState(Qt::Unchecked);
    item->setSizeHint({0, RowHeight});
    item->setFlags(item->flags().setFlag(Qt::ItemIsEnabled, enablesAll || !offer.IsThere));
    FList->addItem(item);
  }
  RefreshButtons();
}

std::vector<ROffer> TCheckList::GetChecked() const {
  std::vector<ROffer> checked;
  for (int row = 0; row < FList->count(); ++row) {
    if (FList->item(row)->checkState() == Qt::Checked) checked.push_back(FOffers[static_cast<std::size_t>(row)]);
  }
  return checked;
}

void TCheckList::CheckAll(Qt::CheckState state) {
  for (int row = 0; row < FList->count(); ++row) {
    const QSignalBlocker once(FList);
    if (IsEnabled(*FList->item(row))) FList->item(row)->setCheckState(state);
  }
  RefreshButtons();
}

void TCheckList::RefreshButtons() {
  bool hasChoice = false;
  for (int row = 0; row < FList->count(); ++row) hasChoice = hasChoice || IsEnabled(*FList->item(row));
  FAll->setEnabled(hasChoice);
  FNone->setEnabled(!GetChecked().empty());
  if (FEnableAll) FEnableAll->setEnabled(!FOffers.empty());
  emit Changed();
}

// A text that is cut off is shown whole in a hint.
bool TCheckList::eventFilter(QObject* viewport, QEvent* event) {
  constexpr int BoxWidth = 34, HintTime = 1500;
  if (event->type() != QEvent::ToolTip) return QGroupBox::eventFilter(viewport, event);
  const auto& hint = static_cast<QHelpEvent&>(*event);
  const QListWidgetItem* item = FList->itemAt(hint.pos());
  if (item && FList->fontMetrics().horizontalAdvance(item->text()) > FList->viewport()->width() - BoxWidth) {
    QToolTip::showText(hint.globalPos(), item->text(), FList->viewport(), FList->visualItemRect(item), HintTime);
  }
  return true;
}

}  // namespace migration
