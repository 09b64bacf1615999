#pragma once

#include <array>
#include <nlohmann/json_fwd.hpp>
#include <vector>

#include "engine/plays/Executor.h"
#include "platform/Files.h"

namespace bench {

using TJson = nlohmann::json;

// One game as a file describes it: rules, ballpark, and two teams with their lineups.
class TGivenGame final : public engine::TBaseballEngineExecutor {
public:
  TGivenGame(const platform::TBytes& description, const engine::TTables& tables, platform::TRandom& random,
             platform::TNotices& notices);

protected:
  // The file tells them: a player may have them without the records of his season.
  engine::RSeasonPower GetSeasonPower(engine::TSide side, engine::TRosterIndex player) const override {
    return FPower[Index(side)].at(static_cast<std::size_t>(player));
  }

private:
  void ReadRules(const TJson& rules);
  void ReadPark(const TJson& park);
  void ReadTeam(engine::TSide side, const TJson& team);

  std::array<std::vector<engine::RSeasonPower>, 2> FPower;
};

}  // namespace bench
