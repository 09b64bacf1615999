#pragma once

#include <string>

namespace migration {

// Shows the user how a search or a copy gets on, and asks him. All texts of this room hold names of files, and so are
// in UTF-8. Nothing is called while the data lock is held.
class TMigrationWatcher {
public:
  virtual ~TMigrationWatcher() = default;

  virtual void ShowStep(const std::string& text) = 0;
  virtual void ShowProgress(double share) = 0;  // 0 to 1; called often enough to keep a window alive
  virtual bool IsCancelled() const = 0;
  virtual void ShowError(const std::string& text) = 0;
  virtual bool AskToReplace(const std::string& newerFile) = 0;
};

}  // namespace migration
