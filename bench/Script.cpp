#include "bench/Script.h"

#include <cstdio>

#include "platform/Text.h"

namespace bench {

TScript::TScript(const engine::TBaseballEngineExecutor& game, const std::filesystem::path& installation,
                 platform::TNotices& notices)
    : FSymbols(playbyplay::LoadAnnouncerSymbols(installation / "Audio", notices)),
      FPlayByPlay({game, FSymbols, FRandom, notices}) {
  FPlayByPlay.OnNewLine = &Print;
}

void TScript::Print(const playbyplay::TPlayLine& line) {
  constexpr const char* bases[] = {"---", "--3", "-23", "123", "-2-", "12-", "1--", "1-3"};
  if (line.HasSnapshot) {
    std::printf("%c%-2d %d %s %2d:%-2d  ", line.BattingSide == storage::TSide::Visitors ? 'T' : 'B', line.Inning,
                line.Outs, bases[ToInt(line.BaseSituation)], line.VisitorsRuns, line.HomeRuns);
  } else {
    std::printf("%17s", "");
  }
  std::printf("%s\n", platform::ToUtf8(line.Text).c_str());
}

}  // namespace bench
