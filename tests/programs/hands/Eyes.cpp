#include "tests/programs/hands/Eyes.h"

#include <QAbstractButton>
#include <QApplication>
#include <QComboBox>
#include <QGroupBox>
#include <QHeaderView>
#include <QLabel>
#include <QLineEdit>
#include <QMainWindow>
#include <QMenuBar>
#include <QRegularExpression>
#include <QTabBar>
#include <QTextEdit>

namespace hands {

namespace {

void CollectRows(const QAbstractItemModel& model, const QModelIndex& parent, QList<RRow>& rows) {
  const bool isTree = !qobject_cast<const QAbstractTableModel*>(&model) && !model.inherits("QAbstractListModel");
  const int columns = model.inherits("QAbstractListModel") ? 1 : model.columnCount(parent);
  for (int row = 0; row < model.rowCount(parent); ++row) {
    QStringList cells;
    for (int column = 0; column < columns; ++column) cells << model.index(row, column, parent).data().toString();
    rows.append({cells.join('|'), model.index(row, 0, parent)});
    if (isTree) CollectRows(model, model.index(row, 0, parent), rows);
  }
}

void CollectItems(QWidget& menu, const QString& path, bool isEnabled, QList<RMenuItem>& items) {
  for (QAction* action : menu.actions()) {
    if (action->isSeparator() || !action->isVisible()) continue;
    const QString name = path + WithoutMnemonic(action->text()).section('\t', 0, 0).simplified();
    if (QMenu* below = action->menu()) {
      emit below->aboutToShow();
      CollectItems(*below, name + '>', isEnabled && action->isEnabled(), items);
    } else {
      items.append({name, action, isEnabled && action->isEnabled()});
    }
  }
}

QString DescribeWidget(const QWidget& widget) {
  if (const auto* label = qobject_cast<const QLabel*>(&widget)) return WithoutMnemonic(label->text());
  if (const auto* group = qobject_cast<const QGroupBox*>(&widget)) return group->title();
  if (const auto* text = qobject_cast<const QTextEdit*>(&widget)) return text->toPlainText();
  if (const auto* field = qobject_cast<const QLineEdit*>(&widget)) return "field " + GetLabel(widget) + field->text();
  if (const auto* list = qobject_cast<const QComboBox*>(&widget))
    return "list " + GetLabel(widget) + list->currentText();
  if (const auto* button = qobject_cast<const QAbstractButton*>(&widget)) {
    const QString caption = button->text().isEmpty() ? button->toolTip() : WithoutMnemonic(button->text());
    return caption.isEmpty() ? "" : (button->isChecked() ? "checked " : "button ") + caption;
  }
  QStringList lines;
  if (const auto* tabs = qobject_cast<const QTabBar*>(&widget)) {
    for (int tab = 0; tab < tabs->count(); ++tab) lines << "tab " + WithoutMnemonic(tabs->tabText(tab));
  } else if (const auto* view = qobject_cast<const QAbstractItemView*>(&widget)) {
    for (const RRow& row : GetRows(*view)) lines << "row " + row.Text;
  } else if (widget.inherits("QMdiSubWindow")) {
    lines << "window " + widget.windowTitle();
  }
  return lines.join('\n');
}

}  // namespace

QList<QWidget*> GetReachableWindows() {
  if (QWidget* menu = QApplication::activePopupWidget()) return {menu};
  if (QWidget* dialog = QApplication::activeModalWidget()) return {dialog};
  QList<QWidget*> windows = QApplication::topLevelWidgets();
  windows.removeIf([](const QWidget* window) { return !window->isVisible() || window->windowType() == Qt::ToolTip; });
  std::ranges::stable_partition(windows, [](const QWidget* window) { return window->inherits("QMainWindow"); });
  return windows;
}

QString Describe(QWidget& window) {
  QStringList lines{"window " + window.windowTitle()};
  if (window.inherits("QMenu")) {
    for (const RMenuItem& item : GetMenuItems(window)) lines << "item " + item.Path;
  }
  for (const QWidget* widget : GetShown<QWidget>(window)) {
    const QString text = DescribeWidget(*widget);
    if (!text.isEmpty()) lines << (widget->isEnabled() ? text : "grey " + text);
  }
  return lines.join('\n') + '\n';
}

QString WithoutMnemonic(QString caption) {
  static const QRegularExpression mark("&(.)");
  return caption.replace(mark, "\\1");
}

QString GetLabel(const QWidget& field) {
  for (const QLabel* label : GetShown<QLabel>(*field.window())) {
    if (label->buddy() && (label->buddy() == &field || label->buddy()->isAncestorOf(&field))) {
      return WithoutMnemonic(label->text()) + ' ';
    }
  }
  return "";
}

QList<RRow> GetRows(const QAbstractItemView& view) {
  QList<RRow> rows;
  const bool isHeader = qobject_cast<const QHeaderView*>(&view);
  if (view.model() && !isHeader) CollectRows(*view.model(), view.rootIndex(), rows);
  return rows;
}

QList<RMenuItem> GetMenuItems(QWidget& window) {
  QList<RMenuItem> items;
  QWidget* menu = window.inherits("QMenu") ? &window : window.findChild<QMenuBar*>();
  if (menu) CollectItems(*menu, "", true, items);
  return items;
}

}  // namespace hands
