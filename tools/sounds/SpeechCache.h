#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "tools/sounds/Voice.h"

namespace soundmaker {

// Everything the voice has said is kept in a folder, which any number of builds may use at the same time.
class TSpeechCache {
public:
  TSpeechCache(TVoice& voice, std::filesystem::path folder) : FVoice(voice), FFolder(std::move(folder)) {}

  // In the user's cache folder, or where that can't be written, the given one.
  static std::filesystem::path FindFolder(const std::filesystem::path& otherwise);

  // Speaks those that are new, on all cores, and shows how far it is. Throws for one that can't be spoken.
  void Prepare(const std::vector<std::string>& texts);

  std::optional<platform::TBytes> Find(const std::string& text) const;  // none: it isn't there, or damaged

private:
  std::filesystem::path GetFile(const std::string& text) const;
  void Store(const std::string& text, const platform::TBytes& entry) const;
  [[noreturn]] void SpeakShare(const std::vector<std::string>& texts, std::size_t first, std::size_t step,
                               int progress);

  TVoice& FVoice;
  std::filesystem::path FFolder;
};

}  // namespace soundmaker
