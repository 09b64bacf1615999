// editor_monkey [COMMANDS [SEED]] chooses the editor's commands and drags at random, answers at random, saves, and
// reads everything again. It is meant for a build under the address sanitizer.
#include <cstdio>
#include <random>

#include <QAbstractButton>
#include <QComboBox>
#include <QLineEdit>
#include <QMessageBox>
#include <QRegularExpression>
#include <QTest>

#include "desktop/Desktop.h"
#include "editor/leagues/Structure.h"
#include "storage/season/Schedule.h"
#include "storage/settings/InstalledDisks.h"
#include "tests/editor/app/SampleEditor.h"

namespace {

using namespace editor;

class TMonkey : TSampleEditor {
public:
  explicit TMonkey(unsigned seed) : FRandom(seed) {
    QObject::connect(&FTimer, &QTimer::timeout, [this] { QTimer::singleShot(0, &Window, [this] { Answer(); }); });
    FTimer.start(1);
  }

  // False: there was nothing to do where it looked.
  bool Play() {
    OpenSomething();
    if (OneIn(6)) Window.GetArea().RaiseChild(*Pick(Window.GetArea().GetChildren()));
    const auto tables = GetShown<TPaperTable>(*Window.GetArea().GetActiveChild());
    if (!tables.empty()) Touch(*Pick(tables));
    if (!tables.empty() && OneIn(5)) return Drag(*Pick(tables));

    static const QRegularExpression leftOut(
        "xit|Print|Prin&ter|Preferences|About|Index|How Do|Glossary|What|Card|Help|HTML|Mail");
    QList<QAction*> items = GetMenuItems(*Window.menuBar());
    if (auto* child = dynamic_cast<TCommonEditForm*>(Window.GetArea().GetActiveChild()); child && !OneIn(8)) {
      items = GetMenuItems(*Pick(child->GetMenus().GetBarMenus()));
    }
    items.removeIf([this](const QAction* item) {
      const bool endsMuch = item->text().contains("Delete") || item->text().contains("All");
      return !item->isEnabled() || item->shortcut() == QKeySequence("F1") || item->text().contains(leftOut) ||
             (endsMuch && !OneIn(5));
    });
    if (items.empty()) return false;
    QAction* item = Pick(items);
    ++FCounts["chose " + item->text().remove('&').split(QRegularExpression("  |\t")).front().toStdString()];
    item->trigger();
    Settle();
    return true;
  }

  // Throws when something can't be read.
  void SaveAndRead() {
    for (const auto& disk : Disks->GetDataDiskList()) storage::SaveDataDisk(*disk);
    const storage::TDataDiskCollection saved(Settings);
    for (const auto& disk : saved.GetDataDiskList()) {
      disk->GetPlayerSorts();
      for (const auto& organization : disk->GetOrganizations()) {
        ReadTeams(*organization);
        organization->GetSchedule();
      }
      std::printf("%s: %zu players, %zu organizations\n", disk->GetName().c_str(), disk->GetPlayers().size(),
                  disk->GetOrganizations().size());
    }
    for (const auto& [what, count] : FCounts) std::printf("%5d %s\n", count, what.c_str());
  }

private:
  int Below(std::ptrdiff_t count) { return static_cast<int>(FRandom() % static_cast<unsigned>(count)); }
  bool OneIn(int count) { return Below(count) == 0; }
  template <class TItems>
  const typename TItems::value_type& Pick(const TItems& items) {
    return *std::next(items.begin(), Below(std::ssize(items)));
  }

  template <class TWidget>
  static QList<TWidget*> GetShown(const QWidget& window) {
    QList<TWidget*> widgets = window.findChildren<TWidget*>();
    widgets.removeIf([&](TWidget* w) { return !w->isVisible() || !w->isEnabled() || w->window() != window.window(); });
    return widgets;
  }

  void OpenSomething() {
    constexpr std::size_t MostWindows = 8;
    if (Window.GetArea().GetChildren().size() > MostWindows) Window.GetArea().CloseActiveChild();
    if (Window.GetArea().GetActiveChild() && !OneIn(10)) return;
    if (!Disks->FindDataDisk("Halcyon")) {
      std::filesystem::copy(INSTALLATION "/Halcyon.WDD", platform::GetDataFolder() / "Halcyon.WDD",
                            std::filesystem::copy_options::recursive);
      storage::RegisterDataDisk(Settings, "Halcyon", "Once more");
      Disks->OpenDataDisk("Halcyon");
    }
    TDataDisk& disk = OneIn(2) ? GetStarter() : *Pick(Disks->GetDataDiskList());
    Window.OpenDataDisk(disk);
    if (disk.GetOrganizations().empty() || OneIn(4)) return;
    TOrganization& organization = *Pick(disk.GetOrganizations());
    Window.OpenOrganization(organization);
    if (!organization.GetTeams().empty() && OneIn(2)) Window.OpenTeam(*Pick(organization.GetTeams()));
  }

  void Touch(TPaperTable& table) {
    if (table.GetRowCount() > 0) table.SetCurrentRow(Below(table.GetRowCount()));
    if (table.window() != &Window) return;
    Window.activateWindow();
    Settle();
    table.setFocus();
    if (OneIn(6)) QTest::keyClick(&table, Qt::Key_Down, Qt::ShiftModifier);
    if (OneIn(3)) QTest::keyClick(&table, Qt::Key_Right);
  }

  bool Drag(TPaperTable& source) {
    const TPaperTable& target = *Pick(GetShown<TPaperTable>(Window));
    if (!source.MakeDragged || !source.GetCurrentRow() || !target.GetDrop) return false;
    const auto row = target.GetRowCount() > 0 ? std::optional(Below(target.GetRowCount())) : std::nullopt;
    const TPaperTable::TDrop drop = target.GetDrop(source, source.MakeDragged(), row);
    ++FCounts[drop ? "dropped" : "could not drop"];
    if (drop) drop();
    Settle();
    return drop != nullptr;
  }

  void Answer() {
    QWidget* dialog = QApplication::activeModalWidget();
    if (!dialog) return;
    if (const auto* box = qobject_cast<QMessageBox*>(dialog); box && !box->informativeText().isEmpty()) {
      ++FCounts["FAILED: " + box->informativeText().toStdString()];
    }
    const auto fields = GetShown<QLineEdit>(*dialog);
    for (QLineEdit* field : fields) {
      if (fields.size() > 3 && !OneIn(20)) continue;
      field->selectAll();
      QTest::keyClicks(field, OneIn(8) ? " " : QString::number(Below(40)) + (OneIn(2) ? "" : " o'Name"));
    }
    for (QComboBox* list : GetShown<QComboBox>(*dialog)) {
      if (OneIn(3)) QTest::keyClick(list, OneIn(2) ? Qt::Key_Down : Qt::Key_Up);
    }
    for (QAbstractItemView* list : GetShown<QAbstractItemView>(*dialog)) {
      for (int step = Below(6); step > 0; --step) QTest::keyClick(list, Qt::Key_Down);
    }
    auto buttons = GetShown<QAbstractButton>(*dialog);
    buttons.removeIf([](const QAbstractButton* button) {
      return button->text().isEmpty() || button->text().contains(QRegularExpression("Help|Install|port"));
    });
    static const QRegularExpression carriesOn("Yes|OK|Save|Create");
    const auto on =
        std::ranges::find_if(buttons, [](const QAbstractButton* b) { return b->text().contains(carriesOn); });
    (on != buttons.end() && OneIn(2) ? *on : Pick(buttons))->click();
  }

  std::mt19937 FRandom;
  QTimer FTimer;
  std::map<std::string, int> FCounts;
};

}  // namespace

int main(int argc, char** argv) {
  const int commands = argc > 1 ? std::atoi(argv[1]) : 5000;
  const auto seed = static_cast<unsigned>(argc > 2 ? std::atoi(argv[2]) : 1);
  setenv("QT_QPA_PLATFORM", "offscreen", 1);
  const auto desktop = desktop::StartDesktop(platform::TProgram::Editor, argc, argv);
  TMonkey monkey(seed);
  for (int command = 0; command < commands;) command += monkey.Play();
  monkey.SaveAndRead();
}
