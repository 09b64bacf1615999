#pragma once

#include <functional>
#include <vector>

#include "platform/Programs.h"
#include "storage/files/Ids.h"
#include "storage/settings/Colors.h"

namespace desktop {
class TManagerChooser;
}  // namespace desktop

namespace engine {
class TLineupCard;
}  // namespace engine

class QWidget;

namespace storage {
class TBaseballProfile;
class TGenericProfile;
class TPlayer;
class TTeam;
}  // namespace storage

namespace dialogs {

// What a lineup dialog would like to show beside itself. The numbers are fixed.
enum class TReportRequest {
  DefenseBullpen = 22,
  DefenseBench = 23,
  OffenseBullpen = 35,
  BenchBatters = 36,
  BenchRunners = 37,
  PlayerStatistics = 58,
  TeamCondition = 66,
  WhosPitching = 1802
};

// What every lineup dialog gets from the window that opens it.
struct RLineupDialogOptions {
  storage::TSide Side = storage::TSide::None;
  storage::TPalette Colors;                                       // empty: the usual ones
  storage::TPalette DefaultColors;                                // which the user can go back to; empty: the same
  std::function<void(const storage::TPalette&)> OnColorsChanged;  // by the user; may be empty
  storage::TGenericProfile* Settings = nullptr;                   // none: the user can't change the colors
  std::vector<platform::TProgram> GivesWayTo;  // while one of them runs, no saved lineup can be changed here
  bool NeedsRotation = true;                   // the series dialog refuses a plan whose games can't start
  // Reports on the team, or on one of its players. Empty: there are none.
  std::function<void(TReportRequest, const storage::TTeam*, const storage::TPlayer*)> OnReportRequest;
};

// For programs that show no ballpark: the colors that the dialogs have in the game's.
storage::TPalette ReadLineupColors(const storage::TBaseballProfile& settings);

// The managers that the card's team may use, and how it uses them now.
void FillManagerList(desktop::TManagerChooser& chooser, const engine::TLineupCard& card);
// Gives the card the user's choice.
void SetChosenManager(engine::TLineupCard& card, const desktop::TManagerChooser& chooser);

// Shows all boards of the dialog in its colors.
void ShowLineupColors(const RLineupDialogOptions& options, const QWidget& dialog);
void ChangeLineupColors(RLineupDialogOptions& options, const storage::TPalette& colors, const QWidget& dialog);
void EditLineupColors(RLineupDialogOptions& options, QWidget& dialog);  // by the user

}  // namespace dialogs
