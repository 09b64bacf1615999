#include "dialogs/lineups/DlgLineupsForSeries.h"

#include <set>

#include <QMenu>
#include <QVBoxLayout>

#include "desktop/MessageBoxes.h"
#include "desktop/Text.h"
#include "dialogs/lineups/DlgLineupEditor.h"
#include "dialogs/lineups/SeriesLineups.h"
#include "storage/teams/Organization.h"

namespace dialogs {

using storage::TLineup;
using TLineups = std::vector<TLineup>;

TDlgLineupsForSeriesForm::TDlgLineupsForSeriesForm(const engine::TLineupCard& card, engine::RSeriesLineups present,
                                                   RLineupDialogOptions options, QWidget* parent)
    : TDlgBBCommonForm(parent),
      FGivenCard(card),
      FPresent(std::move(present)),
      FOptions(std::move(options)),
      FRotation(new TLineupCollectionListBox({.Caption = RotationCaption, .Numbered = true, .Lines = 5})),
      FVsRight(new TLineupCollectionListBox({.Caption = VsRightCaption, .Numbered = true, .Lines = 5})),
      FVsLeft(new TLineupCollectionListBox({.Caption = VsLeftCaption, .Numbered = true, .Lines = 5})),
      FSavedLineups(new TLineupCollectionListBox({.Caption = "Available Lineups"})),
      FPitchers(new TRosterPitchersListBox("Available Pitchers", true)),
      FManagers(new desktop::TManagerChooser) {
  setWindowTitle(
      tr("Select Manager, Rotation and Lineups for %1").arg(desktop::ToQString(card.GetTeam()->GetFullName())));
  SetHelpTopic(49008);
  BuildBoards();
  ConnectBoards();
  FSavedLineups->SetEmptyText(tr("This team has no saved lineups. Press \"Edit\" to make one."));
  connect(AddResetButton(), &QPushButton::clicked, this, &TDlgLineupsForSeriesForm::ResetDialog);
  connect(AddButton(tr("&Edit")), &QPushButton::clicked, this, &TDlgLineupsForSeriesForm::EditLineups);
  AddOKAndCancel();
  ShowLineupColors(FOptions, *this);
  ResetDialog();
  FRotation->setFocus();
}

void TDlgLineupsForSeriesForm::BuildBoards() {
  auto* lists = new QHBoxLayout;
  lists->setSpacing(12);
  lists->addWidget(AddList(*FRotation, tr("&2 Add Lineup"), tr("&3 Drop")), 3);
  lists->addWidget(AddList(*FVsRight, tr("&4 Add Lineup"), tr("&5 Drop")), 2);
  lists->addWidget(AddList(*FVsLeft, tr("&6 Add Lineup"), tr("&7 Drop")), 2);
  auto* available = new QHBoxLayout;
  available->setSpacing(12);
  available->addWidget(FPitchers, 3);
  available->addWidget(FSavedLineups, 2);
  available->addWidget(FManagers, 2, Qt::AlignTop);
  GetBody()->setSpacing(12);
  GetBody()->addLayout(lists, 1);
  GetBody()->addLayout(available, 1);
}

// With its buttons below.
QWidget* TDlgLineupsForSeriesForm::AddList(TLineupCollectionListBox& list, const QString& addCaption,
                                           const QString& dropCaption) {
  auto* widget = new QWidget;
  auto* layout = new QVBoxLayout(widget);
  layout->setContentsMargins(0, 0, 0, 0);
  layout->addWidget(&list, 1);
  auto* buttons = new QHBoxLayout;
  layout->addLayout(buttons);
  const auto add = [this, buttons](const QString& caption, const std::function<void()>& run) {
    auto* button = new QPushButton(caption);
    button->setStyleSheet("padding-left: 2px; padding-right: 2px");  // seven in a row fit a small screen
    connect(button, &QPushButton::clicked, this, run);
    buttons->addWidget(button, 1);
  };
  if (&list == FRotation) add(tr("&1 Add Pitcher"), [this] { AddPitcherToRotation(); });
  add(addCaption, [this, &list] { Add(list, *FSavedLineups); });
  add(dropCaption, [this, &list] { DropFromList(list); });
  return widget;
}

void TDlgLineupsForSeriesForm::ConnectBoards() {
  for (TLineupCollectionListBox* list : {FRotation, FVsRight, FVsLeft}) {
    list->CanDrop = [this, list](const TBoard& source, int) { return CanAdd(*list, source); };
    list->OnDrop = [this, list](const TBoard& source, int line) {
      list->SelectLine(line);
      Add(*list, source);
    };
  }
  const auto getList = [this](const TBoard& board) -> TLineupCollectionListBox* {
    for (TLineupCollectionListBox* list : {FRotation, FVsRight, FVsLeft}) {
      if (list == &board) return list;
    }
    return nullptr;
  };
  FSavedLineups->CanDrop = [getList](const TBoard& source, int) { return getList(source) != nullptr; };
  FPitchers->CanDrop = [this](const TBoard& source, int) { return &source == FRotation; };
  FSavedLineups->OnDrop =
      FPitchers->OnDrop = [this, getList](const TBoard& source, int) { DropFromList(*getList(source)); };

  connect(FPitchers, &TBoard::DoubleClicked, this, [this] { AddPitcherToRotation(); });
  connect(FRotation, &TBoard::DoubleClicked, this, &TDlgLineupsForSeriesForm::OpenEntry);
  for (TBoard* board : {FVsRight, FVsLeft, FSavedLineups}) {
    connect(board, &TBoard::DoubleClicked, this, &TDlgLineupsForSeriesForm::EditLineups);
  }
  connect(FPitchers, &TBoard::MenuRequested, this, [this] { ShowOptionsMenu(*FPitchers); });
}

void TDlgLineupsForSeriesForm::ResetDialog() {
  FCard = FGivenCard.Clone();
  FillManagerList(*FManagers, FGivenCard);
  FPitchers->Fill(*FCard);
  FPitchers->SelectLine(0);
  LoadSeriesLists(FPresent);
  for (TBoard* list : {FRotation, FVsRight, FVsLeft}) list->SelectLine(0);
}

// The head says what is still missing. It always has two lines, so that nothing moves when a man is added.
void TDlgLineupsForSeriesForm::ShowNeeds() {
  const engine::RSeriesLineups lineups = GetResultLineups();
  const bool lacksLineups = lineups.VsRight.empty() && lineups.VsLeft.empty();
  const bool asks = FOptions.NeedsRotation || (lineups.Rotation.empty() && lacksLineups);
  const QString kind = FCard->HasDHRule() ? tr("one marked \"DH\"") : tr("one");
  SetHead(desktop::ToQString(FCard->GetTeam()->GetFullName()),
          {asks && lineups.Rotation.empty()
               ? tr("The rotation needs a pitcher: select him below and press \"1 Add Pitcher\".")
               : tr("Choose the manager, the starting pitchers in order, and the lineups. With \"Auto\", the computer "
                    "manages."),
           asks && lacksLineups ? tr("One of the two other lists needs a lineup: select %1 below and press "
                                     "\"4 Add Lineup\" or \"6 Add Lineup\".")
                                      .arg(kind)
                                : QString()});
}

void TDlgLineupsForSeriesForm::LoadSeriesLists(const engine::RSeriesLineups& lineups) {
  TLineups saved = FCard->GetTeam()->GetLineups();
  std::erase_if(saved, [this](const TLineup& lineup) { return !IsLineupForTeam(lineup, *FCard); });

  std::set<std::string> removed;
  const auto load = [&](TLineupCollectionListBox& box, const std::vector<std::optional<TLineup>>& entries) {
    RSeriesList list = LoadSeriesList(entries, saved, *FCard);
    removed.insert(list.Removed.begin(), list.Removed.end());
    box.Fill(std::move(list.Lineups), *FCard, true);
  };
  load(*FRotation, lineups.Rotation);
  load(*FVsRight, lineups.VsRight);
  load(*FVsLeft, lineups.VsLeft);
  FSavedLineups->Fill(std::move(saved), *FCard);
  FSavedLineups->SelectLine(0);
  ShowNeeds();
  if (removed.empty()) return;
  std::string text = "Entries have been deleted from this team's rotation or assigned lineups:\r\r";
  for (const std::string& line : removed) text += "    " + line + '\r';
  text += "\rOK in the lineup dialog confirms this. Cancel there brings them back for now, but then a game may stop ";
  text += "and ask for a player.";
  // The dialog may not be open yet.
  const auto tell = [this, text] {
    desktop::TMessageBoxes(this).Notify(platform::TNoticeKind::Information, "Information", text);
  };
  QMetaObject::invokeMethod(this, tell, Qt::QueuedConnection);
}

const engine::TLineupCard& TDlgLineupsForSeriesForm::GetResultCard() {
  SetChosenManager(*FCard, *FManagers);
  return *FCard;
}

engine::RSeriesLineups TDlgLineupsForSeriesForm::GetResultLineups() const {
  const auto get = [](const TLineupCollectionListBox& list) {
    const TLineups& lineups = list.GetLineups();
    return std::vector<std::optional<TLineup>>(lineups.begin(), lineups.end());
  };
  return {get(*FRotation), get(*FVsRight), get(*FVsLeft)};
}

void TDlgLineupsForSeriesForm::accept() {
  const std::string problem = FOptions.NeedsRotation ? FindSeriesProblem(GetResultLineups(), *FCard) : "";
  if (problem.empty()) return TDlgBBCommonForm::accept();
  desktop::TMessageBoxes(this).Notify(platform::TNoticeKind::Warning, "Warning", problem);
}

bool TDlgLineupsForSeriesForm::CanAdd(const TLineupCollectionListBox& list, const TBoard& source) const {
  if (&source == FPitchers) return &list == FRotation;
  const TLineup* lineup = &source == FSavedLineups ? FSavedLineups->GetSelectedLineup() : nullptr;
  return lineup && (&list != FRotation || lineup->GetInfo().Pitcher != storage::TPlayerId::None);
}

void TDlgLineupsForSeriesForm::Add(TLineupCollectionListBox& list, const TBoard& source) {
  if (!CanAdd(list, source)) return;
  if (&source != FSavedLineups) return AddPitcherToRotation();
  list.Insert(*FSavedLineups->GetSelectedLineup());
  ShowNeeds();
}

void TDlgLineupsForSeriesForm::AddPitcherToRotation() {
  const storage::TPlayer* pitcher = FCard->GetPlayer(FPitchers->GetSelectedPlayer());
  if (!pitcher) return;
  FRotation->Insert(MakePitcherLineup(pitcher->GetId(), FCard->HasDHRule()));
  ShowNeeds();
}

void TDlgLineupsForSeriesForm::DropFromList(TLineupCollectionListBox& list) {
  list.RemoveSelected();
  ShowNeeds();
}

void TDlgLineupsForSeriesForm::OpenEntry() {
  const TLineup* entry = FRotation->GetSelectedLineup();
  if (!entry) return;
  if (!entry->IsTemporary()) return EditLineups();
  RequestPlayerStats(FCard->FindPlayer(entry->GetInfo().Pitcher));
}

void TDlgLineupsForSeriesForm::EditLineups() {
  RLineupDialogOptions options = FOptions;
  options.Side = storage::TSide::None;
  options.OnColorsChanged = [this](const auto& colors) { ChangeLineupColors(FOptions, colors, *this); };
  TDlgLineupEditorForm editor(*FCard, std::move(options), this);
  editor.SetPosition(desktop::TDlgJustifyX::djxLeft, 0, desktop::TDlgJustifyY::djyTop, 0);
  editor.exec();
  LoadSeriesLists(GetResultLineups());
}

void TDlgLineupsForSeriesForm::ShowOptionsMenu(const TBoard& board) {
  QMenu menu(this);
  QAction* stats = menu.addAction(tr("&Player Stats"), [this] { RequestPlayerStats(FPitchers->GetSelectedPlayer()); });
  stats->setEnabled(FOptions.OnReportRequest != nullptr);
  if (FOptions.Settings) menu.addAction(tr("&Colors"), [this] { EditLineupColors(FOptions, *this); });
  menu.exec(board.GetMenuPlace());
}

void TDlgLineupsForSeriesForm::RequestPlayerStats(storage::TRosterIndex player) const {
  if (!FOptions.OnReportRequest) return;
  FOptions.OnReportRequest(TReportRequest::PlayerStatistics, FCard->GetTeam(), FCard->GetPlayer(player));
}

}  // namespace dialogs
