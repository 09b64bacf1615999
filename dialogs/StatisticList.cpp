#include "dialogs/StatisticList.h"

#include "desktop/Text.h"

namespace dialogs {

TStatisticList::TStatisticList() {
  constexpr QSize Least(300, 250);
  setObjectName("lines");
  setMinimumSize(Least);
}

void TStatisticList::Fill(const std::vector<statistics::RStatChoice>& choices) {
  constexpr int RowHeight = 24;
  const QSignalBlocker blocker(this);
  clear();
  for (const statistics::RStatChoice& choice : choices) {
    auto* item = new QListWidgetItem(desktop::ToQString(choice.Text), this);
    item->setData(Qt::UserRole, ToInt(choice.Id));
    item->setSizeHint({0, RowHeight});
  }
}

void TStatisticList::Select(statistics::TStatId id) {
  for (int row = 0; row < count(); ++row) {
    if (item(row)->data(Qt::UserRole) == ToInt(id)) return setCurrentRow(row);
  }
}

statistics::TStatId TStatisticList::GetSelected() const {
  const QList<QListWidgetItem*> items = selectedItems();
  return static_cast<statistics::TStatId>(items.empty() ? 0 : items.first()->data(Qt::UserRole).toInt());
}

}  // namespace dialogs
