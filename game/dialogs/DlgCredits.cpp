#include "game/dialogs/DlgCredits.h"

#include <QApplication>
#include <QListWidget>
#include <QPushButton>
#include <QVBoxLayout>

#include "desktop/Text.h"
#include "dialogs/DlgAbout.h"
#include "platform/Files.h"
#include "storage/settings/Profile.h"

namespace game {

namespace {

constexpr QSize ListSize(420, 300);

// A file that is missing or can't be read gives an empty list, and no message.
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
    : TDlgBBCommonForm(parent) {
  setWindowTitle(tr("Credits for %1").arg(product));
  SetHead(product, {tr("Version %1").arg(QApplication::applicationVersion())});
  SetHelpTopic(dialogs::TAboutBox::HelpTopic);

  auto* credits = new QListWidget;
  credits->setMinimumSize(ListSize);
  for (const std::string& line : ReadCredits(settings)) credits->addItem(desktop::ToQString(line));
  GetBody()->addWidget(credits, 1);
  AddDefaultButton()->setFocus();
}

}  // namespace game
