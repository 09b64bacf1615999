#include "editor/app/dialogs/DlgAffiliateTeams.h"

#include "desktop/MessageBoxes.h"
#include "desktop/Text.h"
#include "editor/app/dialogs/HelpTopics.h"
#include "editor/leagues/Structure.h"

namespace editor {

using desktop::ToQString;

TAffiliateTeamsDialog::TAffiliateTeamsDialog(TOrganization& main, QWidget* parent)
    : TDlgMatchLinesForm(tr("Affiliate Farm Organization Teams"), help::AffiliateTeams, parent),
      FMain(main),
      FMatches(main) {
  SetHead(windowTitle(), {tr("Select a team on each side and match them, or drag a farm team onto its main team.")});
  NameList(GetPlaces(), tr("MAIN ORGANIZATION"), ToQString(main.GetName()));
  NameList(GetChoices(), tr("FARM ORGANIZATION"), ToQString(main.GetPartner()->GetName()));
  GetChoices().EmptyText = tr("No farm team is free.");
  AddMatchButtons(tr("&Match"), tr("&UnMatch"));
  AddResetButton([this] { FMatches = TFarmMatches(FMain); });
  connect(AddButton(tr("&No Farm")), &QPushButton::clicked, this, &TAffiliateTeamsDialog::EndAffiliation);
  Finish();
}

void TAffiliateTeamsDialog::ShowLists() {
  const auto getName = [](const TTeam* team) { return team ? ToQString(GetFullName(*team)) : QString(); };
  std::vector<QStringList> matches, available;
  for (const auto& [main, farm] : FMatches.GetMatches()) matches.push_back({getName(main), getName(farm)});
  for (const TTeam* team : FMatches.GetAvailable()) available.push_back({getName(team)});
  GetPlaces().Fill({{tr("Main Teams"), false, true}, {tr("Farm Teams"), false, true}}, std::move(matches));
  GetChoices().Fill({{tr("Available Teams"), false, true}}, std::move(available));
}

void TAffiliateTeamsDialog::Match(std::size_t place, std::size_t choice) {
  FMatches.Match(place, FMatches.GetAvailable().at(choice));
}

void TAffiliateTeamsDialog::Unmatch(std::size_t place) {
  FMatches.Match(place, nullptr);
  GetChoices().SetCurrentRow(0);
}

void TAffiliateTeamsDialog::EndAffiliation() {
  if (!desktop::TMessageBoxes(this).AskBeforeLoss("Confirm", "Eliminate the entire farm relationship?")) return;
  NoteLoss(FMain, "The farm relationship of " + FMain.GetName());
  FMain.ClearAffiliation();
  TDlgBBCommonForm::accept();
}

void TAffiliateTeamsDialog::accept() {
  FMatches.Apply();
  TDlgBBCommonForm::accept();
}

}  // namespace editor
