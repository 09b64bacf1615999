#pragma once

#include <optional>
#include <vector>

#include <QProgressBar>
#include <QStatusBar>

#include "desktop/DlgBBCommon.h"
#include "migration/copying/Migration.h"

namespace migration {

constexpr int MigrationHelp = 49900;

// Asks for a folder, and takes none without an entry that fits the pattern: `otherwise` says what is missing.
std::optional<std::filesystem::path> AskForFolder(QWidget& parent, const QString& title, const char* pattern,
                                                  const QString& otherwise);

// Accepted: all data disks are listed.
class TDlgAllOrQN final : public desktop::TDlgBBCommonForm {
public:
  explicit TDlgAllOrQN(QWidget* parent);
};

class TDlgBadDisks final : public desktop::TDlgBBCommonForm {
public:
  TDlgBadDisks(const std::vector<RBadDisk>& disks, const std::vector<std::string>& managers, QWidget* parent);
};

class TDlgNotCopied final : public desktop::TDlgBBCommonForm {
public:
  TDlgNotCopied(const std::vector<RNotCopied>& things, QWidget* parent);
};

// Shows how a search or a copy gets on, from its first progress until it is gone, and keeps the windows alive
// meanwhile.
class TPopProgress final : public desktop::TDlgBBCommonForm, public TMigrationWatcher {
public:
  enum class TWork { Verifying, Copying };  // only copying can be cancelled

  TPopProgress(TWork work, QStatusBar& status);
  ~TPopProgress() override;

  void ShowStep(const std::string& text) override;
  void ShowProgress(double share) override;
  bool IsCancelled() const override { return FIsCancelled; }
  void ShowError(const std::string& text) override;
  bool AskToReplace(const std::string& newerFile) override;

  void reject() override;  // it stays until the work has ended

private:
  QWidget* GetFront();

  QStatusBar& FStatus;
  QLabel* FStep = new QLabel;
  QProgressBar* FBar = new QProgressBar;
  QPushButton* FCancel = nullptr;
  bool FIsCancelled = false;
  std::optional<bool> FReplacesAll;  // once the user has answered for all files
};

}  // namespace migration
