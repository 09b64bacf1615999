#include "tests/programs/hands/Hands.h"

#include <QAbstractButton>
#include <QComboBox>
#include <QLineEdit>
#include <QMenu>
#include <QPointer>
#include <QTabBar>
#include <QTest>

#include "tests/programs/hands/Eyes.h"

namespace hands {

namespace {

using TDeeds = QList<TDeed>;

// Dots at the end of a caption may be left out.
bool IsCaption(const QString& caption, const QString& wanted) {
  return WithoutMnemonic(caption).remove("...").trimmed() == QString(wanted).remove("...").trimmed();
}

void ChooseItem(QWidget& window, QAction& item) {
  auto* menu = qobject_cast<QMenu*>(&window);
  if (!menu || !menu->actions().contains(&item)) return item.trigger();
  menu->setActiveAction(&item);
  QTest::keyClick(menu, Qt::Key_Return);  // so that the code that opened it learns the choice
}

TDeeds FindItems(QWidget& window, const QString& path) {
  TDeeds deeds;
  for (const RMenuItem& item : GetMenuItems(window)) {
    if (item.IsEnabled && IsCaption(item.Path, path)) deeds << [&window, item] { ChooseItem(window, *item.Action); };
  }
  return deeds;
}

TDeeds FindButtons(QWidget& window, const QString& caption) {
  TDeeds deeds;
  for (QAbstractButton* button : GetShown<QAbstractButton>(window)) {
    const bool fits = IsCaption(button->text(), caption) || IsCaption(button->toolTip(), caption);
    if (fits && button->isEnabled()) deeds << [button] { button->click(); };
  }
  for (QTabBar* tabs : GetShown<QTabBar>(window)) {
    for (int tab = 0; tab < tabs->count(); ++tab) {
      if (IsCaption(tabs->tabText(tab), caption)) deeds << [tabs, tab] { tabs->setCurrentIndex(tab); };
    }
  }
  return deeds;
}

void ClickRow(QAbstractItemView& view, const QModelIndex& index, bool twice) {
  view.scrollTo(index);
  view.setFocus();
  const QPoint place = view.visualRect(index).center();
  const QPointer<QWidget> viewport = view.viewport();
  QTest::mouseClick(viewport, Qt::LeftButton, {}, place);
  if (twice && viewport) QTest::mouseDClick(viewport, Qt::LeftButton, {}, place);
}

void ChooseEntry(QComboBox& list, int entry) {
  list.setCurrentIndex(entry);
  emit list.activated(entry);
}

TDeeds FindRows(QWidget& window, const QString& text, bool twice) {
  TDeeds deeds;
  for (QAbstractItemView* view : GetShown<QAbstractItemView>(window)) {
    for (const RRow& row : GetRows(*view)) {
      if (view->isEnabled() && row.Text.contains(text)) deeds << [=] { ClickRow(*view, row.Index, twice); };
    }
  }
  for (QComboBox* list : GetShown<QComboBox>(window)) {
    const int entry = list->findText(text, Qt::MatchContains | Qt::MatchCaseSensitive);
    if (list->isEnabled() && entry >= 0) deeds << [=] { ChooseEntry(*list, entry); };
  }
  return deeds;
}

void TypeInto(QLineEdit& field, const QString& text) {
  field.setFocus();
  field.selectAll();
  QTest::keyClick(&field, Qt::Key_Delete);
  QTest::keyClicks(&field, text);
  if (QWidget* proposals = QApplication::activePopupWidget()) proposals->hide();  // of file names
}

TDeeds FindFields(QWidget& window, const QString& label, const QString& text) {
  TDeeds deeds;
  for (QLineEdit* field : GetShown<QLineEdit>(window)) {
    if (field->isEnabled() && GetLabel(*field).startsWith(label)) deeds << [=] { TypeInto(*field, text); };
  }
  return deeds;
}

void Press(QWidget& window, const QKeySequence& keys) {
  QTest::keyClick(window.focusWidget() ? window.focusWidget() : &window, keys[0].key(), keys[0].keyboardModifiers());
}

}  // namespace

TDeed FindDeed(QWidget& window, const QStringList& words) {
  const QString verb = words.value(0), object = words.value(1);
  if (verb == "menu") return FindItems(window, object).value(0);
  if (verb == "click") return FindButtons(window, object).value(words.value(2).toInt());
  if (verb == "choose" || verb == "open") return FindRows(window, object, verb == "open").value(words.value(2).toInt());
  if (verb == "type") return FindFields(window, object, words.value(2)).value(words.value(3).toInt());
  if (verb == "key") return [&window, object] { Press(window, QKeySequence(object)); };
  if (verb == "picture") return [&window, object] { window.grab().save(object); };
  if (verb == "close") return [&window] { window.close(); };
  return nullptr;
}

}  // namespace hands
