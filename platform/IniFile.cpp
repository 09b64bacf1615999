#include "platform/IniFile.h"

#include <algorithm>

#include "platform/DataLock.h"
#include "platform/Files.h"
#include "platform/Installation.h"
#include "platform/Text.h"

namespace platform {

namespace {

constexpr std::string_view Blanks = " \t\r\n";

std::string_view Trim(std::string_view text) {
  const std::size_t first = text.find_first_not_of(Blanks);
  return first == std::string_view::npos ? std::string_view()
                                         : text.substr(first, text.find_last_not_of(Blanks) - first + 1);
}

bool IsHeading(std::string_view line) {
  const std::size_t first = line.find_first_not_of(Blanks);
  return first != std::string_view::npos && line[first] == '[';
}

std::string_view GetHeading(std::string_view line) {
  line = Trim(line).substr(1);
  return Trim(line.substr(0, line.find(']')));
}

// Nothing for comments and other lines without a key.
std::string_view GetKey(std::string_view line) {
  const std::size_t equals = line.find('=');
  return equals == std::string_view::npos || Trim(line).starts_with(';') ? std::string_view()
                                                                         : Trim(line.substr(0, equals));
}

std::string_view GetValue(std::string_view line) {
  return Trim(line.substr(line.find('=') + 1));
}

bool IsQuoted(std::string_view value) {
  return value.size() > 1 && value.front() == value.back() && (value.front() == '"' || value.front() == '\'');
}

// What reads as the same value again: on one line, between quotes when its ends would be taken for something else.
std::string ToStored(std::string_view value) {
  std::string stored(value);
  std::replace_if(
      stored.begin(), stored.end(), [](char c) { return c == '\r' || c == '\n'; }, ' ');
  return IsQuoted(stored) || Trim(stored).size() != stored.size() ? '"' + stored + '"' : stored;
}

TIniText ToIniText(const std::optional<TBytes>& bytes) {
  return bytes ? TIniText({reinterpret_cast<const char*>(bytes->data()), bytes->size()}) : TIniText();
}

// Nothing when the text stays as it is.
std::optional<TBytes> GetChangedText(TIniText text, const std::function<void(TIniText&)>& change) {
  const std::string before = text.GetText();
  change(text);
  const std::string after = text.GetText();
  return after == before ? std::nullopt : std::optional(TBytes(after.begin(), after.end()));
}

}  // namespace

TIniText::TIniText(std::string_view text) {
  while (!text.empty()) {
    const std::size_t end = std::min(text.find('\n'), text.size() - 1) + 1;
    FLines.emplace_back(text.substr(0, end));
    text.remove_prefix(end);
  }
}

std::string TIniText::GetText() const {
  std::string text;
  for (const std::string& line : FLines) text += line;
  return text;
}

std::pair<std::size_t, std::size_t> TIniText::FindSection(std::string_view name) const {
  const auto heading = std::find_if(FLines.begin(), FLines.end(), [&](const std::string& line) {
    return IsHeading(line) && EqualsInAnyCase(GetHeading(line), name);
  });
  if (heading == FLines.end()) return {FLines.size() + 1, FLines.size() + 1};
  const auto end = std::find_if(heading + 1, FLines.end(), IsHeading);
  return {heading - FLines.begin() + 1, end - FLines.begin()};
}

std::optional<std::size_t> TIniText::FindLine(std::string_view section, std::string_view key) const {
  const auto [begin, end] = FindSection(section);
  for (std::size_t i = begin; i < end; ++i) {
    if (!key.empty() && EqualsInAnyCase(GetKey(FLines[i]), key)) return i;
  }
  return std::nullopt;
}

std::vector<std::string> TIniText::GetKeys(std::string_view section) const {
  std::vector<std::string> keys;
  const auto [begin, end] = FindSection(section);
  for (std::size_t i = begin; i < end; ++i) {
    if (const std::string_view key = GetKey(FLines[i]); !key.empty()) keys.emplace_back(key);
  }
  return keys;
}

std::optional<std::string> TIniText::Get(std::string_view section, std::string_view key) const {
  const auto line = FindLine(section, key);
  if (!line) return std::nullopt;
  const std::string_view value = GetValue(FLines[*line]);
  return std::string(IsQuoted(value) ? value.substr(1, value.size() - 2) : value);
}

void TIniText::Set(std::string_view section, std::string_view key, std::string_view value) {
  if (const auto found = FindLine(section, key)) {
    std::string& line = FLines[*found];
    const std::string_view old = GetValue(line);
    const std::size_t at = old.empty() ? line.find('=') + 1 : static_cast<std::size_t>(old.data() - line.data());
    line.replace(at, old.size(), ToStored(value));
    return;
  }
  auto [begin, end] = FindSection(section);
  if (begin > FLines.size()) {
    if (!FLines.empty()) Insert(FLines.size(), "");
    Insert(FLines.size(), '[' + std::string(section) + ']');
    begin = end = FLines.size();
  }
  while (end > begin && Trim(FLines[end - 1]).empty()) --end;
  Insert(end, std::string(key) + '=' + ToStored(value));
}

void TIniText::Remove(std::string_view section, std::string_view key) {
  if (const auto line = FindLine(section, key)) FLines.erase(FLines.begin() + static_cast<std::ptrdiff_t>(*line));
}

void TIniText::Insert(std::size_t at, std::string line) {
  const std::string_view lineEnd = FLines.empty() || FLines.front().ends_with("\r\n") ? "\r\n" : "\n";
  if (at > 0 && !FLines[at - 1].ends_with('\n')) FLines[at - 1] += lineEnd;
  FLines.insert(FLines.begin() + static_cast<std::ptrdiff_t>(at), line.append(lineEnd));
}

TIniText ReadIniFile(const std::filesystem::path& file) {
  return ToIniText(ReadIfPresent(file));
}

void ChangeIniFile(const std::filesystem::path& file, const std::function<void(TIniText&)>& change) {
  const TDataLock lock;
  if (const std::filesystem::path data = GetDataFolder(); IsWithin(file, data)) {
    TSave save(data);
    ChangeIniFile(save, file, change);
    save.Commit();
  } else if (const auto changed = GetChangedText(ReadIniFile(file), change)) {
    GetDisk().CreateFolder(std::filesystem::absolute(file).parent_path());
    SaveFile(file, *changed);
  }
}

void ChangeIniFile(TSave& save, const std::filesystem::path& file, const std::function<void(TIniText&)>& change) {
  if (auto changed = GetChangedText(ToIniText(save.Read(file)), change)) save.Write(file, std::move(*changed));
}

}  // namespace platform
