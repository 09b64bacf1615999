#include "dialogs/lineups/Board.h"

#include <algorithm>
#include <numeric>
#include <utility>

#include <QDropEvent>
#include <QKeyEvent>
#include <QPainter>
#include <QStyledItemDelegate>
#include <QVBoxLayout>

#include "desktop/Fonts.h"
#include "desktop/ScreenScale.h"
#include "desktop/Text.h"

namespace dialogs {

namespace {

int GetCaptionHeight() {
  return desktop::ScaleToScreen(27);
}

int GetTotalsHeight() {
  return desktop::ScaleToScreen(26);
}

constexpr int Margin = 4;  // around the list
constexpr int Inset = 5;   // of the texts in a line
constexpr int ScrollBarWidth = 10;

QFont GetBoardFont(bool isBold) {
  QFont font = desktop::ApplyFontDescriptor({.Weight = isBold ? 700 : 400});
  font.setPointSizeF(font.pointSizeF() * desktop::GetScreenScale());
  return font;
}

// Rounded up, or what has just enough room would end in dots.
int MeasureOnBoard(const std::string& text) {
  return QFontMetrics(GetBoardFont(true)).horizontalAdvance(desktop::ToQString(text)) + 1;
}

}  // namespace

class TBoard::TDelegate final : public QStyledItemDelegate {
public:
  TDelegate(const TBoard& board, QObject* parent) : QStyledItemDelegate(parent), FBoard(board) {}

  void paint(QPainter* painter, const QStyleOptionViewItem& option, const QModelIndex& index) const override {
    FBoard.DrawItem(*painter, option.rect, index.row());
  }
  QSize sizeHint(const QStyleOptionViewItem&, const QModelIndex&) const override { return FBoard.FList->gridSize(); }

private:
  const TBoard& FBoard;
};

// Lines can be dragged, but the list never moves them itself: the dialog decides what a drop means.
class TBoard::TList final : public QListWidget {
public:
  explicit TList(TBoard& board) : FBoard(board) {
    setItemDelegate(new TDelegate(board, this));
    setFrameShape(NoFrame);
    viewport()->setAutoFillBackground(false);
    setWrapping(board.FLayout.LineGroups > 1);
    setDragEnabled(true);
    viewport()->setAcceptDrops(true);
    setContextMenuPolicy(Qt::CustomContextMenu);
  }

  QSize sizeHint() const override { return minimumSize(); }

protected:
  void resizeEvent(QResizeEvent* event) override {
    QListWidget::resizeEvent(event);
    const RLayout& layout = FBoard.FLayout;
    setGridSize({viewport()->width() / layout.LineGroups, layout.LineHeight * layout.TextRows});
  }

  void focusInEvent(QFocusEvent* event) override {
    QListWidget::focusInEvent(event);
    const bool isByKey = event->reason() == Qt::TabFocusReason || event->reason() == Qt::BacktabFocusReason;
    if (isByKey && selectedItems().isEmpty()) setCurrentRow(std::max(currentRow(), 0));
  }

  void keyPressEvent(QKeyEvent* event) override {
    if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter) emit FBoard.EnterPressed();
    QListWidget::keyPressEvent(event);
  }

  // A widget that refuses a drag as it enters isn't told of its further moves.
  void dragEnterEvent(QDragEnterEvent* event) override { event->setAccepted(GetSource(*event) && FBoard.OnDrop); }
  void dragMoveEvent(QDragMoveEvent* event) override {
    const int line = GetLineAt(*event);
    const TBoard* source = GetSource(*event);
    const bool canDrop = source && FBoard.OnDrop && FBoard.CanDrop(*source, line);
    event->setDropAction(Qt::CopyAction);
    event->setAccepted(canDrop);
    ShowDropLine(canDrop ? line : -1);
  }
  void dragLeaveEvent(QDragLeaveEvent*) override { ShowDropLine(-1); }
  void dropEvent(QDropEvent* event) override {
    event->setDropAction(Qt::CopyAction);
    event->accept();
    ShowDropLine(-1);
    // Menus and questions may follow, which can't be answered while the mouse is still dragging.
    QMetaObject::invokeMethod(
        this, [this, source = GetSource(*event), line = GetLineAt(*event)] { FBoard.OnDrop(*source, line); },
        Qt::QueuedConnection);
  }

private:
  int GetLineAt(const QDropEvent& event) const { return indexAt(event.position().toPoint()).row(); }

  const TBoard* GetSource(const QDropEvent& event) const {
    const auto* list = dynamic_cast<const TList*>(event.source());
    return list && list->window() == window() ? &list->FBoard : nullptr;
  }

  void ShowDropLine(int line) {
    FBoard.FDropLine = line;
    viewport()->update();
  }

  TBoard& FBoard;
};

TBoard::TBoard(std::vector<RBoardColumn> columns, const RLayout& layout)
    : FColumns(std::move(columns)), FLayout(layout), FList(new TList(*this)) {
  auto* box = new QVBoxLayout(this);
  box->setContentsMargins(Margin, GetCaptionHeight() + Margin, Margin,
                          Margin + (layout.HasTotals ? GetTotalsHeight() : 0));
  box->addWidget(FList);
  setFocusProxy(FList);
  FLayout.LineHeight = desktop::ScaleToScreen(layout.LineHeight);
  // Lines in groups get no room that a scroll bar may need.
  const int reserve = layout.LineGroups > 1 ? ScrollBarWidth + 1 : 1;
  FList->setMinimumHeight(FLayout.LineHeight * layout.TextRows * layout.Lines + reserve);
  for (std::size_t i = 0; i < FColumns.size(); ++i) SetCaption(static_cast<int>(i), FColumns[i].Caption);
  LayoutColumns();

  connect(FList, &QListWidget::itemSelectionChanged, this, &TBoard::Selected);
  connect(FList, &QListWidget::itemDoubleClicked, this, &TBoard::DoubleClicked);
  connect(FList, &QWidget::customContextMenuRequested, this, &TBoard::MenuRequested);
}

void TBoard::SetColors(const TLineupColors& colors) {
  FColors = colors;
  const QString scrollBars =
      "QScrollBar { background: transparent; } QScrollBar::vertical { width: %1px; } QScrollBar::horizontal { height: "
      "%1px; }"
      "QScrollBar::handle { background: %2; border-radius: 4px; margin: 1px; min-width: 24px; min-height: 24px; }"
      "QScrollBar::add-line, QScrollBar::sub-line { width: 0; height: 0; }"
      "QScrollBar::add-page, QScrollBar::sub-page { background: none; }";
  FList->setStyleSheet(scrollBars.arg(ScrollBarWidth).arg(colors.GetEdge().name()));
  update();
}

void TBoard::SetCaption(int column, std::string caption, TLineupColor color) {
  std::erase_if(FCaptions, [column](const RLineText& text) { return text.Column == column; });
  const auto place = std::ranges::find_if(FCaptions, [column](const RLineText& text) { return text.Column > column; });
  if (!caption.empty()) FCaptions.insert(place, {column, std::move(caption), color});
  update();
}

void TBoard::CoverCaptions(int firstColumn, const std::string& caption) {
  for (int column = firstColumn; column < std::ssize(FColumns); ++column) {
    const std::string& own = FColumns[static_cast<std::size_t>(column)].Caption;
    SetCaption(column, caption.empty() ? own : column == firstColumn ? caption : "");
  }
}

void TBoard::ShowColumn(int column, bool on) {
  FColumns[static_cast<std::size_t>(column)].IsShown = on;
  LayoutColumns();
}

void TBoard::MakeRoom(int column, const std::string& text, const std::string& most) {
  std::string& widest = FColumns[static_cast<std::size_t>(column)].Widest;
  const std::string& wanted = MeasureOnBoard(text) < MeasureOnBoard(most) ? text : most;
  if (MeasureOnBoard(wanted) <= MeasureOnBoard(widest)) return;
  widest = wanted;
  LayoutColumns();
}

void TBoard::LayoutColumns() {
  FWidths.clear();
  for (const RBoardColumn& column : FColumns) {
    FWidths.push_back(
        column.IsShown ? std::max(MeasureOnBoard(column.Caption), MeasureOnBoard(column.Widest)) + FLayout.Gap : 0);
  }
  FList->setMinimumWidth(GetLineWidth() * FLayout.LineGroups + ScrollBarWidth);
  update();
}

int TBoard::GetLineWidth() const {
  return std::accumulate(FWidths.begin(), FWidths.end(), 2 * Inset - FLayout.Gap);
}

int TBoard::GetSelectedLine() const {
  const auto selected = FList->selectionModel()->selectedIndexes();
  return selected.isEmpty() ? -1 : selected.front().row();
}

void TBoard::SelectLine(int line) {
  if (line < 0) {
    FList->clearSelection();
  } else {
    FList->setCurrentRow(line);
  }
}

QPoint TBoard::GetMenuPlace() const {
  const QRect line = FList->visualItemRect(FList->item(GetSelectedLine()));
  return FList->viewport()->mapToGlobal(line.bottomLeft() + QPoint(1, 1));
}

void TBoard::SetLineCount(int count) {
  while (FList->count() > count) delete FList->takeItem(FList->count() - 1);
  while (FList->count() < count) new QListWidgetItem(FList);
  RefreshLines();
  update();
}

// The items hold the names, by which a typed letter finds its line.
void TBoard::RefreshLines() {
  const auto grows = std::ranges::find(FColumns, RBoardColumn::TKind::Grows, &RBoardColumn::Kind);
  for (int line = 0; line < FList->count(); ++line) {
    const TLineTexts texts = GetTexts(line).front();
    const auto name = std::ranges::find(texts, grows - FColumns.begin(), &RLineText::Column);
    FList->item(line)->setText(name != texts.end() ? desktop::ToQString(name->Text) : QString());
  }
  FList->viewport()->update();
}

void TBoard::SetTotals(TLineTexts totals) {
  FTotals = std::move(totals);
  update();
}

void TBoard::SetFramed(bool on) {
  FIsFramed = on;
  update();
}

void TBoard::paintEvent(QPaintEvent*) {
  QPainter painter(this);
  painter.setRenderHint(QPainter::Antialiasing);
  painter.setPen(Qt::NoPen);
  painter.setBrush(FColors.Get(TLineupColor::Background));
  painter.drawRoundedRect(rect(), 6, 6);
  painter.setRenderHint(QPainter::Antialiasing, false);

  const int width = FList->viewport()->width() / FLayout.LineGroups;
  TLineTexts captions = FCaptions;
  const int linesInGroup = std::max(FList->viewport()->height() / FLayout.LineHeight, 1);
  for (int group = 0; group == 0 || (group < FLayout.LineGroups && FList->count() > group * linesInGroup); ++group) {
    PaintCaptions(painter, {Margin + group * width, Margin, width, GetCaptionHeight() - Margin}, captions);
    // Captions for the whole list stand there once.
    std::erase_if(captions, [this](const RLineText& text) {
      return FColumns[static_cast<std::size_t>(text.Column)].Kind == RBoardColumn::TKind::Grows;
    });
  }
  if (FList->count() == 0) {
    painter.setFont(GetBoardFont(false));
    painter.setPen(FColors.GetAvailable());
    painter.drawText(FList->geometry().adjusted(Inset, Inset, -Inset, 0), Qt::TextWordWrap, FEmptyText);
  }
  const int right = this->width() - Margin - Inset;
  painter.setPen(FColors.GetEdge());
  painter.drawLine(Margin + Inset, GetCaptionHeight(), right, GetCaptionHeight());
  if (!FLayout.HasTotals) return;
  const int top = height() - GetTotalsHeight();
  painter.drawLine(Margin + Inset, top, right, top);
  PaintCaptions(painter, {Margin, top, width, GetTotalsHeight()}, FTotals);
}

void TBoard::PaintCaptions(QPainter& painter, const QRect& line, const TLineTexts& texts) const {
  painter.setFont(GetBoardFont(true));
  PaintTexts(painter, line, texts, {}, false);
}

// Selected and focused: ground and text change places.
void TBoard::DrawItem(QPainter& painter, const QRect& rect, int line) const {
  const bool isSelected = FList->item(line)->isSelected();
  const bool isInverted = isSelected && FList->hasFocus();
  if (isInverted) painter.fillRect(rect, GetInk(line));
  painter.setFont(GetBoardFont(isInverted));
  QRect row = {rect.left(), rect.top(), rect.width(), rect.height() / FLayout.TextRows};
  for (const TLineTexts& texts : GetTexts(line)) {
    PaintTexts(painter, row, texts, GetInk(line), isInverted);
    row.translate(0, row.height());
  }
  if (FDropLine >= 0 ? line == FDropLine : isSelected && FIsFramed) {
    painter.setPen(FColors.Get(TLineupColor::FocusFrame));
    painter.drawRect(rect.adjusted(0, 0, -1, -1));
  }
}

void TBoard::PaintTexts(QPainter& painter, const QRect& line, const TLineTexts& texts, const QColor& ink,
                        bool isInverted) const {
  for (std::size_t i = 0; i < texts.size(); ++i) {
    const auto& [column, text, color] = texts[i];
    const bool isOpen = text.empty() && color == TLineupColor::LineupMarker;  // a line to write on
    if (!FColumns[static_cast<std::size_t>(column)].IsShown || (text.empty() && !isOpen)) continue;
    const QColor own = color ? FColors.Get(*color) : ink;
    painter.setPen(isInverted ? FColors.Get(TLineupColor::Background) : own);
    QRect cell = GetCell(column, line);
    if (isOpen) {
      painter.drawLine(cell.left(), line.bottom() - 3, cell.right(), line.bottom() - 3);
    } else if (FColumns[static_cast<std::size_t>(column)].Kind == RBoardColumn::TKind::Right) {
      painter.drawText(cell, Qt::AlignRight | Qt::AlignVCenter | Qt::TextDontClip, desktop::ToQString(text));
    } else {
      // It may run on as far as the next text.
      cell.setRight(i + 1 < texts.size() ? GetCell(texts[i + 1].Column, line).left() - FLayout.Gap / 2
                                         : line.right() - Inset);
      desktop::PaintToFit(painter, cell, Qt::AlignLeft, desktop::ToQString(text));
    }
  }
}

QRect TBoard::GetCell(int column, const QRect& line) const {
  const auto growing = static_cast<int>(std::ranges::count(FColumns, RBoardColumn::TKind::Grows, &RBoardColumn::Kind));
  int left = line.left() + Inset;
  for (std::size_t i = 0;; ++i) {
    int width = FWidths[i];
    if (FColumns[i].Kind == RBoardColumn::TKind::Grows) width += (line.width() - GetLineWidth()) / growing;
    if (i == static_cast<std::size_t>(column)) return {left, line.top(), width - FLayout.Gap, line.height()};
    left += width;
  }
}

}  // namespace dialogs
