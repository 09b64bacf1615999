#pragma once

#include <string_view>

namespace platform {

// The six programs that share one installation.
enum class TProgram { Game, League, Editor, Statistics, Sound, Migration };

struct RProgram {
  TProgram Id;
  std::string_view File;     // the executable's name, without an ending
  std::string_view Caption;  // what windows and messages call it
  std::string_view Section;  // its section of the settings file; empty: it has none
};

// Every caption, section and message takes these names from here.
inline constexpr RProgram Programs[] = {
    {TProgram::Game, "Tavro32", "Yolt Baseball", "BASEBALL"},
    {TProgram::League, "Morvik", "Halvenor", "HALVENOR"},
    {TProgram::Editor, "Pelsoni", "Fennick", "DRAFT"},
    {TProgram::Statistics, "Gorvel", "Quorant", "QUORANT"},
    {TProgram::Sound, "QNSWin32", "Yolt International Tessamere", "BASEBALL RADIO"},
    {TProgram::Migration, "migration", "Migration Tool", ""},
};

constexpr const RProgram& GetProgram(TProgram id) {
  return Programs[static_cast<int>(id)];
}

}  // namespace platform
