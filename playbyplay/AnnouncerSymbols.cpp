#include "playbyplay/AnnouncerSymbols.h"

#include <algorithm>
#include <charconv>
#include <cstdint>
#include <span>
#include <stdexcept>
#include <string>

#include "platform/Files.h"
#include "platform/IniFile.h"
#include "platform/Text.h"

namespace playbyplay {

namespace {

class TSymbolFile {
public:
  TSymbolFile(std::filesystem::path name, platform::TNotices& notices)
      : FName(std::move(name)), FText(platform::ReadIniFile(FName)), FNotices(notices) {}

  int Read(std::string_view key) const {
    const std::string text = FText.Get("SYMBOL", key).value_or("");
    std::int16_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error == std::errc() && end == text.data() + text.size()) return number;
    FNotices.Notify(
        platform::TNoticeKind::Error, "Initialization Failed",
        "Loading Baseball Tables failed looking for \"" + FName.string() + "\".\nSymbol = " + std::string(key));
    return TAnnouncerSymbols::Missing;
  }

private:
  std::filesystem::path FName;
  platform::TIniText FText;
  platform::TNotices& FNotices;
};

template <class TVariable>
const TVariable* Find(std::span<const TVariable> variables, std::span<const int> numbers, std::string_view name) {
  const auto named = std::ranges::find_if(
      variables, [&](const TVariable& each) { return platform::EqualsInAnyCase(each.Name, name); });
  if (named == variables.end()) return nullptr;
  const int number = numbers[static_cast<std::size_t>(named - variables.begin())];
  if (number == TAnnouncerSymbols::Missing) return nullptr;
  return &variables[static_cast<std::size_t>(std::ranges::find(numbers, number) - numbers.begin())];
}

}  // namespace

const RLanguageVariable* TAnnouncerSymbols::FindVariable(std::string_view name) const {
  return Find<RLanguageVariable>(Variables, FVariables, name);
}

const RNumberVariable* TAnnouncerSymbols::FindNumberVariable(std::string_view name) const {
  return Find<RNumberVariable>(NumberVariables, FNumberVariables, name);
}

TAnnouncerSymbols LoadAnnouncerSymbols(const std::filesystem::path& folder, platform::TNotices& notices) {
  if (!platform::GetDisk().Exists(folder / "MSSGS.SYM")) {
    throw std::runtime_error("Unable to find Table Directories. Closing program ...");
  }
  const TSymbolFile messages(folder / "MSSGS.SYM", notices), numbers(folder / "NUMS.SYM", notices);
  const auto readVariable = [](const TSymbolFile& file) {
    return [&file](const auto& variable) { return file.Read("_" + std::string(variable.Name)); };
  };

  TAnnouncerSymbols symbols;
  symbols.BlankLine = messages.Read("BlankLine");
  symbols.UnitPause = messages.Read("UnitPause");
  std::ranges::transform(Variables, symbols.FVariables.begin(), readVariable(messages));
  symbols.BattedBall = messages.Read("BattedBall");
  symbols.AHalf = messages.Read("AHalf");
  symbols.AndAHalf = messages.Read("AndAHalf");
  std::ranges::transform(NumberVariables, symbols.FNumberVariables.begin(), readVariable(numbers));
  return symbols;
}

}  // namespace playbyplay
