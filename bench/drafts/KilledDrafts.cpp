// killed_drafts COUNT: kills the editor that many times while it drafts the starter league. Each time the picks must
// match the rosters exactly, and every draft must end like an undisturbed one.
#include <csignal>
#include <cstdio>
#include <set>
#include <sys/wait.h>
#include <unistd.h>

#include "desktop/Desktop.h"
#include "tests/editor/app/SampleDraftNight.h"

namespace {

using namespace editor;

void Require(bool holds, const char* fault) {
  if (!holds) throw std::runtime_error(fault);
}

// Goes on with the saved draft to its end. With `saves` it pauses before every round for "Save Data Disk". It writes a
// byte to `news` when it begins, and before each save.
void RunEditor(TStarterDisks& disks, bool saves, int news, int argc, char** argv) {
  const auto desktop = desktop::StartDesktop(platform::TProgram::Editor, argc, argv);
  reports::TReportPrinter printer;
  TPelsoniForm window(disks.Settings, *disks.Disks, printer);
  window.show();
  const auto tell = [news] { Require(write(news, "!", 1) == 1, "Nobody listens."); };
  const auto choose = [&](const QString& caption) {
    window.OpenOrganization(disks.GetLeague());
    TSampleEditor::Settle();
    for (QAction* item : GetMenuItems(*window.menuBar())) {
      if (item->text().startsWith(caption)) item->trigger();
    }
    TSampleEditor::Settle();
  };
  TReplies replies;
  replies.Set("Confirm", saves ? Qt::Key_N : Qt::Key_Y);
  for (int round = 2; round <= 25; ++round) replies.Set(QString("Round - %1").arg(round), Qt::Key_Y);
  replies.Set("Player Draft Finished", [&](QDialog& box) {
    tell();
    QTest::keyClick(&box, Qt::Key_Y);
  });
  choose("&Begin Player Draft");
  tell();
  RunUntil([&] {
    const TDraft* draft = window.FindDraft(disks.GetLeague());
    if (!draft || !draft->IsPaused()) return !draft;
    tell();
    window.SaveDisk(disks.GetStarter());
    choose("&Resume Player Draft");
    return false;
  });
}

// As the files have it now.
TDraftChoices CheckDraft(TStarterDisks& disks) {
  disks.Restart();
  const TDraftChoices order = ReadSavedDraft(disks.GetLeague(), TDraftKind::Player);
  std::multiset<std::pair<TComponentId, TPlayerId>> picked, onRosters;
  for (const tDraftChoice& pick : order) {
    if (pick.Made) picked.emplace(pick.Team, pick.Player);
  }
  for (const auto& team : disks.GetLeague().GetTeams()) {
    for (const TPlayerId player : team->GetRoster()) onRosters.emplace(team->GetId(), player);
  }
  Require(order.size() == 400 && picked == onRosters, "The picks are not the players on the rosters.");
  return order;
}

// Kills it that many microseconds after its last piece of news. False: it had ended by then.
bool KillEditor(TStarterDisks& disks, bool saves, int pieces, int microseconds, int argc, char** argv) {
  int news[2];
  Require(pipe(news) == 0, "There is no pipe.");
  const pid_t editor = fork();
  if (editor == 0) {
    RunEditor(disks, saves, news[1], argc, argv);
    _exit(0);
  }
  close(news[1]);
  for (char byte = 0; pieces > 0 && read(news[0], &byte, 1) == 1;) --pieces;
  usleep(static_cast<useconds_t>(microseconds));
  if (pieces == 0) kill(editor, SIGKILL);
  int status = 0;
  waitpid(editor, &status, 0);
  close(news[0]);
  Require(status == 0 || (WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL), "The editor has crashed.");
  return status != 0;
}

}  // namespace

int main(int argc, char** argv) try {
  Require(argc == 2, "killed_drafts COUNT");
  setenv("QT_QPA_PLATFORM", "offscreen", 1);
  TStarterDisks disks;
  const TProfiles profiles(platform::GetDataFolder());
  const auto prepare = [&] { PrepareWholeDraft(disks.GetLeague(), *profiles.GetGMProfiles().Find(0)); };
  prepare();
  KillEditor(disks, false, INT_MAX, 0, argc, argv);
  const TDraftChoices undisturbed = CheckDraft(disks);
  Require(IsFinished(undisturbed), "The draft did not end.");

  constexpr int LengthOfSave = 6'000, LengthOfRounds = 300'000;  // microseconds, about
  platform::TRandom random(1);
  int kills = 0, inSaves = 0, drafts = 0;
  for (const int count = std::stoi(argv[1]); kills < count; ++drafts) {
    prepare();
    TDraftChoices order;
    while (!IsFinished(order)) {
      const bool saves = random.Draw(4) > 0;
      const int pieces = kills == count ? INT_MAX : 1 + random.Draw(saves ? 5 : 2);
      const int delay = random.Draw(pieces > 1 && random.Draw(3) > 0 ? LengthOfSave : LengthOfRounds);
      kills += KillEditor(disks, saves, pieces, delay, argc, argv);
      inSaves += std::ranges::any_of(disks.Home.GetContent(),
                                     [](const auto& file) { return file.first.find("~save") != std::string::npos; });
      order = CheckDraft(disks);
    }
    Require(order == undisturbed, "The draft has come to another end.");
  }
  std::printf("%d kills, %d of them in the middle of a save; all %d drafts came to the same end\n", kills, inSaves,
              drafts);
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
