#include "tools/sounds/SpeechCache.h"

#include <algorithm>
#include <cstdlib>
#include <iostream>
#include <set>
#include <stdexcept>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

#include "platform/Checksum.h"

namespace soundmaker {

namespace {

std::string GetSum(std::span<const std::uint8_t> bytes) {
  return std::to_string(platform::GetChecksum(bytes));
}

}  // namespace

std::filesystem::path TSpeechCache::FindFolder(const std::filesystem::path& otherwise) {
  const char *cache = std::getenv("XDG_CACHE_HOME"), *home = std::getenv("HOME");
  const std::filesystem::path top = cache && *cache ? cache : home ? std::filesystem::path(home) / ".cache" : "";
  const std::filesystem::path folder = top / "yolt" / "speech";
  std::error_code error;
  if (top.is_absolute()) std::filesystem::create_directories(folder, error);
  if (top.is_absolute() && ::access(folder.c_str(), W_OK) == 0) return folder;
  std::filesystem::create_directories(otherwise);
  return otherwise;
}

void TSpeechCache::Prepare(const std::vector<std::string>& texts) {
  std::vector<std::string> missing;
  std::set<std::filesystem::path> seen;
  for (const std::string& text : texts) {
    if (seen.insert(GetFile(text)).second && !Find(text)) missing.push_back(text);
  }

  int progress[2];
  if (::pipe(progress) != 0) throw std::runtime_error("There is no pipe for the speakers.");
  const std::size_t speakers = std::min<std::size_t>(std::max(std::thread::hardware_concurrency(), 1u), missing.size());
  for (std::size_t speaker = 0; speaker < speakers; ++speaker) {
    if (::fork() == 0) SpeakShare(missing, speaker, speakers, progress[1]);
  }
  ::close(progress[1]);
  const std::size_t tenth = missing.size() / 10 + 1;
  char tick = 0;
  for (std::size_t done = 1; ::read(progress[0], &tick, 1) == 1; ++done) {
    if (done % tenth == 0 || done == missing.size())
      std::cerr << "Spoken: " << done << " of " << missing.size() << '\n';
  }
  ::close(progress[0]);
  while (::wait(nullptr) > 0) {
  }
  for (const std::string& text : missing) {
    if (!Find(text)) throw std::runtime_error("This text could not be spoken: \"" + text + "\"");
  }
}

// A file is the checksum of its entry in a line, and the entry.
std::optional<platform::TBytes> TSpeechCache::Find(const std::string& text) const {
  if (!std::filesystem::exists(GetFile(text))) return {};
  const platform::TBytes bytes = platform::GetDisk().Read(GetFile(text));
  const auto end = std::ranges::find(bytes, '\n');
  if (end == bytes.end()) return {};
  platform::TBytes entry(end + 1, bytes.end());
  return std::string(bytes.begin(), end) == GetSum(entry) ? std::optional(std::move(entry)) : std::nullopt;
}

std::filesystem::path TSpeechCache::GetFile(const std::string& text) const {
  const std::string description = FVoice.Describe(text);
  return FFolder / GetSum(platform::TBytes(description.begin(), description.end()));
}

void TSpeechCache::Store(const std::string& text, const platform::TBytes& entry) const {
  const std::string sum = GetSum(entry) + '\n';
  platform::TBytes bytes(sum.begin(), sum.end());
  bytes.insert(bytes.end(), entry.begin(), entry.end());
  const std::filesystem::path own = FFolder / ("new-" + std::to_string(::getpid()));
  platform::GetDisk().Write(own, bytes);
  std::filesystem::rename(own, GetFile(text));
}

// Another build may be at the same texts.
void TSpeechCache::SpeakShare(const std::vector<std::string>& texts, std::size_t first, std::size_t step,
                              int progress) {
  for (std::size_t i = first; i < texts.size(); i += step) {
    try {
      if (!Find(texts[i])) Store(texts[i], FVoice.Speak(texts[i]));
    } catch (const std::exception& error) {
      std::cerr << '"' << texts[i] << "\": " << error.what() << '\n';
    }
    if (::write(progress, ".", 1) != 1) break;
  }
  std::_Exit(0);
}

}  // namespace soundmaker
