#include "league/app/window/LeagueProgram.h"

namespace league {

TLeagueProgram::TLeagueProgram(std::uint32_t seed, std::string_view settingsName)
    : Profile(settingsName), State(DataDisks, Notices, seed) {
  State.DefaultRules.LoadGameDefaults(Profile);
}

}  // namespace league
