#include "game/dialogs/DlgSelectLeagueGame.h"

#include "desktop/Text.h"
#include "dialogs/pickers/Selection.h"
#include "storage/season/Schedule.h"
#include "storage/teams/Organization.h"

namespace game {

using desktop::ToQString;

constexpr int LineHeight = 24;

TDlgSelectLeagueGameForm::TDlgSelectLeagueGameForm(const storage::TGameListCollection& games,
                                                   const storage::TOrganization* organization, QWidget* parent)
    : TDlgBBCommonForm(parent), FGames(new QListWidget) {
  QStringList lines;
  if (!games.Games.empty()) lines << ToQString(storage::MonthDayYearText(games.Games.front().Date, false));
  SetSubject(tr("Select Game for %1").arg(organization ? ToQString(organization->GetName()) : tr("(Unknown)")), 49000,
             lines);

  FGames->setObjectName("lines");
  for (const std::string& line : dialogs::GetLeagueGameLines(games, organization)) {
    auto* item = new QListWidgetItem(ToQString(line), FGames);
    item->setSizeHint(QSize(0, LineHeight));
  }
  FGames->setMinimumSize(420, 300);
  // Told that there is none, the list doesn't make the first one current when it gets the focus.
  FGames->setCurrentIndex(FGames->count() == 1 ? FGames->model()->index(0, 0) : QModelIndex());
  auto* title = new QLabel(tr("&Games"));
  title->setBuddy(FGames);
  GetBody()->addWidget(title);
  GetBody()->addWidget(FGames, 1);
  FGames->setFocus();
  AddOKAndCancel();
  connect(FGames, &QListWidget::itemDoubleClicked, this, &TDlgSelectLeagueGameForm::accept);
}

void TDlgSelectLeagueGameForm::accept() {
  if (GetChosenIndex() < 0) {
    FGames->setFocus();
  } else {
    QDialog::accept();
  }
}

}  // namespace game
