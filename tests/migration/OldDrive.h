#pragma once

#include <filesystem>
#include <string>

#include "tests/platform/TestFolder.h"

namespace migration {

// A new installation without any disk, and a drive with an older one two folders down.
class TOldDrive {
public:
  TOldDrive() {
    setenv("YOLT_HOME", FHome.GetPath().c_str(), 1);
    FHome.Put("Data/Config Files/Yolt_YKZ.INI", "; mine\r\n[Data Disks]\r\n1990=1990,,Taken,1990,0\r\n");
    std::filesystem::create_directories(FDrive / "WINDOWS");
    std::filesystem::create_directories(GetOld());
  }

  std::filesystem::path GetOld() const { return FDrive / "GAMES/BB"; }
  std::filesystem::path GetData() const { return FHome / "Data"; }
  void PutOld(const std::string& name, std::string_view content) const { FDrive.Put("GAMES/BB/" + name, content); }

  void AddDisk(const std::string& name) const {
    std::filesystem::copy(INSTALLATION "/Halcyon.WDD", GetOld() / name, std::filesystem::copy_options::recursive);
  }
  void AddManager(const std::string& base, const std::string& lastName, const std::string& firstName) const {
    std::string definition(144, '\0');
    definition.replace(16, lastName.size() + 1, static_cast<char>(lastName.size()) + lastName);
    definition.replace(32, firstName.size() + 1, static_cast<char>(firstName.size()) + firstName);
    PutOld(base + ".DCT", definition);
    PutOld(base + ".mob", "rules");
  }
  void AddBallpark(const std::string& code, const std::string& name, const std::string& picture) const {
    PutOld("FL-" + code + ".INI", "[FIELD]\r\nName=" + name + "\r\n[1024x768x256]\r\nField=" + picture + "\r\n");
  }

  platform::TTestFolder FHome, FDrive;
};

}  // namespace migration
