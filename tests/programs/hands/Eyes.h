#pragma once

#include <QAbstractItemView>
#include <QAction>
#include <QWidget>

// What a user sees of a program.
namespace hands {

// The open menu, or the dialog that blocks everything else; without one, every window, the main window first.
QList<QWidget*> GetReachableWindows();

// A line for each label, button, field and row. Things painted by hand, such as reports, have none.
QString Describe(QWidget& window);

QString WithoutMnemonic(QString caption);
QString GetLabel(const QWidget& field);

template <class TWidget>
QList<TWidget*> GetShown(const QWidget& window) {
  QList<TWidget*> widgets = window.findChildren<TWidget*>();
  widgets.removeIf([&](const TWidget* widget) { return !widget->isVisible() || widget->window() != &window; });
  return widgets;
}

struct RRow {
  QString Text;  // the cells, with bars between them
  QModelIndex Index;
};

QList<RRow> GetRows(const QAbstractItemView& view);

struct RMenuItem {
  QString Path;  // "Select>Exit"
  QAction* Action;
  bool IsEnabled;  // itself, and the menus above it
};

// Of a window's menu bar, or of an open menu. Each menu is told that it opens, so its items are up to date.
QList<RMenuItem> GetMenuItems(QWidget& window);

}  // namespace hands
