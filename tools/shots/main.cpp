#include <algorithm>
#include <cstdio>

#include <QDir>
#include <QScreen>

#include "desktop/Desktop.h"
#include "platform/DataFolder.h"
#include "tests/platform/TestFolder.h"
#include "tests/support/HiddenScreen.h"
#include "tools/shots/Shots.h"

namespace {

void TakePicture(const TShot& shot, QSize screen, bool isGrown, const QDir& folder) {
  const std::unique_ptr<QWidget> window = shot.Create();
  window->show();
  if (isGrown && !window->isMaximized()) window->resize((window->size() * 5 / 4).boundedTo(screen));
  for (int i = 0; i < 10; ++i) QApplication::processEvents();  // layouts settle, panels load
  const QString file =
      QString("%1-%2x%3.png").arg(QString::fromStdString(shot.GetName())).arg(screen.width()).arg(screen.height());
  if (!window->grab().save(folder.filePath(file))) throw std::runtime_error("The picture can't be written.");
  const bool fits = window->width() <= screen.width() && window->height() <= screen.height();
  std::printf("%s%s\n", qPrintable(file), fits ? "" : "  is larger than the screen");
}

}  // namespace

// On a small screen each window is shown as it opens, on a large one a quarter larger.
int main(int argc, char** argv) try {
  if (argc < 2 || *argv[1] == '-') {
    std::puts("shots FOLDER [WIDTHxHEIGHT] [NAME...] takes pictures of these windows, or of all, on such a screen:");
    for (const TShot* shot : TShot::GetAll()) std::printf("  %s\n", shot->GetName().c_str());
    return 1;
  }
  const QDir folder(argv[1]);
  folder.mkpath(".");
  std::vector<std::string> names(argv + 2, argv + argc);
  std::vector<QSize> screens = {{1024, 768}, {1920, 1080}};
  int width = 0, height = 0;
  if (!names.empty() && std::sscanf(names.front().c_str(), "%dx%d", &width, &height) == 2) {
    screens = {{width, height}};
    names.erase(names.begin());
  }
  for (const std::string& name : names) {
    if (std::ranges::find(TShot::GetAll(), name, &TShot::GetName) == TShot::GetAll().end()) {
      throw std::runtime_error("No window is called " + name + ". Without arguments, all names are listed.");
    }
  }
  const platform::TTestFolder home;  // what the windows save doesn't reach the user's own
  home.Put("Installation.ini", "[Folders]\nProgramFolder=" INSTALLATION);
  qputenv("YOLT_HOME", home.GetPath().c_str());
  platform::PrepareDataFolder();
  for (const QSize size : screens) {
    QTemporaryFile screen;
    support::ChooseHiddenScreen(screen, size);
    const auto desktop = desktop::StartDesktop(platform::TProgram::Game, argc, argv);
    // A program gets its icon after its first window is painted; pictures have it from the beginning.
    while (QApplication::windowIcon().isNull()) QApplication::processEvents(QEventLoop::WaitForMoreEvents);
    for (const TShot* shot : TShot::GetAll()) {
      if (!names.empty() && std::ranges::find(names, shot->GetName()) == names.end()) continue;
      qputenv("YOLT_HOME", home.GetPath().c_str());  // some windows bring one of their own
      TakePicture(*shot, size, size.width() > 1024, folder);
    }
  }
  return 0;
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
