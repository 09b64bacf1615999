#pragma once

#include <functional>
#include <map>
#include <stdexcept>

#include <QDeadlineTimer>
#include <QDialog>
#include <QMessageBox>
#include <QTest>

#include "tests/editor/SampleDraft.h"
#include "tests/editor/app/SampleEditor.h"

namespace editor {

// Answers boxes and dialogs by their titles, however often and whenever they open. One without an answer gets Esc.
class TReplies final : public QObject {
public:
  using TReply = std::function<void(QDialog&)>;

  TReplies() { qApp->installEventFilter(this); }

  void Set(const QString& title, TReply reply) { FReplies[title] = std::move(reply); }
  void Set(const QString& title, Qt::Key key) {
    Set(title, [key](QDialog& dialog) { QTest::keyClick(&dialog, key); });
  }

  QStringList Texts;       // of all boxes so far
  QStringList Unexpected;  // the titles of those without an answer

private:
  bool eventFilter(QObject* object, QEvent* event) override {
    auto* dialog = event->type() == QEvent::Show ? qobject_cast<QDialog*>(object) : nullptr;
    if (dialog) QTimer::singleShot(0, dialog, [this, dialog] { Reply(*dialog); });
    return false;
  }

  void Reply(QDialog& dialog) {
    if (const auto* box = qobject_cast<QMessageBox*>(&dialog)) Texts << box->text();
    if (const auto reply = FReplies.find(dialog.windowTitle()); reply != FReplies.end()) {
      return TReply(reply->second)(dialog);
    }
    Unexpected << dialog.windowTitle();
    QTest::keyClick(&dialog, Qt::Key_Escape);
  }

  std::map<QString, TReply> FReplies;
};

// Lets the program work until it has come so far.
inline void RunUntil(const std::function<bool()>& isReached) {
  const QDeadlineTimer patience(std::chrono::minutes(2));
  while (!isReached()) {
    if (patience.hasExpired()) throw std::runtime_error("The program has come to a stop.");
    QApplication::processEvents();
    QApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
  }
}

// The editor with a user who says Yes to the beginning of a draft and to its results.
struct TSampleDraftNight : TSampleEditor {
  TSampleDraftNight() {
    for (const char* title : {"Confirm", "Save Changes?", "Player Draft Finished", "Waiver Draft Finished"}) {
      Replies.Set(title, Qt::Key_Y);
    }
  }

  const tUserGM& GetDefaultGM() { return *Window.GetProfiles().GetGMProfiles().Find(0); }

  void ChooseFor(TOrganization& league, const QString& caption) {
    Window.OpenOrganization(league);
    Choose(caption);
  }

  // Until the draft waits for a person or is paused, or has ended.
  void LetComputersPick(const TOrganization& league) {
    RunUntil([&] {
      const TDraft* draft = Window.FindDraft(league);
      return !draft || draft->IsPersonsTurn() || draft->IsPaused();
    });
    Settle();
  }

  TReplies Replies;
};

}  // namespace editor
