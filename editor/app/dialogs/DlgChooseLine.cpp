#include "editor/app/dialogs/DlgChooseLine.h"

#include "desktop/MessageBoxes.h"
#include "desktop/Text.h"
#include "editor/app/dialogs/DlgNameObjects.h"
#include "editor/app/dialogs/HelpTopics.h"
#include "editor/players/RecordedNames.h"
#include "sound/link/NameIndex.h"

namespace editor {

using desktop::ToQString;

namespace {

struct RRecordedList {
  const char *File, *Caption, *Title;
};

const RRecordedList& GetRecordedList(TRecordedNames kind) {
  static constexpr RRecordedList Lists[] = {{"Plyrsfnu.Vat", "Rename Player", "First Names"},
                                            {"Plyrslne.Vat", "Rename Player", "Last Names"},
                                            {"Teams.Vat", "Team City", "Valid Names"},
                                            {"Teams.Vat", "Team Name", "Valid Names"}};
  return Lists[static_cast<int>(kind)];
}

void ChooseRecordedName(TRecordedNames kind, QLineEdit& field, const std::filesystem::path& file) {
  std::vector<std::string> names;
  try {
    const auto index = sound::TVATCollection::Load(file);
    for (const sound::TVATIndexObject& entry : index.GetEntries()) names.push_back(entry.Name);
  } catch (const platform::EFileError& error) {
    return desktop::ShowError(QObject::tr("Failed to open .VAT file. SoundBites 120"), error);
  }
  TSoundBitesDlg dialog(kind, std::move(names), field.window());
  if (const auto line = dialog.Choose()) field.setText(dialog.GetName(*line));
  field.setFocus();
}

QString DescribeOrganization(const TOrganization& organization) {
  const QStringList counts = CountComponents(organization);
  return QObject::tr("%1   (Lg %2, Dv %3, Tm %4)")
      .arg(ToQString(organization.GetName()), counts[0], counts[1], counts[2]);
}

}  // namespace

TDlgChooseLineForm::TDlgChooseLineForm(const QString& caption, int helpTopic, QWidget* parent)
    : TDlgBBCommonForm(parent), FList(new TPaperTable) {
  setWindowTitle(caption);
  SetHelpTopic(helpTopic);
  GetBody()->addWidget(FList);
  connect(FList, &TPaperTable::doubleClicked, this, &QDialog::accept);
  FDefaultButton = AddDefaultButton();
  AddCancelButton();
  FList->setFocus();
}

void TDlgChooseLineForm::SetLines(std::vector<TPaperTable::RColumn> columns, std::vector<QStringList> lines) {
  columns.front().Stretches = true;
  FList->Fill(std::move(columns), std::move(lines));
}

std::optional<std::size_t> TDlgChooseLineForm::Choose() {
  if (exec() != Accepted) return std::nullopt;
  return FList->GetCurrentRow();
}

TMoveCompDlg::TMoveCompDlg(const std::string& caption, const std::vector<TBBComponent*>& targets, QWidget* parent)
    : TDlgChooseLineForm(ToQString(caption), help::MoveComponent, parent) {
  SetHead(windowTitle(), {tr("Select Location")});
  std::vector<QStringList> lines;
  for (const TBBComponent* target : targets) lines.push_back({ToQString(target->GetLongName())});
  SetLines({{tr("League/Division")}}, std::move(lines));
}

TChooseListDlg::TChooseListDlg(const TDataDisk& disk, bool toDelete, QWidget* parent)
    : TDlgChooseLineForm(toDelete ? tr("Delete Player List") : tr("Load Player List"), help::ChoosePlayerList, parent) {
  SetHead(windowTitle(), {ToQString(disk.GetName())});
  std::vector<QStringList> lines;
  for (const storage::TSavePlayerSort& list : disk.GetPlayerSorts().GetSymbols()) {
    lines.push_back({ToQString(list.Name), QString::number(list.Sort.Players.size())});
  }
  SetLines({{tr("Lists")}, {tr("No. of Players"), true}}, std::move(lines));
}

TAffiliateOrgDialog::TAffiliateOrgDialog(const TOrganization& main, const std::vector<TOrganization*>& candidates,
                                         QWidget* parent)
    : TDlgChooseLineForm(tr("Affiliate Farm Organization"), help::AffiliateFarm, parent), FCandidates(candidates) {
  SetHead(windowTitle(), {DescribeOrganization(main), tr("Double-click the organization that will be its farm.")});
  FFarmText->setText(tr("None yet"));
  AddGroup(tr("Farm Organization"))->addRow(FFarmText);
  GetList().EmptyText = tr("No other organization on this data disk can become a farm.");
  std::vector<QStringList> lines;
  for (const TOrganization* other : candidates)
    lines.push_back(QStringList(ToQString(other->GetName())) + CountComponents(*other));
  SetLines({{tr("Available Organizations")}, {tr("Lg"), true}, {tr("Dv"), true}, {tr("Tm"), true}}, std::move(lines));
}

void TAffiliateOrgDialog::ProposeCurrent() {
  FFarm = FCandidates.at(static_cast<std::size_t>(*GetList().GetCurrentRow()));
  FFarmText->setText(DescribeOrganization(*FFarm));
  GetDefaultButton().setFocus();
}

void TAffiliateOrgDialog::accept() {
  if (focusWidget() == &GetList() && GetList().GetCurrentRow()) return ProposeCurrent();
  if (FFarm) return TDlgChooseLineForm::accept();
  desktop::TMessageBoxes(this).Notify(platform::TNoticeKind::Information, "Error",
                                      "A Farm Organization must be selected first.");
}

TSoundBitesDlg::TSoundBitesDlg(TRecordedNames kind, std::vector<std::string> names, QWidget* parent)
    : TDlgChooseLineForm(tr(GetRecordedList(kind).Caption), help::RecordedNames, parent),
      FKind(kind),
      FNames(std::move(names)) {
  SetHead(windowTitle(), {tr("Select a valid recorded name")});
  std::vector<QStringList> lines;
  for (std::size_t line = 0; line < FNames.size(); ++line) lines.push_back({GetName(line)});
  SetLines({{tr(GetRecordedList(kind).Title)}}, std::move(lines));
  connect(AddButton(tr("&Search")), &QPushButton::clicked, this, &TSoundBitesDlg::Search);
}

QString TSoundBitesDlg::GetName(std::size_t line) const {
  const std::string& name = FNames.at(line);
  return ToQString(FKind == TRecordedNames::LastNames ? ShowRecordedLastName(name) : ShowRecordedName(name));
}

void TSoundBitesDlg::Search() {
  if (const auto text = AskText("Name Search", {}, help::NameSearch, this))
    GetList().SetCurrentRow(FindRecordedName(FNames, *text));
  GetList().setFocus();
}

QPushButton* MakeListButton(TRecordedNames kind, QLineEdit& field, const storage::TBaseballProfile& settings) {
  const auto file = settings.SearchFile(storage::TSearchList::Audio, GetRecordedList(kind).File);
  auto* button = new QPushButton(QObject::tr("List"), field.parentWidget());
  button->setAutoDefault(false);
  button->setEnabled(file.has_value());
  button->setToolTip(QObject::tr("The names that the announcer can say"));
  QObject::connect(button, &QPushButton::clicked, &field,
                   [kind, &field, file] { ChooseRecordedName(kind, field, *file); });
  return button;
}

QStringList CountComponents(const TOrganization& organization) {
  return {QString::number(organization.GetConferences().size()), QString::number(organization.GetDivisions().size()),
          QString::number(organization.GetTeams().size())};
}

}  // namespace editor
