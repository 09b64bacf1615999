#pragma once

#include <functional>
#include <vector>

#include "desktop/DlgBBCommon.h"
#include "storage/settings/Options.h"

namespace game {

// What the window of the game can do when a game is over. An action that the user has canceled answers false.
struct REndOfGameActions {
  std::function<bool()> CanSaveStatistics;  // empty: never
  std::function<bool()> OnSaveStatistics, OnPrintBoxscore, OnPrintBoxscoreToFile, OnPrintScript, OnPrintScriptToFile;
};

// Offers these actions, each at once or all that are marked together. One that fails or is canceled stays marked, and
// the dialog open.
class TDlgEndOfGameForm : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  // The options say what is marked at first.
  TDlgEndOfGameForm(const storage::RSeriesOptions& options, REndOfGameActions actions, QWidget* parent = nullptr);

  void AddHint(const QString& hint) { FHints << hint; }  // shown with the result
  void ShowResult(const QString& result);                // in the head
  void accept() override;                                // does what is marked

protected:
  struct RCaptions {
    const char *BoxscoreToFile, *ScriptToFile, *Do;
    const char* Afterwards = nullptr;  // a last line for the head
  };
  TDlgEndOfGameForm(const storage::RSeriesOptions& options, REndOfGameActions actions, const RCaptions& captions,
                    QWidget* parent);

private:
  enum TRow : std::size_t { StatisticsRow, BoxscoreRow, BoxscoreFileRow, ScriptRow, ScriptFileRow };
  struct RRow {
    QCheckBox* Mark;
    QPushButton* Button;
    std::function<bool()> Action;
  };

  void AddRow(QFormLayout* rows, const char* caption, bool isMarked, std::function<bool()> action);
  static bool Do(const RRow& row);
  void UpdateSaveStatistics();

  QStringList FHints;
  std::function<bool()> FCanSaveStatistics;
  std::vector<RRow> FRows;  // by TRow
};

}  // namespace game
