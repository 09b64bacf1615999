#pragma once

#include <functional>
#include <string>
#include <vector>

#include <QFrame>
#include <QListWidget>

#include "dialogs/lineups/LineupTexts.h"

namespace dialogs {

struct RBoardColumn {
  enum class TKind { Left, Right, Grows };  // numbers stand on the right; what grows takes the room left over

  std::string Caption;
  std::string Widest;  // the widest text that it has room for
  TKind Kind = TKind::Left;
  bool IsShown = true;
};

// A dark board of lines in columns, as a scorebook has rosters and batting orders: captions, a list, and maybe totals
// below it. The list works with mouse and keyboard. A derived board says what stands in each line.
class TBoard : public QFrame {
  Q_OBJECT

public:
  void SetColors(const TLineupColors& colors);
  void SetCaption(int column, std::string caption, TLineupColor color = TLineupColor::Status);
  void ShowColumn(int column, bool on);
  void SetEmptyText(QString text) { FEmptyText = std::move(text); }  // shown while there are no lines

  int GetSelectedLine() const;  // from 0; -1: none
  void SelectLine(int line);
  QPoint GetMenuPlace() const;  // on the screen, just below the selected line

  // What may be dragged here from a board of the same dialog, this one included. The line is the one under the mouse;
  // -1: below the last. Without OnDrop nothing may.
  std::function<bool(const TBoard& source, int line)> CanDrop;
  std::function<void(const TBoard& source, int line)> OnDrop;

signals:
  void Selected();  // another line, or none
  void DoubleClicked();
  void EnterPressed();
  void MenuRequested();

protected:
  struct RLayout {
    int LineHeight = 21;
    int Lines = 11;      // the least number of lines in sight
    int LineGroups = 1;  // side by side
    int TextRows = 1;    // of each line
    int Gap = 8;         // behind a column
    bool HasTotals = false;
  };
  TBoard(std::vector<RBoardColumn> columns, const RLayout& layout);

  void SetLineCount(int count);
  // The column grows if the text is its widest, but not beyond `most`.
  void MakeRoom(int column, const std::string& text, const std::string& most);
  // One caption for all columns from this one on. Empty: each has its own again.
  void CoverCaptions(int firstColumn, const std::string& caption);
  void RefreshLines();  // after their texts have changed
  void SetTotals(TLineTexts totals);
  void SetFramed(bool on);  // whether the selected line has a frame

  const TLineupColors& GetColors() const { return FColors; }
  virtual QColor GetInk(int) const { return FColors.GetAvailable(); }
  virtual std::vector<TLineTexts> GetTexts(int line) const = 0;  // one for each row of texts

  void paintEvent(QPaintEvent* event) override;

private:
  class TList;
  class TDelegate;

  void DrawItem(QPainter& painter, const QRect& rect, int line) const;
  void PaintTexts(QPainter& painter, const QRect& line, const TLineTexts& texts, const QColor& ink,
                  bool isInverted) const;
  void PaintCaptions(QPainter& painter, const QRect& line, const TLineTexts& texts) const;
  QRect GetCell(int column, const QRect& line) const;
  void LayoutColumns();
  int GetLineWidth() const;  // that all columns need

  std::vector<RBoardColumn> FColumns;
  std::vector<int> FWidths;  // of the columns, with the gap behind each
  RLayout FLayout;
  TLineupColors FColors;
  TLineTexts FCaptions, FTotals;
  QString FEmptyText;
  bool FIsFramed = true;
  int FDropLine = -1;
  QListWidget* FList;
};

}  // namespace dialogs
