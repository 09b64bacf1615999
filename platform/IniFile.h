#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

class TSave;

// The text of an ini file: sections of lines "key=value". Letter case doesn't matter in names, and the first of two
// equal ones counts. A change only affects its own line: order, comments and everything else stay. Texts are bytes in
// any encoding; blanks at the ends of a value are preserved.
class TIniText {
public:
  explicit TIniText(std::string_view text = {});
  std::string GetText() const;

  std::vector<std::string> GetKeys(std::string_view section) const;
  std::optional<std::string> Get(std::string_view section, std::string_view key) const;
  void Set(std::string_view section, std::string_view key, std::string_view value);
  void Remove(std::string_view section, std::string_view key);

private:
  // The lines of a section without its heading; past the end of the file when there is none.
  std::pair<std::size_t, std::size_t> FindSection(std::string_view name) const;
  std::optional<std::size_t> FindLine(std::string_view section, std::string_view key) const;
  void Insert(std::size_t at, std::string line);

  std::vector<std::string> FLines;  // each with its line end
};

// An absent file is an empty text.
TIniText ReadIniFile(const std::filesystem::path& file);

// Reads, changes and saves the file, while no other program can. It can be anywhere.
void ChangeIniFile(const std::filesystem::path& file, const std::function<void(TIniText&)>& change);

// The same as part of a larger save, whose caller holds the lock. Several changes to one file add up.
void ChangeIniFile(TSave& save, const std::filesystem::path& file, const std::function<void(TIniText&)>& change);

}  // namespace platform
