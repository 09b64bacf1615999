#include "storage/settings/Profile.h"

#include <stdexcept>

#include "platform/Files.h"
#include "platform/Installation.h"
#include "platform/Processes.h"
#include "platform/Text.h"
#include "storage/files/Texts.h"

namespace fs = std::filesystem;

namespace storage {

namespace {

bool IsOnText(std::string_view text) {
  return platform::EqualsInAnyCase(text, "On");
}

std::string BoolText(bool value) {
  return value ? "On" : "Off";
}

}  // namespace

template <class TRead>
auto TGenericProfile::Read(const TRead& read) const {
  if (FChanging) return read(*FChanging);
  return FLook ? read(*FLook) : read(platform::ReadIniFile(FFile));
}

std::vector<std::string> TGenericProfile::GetKeys(std::string_view section) const {
  return Read([&](const platform::TIniText& text) { return text.GetKeys(section); });
}

std::string TGenericProfile::ReadString(std::string_view section, std::string_view key, std::string_view usual) const {
  return Read([&](const platform::TIniText& text) { return text.Get(section, key); }).value_or(std::string(usual));
}

int TGenericProfile::ReadInteger(std::string_view section, std::string_view key, int usual) const {
  return ParseInt(ReadString(section, key)).value_or(usual);
}

int TGenericProfile::ReadWord(std::string_view section, std::string_view key, int usual) const {
  const int value = ReadInteger(section, key, usual);
  return value >= 0 && value <= 65535 ? value : usual;
}

bool TGenericProfile::ReadBool(std::string_view section, std::string_view key, bool usual) const {
  return IsOnText(ReadString(section, key, BoolText(usual)));
}

RFontDescriptor TGenericProfile::ReadFont(std::string_view section, std::string_view key) const {
  return StrToFontDescriptor(ReadString(section, key));
}

TPalette TGenericProfile::ReadPalette(std::string_view section, std::string_view key, const TPalette& defaults) const {
  return StrToPalette(ReadString(section, key), defaults);
}

void TGenericProfile::WriteString(std::string_view section, std::string_view key, std::string_view value) {
  Change([&] { FChanging->Set(section, key, value); });
}

void TGenericProfile::WriteInteger(std::string_view section, std::string_view key, int value) {
  WriteString(section, key, std::to_string(value));
}

void TGenericProfile::WriteBool(std::string_view section, std::string_view key, bool value) {
  WriteString(section, key, BoolText(value));
}

void TGenericProfile::WriteFont(std::string_view section, std::string_view key, const RFontDescriptor& font) {
  WriteString(section, key, FontDescriptorToStr(font));
}

void TGenericProfile::WritePalette(std::string_view section, std::string_view key, const TPalette& colors) {
  WriteString(section, key, PaletteToStr(colors));
}

void TGenericProfile::DeleteKey(std::string_view section, std::string_view key) {
  Change([&] { FChanging->Remove(section, key); });
}

void TGenericProfile::Change(const std::function<void()>& writes) {
  if (FChanging) return writes();
  platform::ChangeIniFile(FFile, [&](platform::TIniText& text) { WriteTo(text, writes); });
  if (FLook) FLook = platform::ReadIniFile(FFile);
}

void TGenericProfile::Change(platform::TSave& save, const std::function<void()>& writes) {
  platform::ChangeIniFile(save, FFile, [&](platform::TIniText& text) { WriteTo(text, writes); });
}

void TGenericProfile::WriteTo(platform::TIniText& text, const std::function<void()>& writes) {
  struct TEnd {
    platform::TIniText*& Changing;
    ~TEnd() { Changing = nullptr; }
  } const end{FChanging};
  FChanging = &text;
  writes();
}

TBaseballProfile::TBaseballProfile(std::string_view settingsName)
    : TBaseballProfile(platform::GetDataFolder(), platform::GetProgramsFolder(), settingsName) {
  if (!platform::GetDisk().Exists(FData)) {
    throw std::runtime_error("Unable to open/read registry keys. Program will shutdown.");
  }
}

TBaseballProfile::TBaseballProfile(fs::path data, fs::path programs, std::string_view settingsName)
    : TGenericProfile(data / "Config Files" / settingsName), FData(std::move(data)), FPrograms(std::move(programs)) {}

std::string TBaseballProfile::GetSettingsName(std::span<const std::string> arguments) {
  std::string name(UsualName);
  for (const std::string& argument : arguments) {
    if (platform::IsSettingsArgument(argument)) name = platform::ToUpper(argument.substr(2));
  }
  return name;
}

fs::path TBaseballProfile::DataFilePath(std::string_view subfolder, std::string_view name) const {
  return FData / subfolder / name;
}

std::vector<fs::path> TBaseballProfile::GetSearchFolders(TSearchList list) const {
  switch (list) {
    case TSearchList::Tables: return {FPrograms / "Tables", FData / "Audio"};
    case TSearchList::Audio: return {FData / "Audio", FPrograms / "Tables", FPrograms / "Talbrook", FData / "Sfx"};
    case TSearchList::Animation: return {FData / "Animate"};
    case TSearchList::Programs: break;
  }
  return {FPrograms};
}

std::optional<fs::path> TBaseballProfile::SearchFile(TSearchList list, std::string_view name) const {
  if (!platform::IsPlainFileName(name)) return std::nullopt;
  for (const fs::path& folder : GetSearchFolders(list)) {
    if (platform::GetDisk().Exists(folder / name)) return platform::FindInAnyCase(folder / name);
  }
  return std::nullopt;
}

std::string TBaseballProfile::AudioFileName(std::string_view key, std::string_view usual) const {
  return ReadString("BASEBALL.AUDIO", key, usual);
}

std::optional<fs::path> TBaseballProfile::AudioFilePath(std::string_view key, std::string_view usual) const {
  return SearchFile(TSearchList::Audio, AudioFileName(key, usual));
}

std::optional<TBaseballProfile::RGraphicsEntry> TBaseballProfile::ReadGraphicsEntry(std::string_view key) const {
  const std::string line = ReadString("GRAPHICS.GCI", key);
  if (line.empty()) return std::nullopt;
  std::string_view rest = line;
  RGraphicsEntry entry;
  for (int& number : entry.Numbers) number = ParseIntField(rest);
  entry.Caption = ParseStrField(rest, "(Unknown)");
  return entry;
}

}  // namespace storage
