// The player pool as a scout sees it.
#include <QPointer>

#include "editor/app/scouts/ScoutDialogs.h"
#include "editor/app/windows/PlayerEditWindow.h"

namespace editor {

void TPlayerEditWindow::AddDraftMenu() {
  const auto isRanked = [this] { return FPool.ShowsRating && FPool.GetRowCount() > 0; };
  const auto addSort = [&](const char* caption, TField column) {
    AddCommand({"&Draft", caption, "", [=, this] { ChangeOrder([&] { FPool.SortByRating(column == TField::POS); }); },
                isRanked, nullptr, [=, this] { return FPool.ShowsRating && FPool.GetLastSort().Field == column; }});
  };
  AddCommands({
      {.Menu = "&Draft",
       .Caption = "&Rate Players",
       .Act = [this] { SetRatingMode(!FPool.ShowsRating); },
       .IsPossible = [this] { return FPool.ShowsRating || FPool.GetRowCount() > 0; },
       .GetCaption = [this] { return FPool.ShowsRating ? tr("End &Rate Players") : tr("&Rate Players"); }},
      {"&Draft", "&Choose Scout", "", [this] { ChooseScout(); },
       [this] { return GetTeam() ? IsEditable() : FPool.ShowsRating; }},
  });
  addSort("&Highest Ranking Sort", TField::Rating);
  addSort("&Position Sort", TField::POS);
}

const tUserScout& TPlayerEditWindow::GetScout() const {
  const TProfiles& profiles = GetFrame().GetProfiles();
  return GetTeam() ? profiles.GetScout(*GetTeam()) : profiles.GetScout(FScout);
}

void TPlayerEditWindow::RatePlayers() {
  FPool.Scout.reset();
  FPool.Heading.clear();
  if (FPool.ShowsRating) {
    FPool.Scout.emplace(GetScout(), GetSeasonGames(*GetOrganization()));
    FPool.Heading = GetScout().Name;
  }
  FPool.Refresh();
}

// Afterwards the pool doesn't stay in the order of a column that is gone.
void TPlayerEditWindow::SetRatingMode(bool on) {
  FPool.ShowsRating = FPool.ShowsRanking = on;
  ChangeOrder([&] {
    RatePlayers();
    on ? FPool.SortByRating(false) : FPool.ShowView(FPool.GetSortKind());
  });
  GetFrame().ReportFailuresSoon();
}

// A turn may end, and close the window, while the dialog is open.
void TPlayerEditWindow::ChooseScout() {
  const QPointer<TPlayerEditWindow> window(this);
  const std::optional<int> chosen = editor::ChooseScout(GetFrame(), GetScout().Number, IsTurnTimed());
  if (!chosen || !window || IsClosed()) return;
  FScout = *chosen;
  if (GetTeam()) AssignScout(*GetTeam(), GetFrame().GetProfiles().GetScout(*chosen));
  if (FPool.ShowsRating) SetRatingMode(true);
  GetFrame().GetChanges().NotifyRefresh();
}

}  // namespace editor
