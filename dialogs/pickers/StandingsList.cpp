#include "dialogs/pickers/StandingsList.h"

#include <QHeaderView>
#include <QPainter>
#include <QScrollBar>

#include "desktop/ScreenScale.h"
#include "desktop/Text.h"
#include "dialogs/pickers/Selection.h"
#include "storage/teams/Organization.h"

namespace dialogs {

namespace {

constexpr int RowHeight = 24, FirstRows = 10, FewestRows = 5, NameWidth = 270, NumberWidth = 58;
constexpr QColor LeagueInk(163, 43, 44), DivisionInk(43, 110, 76);  // as in the editor

QTreeWidgetItem* MakeItem(const statistics::TStanding& row) {
  auto* item = new QTreeWidgetItem;
  const TStandingTexts texts = GetStandingTexts(row);
  for (int column = 0; column < static_cast<int>(texts.size()); ++column) {
    item->setText(column, desktop::ToQString(texts[static_cast<std::size_t>(column)]));
    if (column > 0) item->setTextAlignment(column, Qt::AlignRight | Qt::AlignVCenter);
  }
  item->setSizeHint(0, QSize(0, RowHeight));
  if (row.Team()) return item;
  QFont heading;
  heading.setBold(true);
  item->setFont(0, heading);
  item->setForeground(0, row.Component->GetKind() == storage::TComponentKind::Conference ? LeagueInk : DivisionInk);
  return item;
}

const statistics::TStanding* GetStanding(const QTreeWidgetItem& item) {
  return item.data(0, Qt::UserRole).value<const statistics::TStanding*>();
}

}  // namespace

TStandingsList::TStandingsList() {
  setHeaderLabels({tr("Name"), tr("W"), tr("L"), tr("PCT"), tr("GB")});
  for (int column = 1; column < columnCount(); ++column) {
    headerItem()->setTextAlignment(column, Qt::AlignRight | Qt::AlignVCenter);
  }
  header()->setStretchLastSection(false);
  header()->setSectionsClickable(false);
  header()->setSectionResizeMode(QHeaderView::Fixed);
  header()->setSectionResizeMode(0, QHeaderView::Stretch);
  for (int column = 1; column < columnCount(); ++column) header()->resizeSection(column, NumberWidth);
  setRootIsDecorated(false);
  setItemsExpandable(false);
  setUniformRowHeights(true);
  setAlternatingRowColors(true);
  setIndentation(16);
  setStyleSheet("QTreeView::branch { image: none; }");  // there is nothing to fold
  setMinimumSize(NameWidth + (columnCount() - 1) * NumberWidth + verticalScrollBar()->sizeHint().width(),
                 header()->sizeHint().height() + (desktop::GetScreenScale() < 1 ? FewestRows : FirstRows) * RowHeight);

  connect(this, &QTreeWidget::currentItemChanged, this, &TStandingsList::StandingChosen);
  connect(this, &QTreeWidget::itemPressed, this, &TStandingsList::StandingChosen);
}

void TStandingsList::Fill(const storage::TOrganization* organization) {
  const QSignalBlocker blocker(this);
  clear();
  FStandings.reset();
  if (organization) {
    FStandings.emplace(*organization, statistics::TOrganizationStandings::RWithoutSchedule());
    std::vector<QTreeWidgetItem*> headings = {invisibleRootItem()};
    for (const statistics::TStanding* row : FStandings->ByWinLossPercent()) {
      headings.resize(static_cast<std::size_t>(row->IndentLevel()) + 1);
      QTreeWidgetItem* item = MakeItem(*row);
      item->setData(0, Qt::UserRole, QVariant::fromValue(row));
      headings.back()->addChild(item);
      headings.push_back(item);
    }
    expandAll();
    setCurrentItem(topLevelItem(0));
  }
}

void TStandingsList::SelectComponent(const storage::TBBComponent* component) {
  for (QTreeWidgetItemIterator line(this); *line; ++line) {
    if (GetStanding(**line)->Component == component) setCurrentItem(*line);
  }
}

const statistics::TStanding* TStandingsList::GetSelectedStanding() const {
  const QTreeWidgetItem* item = currentItem();
  return item ? GetStanding(*item) : nullptr;
}

QSize TStandingsList::sizeHint() const {
  const auto rows = FStandings ? static_cast<int>(FStandings->ByWinLossPercent().size()) : 0;
  return {minimumWidth(), header()->sizeHint().height() + rows * RowHeight + 2 * frameWidth()};
}

void TStandingsList::paintEvent(QPaintEvent* event) {
  QTreeWidget::paintEvent(event);
  if (topLevelItemCount() > 0) return;
  QPainter painter(viewport());
  painter.drawText(
      viewport()->rect(), Qt::AlignCenter | Qt::TextWordWrap,
      FStandings ? tr("This organization has no teams yet.") : tr("Choose an organization to see its teams."));
}

}  // namespace dialogs
