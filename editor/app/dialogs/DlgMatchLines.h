#pragma once

#include <functional>

#include <QVBoxLayout>

#include "desktop/DlgBBCommon.h"
#include "editor/app/dialogs/PaperTable.h"

namespace editor {

// Two lists side by side: places on the left, and on the right what can be put there, by a button between them, by a
// double click or by dragging. The next place is selected then, so that one key fills them all.
class TDlgMatchLinesForm : public desktop::TDlgBBCommonForm {
  Q_OBJECT

protected:
  TDlgMatchLinesForm(const QString& caption, int helpTopic, QWidget* parent);

  TPaperTable& GetPlaces() const { return *FPlaces; }
  TPaperTable& GetChoices() const { return *FChoices; }
  void NameList(TPaperTable& list, const QString& title, const QString& line);  // a group around it

  // Between the lists.
  void AddMatchButtons(const QString& match, const QString& unmatch = {});
  QPushButton* AddMiddleButton(const QString& caption, std::function<void()> act);

  void AddResetButton(std::function<void()> reset);
  void Finish(const QString& accept = tr("&OK"));  // adds the last buttons and fills the lists
  void ShowFromTop();

  virtual void ShowLists() = 0;
  virtual void Match(std::size_t place, std::size_t choice) = 0;
  virtual void Unmatch(std::size_t /*place*/) {}

  bool DragBackMatches = false;  // a place that is dropped on a choice takes it, and isn't emptied

private:
  void MatchCurrent();
  void UnmatchCurrent();
  void MoveOn(int place);

  TPaperTable *FPlaces, *FChoices;
  QHBoxLayout* FSides;
  QVBoxLayout* FMiddle;
  QWidget* FLastInTabOrder;
};

}  // namespace editor
