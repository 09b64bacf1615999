#pragma once

#include <string>
#include <vector>

#include "sound/SoundEngine.h"

// What the sound program's window shows of its engine, as plain text. It is UTF-8, like the paths in it.
namespace sound {

struct RStatusColumn {
  std::string Heading;
  bool IsNumber = false;
};

struct RStatusTable {
  std::vector<RStatusColumn> Columns;
  std::vector<std::vector<std::string>> Rows;
};

struct RStatusSection {
  std::string Title;
  std::vector<RStatusTable> Tables;  // none of them is empty
};

// The sources, the devices, and each production.
std::vector<RStatusSection> DescribeEngine(const TSoundEngine& engine);

}  // namespace sound
