#include "game/dialogs/DlgPersonalInformation.h"

#include <QApplication>
#include <QLineEdit>
#include <QTimer>

#include "desktop/MessageBoxes.h"
#include "desktop/Text.h"

namespace game {

namespace {

constexpr int NameLength = 30;

}  // namespace

TDlgPersonalInformationForm::TDlgPersonalInformationForm(const storage::RPersonalOptions& options, QWidget* parent)
    : TOptionsForm(tr("Personal Information"), HelpTopic, options, parent), FBirthday(new QLineEdit) {
  QFormLayout* group = AddGroup(tr("Local Manager"));
  AddLineEdit(tr("First Name"), FOptions.FirstName, NameLength)->setFocus();
  AddLineEdit(tr("Last Name"), FOptions.LastName, NameLength);
  group->addRow(tr("Birthday (m/d/yyyy)"), FBirthday);
  desktop::AllowOnly(*FBirthday, "[0-9/]");
  Bind(FOptions.Birthday, [this](const storage::RDate& date) {
    FBirthday->setText(desktop::ToQString(DateText(date.Day == 0 ? FProposal : date)));
  });
  AddSaveButtons();
  connect(qApp, &QApplication::focusChanged, this, &TDlgPersonalInformationForm::CheckOnLeaving);
}

std::optional<storage::RDate> TDlgPersonalInformationForm::GetBirthday() const {
  return storage::ParseDateText(desktop::FromQString(FBirthday->text()));
}

void TDlgPersonalInformationForm::Refuse(const char* quote) {
  const std::string text = quote + desktop::FromQString(FBirthday->text()) + "\" is not a valid birthday.";
  desktop::TMessageBoxes(this).Notify(platform::TNoticeKind::Error, "ERROR", text);
  FBirthday->setFocus();
}

// Only on the way to another field: the buttons know for themselves what to do with a wrong date.
void TDlgPersonalInformationForm::CheckOnLeaving(const QWidget* from, const QWidget* to) {
  if (from != FBirthday || !qobject_cast<const QLineEdit*>(to) || GetBirthday()) return;
  QTimer::singleShot(0, this, [this] { Refuse("\""); });
}

void TDlgPersonalInformationForm::accept() {
  if (const auto birthday = GetBirthday()) {
    if (FOptions.Birthday.Day != 0 || birthday != FProposal) FOptions.Birthday = *birthday;
    QDialog::accept();
  } else {
    Refuse("\":");
  }
}

}  // namespace game
