#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "migration/copying/OldInstallation.h"
#include "storage/settings/Profile.h"

namespace migration {

struct RChoice : ROffers {
  bool CopiesSettings = false;
};

struct RNotCopied {
  std::string What, Why;
};

// Copies what the user has chosen into the data folder. Each thing arrives whole or not at all, and none that fails
// stops the others. Installation and watcher outlive it.
class TMigration {
public:
  TMigration(const TOldInstallation& source, TMigrationWatcher& watcher);

  std::vector<RNotCopied> Copy(const RChoice& choice);

private:
  void Try(const std::string& what, const std::function<void()>& copy);
  void CopyDisks(const std::vector<ROffer>& disks);
  void CopyDisk(const ROffer& disk);
  void CopyManager(const ROffer& manager);
  void CopyBallpark(const ROffer& park);
  void CopyFieldEffects(const std::filesystem::path& file);
  void CopySettings();
  void CopyBackdrop(std::string_view section, const std::string& oldPath);
  storage::TGenericProfile GetSettings() const;

  const TOldInstallation& FSource;
  TMigrationWatcher& FWatcher;
  const std::filesystem::path FDestination;
  std::vector<RNotCopied> FNotCopied;
  bool FIsCancelled = false;
};

}  // namespace migration
