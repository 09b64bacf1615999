#include "league/app/window/LeagueProgram.h"

#include "platform/Programs.h"

namespace league {

TLeagueProgram::TLeagueProgram(std::uint32_t seed, std::string_view settingsName)
    : Profile(settingsName), State(DataDisks, Notices, seed) {
  Highlights = season::ReadHighlightOptions(Profile, platform::GetProgram(platform::TProgram::League).Section);
  State.DefaultRules.LoadGameDefaults(Profile);
}

}  // namespace league
