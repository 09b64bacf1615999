#pragma once

#include <filesystem>

#include "desktop/DlgBBCommon.h"
#include "league/app/dialogs/LinesTable.h"
#include "league/season/schedules/CSVSchedule.h"

namespace league {

// "Import CSV Schedule": the user chooses a file and matches its teams with the organization's. With OK its games are
// in the schedule, which outlives the dialog.
class TImportScheduleDialog final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  TImportScheduleDialog(storage::TSchedule& schedule, const std::filesystem::path& folder, QWidget* parent = nullptr);

  void ChooseFile(const std::filesystem::path& file);
  const std::filesystem::path& GetFolder() const { return FFolder; }
  void accept() override;

protected:
  bool eventFilter(QObject* watched, QEvent* event) override;

private:
  void AddFiles();
  void AddTeams();
  void ListFiles(std::filesystem::path folder, std::vector<std::filesystem::path> files);
  void FindFile();
  void ChooseCurrentFile();

  std::optional<storage::TComponentId> GetCurrentTeam() const;
  void Match();
  void Unmatch();
  void ShowMatches(int team, int key);

  storage::TSchedule& FSchedule;
  std::filesystem::path FFolder;
  std::vector<std::filesystem::path> FFiles;
  std::optional<season::RScheduleFile> FFile;
  season::TTeamMatches FMatches;
  std::vector<season::RScheduleKey> FUnmatched;
  bool FUseStartDate = true;

  TLinesTable *FFileList = new TLinesTable, *FKeyList = new TLinesTable;
  TLinesTable* FTeamList = new TLinesTable({tr("Team"), tr("Team From Schedule")});
  QLabel *FPath = new QLabel, *FName = new QLabel, *FStartDate = new QLabel;
  QLabel *FTeamCount = new QLabel, *FKeyCount = new QLabel;
  std::vector<QPushButton*> FFileButtons;  // which need a file
};

}  // namespace league
