#pragma once

#include <map>

#include <QTextBrowser>
#include <QTreeWidget>
#include <QWidget>

namespace desktop {

// The help of all programs: the pages of data/help beside a list of them. Its file topics.txt says which page explains
// which topic; windows know their topics by number.
class THelpWindow final : public QWidget {
  Q_OBJECT

public:
  THelpWindow();

  void ShowTopic(int topic);  // only the list, if the topic has no page
  void ShowIndex();

private:
  void ReadTopics();
  void AddPage(QTreeWidgetItem* section, const QString& page);
  void SelectPage(const QUrl& address);
  void Open();

  QTreeWidget* FContents;
  QTextBrowser* FBrowser;
  std::map<int, QString> FPages;  // by topic
};

// The pages that the Help menus of several programs offer.
constexpr int UsingHelpTopic = 84, HowDoITopic = 49127, GlossaryTopic = 49128, QuestionsTopic = 49129;

// Shows the help window that the windows of a program share.
void ShowHelpTopic(int topic);
void ShowHelpIndex();

// F1 shows this topic: in the widget, and in the boxes and dialogs that it opens, unless they have one of their own.
void SetHelpTopic(QWidget& widget, int topic);
void ShowHelpOn(const QWidget& widget);

}  // namespace desktop
