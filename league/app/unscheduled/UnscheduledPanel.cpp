#include "league/app/unscheduled/UnscheduledPanel.h"

#include <QGridLayout>
#include <QKeyEvent>
#include <QScopedValueRollback>

#include "desktop/Text.h"

namespace league {

namespace {

constexpr int GamesTopic = 49210, SeriesTopic = 49211, DatesTopic = 49212;

constexpr char PanelStyle[] = R"(
league--TUnscheduledPanel { background: #10221c; border-top: 1px solid #3c5e50; }
QLabel { color: #f2c257; }
QListWidget { border: 2px solid #10221c; border-radius: 4px; }
QListWidget:focus { border-color: #d59a1e; }
)";

// The arrows, Home, End, Page Up and Page Down. Up and Down with Shift or Ctrl are left to the list.
bool IsCalendarKey(const QKeyEvent& event) {
  const bool isUpOrDown = event.key() == Qt::Key_Up || event.key() == Qt::Key_Down;
  if (isUpOrDown) return !(event.modifiers() & (Qt::ShiftModifier | Qt::ControlModifier));
  return event.key() >= Qt::Key_Home && event.key() <= Qt::Key_PageDown;
}

// An empty list says what to do. One that hasn't changed stays as it is scrolled.
void FillLines(QListWidget& list, const std::vector<std::string>& lines, const QString& whenEmpty) {
  QStringList texts, shown;
  for (const std::string& line : lines) texts << desktop::ToQString(line);
  if (lines.empty()) texts << whenEmpty;
  for (int i = 0; i < list.count(); ++i) shown << list.item(i)->text();
  if (texts == shown) return;
  list.clear();
  list.addItems(texts);
  if (lines.empty()) list.item(0)->setFlags(Qt::NoItemFlags);
}

}  // namespace

TUnscheduledPanel::TUnscheduledPanel(QWidget& parent) : QWidget(&parent) {
  hide();
}

void TUnscheduledPanel::setVisible(bool visible) {
  if (visible && !FGamesListBox) BuildControls();
  QWidget::setVisible(visible);
}

void TUnscheduledPanel::BuildControls() {
  FGamesListBox = MakeList(GamesTopic);
  FBlockListBox = MakeList(SeriesTopic);
  FDatesAvailable = MakeList(DatesTopic);
  setAttribute(Qt::WA_StyledBackground);
  setStyleSheet(PanelStyle);
  auto* layout = new QGridLayout(this);
  layout->setContentsMargins(12, 8, 18, 10);
  layout->setHorizontalSpacing(10);
  layout->setVerticalSpacing(2);
  layout->addWidget(new QLabel(tr("Games")), 0, 0);
  layout->addWidget(FGamesListBox, 1, 0);
  layout->addWidget(new QLabel(tr("Series")), 2, 0);
  layout->addWidget(FBlockListBox, 3, 0);
  layout->addWidget(new QLabel(tr("Dates Available")), 0, 1);
  layout->addWidget(FDatesAvailable, 1, 1, 3, 1);
  layout->setColumnStretch(0, 3);
  layout->setColumnStretch(1, 1);
  layout->setRowStretch(1, 2);
  layout->setRowStretch(3, 1);

  FGamesListBox->setSelectionMode(QAbstractItemView::ExtendedSelection);
  connect(FGamesListBox, &QListWidget::itemSelectionChanged, this, &TUnscheduledPanel::IDGames);
  connect(FGamesListBox, &QListWidget::itemDoubleClicked, this, &TUnscheduledPanel::GameDoubleClicked);
  connect(FBlockListBox, &QListWidget::itemSelectionChanged, this, &TUnscheduledPanel::IDBlocks);
  connect(FDatesAvailable, &QListWidget::itemSelectionChanged, this, &TUnscheduledPanel::IDDates);
  connect(FDatesAvailable, &QListWidget::itemClicked, this,
          &TUnscheduledPanel::IDDates);  // the focus may have left that day
  ApplyFonts();
}

void TUnscheduledPanel::IDGames() {
  if (FIsFilling) return;
  std::vector<int> games;
  for (QListWidgetItem* line : FGamesListBox->selectedItems()) games.push_back(FGamesListBox->row(line));
  FGames.Select(std::move(games));
  ShowSelection();
}

void TUnscheduledPanel::IDBlocks() {
  if (FIsFilling || FBlockListBox->selectedItems().isEmpty()) return;
  FGames.SelectSeries(FBlockListBox->row(FBlockListBox->selectedItems().front()));
  FGamesListBox->scrollToItem(FGamesListBox->item(FGames.GetSelection().front()), QAbstractItemView::PositionAtTop);
  ShowSelection();
}

void TUnscheduledPanel::IDDates() {
  if (FIsFilling || FDatesAvailable->selectedItems().isEmpty()) return;
  const int block = FDatesAvailable->row(FDatesAvailable->selectedItems().front());
  emit DayChosen(FGames.GetDateBlocks().at(static_cast<std::size_t>(block)).Day);
}

bool TUnscheduledPanel::eventFilter(QObject*, QEvent* event) {
  if (event->type() != QEvent::KeyPress || !IsCalendarKey(static_cast<QKeyEvent&>(*event))) return false;
  emit CalendarKeyPressed(static_cast<QKeyEvent*>(event));
  return true;
}

QListWidget* TUnscheduledPanel::MakeList(int helpTopic) {
  auto* list = new QListWidget;
  list->setObjectName("lines");
  list->installEventFilter(this);
  list->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Ignored);
  list->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
  list->setContextMenuPolicy(Qt::CustomContextMenu);
  connect(list, &QWidget::customContextMenuRequested, this,
          [=, this](QPoint place) { emit MenuRequested(helpTopic, list->viewport()->mapToGlobal(place)); });
  return list;
}

void TUnscheduledPanel::SetFonts(QFont captions, QFont lines) {
  FCaptionFont = std::move(captions);
  FLineFont = std::move(lines);
  for (QFont* font : {&FCaptionFont, &FLineFont}) font->setBold(true);
  if (FGamesListBox) ApplyFonts();
}

void TUnscheduledPanel::ApplyFonts() {
  for (QLabel* caption : findChildren<QLabel*>()) caption->setFont(FCaptionFont);
  for (QListWidget* list : {FGamesListBox, FBlockListBox, FDatesAvailable}) list->setFont(FLineFont);
}

void TUnscheduledPanel::LoadUnscheduledControls(const storage::TSchedule* schedule) {
  FGames.Load(isHidden() ? nullptr : schedule);
  if (!FGamesListBox) return emit SelectionChanged();
  const QScopedValueRollback filling(FIsFilling, true);
  FillLines(*FGamesListBox, FGames.GetGameLines(),
            tr("None. An exhibition game appears here after \"Save Statistics\"."));
  FillLines(*FBlockListBox, FGames.GetSeriesLines(), tr("None."));
  ShowSelection();
}

// A series is marked while exactly its games are selected.
void TUnscheduledPanel::ShowSelection() {
  const QScopedValueRollback filling(FIsFilling, true);
  const std::vector<int>& selection = FGames.GetSelection();
  for (int game = 0; game < FGamesListBox->count(); ++game) {
    FGamesListBox->item(game)->setSelected(std::ranges::binary_search(selection, game));
  }
  int line = 0;
  for (const tUnschSeriesElement& series : FGames.GetSeries()) {
    FBlockListBox->item(line++)->setSelected(series.Count == std::ssize(selection) &&
                                             series.First == selection.front());
  }
  FillLines(*FDatesAvailable, FGames.GetDateLines(), tr("Select a game or a series."));
  emit SelectionChanged();
}

}  // namespace league
