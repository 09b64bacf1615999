#include "migration/Dialogs.h"
#include "migration/MainWindow.h"
#include "tests/migration/OldDrive.h"
#include "tools/shots/Shots.h"

namespace {

using namespace migration;

const TShot EmptyMigration("migration-empty", [] { return std::make_unique<TMigrationWindow>(); });

const TShot FullMigration("migration", [] {
  auto window = std::make_unique<TMigrationWindow>();
  const auto drive = std::make_shared<TOldDrive>();
  for (const char* name : {"1987.WDD", "Halcyon.WDD", "WINTER94.WDD"}) drive->AddDisk(name);
  drive->AddManager("MGR1", "Abernathy", "Cal");
  drive->AddManager("MGR12345", "Wollenschlaeger", "Bartholomew Lee");
  drive->AddBallpark("DGENR", "Memorial Stadium", "");
  drive->AddBallpark("NCOAL", "Coal Miners' and Railway Workers' Memorial Grounds at Night", "");
  window->FindFiles(drive->GetOld());
  KeepWith(*window, drive);
  return window;
});

const TShot Progress("migration-progress", [] {
  const auto status = std::make_shared<QStatusBar>();
  auto progress = std::make_unique<TPopProgress>(TPopProgress::TWork::Copying, *status);
  progress->setParent(nullptr, progress->windowFlags());
  KeepWith(*progress, status);
  progress->ShowStep("/media/old drive/Program Files/Games/Baseball/WINTER94.WDD/ORG00002/T00017PS.ORG");
  progress->ShowProgress(0.4);
  return progress;
});

const TShot AllOrQN("migration-list-choice", [] { return std::make_unique<TDlgAllOrQN>(nullptr); });

const TShot BadDisks("migration-bad-disks", [] {
  const std::filesystem::path old = "/media/old drive/Program Files/Games/Baseball";
  const std::vector<RBadDisk> disks = {{old / "1961.WDD", TDiskProblem::DatFile},
                                       {old / "WINTER94.WDD/ORG00002", TDiskProblem::Schedule},
                                       {old / "EMPTY.WDD", TDiskProblem::NoOrganizations}};
  return std::make_unique<TDlgBadDisks>(disks, std::vector<std::string>{"MGR17.DCT"}, nullptr);
});

const TShot NotCopied("migration-incomplete", [] {
  const std::vector<RNotCopied> things = {
      {"Data disk 1987.WDD  The 1987 Season", "Copying cancelled"},
      {"Manager copy failed for Jones, Casey  [12]", "This manager's rules are missing: MGR12.MOB."}};
  return std::make_unique<TDlgNotCopied>(things, nullptr);
});

}  // namespace
