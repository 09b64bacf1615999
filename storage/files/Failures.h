#pragma once

#include <set>
#include <string>
#include <utility>
#include <vector>

#include "platform/Files.h"

namespace storage {

// Files that couldn't be read and were skipped, so that the rest works. The user is told of each failure once.
class TFailures {
public:
  void Keep(const platform::EFileError& error) {
    if (FKnown.insert(error.what()).second) FUntold.emplace_back(error.what());
  }
  std::vector<std::string> TakeUntold() { return std::exchange(FUntold, {}); }  // each names its file

private:
  std::set<std::string> FKnown;
  std::vector<std::string> FUntold;
};

}  // namespace storage
