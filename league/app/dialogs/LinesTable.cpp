#include "league/app/dialogs/LinesTable.h"

#include <algorithm>

#include <QHeaderView>
#include <QPainter>
#include <QStyledItemDelegate>

namespace league {

namespace {

// Under a style sheet Qt doesn't paint a cell's own ground.
class TGroundPainter final : public QStyledItemDelegate {
public:
  using QStyledItemDelegate::QStyledItemDelegate;

  void paint(QPainter* painter, const QStyleOptionViewItem& option, const QModelIndex& index) const override {
    painter->fillRect(option.rect, index.data(Qt::BackgroundRole).value<QBrush>());
    QStyledItemDelegate::paint(painter, option, index);
  }
};

}  // namespace

TLinesTable::TLinesTable(const QStringList& headings, std::set<int> rightAligned)
    : FRightAligned(std::move(rightAligned)) {
  setHeaderLabels(headings);
  setHeaderHidden(headings.isEmpty());
  for (const int column : FRightAligned) headerItem()->setTextAlignment(column, Qt::AlignRight | Qt::AlignVCenter);
  header()->setSectionsMovable(false);
  setItemDelegate(new TGroundPainter(this));
  setRootIsDecorated(false);
  setAlternatingRowColors(true);
  setAllColumnsShowFocus(true);
  setUniformRowHeights(true);
  setStyleSheet("QTreeView::item { height: 26px; }");
}

void TLinesTable::SetLines(const std::vector<QStringList>& lines, int current) {
  constexpr int columnGap = 14;
  clear();
  QList<QTreeWidgetItem*> items;
  for (const QStringList& line : lines) {
    items << new QTreeWidgetItem(line);
    for (const int column : FRightAligned) items.back()->setTextAlignment(column, Qt::AlignRight | Qt::AlignVCenter);
  }
  addTopLevelItems(items);
  for (int column = 0; column + 1 < columnCount(); ++column) {
    int width = header()->sectionSizeHint(column);
    for (const QStringList& line : lines) {
      width = std::max(width, fontMetrics().horizontalAdvance(line.value(column)) + 2 * columnGap);
    }
    setColumnWidth(column, width);
  }
  SetCurrentLine(current);
}

void TLinesTable::SetLineGround(int line, const QColor& color) {
  for (int column = 0; column < columnCount(); ++column) topLevelItem(line)->setBackground(column, color);
}

void TLinesTable::SetEmptyText(const QString& text) {
  FEmptyText = text;
  viewport()->update();
}

int TLinesTable::GetCurrentLine() const {
  return currentItem() && currentItem()->isSelected() ? currentIndex().row() : -1;
}

void TLinesTable::SetCurrentLine(int line) {
  setCurrentItem(topLevelItem(std::min(line, topLevelItemCount() - 1)));
}

void TLinesTable::paintEvent(QPaintEvent* event) {
  constexpr int margin = 12;
  QTreeWidget::paintEvent(event);
  if (topLevelItemCount() > 0) return;
  QPainter painter(viewport());
  painter.drawText(viewport()->rect().adjusted(margin, 0, -margin, 0), Qt::AlignCenter | Qt::TextWordWrap, FEmptyText);
}

}  // namespace league
