#pragma once

#include <array>
#include <filesystem>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "platform/IniFile.h"
#include "storage/settings/Colors.h"
#include "storage/settings/Fonts.h"

namespace storage {

// An ini file with typed values. Every read looks at the file, and every write changes it at once, because other
// programs use it, too. A missing or malformed value reads as the given default.
class TGenericProfile {
public:
  explicit TGenericProfile(std::filesystem::path file) : FFile(std::move(file)) {}

  // While it lives, the file is only read once. For code that reads many values.
  class TLook {
  public:
    explicit TLook(const TGenericProfile& profile) : FProfile(profile), FIsOutermost(!profile.FLook) {
      if (FIsOutermost) profile.FLook = platform::ReadIniFile(profile.FFile);
    }
    ~TLook() {
      if (FIsOutermost) FProfile.FLook.reset();
    }
    TLook(const TLook&) = delete;
    TLook& operator=(const TLook&) = delete;

  private:
    const TGenericProfile& FProfile;
    const bool FIsOutermost;
  };

  const std::filesystem::path& GetFile() const { return FFile; }
  std::vector<std::string> GetKeys(std::string_view section) const;

  std::string ReadString(std::string_view section, std::string_view key, std::string_view usual = {}) const;
  int ReadWord(std::string_view section, std::string_view key, int usual) const;  // 0 to 65535
  int ReadInteger(std::string_view section, std::string_view key, int usual) const;
  bool ReadBool(std::string_view section, std::string_view key, bool usual) const;  // "On" and nothing else is true
  RFontDescriptor ReadFont(std::string_view section, std::string_view key) const;
  TPalette ReadPalette(std::string_view section, std::string_view key, const TPalette& defaults) const;

  void WriteString(std::string_view section, std::string_view key, std::string_view value);
  void WriteInteger(std::string_view section, std::string_view key, int value);
  void WriteBool(std::string_view section, std::string_view key, bool value);
  void WriteFont(std::string_view section, std::string_view key, const RFontDescriptor& font);
  void WritePalette(std::string_view section, std::string_view key, const TPalette& colors);
  void DeleteKey(std::string_view section, std::string_view key);

  // Everything written by `writes` goes into the file together, and no other program writes in between.
  void Change(const std::function<void()>& writes);
  // The same as part of a larger save, whose caller holds the lock. Only reads by `writes` see the new values.
  void Change(platform::TSave& save, const std::function<void()>& writes);

private:
  template <class TRead>
  auto Read(const TRead& read) const;
  void WriteTo(platform::TIniText& text, const std::function<void()>& writes);

  std::filesystem::path FFile;
  platform::TIniText* FChanging = nullptr;          // while Change runs
  mutable std::optional<platform::TIniText> FLook;  // while a TLook lives
};

// The lists of folders in which the program looks for its files.
enum class TSearchList { Tables, Audio, Animation, Programs };

// The settings that all programs share, and where the installation's files are.
class TBaseballProfile : public TGenericProfile {
public:
  static constexpr std::string_view UsualName = "Yolt_YKZ.INI";

  // Throws when nothing is installed: there is nothing a program could do then.
  explicit TBaseballProfile(std::string_view settingsName = UsualName);

  // The settings of an installation whose folders are given.
  TBaseballProfile(std::filesystem::path data, std::filesystem::path programs,
                   std::string_view settingsName = UsualName);

  // /PNAME among the program's arguments chooses other settings.
  static std::string GetSettingsName(std::span<const std::string> arguments);

  const std::filesystem::path& GetDataFolder() const { return FData; }
  const std::filesystem::path& GetProgramsFolder() const { return FPrograms; }

  // A file in the data folder, whether it exists or not.
  std::filesystem::path DataFilePath(std::string_view subfolder, std::string_view name) const;

  std::vector<std::filesystem::path> GetSearchFolders(TSearchList list) const;

  // The first file of that name in the folders of the list.
  std::optional<std::filesystem::path> SearchFile(TSearchList list, std::string_view name) const;

  // The audio file that a key of section "BASEBALL.AUDIO" names. The extension is part of the key.
  std::string AudioFileName(std::string_view key, std::string_view usual = {}) const;
  std::optional<std::filesystem::path> AudioFilePath(std::string_view key, std::string_view usual = {}) const;

  // A screen layout that the installation offers: the keys of section "GRAPHICS.GCI".
  struct RGraphicsEntry {
    std::array<int, 3> Numbers;  // width, height and colors
    std::string Caption;
  };
  std::vector<std::string> ReadGraphicsNames() const { return GetKeys("GRAPHICS.GCI"); }
  std::optional<RGraphicsEntry> ReadGraphicsEntry(std::string_view key) const;

private:
  std::filesystem::path FData, FPrograms;
};

}  // namespace storage
