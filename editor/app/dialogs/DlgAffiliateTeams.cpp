#include "editor/app/dialogs/DlgAffiliateTeams.h"

#include <QGroupBox>

#include "desktop/MessageBoxes.h"
#include "desktop/Text.h"

namespace editor {

using desktop::ToQString;

TAffiliateTeamsDialog::TAffiliateTeamsDialog(TOrganization& main, QWidget* parent)
    : TDlgBBCommonForm(parent), FMain(main), FMatches(main), FMainTeams(new TPaperTable), FFarmTeams(new TPaperTable) {
  setWindowTitle(tr("Affiliate Farm Organization Teams"));
  SetHead(windowTitle(), {tr("Select a team on each side and match them, or drag a farm team onto its main team.")});
  SetHelpContext(49341);
  AddLists();
  ShowMatches();
  connect(AddButton(tr("&Reset")), &QPushButton::clicked, this, [this] {
    FMatches = TFarmMatches(FMain);
    ShowMatches();
  });
  connect(AddButton(tr("&No Farm")), &QPushButton::clicked, this, &TAffiliateTeamsDialog::EndAffiliation);
  AddDefaultButton();
  AddCancelButton();
  FMainTeams->setFocus();
}

void TAffiliateTeamsDialog::AddLists() {
  auto* sides = new QHBoxLayout;
  GetBody()->addLayout(sides);
  const auto addSide = [&](const QString& title, const TOrganization& organization, TPaperTable* list, int share) {
    auto* group = new QGroupBox(title);
    auto* layout = new QVBoxLayout(group);
    layout->addWidget(new QLabel(ToQString(organization.GetName())));
    layout->addWidget(list);
    sides->addWidget(group, share);
    list->RowsWanted = 16;
    list->setMinimumWidth(share * 32 * fontMetrics().averageCharWidth());
    list->MakeDragged = [] { return true; };
    connect(list, &TPaperTable::doubleClicked, this, [this] { Match(true); });
  };
  addSide(tr("MAIN ORGANIZATION"), FMain, FMainTeams, 2);
  auto* buttons = new QVBoxLayout;
  sides->addLayout(buttons);
  buttons->addStretch();
  for (const bool matches : {true, false}) {
    auto* button = new QPushButton(matches ? tr("&Match") : tr("&UnMatch"));
    button->setAutoDefault(false);
    buttons->addWidget(button);
    connect(button, &QPushButton::clicked, this, [this, matches] { Match(matches); });
  }
  buttons->addStretch();
  addSide(tr("FARM ORGANIZATION"), *FMain.GetPartner(), FFarmTeams, 1);
  FFarmTeams->EmptyText = tr("No farm team is free.");

  FMainTeams->GetDrop = [this](const TPaperTable& source, const std::any&,
                               std::optional<int> row) -> TPaperTable::TDrop {
    if (&source != FFarmTeams || !row) return nullptr;
    FMainTeams->KeepRows(*row, {});
    return [this] { Match(true); };
  };
  FFarmTeams->GetDrop = [this](const TPaperTable& source, const std::any&, std::optional<int>) -> TPaperTable::TDrop {
    if (&source != FMainTeams) return nullptr;
    return [this] { Match(false); };
  };
}

void TAffiliateTeamsDialog::ShowMatches() {
  const auto getName = [](const TTeam* team) { return team ? ToQString(GetFullName(*team)) : QString(); };
  std::vector<QStringList> matches, available;
  for (const auto& [main, farm] : FMatches.GetMatches()) matches.push_back({getName(main), getName(farm)});
  for (const TTeam* team : FMatches.GetAvailable()) available.push_back({getName(team)});
  FMainTeams->Fill({{tr("Main Teams"), false, true}, {tr("Farm Teams"), false, true}}, std::move(matches));
  FFarmTeams->Fill({{tr("Available Teams"), false, true}}, std::move(available));
}

void TAffiliateTeamsDialog::Match(bool withFarmTeam) {
  const auto main = FMainTeams->GetCurrentRow(), farm = FFarmTeams->GetCurrentRow();
  if (!main || (withFarmTeam && !farm)) return;
  FMatches.Match(static_cast<std::size_t>(*main),
                 withFarmTeam ? FMatches.GetAvailable().at(static_cast<std::size_t>(*farm)) : nullptr);
  ShowMatches();
  FMainTeams->SetCurrentRow(*main + 1);
  if (!withFarmTeam) FFarmTeams->SetCurrentRow(0);
}

void TAffiliateTeamsDialog::EndAffiliation() {
  if (!desktop::TMessageBoxes(this).Ask("Confirm", "Eliminate the entire farm relationship?")) return;
  FMain.ClearAffiliation();
  TDlgBBCommonForm::accept();
}

void TAffiliateTeamsDialog::accept() {
  FMatches.Apply();
  TDlgBBCommonForm::accept();
}

}  // namespace editor
