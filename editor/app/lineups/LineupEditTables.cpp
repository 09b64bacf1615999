// What the lineup window shows, and what can be dragged in it.

#include <QVBoxLayout>

#include "desktop/Text.h"
#include "editor/app/lineups/LineupEditWindow.h"
#include "editor/app/lineups/LineupWindows.h"
#include "editor/lineups/LineupRatings.h"

namespace editor {

using statistics::TStatId;

namespace {

struct RDraggedInLineup {};  // the current row of its table

QStringList GetTexts(const TPlayer& player, std::initializer_list<TStatId> ratings) {
  QStringList texts;
  for (const TStatId rating : ratings) texts += GetRatingText(player, rating);
  return texts;
}

QStringList GetSpotTexts(const lineups::tLineupSpot& spot) {
  const QString position = GetShortPositionText(spot.Position);
  const bool fields = spot.Position != storage::TPosition::DesignatedHitter && !position.isEmpty();
  return QStringList{(spot.IsInConflict ? "*" : "") + GetListName(*spot.Player),
                     spot.IsInConflict ? '(' + position + ')' : position,
                     fields ? QString::number(lineups::GetCardRating(*spot.Player, spot.Position)) : ""} +
         GetTexts(*spot.Player,
                  {TStatId::aidaBats, TStatId::aidaSpeed, TStatId::aidbAVG, TStatId::aidbOBP, TStatId::aidbSLG});
}

QStringList GetPlayerTexts(const TPlayer& player) {
  return GetTexts(player, {TStatId::aidaPrimePosition, TStatId::aidaPrimeRating, TStatId::aidaBats, TStatId::aidaSpeed,
                           TStatId::aidaCatcherThrow, TStatId::aidaArm});
}

QStringList GetPitcherTexts(const TPlayer& player) {
  const QString grade = GetTexts(player, {TStatId::aidaBothPitGrades, TStatId::aidaReliefIndicator}).join("");
  const QString starts = GetRatingText(player, TStatId::aidspG);
  return {GetRatingText(player, TStatId::aidaThrows), grade, GetRatingText(player, TStatId::aidaFullCOntrol),
          GetRatingText(player, TStatId::aidaHomeRuns), starts == "0" ? "" : starts};
}

// The selection goes with its line when others come or go above it. A row behind the last: the line is gone.
void KeepSelected(TPaperTable& table, std::ptrdiff_t row) {
  if (row < table.GetRowCount()) table.KeepRows(static_cast<int>(row), {});
}

}  // namespace

void TLineupEditWindow::LayOut() {
  auto* pools = new QHBoxLayout;
  pools->addWidget(FPlayers.Table);
  pools->addWidget(FPitchers.Table);
  auto* left = new QVBoxLayout;
  left->addWidget(FOrder);
  left->addLayout(pools, 1);
  auto* right = new QVBoxLayout;
  right->addWidget(FSaved, 1);
  right->addWidget(FRatings);
  auto* layout = new QGridLayout(this);
  layout->setContentsMargins(0, 0, 0, 0);
  layout->setHorizontalSpacing(6);
  layout->setVerticalSpacing(0);
  layout->addWidget(FHint, 0, 0, 1, 2);
  layout->addLayout(left, 1, 0);
  layout->addLayout(right, 1, 1);
  layout->setColumnStretch(0, 1);
  pools->setSpacing(6);
  FHint->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);

  FOrder->RowsWanted = lineups::PitchersSlot;
  FPlayers.Table->RowsWanted = FPitchers.Table->RowsWanted = 12;
  FSaved->RowsWanted = FSaved->FewestRows = 8;
  FRatings->RowsWanted = 14;
  FRatings->setSelectionMode(QAbstractItemView::NoSelection);
  FRatings->setFocusPolicy(Qt::NoFocus);
  FPlayers.Table->EmptyText = tr("No players yet. Add some under Jump > Team Roster.");
  FPitchers.Table->EmptyText = tr("No pitchers yet.");
  FSaved->EmptyText = tr("None yet. To save this one, choose Lineup > Save As.");

  for (TPaperTable* table : {FOrder, FPlayers.Table, FPitchers.Table, FSaved}) {
    if (table != FSaved) table->OnEnter = [this] { Run([this] { ReportPlayerDisplay(); }); };
    connect(table, &TPaperTable::CurrentChanged, this, [this, table] {
      if (!table->hasFocus() || std::exchange(FActiveTable, table) == table) return;
      if (table == FPlayers.Table) FActivePool = &FPlayers;
      if (table == FPitchers.Table) FActivePool = &FPitchers;
      GetMenus().Refresh();
    });
  }
  setTabOrder(FOrder, FPlayers.Table);
  setTabOrder(FPlayers.Table, FPitchers.Table);
  setTabOrder(FPitchers.Table, FSaved);
  FOrder->setFocus();
}

// A drag carries the current row of its table, and stays in this window.
void TLineupEditWindow::SetUpDrags() {
  FOrder->MakeDragged = [this] {
    return GetSpots().GetSpot(GetSlot()).Player ? std::any(RDraggedInLineup()) : std::any();
  };
  FOrder->GetDrop = [this](const TPaperTable& source, const std::any&, std::optional<int> row) {
    return isAncestorOf(&source) && row ? GetDropOnOrder(source, *row + 1) : nullptr;
  };
  for (const RPool* pool : {&FPlayers, &FPitchers}) {
    pool->Table->MakeDragged = [this, pool] {
      FActivePool = pool;
      return std::any(RDraggedInLineup());
    };
  }
  for (TPaperTable* table : {FPlayers.Table, FPitchers.Table, FSaved, FRatings}) {
    table->GetDrop = [this](const TPaperTable& source, const std::any&, std::optional<int>) -> TPaperTable::TDrop {
      if (&source != FOrder) return nullptr;
      return [this] { Edit([this](lineups::TLineupSpots& spots) { spots.Remove(GetSlot()); }); };
    };
  }
}

TPaperTable::TDrop TLineupEditWindow::GetDropOnOrder(const TPaperTable& source, int slot) {
  if (&source != FOrder) {
    const TPlayer* player = GetSelectedPlayer();
    if (!player || !GetSpots().CanAnnounce(*player, slot)) return nullptr;
    return [this, player, slot] { Announce(*player, slot); };
  }
  const int from = GetSlot();
  if (slot == from || slot == lineups::PitchersSlot) return nullptr;
  return [this, from, slot] {
    Edit([=](lineups::TLineupSpots& spots) {
      from == lineups::PitchersSlot ? spots.MovePitcherTo(slot) : spots.Swap(from, slot);
    });
    FOrder->SetCurrentRow(slot - 1);
  };
}

void TLineupEditWindow::FillOrder() {
  const lineups::TLineupSpots& spots = GetSpots();
  std::vector<QStringList> rows;
  for (int slot = 1; slot <= lineups::PitchersSlot; ++slot) {
    QStringList& row = rows.emplace_back();
    if (slot > spots.GetSlotCount()) continue;
    row += slot == lineups::PitchersSlot ? "P" : QString::number(slot);
    row += spots.GetSpot(slot).Player ? GetSpotTexts(spots.GetSpot(slot)) : QStringList("____________________");
  }
  FOrder->GetLook = [this](int row) {
    const lineups::tLineupSpot& spot = GetSpots().GetSpot(row + 1);
    return TPaperTable::RRowLook{!spot.Player || spot.IsInConflict ? TableRed : QColor()};
  };
  FOrder->Fill({{"", true},
                {desktop::ToQString(FSheet.GetName()), false, true},
                {"Pos"},
                {"D", true},
                {"B"},
                {"Sp", true},
                {"AVG", true},
                {"OBP", true},
                {"SLG", true}},
               std::move(rows));
  const QString rule = spots.UsesDH() ? tr("DH rules") : tr("Non-DH rules");
  FHint->setText(rule + "      " +
                 (spots.GetBatters()
                      ? tr("The Tools menu rates this order and looks for a better one.")
                      : tr("Drag players into the slots or press Ins, or double-click one of the saved lineups.")));
}

void TLineupEditWindow::FillPool(RPool& pool) {
  const bool arePitchers = &pool == &FPitchers;
  const auto selectedRow = pool.Table->GetCurrentRow();
  const TPlayer* selected = selectedRow ? pool.Players.at(static_cast<std::size_t>(*selectedRow)) : nullptr;
  pool.Players =
      SelectRoster(*GetTeam(), arePitchers ? lineups::TRosterPart::Pitchers : lineups::TRosterPart::PositionPlayers);
  std::vector<QStringList> rows;
  for (const TPlayer* player : pool.Players) {
    QStringList& row = rows.emplace_back(GetListName(*player));
    row += GetSpots().IsBenched(*player) ? QStringList(tr("BENCHED"))
           : arePitchers                 ? GetPitcherTexts(*player)
                                         : GetPlayerTexts(*player);
  }
  pool.Table->GetLook = [this, players = pool.Players](int row) {
    const bool isInOrder = row < std::ssize(players) && GetSpots().FindSlot(*players[static_cast<std::size_t>(row)]);
    return TPaperTable::RRowLook{isInOrder ? TableRed : QColor(), isInOrder};
  };
  const QString title = (arePitchers ? tr("PITCHERS - %1") : tr("PLAYERS - %1")).arg(rows.size());
  if (arePitchers) {
    pool.Table->Fill({{title, false, true}, {"T"}, {"Grade", true}, {"Ctrl"}, {"HR"}, {"GS", true}}, std::move(rows));
  } else {
    pool.Table->Fill({{title, false, true}, {"Pos"}, {"D", true}, {"B"}, {"Sp", true}, {"Th", true}, {"Arm", true}},
                     std::move(rows));
  }
  KeepSelected(*pool.Table, std::ranges::find(pool.Players, selected) - pool.Players.begin());
}

void TLineupEditWindow::FillSaved() {
  std::vector<QStringList> rows;
  int own = -1;
  for (const storage::TLineup& lineup : GetTeam()->GetLineups()) {
    if (&lineup == FSheet.GetSaved()) own = static_cast<int>(rows.size());
    rows.push_back({desktop::ToQString(lineup.GetName() + (lineup.IsProtected() ? " (Protected)" : "")),
                    lineup.GetRunValue() ? QString::number(*lineup.GetRunValue(), 'f', 2) : ""});
  }
  FSaved->GetLook = [own](int row) { return TPaperTable::RRowLook{row == own ? TableRed : QColor(), row == own}; };
  const QString selected = FSaved->currentIndex().siblingAtColumn(0).data().toString();
  const auto found = std::ranges::find(rows, selected, [](const QStringList& row) { return row.front(); });
  FSaved->Fill({{tr("LINEUPS"), false, true}, {tr("Markov"), true}}, rows);
  KeepSelected(*FSaved, found - rows.begin());
}

void TLineupEditWindow::FillRatings() {
  std::vector<QStringList> rows;
  for (const lineups::tRating& rating : RateLineup(GetSpots())) {
    rows.push_back({desktop::ToQString(rating.Name), desktop::ToQString(rating.Value)});
  }
  const QString room(7, QChar(0x2007));  // of as many digits: for the longest word that may come
  FRatings->Fill({{tr("Ratings"), false, true}, {room, true}}, std::move(rows));
  FRatings->clearSelection();
}

}  // namespace editor
