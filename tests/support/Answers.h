#pragma once

#include <algorithm>
#include <gtest/gtest.h>
#include <string>
#include <vector>

#include <QAbstractButton>
#include <QAction>
#include <QApplication>
#include <QLineEdit>
#include <QMessageBox>
#include <QTest>
#include <QTimer>

#include "engine/game/LineupCard.h"

namespace support {

// Answers the next menus, boxes and questions by these keys, whenever they open.
class TAnswers {
public:
  explicit TAnswers(std::vector<Qt::Key> keys, QString name = "") : FKeys(std::move(keys)), FName(std::move(name)) {
    QObject::connect(&FTimer, &QTimer::timeout, [this] { Answer(); });
    FTimer.start(0);
  }
  ~TAnswers() { EXPECT_TRUE(FKeys.empty()) << "Nobody asked."; }

  const QString& GetText() const { return FText; }  // of the last box

private:
  void Answer() {
    QWidget* window = QApplication::activePopupWidget();
    if (!window) window = QApplication::activeModalWidget();
    if (!window || FKeys.empty() || IsButtonDown(*window)) return;
    if (const auto* box = qobject_cast<QMessageBox*>(window)) FText = box->text();
    if (auto* field = window->findChild<QLineEdit*>()) QTest::keyClicks(field, FName);
    const Qt::Key key = FKeys.front();
    FKeys.erase(FKeys.begin());
    QTest::keyClick(window, key);
  }

  // A letter holds its button down for a moment, and the box closes only when the button is up again.
  static bool IsButtonDown(const QWidget& window) {
    return std::ranges::any_of(window.findChildren<QAbstractButton*>(), &QAbstractButton::isDown);
  }

  std::vector<Qt::Key> FKeys;
  QString FName, FText;
  QTimer FTimer;
};

// The numbers in the players' names, with their positions.
inline std::string GetOrder(const engine::TLineupCard& card) {
  std::string order;
  for (int slot = 1; slot <= card.GetSlotsInUse(); ++slot) {
    const auto* player = card.GetPlayer(card.GetSlotPlayer(slot));
    const std::string name = player ? player->GetRecord().LastName : "-";
    order += name.substr(name.find_first_of("-0123456789")) + "@" + std::to_string(ToInt(card.GetSlotPosition(slot)));
    order += ' ';
  }
  return order;
}

inline QAction* FindAction(const QWidget& dialog, const QString& text) {
  for (QAction* action : dialog.findChildren<QAction*>()) {
    if (action->text().remove('&').startsWith(text)) return action;
  }
  return nullptr;
}

template <class TBoardKind>
TBoardKind& GetBoard(QWidget& dialog) {
  return *dialog.findChild<TBoardKind*>();
}

// The key goes to whoever has the focus.
inline void Press(QWidget& dialog, Qt::Key key, Qt::KeyboardModifiers modifiers = Qt::NoModifier) {
  dialog.activateWindow();  // there is no window manager that would after a menu
  ASSERT_TRUE(QTest::qWaitForWindowActive(&dialog));
  QTest::keyClick(dialog.focusWidget(), key, modifiers);
}

}  // namespace support
