#include "league/app/unscheduled/UnscheduledPanel.h"

#include <QGridLayout>
#include <QScopedValueRollback>

#include "desktop/Text.h"

namespace league {

namespace {

constexpr char PanelStyle[] = R"(
league--TUnscheduledPanel { background: #10221c; border-top: 1px solid #3c5e50; }
QLabel { color: #f2c257; }
QListWidget { border: 2px solid #10221c; border-radius: 4px; }
QListWidget:focus { border-color: #d59a1e; }
)";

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

TUnscheduledPanel::TUnscheduledPanel()
    : FGamesList(MakeList(49210)), FSeriesList(MakeList(49211)), FDatesList(MakeList(49212)) {
  setAttribute(Qt::WA_StyledBackground);
  setStyleSheet(PanelStyle);
  auto* layout = new QGridLayout(this);
  layout->setContentsMargins(12, 8, 18, 10);
  layout->setHorizontalSpacing(10);
  layout->setVerticalSpacing(2);
  layout->addWidget(new QLabel(tr("Games")), 0, 0);
  layout->addWidget(FGamesList, 1, 0);
  layout->addWidget(new QLabel(tr("Series")), 2, 0);
  layout->addWidget(FSeriesList, 3, 0);
  layout->addWidget(new QLabel(tr("Dates Available")), 0, 1);
  layout->addWidget(FDatesList, 1, 1, 3, 1);
  layout->setColumnStretch(0, 3);
  layout->setColumnStretch(1, 1);
  layout->setRowStretch(1, 2);
  layout->setRowStretch(3, 1);

  FGamesList->setSelectionMode(QAbstractItemView::ExtendedSelection);
  connect(FGamesList, &QListWidget::itemSelectionChanged, this, [this] {
    if (FIsFilling) return;
    std::vector<int> games;
    for (QListWidgetItem* line : FGamesList->selectedItems()) games.push_back(FGamesList->row(line));
    FGames.Select(std::move(games));
    ShowSelection();
  });
  connect(FGamesList, &QListWidget::itemDoubleClicked, this, &TUnscheduledPanel::GameDoubleClicked);
  connect(FSeriesList, &QListWidget::itemSelectionChanged, this, [this] {
    if (FIsFilling || FSeriesList->selectedItems().isEmpty()) return;
    FGames.SelectSeries(FSeriesList->row(FSeriesList->selectedItems().front()));
    FGamesList->scrollToItem(FGamesList->item(FGames.GetSelection().front()), QAbstractItemView::PositionAtTop);
    ShowSelection();
  });
  const auto chooseDay = [this] {
    if (FIsFilling || FDatesList->selectedItems().isEmpty()) return;
    const int block = FDatesList->row(FDatesList->selectedItems().front());
    emit DayChosen(FGames.GetDateBlocks().at(static_cast<std::size_t>(block)).Day);
  };
  connect(FDatesList, &QListWidget::itemSelectionChanged, this, chooseDay);
  connect(FDatesList, &QListWidget::itemClicked, this, chooseDay);  // the focus may have left that day since
}

QListWidget* TUnscheduledPanel::MakeList(int helpTopic) {
  auto* list = new QListWidget;
  list->setObjectName("lines");
  list->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Ignored);
  list->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
  list->setContextMenuPolicy(Qt::CustomContextMenu);
  connect(list, &QWidget::customContextMenuRequested, this,
          [=, this](QPoint place) { emit MenuRequested(helpTopic, list->viewport()->mapToGlobal(place)); });
  return list;
}

void TUnscheduledPanel::SetFonts(QFont captions, QFont lines) {
  captions.setBold(true);
  lines.setBold(true);
  for (QLabel* caption : findChildren<QLabel*>()) caption->setFont(captions);
  for (QListWidget* list : {FGamesList, FSeriesList, FDatesList}) list->setFont(lines);
}

void TUnscheduledPanel::LoadUnscheduledControls(const storage::TSchedule* schedule) {
  const QScopedValueRollback filling(FIsFilling, true);
  FGames.Load(isHidden() ? nullptr : schedule);
  FillLines(*FGamesList, FGames.GetGameLines(), tr("None. \"Save Statistics\" after an exhibition game puts it here."));
  FillLines(*FSeriesList, FGames.GetSeriesLines(), tr("None."));
  ShowSelection();
}

// A series is marked while exactly its games are selected.
void TUnscheduledPanel::ShowSelection() {
  const QScopedValueRollback filling(FIsFilling, true);
  const std::vector<int>& selection = FGames.GetSelection();
  for (int game = 0; game < FGamesList->count(); ++game) {
    FGamesList->item(game)->setSelected(std::ranges::binary_search(selection, game));
  }
  int line = 0;
  for (const tUnschSeriesElement& series : FGames.GetSeries()) {
    FSeriesList->item(line++)->setSelected(series.Count == std::ssize(selection) && series.First == selection.front());
  }
  FillLines(*FDatesList, FGames.GetDateLines(), tr("Select a game or a series."));
  emit SelectionChanged();
}

}  // namespace league
