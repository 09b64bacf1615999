#include "game/dialogs/DlgCredits.h"

#include <QApplication>
#include <QLabel>
#include <QListWidget>
#include <QPushButton>
#include <QVBoxLayout>

#include "desktop/Text.h"
#include "platform/Files.h"
#include "storage/settings/Profile.h"

namespace game {

namespace {

constexpr QSize ListSize(420, 300);

// Nobody needs them: without the file, or when it can't be read, there are none.
std::vector<std::string> ReadCredits(const storage::TBaseballProfile& settings) {
  try {
    const auto file = settings.SearchFile(storage::TSearchList::Programs, "Credits.Txt");
    if (!file) return {};
    const platform::TBytes bytes = platform::GetDisk().Read(*file);
    return SplitCredits({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
  } catch (const platform::EFileError&) {
    return {};
  }
}

}  // namespace

std::vector<std::string> SplitCredits(std::string_view text) {
  std::vector<std::string> lines;
  while (!text.empty()) {
    const std::size_t end = std::min(text.find_first_of("\r\n"), text.size());
    const std::string_view line = text.substr(0, end);
    if (!line.empty()) lines.emplace_back(line == "." ? " " : line);
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return lines;
}

TDlgCreditsForm::TDlgCreditsForm(const storage::TBaseballProfile& settings, const QString& product, QWidget* parent)
    : QDialog(parent) {
  setWindowTitle(tr("Credits for %1").arg(product));
  auto* head = new QFrame;
  head->setObjectName("head");
  auto* title = new QLabel(product);
  title->setObjectName("title");
  auto* names = new QVBoxLayout(head);
  names->setContentsMargins(18, 12, 18, 12);
  names->addWidget(title);
  names->addWidget(new QLabel(tr("Version %1").arg(QApplication::applicationVersion())));

  auto* credits = new QListWidget;
  credits->setMinimumSize(ListSize);
  for (const std::string& line : ReadCredits(settings)) credits->addItem(desktop::ToQString(line));
  auto* ok = new QPushButton(tr("&OK"));
  ok->setDefault(true);
  ok->setFocus();
  connect(ok, &QPushButton::clicked, this, &QDialog::accept);
  auto* body = new QVBoxLayout;
  body->setContentsMargins(14, 14, 14, 14);
  body->setSpacing(10);
  body->addWidget(credits, 1);
  body->addWidget(ok, 0, Qt::AlignRight);

  auto* layout = new QVBoxLayout(this);
  layout->setContentsMargins(0, 0, 0, 0);
  layout->setSpacing(0);
  layout->addWidget(head);
  layout->addLayout(body, 1);
}

}  // namespace game
