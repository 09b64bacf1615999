#include "league/app/transfer/TransferFileFields.h"

#include <QApplication>
#include <QFileDialog>
#include <QGridLayout>
#include <QKeyEvent>
#include <QLabel>
#include <QMessageBox>
#include <QTimer>

#include "league/app/dialogs/DialogParts.h"
#include "league/season/transfer/EntryNames.h"
#include "league/season/transfer/TransferSettings.h"

namespace league {

namespace {

constexpr int PrefixLength = 2, LongestFileName = 60;

// A file name whose "C-" or "F-" can't be reached with the keys.
class TFileNameField final : public TFilteredField {
public:
  TFileNameField(const QString& name, std::function<void()> left)
      : TFilteredField(name, LongestFileName, season::ForbiddenInNames), FLeft(std::move(left)) {
    connect(this, &QLineEdit::textEdited, this, &TFileNameField::DropSecondPrefix);
  }

protected:
  void focusInEvent(QFocusEvent* event) override {
    TFilteredField::focusInEvent(event);
    LeavePrefix();
  }

  // Leaving for a button checks nothing: OK checks the name itself, and Cancel and Help don't need it.
  void focusOutEvent(QFocusEvent* event) override {
    TFilteredField::focusOutEvent(event);
    const Qt::FocusReason reason = event->reason();
    const bool isClick = reason == Qt::MouseFocusReason && !qobject_cast<QPushButton*>(QApplication::focusWidget());
    if (isClick || reason == Qt::TabFocusReason || reason == Qt::BacktabFocusReason) QTimer::singleShot(0, this, FLeft);
  }

  void keyPressEvent(QKeyEvent* event) override {
    LeavePrefix();
    const bool isAtPrefix = HasPrefix() && cursorPosition() <= PrefixLength && !hasSelectedText();
    if (isAtPrefix && event->key() == Qt::Key_Backspace) return;
    TFilteredField::keyPressEvent(event);
    LeavePrefix();
  }

private:
  bool HasPrefix() const { return text().indexOf('-') == PrefixLength - 1; }  // a name without one can be mended

  void LeavePrefix() {
    if (!HasPrefix() || (hasSelectedText() ? selectionStart() : cursorPosition()) >= PrefixLength) return;
    const int end = std::max(selectionEnd(), PrefixLength);
    setCursorPosition(PrefixLength);
    if (end > PrefixLength) setSelection(PrefixLength, end - PrefixLength);
  }

  // "C-START" typed into the whole field comes behind the "C-" that stays there.
  void DropSecondPrefix(const QString& text) {
    const int cursor = cursorPosition();
    if (!HasPrefix() || !text.mid(PrefixLength).startsWith(text.left(PrefixLength), Qt::CaseInsensitive)) return;
    setText(text.mid(PrefixLength));
    setCursorPosition(cursor - PrefixLength);
  }

  std::function<void()> FLeft;
};

}  // namespace

QString ShowPath(const std::filesystem::path& path) {
  return QString::fromStdString(path.string());
}

std::filesystem::path ToPath(const QString& text) {
  return text.toStdString();
}

// Dialogs can't reach the folder of a disk with an accent in its name, which is not UTF-8.
QString FindUsableFolder(std::initializer_list<std::filesystem::path> folders) {
  for (const std::filesystem::path& folder : folders) {
    const QString found = ShowPath(platform::FindInAnyCase(folder));
    if (QFileInfo(found).isDir()) return found;
  }
  return QDir::homePath();
}

TFilteredField::TFilteredField(const QString& text, int maxLength, std::string_view ignored)
    : QLineEdit(text), FIgnored(QString::fromUtf8(ignored.data(), std::ssize(ignored))) {
  setMaxLength(maxLength);
}

void TFilteredField::keyPressEvent(QKeyEvent* event) {
  if (event->text().size() != 1 || !FIgnored.contains(event->text())) QLineEdit::keyPressEvent(event);
}

TTransferFileFields::TTransferFileFields(season::TTransferKind kind, const std::filesystem::path& folder,
                                         const std::filesystem::path& otherFolder, const std::string& name)
    : QGroupBox(tr("File")),
      FKind(kind),
      FFolder(new QLineEdit),
      FName(new TFileNameField(QString::fromStdString(name).section('.', 0, 0), [this] { CheckName(); })) {
  constexpr int folderWidth = 380;
  FFolder->setReadOnly(true);
  FFolder->setFocusPolicy(Qt::ClickFocus);
  FFolder->setMinimumWidth(folderWidth);
  SetFolder(FindUsableFolder({folder, otherFolder}));
  FName->setObjectName("fileName");
  auto* nameCaption = new QLabel(tr("Filen&ame: (.LPF extension will be added when saved)"));
  nameCaption->setBuddy(FName);

  auto* layout = new QGridLayout(this);
  layout->addWidget(new QLabel(tr("Current Folder")), 0, 0);
  layout->addWidget(FFolder, 1, 0);
  layout->addWidget(MakeButton(tr("Change &Folder"), [this] { ChangeFolder(); }), 1, 1);
  layout->addWidget(nameCaption, 2, 0, 1, 2);
  layout->addWidget(FName, 3, 0, 1, 2);
}

std::filesystem::path TTransferFileFields::GetFolder() const {
  return ToPath(FFolder->text());
}

std::string TTransferFileFields::GetName() const {
  return FName->text().toStdString();
}

std::filesystem::path TTransferFileFields::GetFile() const {
  return season::GetTransferFile(GetFolder(), GetName(), FKind);
}

void TTransferFileFields::SetFolder(const QString& folder) {
  FFolder->setText(QDir::cleanPath(folder));
  FFolder->setToolTip(FFolder->text());
}

void TTransferFileFields::ChangeFolder() {
  const QString chosen = QFileDialog::getExistingDirectory(this, tr("Change Folder"), FFolder->text());
  if (!chosen.isEmpty()) SetFolder(chosen);
}

bool TTransferFileFields::CheckName() {
  const QString whose = FKind == season::TTransferKind::Franchise ? tr("Franchise") : tr("Commissioner");
  const QString prefix = FKind == season::TTransferKind::Franchise ? "F-" : "C-", name = FName->text();
  const auto forbidden = std::ranges::find_if(name, [](QChar c) {
    return !c.isPrint() || season::ForbiddenInNames.find(c.toLatin1()) != std::string_view::npos;
  });
  QString objection;
  if (!name.startsWith(prefix, Qt::CaseInsensitive)) {
    objection = tr("%1 filenames are required to start with \"%2\".").arg(whose, prefix);
  } else if (name.size() <= PrefixLength) {
    objection = tr("%1 filenames need to be at least 3 characters long.").arg(whose);
  } else if (forbidden != name.end()) {
    objection = tr("Character \"%1\" not allowed in filename").arg(*forbidden);
    FName->setCursorPosition(static_cast<int>(forbidden - name.begin()));
  } else {
    return true;
  }
  QMessageBox::critical(this, tr("%1 Filename Error").arg(whose), objection);
  FName->setFocus();
  return false;
}

}  // namespace league
