#pragma once

#include <any>
#include <functional>
#include <optional>
#include <vector>

#include <QColor>
#include <QTableView>

namespace editor {

inline const QColor TableRed(163, 43, 44);  // for what stands out in a table

// The table of all the editor's windows and dialogs: rows of paper that can be chosen and dragged. It keeps no texts,
// but asks for those that are in sight.
class TPaperTable : public QTableView {
  Q_OBJECT

public:
  struct RColumn {
    QString Title;
    bool IsRightAligned = false;
    bool Stretches = false;  // it takes the room that is left
    bool operator==(const RColumn&) const = default;
  };
  struct RRowLook {
    QColor Color;  // invalid: ink
    bool IsBold = false;
    int Indent = 0;  // of the first column, in steps
  };
  using TGetText = std::function<QString(int row, int column)>;
  using TDrop = std::function<void()>;  // none: it can't be dropped there

  explicit TPaperTable(QWidget* parent = nullptr);

  // The current row keeps its number as far as there are rows, and the table doesn't scroll.
  void Fill(std::vector<RColumn> columns, int rowCount, TGetText getText);
  void Fill(std::vector<RColumn> columns, std::vector<QStringList> rows);

  int GetRowCount() const { return model()->rowCount(); }
  std::optional<int> GetCurrentRow() const;  // none: it is empty
  std::vector<int> GetSelectedRows() const;  // from top to bottom
  void SetCurrentRow(int row);               // or the nearest; it is the only selected one, and in sight
  void KeepRows(int current, const std::vector<int>& selected);  // without scrolling
  void SetLines(bool betweenColumns, bool betweenRows);
  void ShowSort(int column, bool isDescending);  // -1: no arrow

  QSize sizeHint() const override;  // all columns, and up to RowsWanted rows

  int RowsWanted = 12, FewestRows = 5;
  bool WheelMovesRow = false;
  QString EmptyText;  // why it has no rows, and what to do
  std::function<RRowLook(int row)> GetLook;
  std::function<bool(int row, int column)> IsFramed;  // a cell that stands out, in red
  std::function<void()> OnEnter;                      // and a double click
  std::function<void(const QString& letter)> OnLetter;

  // What a drag from here carries; an empty one doesn't begin. A drop is carried out when the drag is over.
  std::function<std::any()> MakeDragged;
  std::function<TDrop(const TPaperTable& source, const std::any& dragged, std::optional<int> row)> GetDrop;

signals:
  void CurrentChanged();  // the row, the selection or the focus

protected:
  void changeEvent(QEvent* event) override;
  void resizeEvent(QResizeEvent* event) override;
  void paintEvent(QPaintEvent* event) override;
  void focusInEvent(QFocusEvent* event) override;
  void focusOutEvent(QFocusEvent* event) override;
  void keyPressEvent(QKeyEvent* event) override;
  void wheelEvent(QWheelEvent* event) override;
  void selectionChanged(const QItemSelection& selected, const QItemSelection& deselected) override;
  void startDrag(Qt::DropActions actions) override;
  void dragEnterEvent(QDragEnterEvent* event) override;
  void dragMoveEvent(QDragMoveEvent* event) override;
  void dragLeaveEvent(QDragLeaveEvent* event) override;
  void dropEvent(QDropEvent* event) override;

private:
  class TModel;
  class TPainter;

  void MeasureColumns();
  void SpreadColumns();
  TDrop FindDrop(const QDropEvent& event) const;
  void MarkDrop(bool isWelcome);

  TModel* FModel;
  std::vector<int> FWidths;  // that the columns need
  bool FColumnLines = false, FRowLines = false;
  bool FIsDropWelcome = false;
  int FWheelAngle = 0;
  std::any FDragged;
  TDrop FDropped;  // of the drag that began here
};

}  // namespace editor
