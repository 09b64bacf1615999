#include <gtest/gtest.h>

#include <QCalendarWidget>
#include <QComboBox>
#include <QHeaderView>
#include <QLabel>
#include <QLineEdit>
#include <QMessageBox>
#include <QRadioButton>
#include <QScrollArea>
#include <QScrollBar>
#include <QTableView>
#include <QTest>
#include <QTimer>
#include <QToolTip>
#include <QVBoxLayout>
#include <QWheelEvent>
#include <QWindow>

#include "desktop/Desktop.h"
#include "desktop/MessageBoxes.h"
#include "desktop/UnsavedLosses.h"

namespace {

TEST(Desktop, TellsWhatAnEventHandlerThrewAndGoesOn) {
  QString message;
  QTimer reader;
  QObject::connect(&reader, &QTimer::timeout, [&] {
    if (auto* box = qobject_cast<QMessageBox*>(QApplication::activeModalWidget())) {
      message = box->informativeText();
      box->accept();
    }
  });
  reader.start(10);
  for (const char* what : {"LINEUPS.ORG is damaged.", "M\xFCller isn't on the roster.", "/home/m\xC3\xBCller"}) {
    message.clear();
    QTimer::singleShot(0, qApp, [what] { throw std::runtime_error(what); });
    EXPECT_TRUE(QTest::qWaitFor([&] { return !message.isEmpty(); })) << what;
    EXPECT_FALSE(message.contains(QChar::ReplacementCharacter)) << message.toStdString();
  }
}

TEST(Desktop, AHeldKeyIsNoSecondCommand) {
  QWidget window;
  const auto isCommand = [&](QEvent::Type type, quint32 key, quint64 time) {
    QKeyEvent event(type, Qt::Key_M, {}, key, 0, 0, "m");
    event.setTimestamp(time);
    event.ignore();
    QApplication::sendEvent(&window, &event);
    return !event.isAccepted();
  };
  constexpr quint32 M = 58, N = 57;
  EXPECT_TRUE(isCommand(QEvent::ShortcutOverride, M, 500));
  isCommand(QEvent::KeyRelease, M, 900);
  EXPECT_FALSE(isCommand(QEvent::ShortcutOverride, M, 900));
  EXPECT_TRUE(isCommand(QEvent::ShortcutOverride, N, 900));
  EXPECT_TRUE(isCommand(QEvent::ShortcutOverride, M, 940));
}

TEST(Desktop, TabComesToTheChosenRadioButton) {
  QWidget window;
  QVBoxLayout layout(&window);
  QLineEdit before, after;
  QRadioButton first("First"), chosen("Chosen"), last("Last");
  for (QWidget* widget : std::initializer_list<QWidget*>{&before, &first, &chosen, &last, &after}) {
    layout.addWidget(widget);
  }
  chosen.setChecked(true);
  window.show();
  window.activateWindow();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&window));
  before.setFocus();
  for (const QWidget* next : std::initializer_list<QWidget*>{&chosen, &after}) {
    QTest::keyClick(window.focusWidget(), Qt::Key_Tab);
    EXPECT_EQ(window.focusWidget(), next);
  }
}

TEST(MessageBoxes, ShowAPlayersNameAndAFilesNameAsTheyAre) {
  QString text;
  QTimer::singleShot(0, qApp, [&] {
    auto& box = dynamic_cast<QMessageBox&>(*QApplication::activeModalWidget());
    text = box.text();
    box.accept();
  });
  desktop::TMessageBoxes().Notify(platform::TNoticeKind::Error, "Error",
                                  "M\xFCller can't be read.\r/home/m\xC3\xBCller");
  EXPECT_EQ(text, QString::fromUtf8("Müller can't be read.\n/home/müller"));
}

TEST(MessageBoxes, GiveUpNothingByEscAndNothingForGoodByReturn) {
  using desktop::TUnsaved;
  const auto ask = [](auto question, const std::function<void(QMessageBox&)>& act) {
    QTimer::singleShot(0, qApp, [&] { act(dynamic_cast<QMessageBox&>(*QApplication::activeModalWidget())); });
    return question(nullptr, "Question", "Go on?");
  };
  const auto press = [](Qt::Key key) { return [key](QMessageBox& box) { QTest::keyClick(&box, key); }; };
  const auto close = [](QMessageBox& box) { box.close(); };

  EXPECT_FALSE(ask(desktop::AskBeforeLoss, press(Qt::Key_Return)));
  EXPECT_FALSE(ask(desktop::AskBeforeLoss, press(Qt::Key_Escape)));
  EXPECT_FALSE(ask(desktop::AskBeforeLoss, close));
  EXPECT_TRUE(ask(desktop::AskBeforeLoss, press(Qt::Key_Y)));

  EXPECT_TRUE(ask(desktop::AskToKeep, press(Qt::Key_Return)));
  EXPECT_TRUE(ask(desktop::AskToKeep, press(Qt::Key_Escape)));
  EXPECT_TRUE(ask(desktop::AskToKeep, close));
  EXPECT_FALSE(ask(desktop::AskToKeep, press(Qt::Key_N)));

  const auto askToSave = [](auto... words) { return desktop::AskToSave(words...); };
  EXPECT_EQ(ask(askToSave, press(Qt::Key_Return)), TUnsaved::Save);
  EXPECT_EQ(ask(askToSave, press(Qt::Key_Escape)), TUnsaved::Stay);
  EXPECT_EQ(ask(askToSave, close), TUnsaved::Stay);
  EXPECT_EQ(ask(askToSave, press(Qt::Key_N)), TUnsaved::Drop);

  storage::TDataDisk disk("", "Halcyon");
  const auto askToSaveDisk = [&disk](auto... words) { return desktop::AskToSaveDisk(words..., disk); };
  EXPECT_EQ(ask(askToSaveDisk, press(Qt::Key_Return)), TUnsaved::Save);
  disk.AddUnsavedLoss("Harbor League");
  EXPECT_EQ(ask(askToSaveDisk, press(Qt::Key_Return)), TUnsaved::Stay);
  EXPECT_EQ(ask(askToSaveDisk, press(Qt::Key_Y)), TUnsaved::Save);
}

// A name shown as HTML could make the program read any file as a picture, even an endless one, or open a link.
TEST(Desktop, ShowsNamesFromFilesAsTheyAreWritten) {
  const QString name = "<a href='x'>Gulls</a><img src='x'>";
  QLabel label(name);
  QMessageBox box(QMessageBox::Question, "Delete Team?", name);
  box.setInformativeText(name);
  for (QWidget* widget : {static_cast<QWidget*>(&label), static_cast<QWidget*>(&box)}) widget->show();
  QToolTip::showText({}, name);
  int shown = 0;
  for (QWidget* widget : QApplication::allWidgets()) {
    const auto* text = qobject_cast<const QLabel*>(widget);
    if (!text || text->text() != name) continue;
    ++shown;
    const QSize whole = text->fontMetrics().size(0, name);  // a tool tip breaks it into lines
    EXPECT_GE(text->width() * text->height(), whole.width() * whole.height()) << text->objectName().toStdString();
  }
  EXPECT_EQ(shown, 4);
  QToolTip::hideText();
}

TEST(Desktop, TheWheelOverAClosedListScrollsWhatIsAroundIt) {
  QScrollArea around;
  auto* list = new QComboBox;
  list->addItems({"1.50", "2.00", "2.50"});
  list->setCurrentIndex(1);
  list->setFixedHeight(2000);
  around.setWidget(list);
  around.show();
  QWheelEvent wheel({5, 5}, list->mapToGlobal(QPointF(5, 5)), {}, {0, -120}, {}, {}, Qt::NoScrollPhase, false);
  QSpontaneKeyEvent::setSpontaneous(&wheel);  // as from the user
  qApp->notify(list, &wheel);
  EXPECT_EQ(list->currentIndex(), 1);
  EXPECT_GT(around.verticalScrollBar()->value(), 0);
}

TEST(Desktop, ShowsAllWeeksOfADatesCalendar) {
  QCalendarWidget calendar;
  calendar.show();
  const auto* weeks = calendar.findChild<QTableView*>();
  EXPECT_LE(weeks->verticalHeader()->length(), weeks->viewport()->height());
}

TEST(Desktop, KeepsADialogOnTopOnlyBesideAReport) {
  QDialog dialog;
  QWidget report(nullptr, Qt::WindowStaysOnTopHint);
  const auto isOnTop = [&] { return dialog.windowHandle()->flags().testFlag(Qt::WindowStaysOnTopHint); };
  dialog.show();
  EXPECT_FALSE(isOnTop()) << "It would cover other programs.";
  report.show();
  EXPECT_TRUE(isOnTop());
  for (const bool hasReport : {true, false}) {
    dialog.hide();
    report.setVisible(hasReport);
    dialog.show();
    EXPECT_EQ(isOnTop(), hasReport);
  }
}

}  // namespace
