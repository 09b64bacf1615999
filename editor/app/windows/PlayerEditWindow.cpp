#include "editor/app/windows/PlayerEditWindow.h"

#include <QHeaderView>
#include <QVBoxLayout>

#include "desktop/Text.h"
#include "editor/app/dialogs/DlgEditPlayer.h"
#include "editor/drafts/Draft.h"
#include "editor/leagues/Copying.h"
#include "editor/leagues/Rosters.h"
#include "reports/ui/YoltCard.h"

namespace editor {

using desktop::ToQString;

namespace {

const std::vector<const char*> PoolPopUp = {"&Edit", "&Filter", "&List>S&ort", "&List>&Gridlines"};

}  // namespace

TPlayerEditWindow::TPlayerEditWindow(TEditorFrame& frame, TOrganization& organization)
    : TCommonEditForm(frame, organization), FPool(organization), FPoolGrid(*MakeTable(PoolPopUp), FPool) {
  SetUp();
  FPoolBand->hide();
  FPoolGrid.GetView().RowsWanted = 22;
  AddJumps({TJump::DataDisk, TJump::Organization});
  AddPlayerCommands();
  AddListMenu();
  AddFilterMenu();
  AddDraftMenu();
  AddEndDraft();
  AddReports({TReport::Injury, TReport::Player});
  ShowDraftPool();
  Refill();
}

TPlayerEditWindow::TPlayerEditWindow(TEditorFrame& frame, TTeam& team)
    : TCommonEditForm(frame, team), FPool(team.GetOrganization()), FPoolGrid(*MakeTable(PoolPopUp), FPool) {
  FPool.HasOwnHeading = true;
  SetUp();
}

void TPlayerEditWindow::SetUp() {
  TPaperTable& view = FPoolGrid.GetView();
  FKnownPlayers = GetDataDisk().GetPlayers().size();
  FPanels = new QSplitter(Qt::Vertical);
  FPanels->setChildrenCollapsible(false);
  FPanels->setStyleSheet("QSplitter::handle { background: #d3cab4; }");
  (new QVBoxLayout(this))->addWidget(FPanels);
  layout()->setContentsMargins(0, 0, 0, 0);
  auto* panel = new QWidget(FPanels);
  auto* lines = new QVBoxLayout(panel);
  lines->setContentsMargins(0, 0, 0, 0);
  lines->setSpacing(0);
  lines->addLayout(FPoolHeader = new QHBoxLayout);
  FPoolHeader->addWidget(FPoolBand = MakeBand(), 1);
  lines->addWidget(&view);

  SetUpGrid(FPoolGrid);
  view.setSelectionMode(QAbstractItemView::ExtendedSelection);
  view.horizontalHeader()->setSectionsClickable(true);
  connect(view.horizontalHeader(), &QHeaderView::sectionClicked, this,
          [this](int column) { ChangeOrder([&] { FPool.SortByColumn(FPoolGrid.GetField(column)); }); });
  view.GetDrop = [this](const TPaperTable& source, const std::any& dragged, std::optional<int>) {
    const auto* object = std::any_cast<tCopyObject>(&dragged);
    return object && !object->Players.empty() && IsEditable() ? GetPoolDrop(source, *object) : nullptr;
  };
}

void TPlayerEditWindow::SetUpGrid(TPlayerGrid& grid) {
  TPaperTable& view = grid.GetView();
  view.OnEnter = [this] { Run([this] { ReportPlayerDisplay(); }); };
  view.OnLetter = [this](const QString& letter) { Run([this, letter] { FindPlayer(desktop::FromQString(letter)); }); };
  view.MakeDragged = [this] { return MakeCopyObject(); };
}

void TPlayerEditWindow::AddPlayerCommands() {
  const auto hasPlayer = [this] { return GetCurrentPlayer() != nullptr; };
  const auto name = [this] { return GetCurrentName(); };
  const auto isAffiliated = [this] {
    return IsEditable() && GetCurrentPlayer() &&
           !TTeamsOfPlayers(*GetOrganization()).GetTeams(*GetCurrentPlayer()).empty();
  };
  AddCommands({
      {"&Edit", "&Transfer", "", [this] { GetFrame().WMExportPlayer(MakeCopyObject(), GetTeam() != nullptr); },
       [this] { return GetActiveGrid().GetView().GetRowCount() > 0; },
       [this] { return GetCurrentPlayer() ? GetCurrentName() : "Selected Player List Players"; }},
      {"&Edit", "&Unaffiliate", "", [this] { GetMoves().Unaffiliate(*GetOrganization(), *GetCurrentPlayer()); },
       isAffiliated, name},
      {"&Edit", nullptr},
      {"&Edit", "&Edit", "", [this] { EditPlayer(); }, [=, this] { return hasPlayer() && !GetTurn(); }, name},
      {"&Edit", "&View Card", "Ctrl+V", [this] { (new reports::TfrmYoltCard(*GetCurrentPlayer()))->show(); }, hasPlayer,
       name},
  });
}

std::string TPlayerEditWindow::GetCurrentName() const {
  return GetCurrentPlayer()->GetName(storage::TNameFormat::LastFirst);
}

void TPlayerEditWindow::Refill() {
  if (!GetTeam())
    setWindowTitle(ToQString(GetDataDisk().GetName() + " - " + GetOrganization()->GetName() + " Players"));

  // A list that has a name holds what the user has put into it.
  const auto& players = GetDataDisk().GetPlayers();
  std::vector<const TPlayer*> newcomers;
  for (; FKnownPlayers < players.size(); ++FKnownPlayers) newcomers.push_back(players[FKnownPlayers].get());
  if (!newcomers.empty() && FPool.GetListName().empty()) FPool.AddPlayers(newcomers);
  FollowDraft();
  RatePlayers();
  ShowPool();
}

void TPlayerEditWindow::AddToPopUp(QMenu& popUp, const TPaperTable& table) {
  if (&table != &FPoolGrid.GetView()) return;
  QAction* item = popUp.addAction(tr("Show AIM Ratings"), this, [this](bool isShown) {
    FPool.ShowsAIM = isShown;
    ShowPool();
  });
  item->setCheckable(true);
  item->setChecked(FPool.ShowsAIM);
  item->setEnabled(FPool.GetRowCount() > 0 && IsAIMActive(*GetOrganization()));
}

void TPlayerEditWindow::ShowPool() {
  TPaperTable& view = FPoolGrid.GetView();
  const bool byCells = FPool.AreFiltersOn();
  view.setSelectionBehavior(byCells ? QAbstractItemView::SelectItems : QAbstractItemView::SelectRows);
  view.setSelectionMode(byCells ? QAbstractItemView::SingleSelection : QAbstractItemView::ExtendedSelection);
  view.SetLines(byCells || FColumnLines, byCells || FRowLines);
  const bool isWaiverTurn = GetTurn() && GetTurn()->GetKind() == TDraftKind::Waiver;
  view.EmptyText = FPool.HasFilter() ? tr("No player matches the filters. Choose Filter > Clear.")
                   : isWaiverTurn    ? tr("The waiver list is empty. Players who are cut appear here.")
                   : FDraftPool      ? tr("Everybody in this list has been picked.")
                   : GetDataDisk().GetPlayers().empty() ? tr("This data disk has no players yet. Drag some here from "
                                                             "the player list of another data disk.")
                                                        : tr("This list is empty. Choose List > New.");
  const RSortField sort = FPool.GetLastSort();
  FPoolGrid.Show(&sort);
  FPoolBand->setText(ToQString(FPool.GetHeading()));
}

void TPlayerEditWindow::ChangeOrder(const std::function<void()>& change) {
  change();
  ShowPool();
  FPoolGrid.GetView().SetCurrentRow(0);
}

tCopyObject TPlayerEditWindow::MakeCopyObject() const {
  return {GetOrganization(), GetActiveGrid().GetSelectedPlayers(), GetFocusedTeam()};
}

TPaperTable::TDrop TPlayerEditWindow::GetPoolDrop(const TPaperTable&, const tCopyObject& object) {
  if (&GetDiskOf(*object.Component) == &GetDataDisk()) return nullptr;
  return [this, object] { TPlayerEditWindow::ReceivePlayers(object); };
}

void TPlayerEditWindow::ReceivePlayers(const tCopyObject& object) {
  GetFrame().GetArea().RaiseChild(*this);
  const auto copies =
      editor::ReceivePlayers(GetEditing(), object.Players, GetDiskOf(*object.Component), *GetOrganization());
  if (copies.empty()) return;
  FPool.AddPlayers(copies);
  ShowPool();
  FPoolGrid.LocatePlayer(*copies.front());
}

void TPlayerEditWindow::EditPlayer() {
  TEditPlayerDlg dialog(*GetCurrentPlayer(), GetFrame().GetSettings(), &GetFrame());
  if (dialog.exec() == QDialog::Accepted) dialog.GetEdit().Store(GetFrame().GetChanges(), *GetOrganization());
}

}  // namespace editor
