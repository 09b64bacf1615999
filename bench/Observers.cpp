#include "bench/Observers.h"

#include <cmath>
#include <cstdio>

namespace bench {

using engine::TGameEvent;
using engine::TSide;

void TRunExpectancy::Handle(const engine::RGameEvent& event) {
  constexpr int lastInning = 8;  // later ones end when the game is won
  if (FGame.GetInning() > lastInning) return;
  if (event.Kind == TGameEvent::Pitch) {
    FPlays.push_back({FGame.GetOuts(), ToInt(FGame.GetBaseSituation()), FGame.GetRuns(FGame.GetBattingSide())});
  }
  if (event.Kind != TGameEvent::EndOfHalfInning) return;
  for (const RStart& play : FPlays) {
    RSituation& situation =
        FSituations.at(static_cast<std::size_t>(play.Outs)).at(static_cast<std::size_t>(play.Bases));
    ++situation.Times;
    situation.Runs += FGame.GetRuns(FGame.GetBattingSide()) - play.Runs;
  }
  FPlays.clear();
}

void TRunExpectancy::Print() const {
  for (std::size_t outs = 0; outs < FSituations.size(); ++outs) {
    for (std::size_t bases = 0; bases < FSituations[outs].size(); ++bases) {
      std::printf("re %zu %zu %d %d\n", outs, bases, FSituations[outs][bases].Times, FSituations[outs][bases].Runs);
    }
  }
}

void TRunExpectancy::PrintFrequencies() const {
  // Of 1,000 plays, by outs and the engine's code of the bases.
  constexpr const char* names[] = {"---", "--3", "-23", "123", "-2-", "12-", "1--", "1-3"};
  constexpr double real[3][8] = {{232.7, 3.3, 3.4, 3.2, 18.1, 13.6, 60.2, 6.1},
                                 {166.7, 11.6, 8.7, 8.3, 32.4, 24.3, 69.4, 12.3},
                                 {133.0, 16.7, 9.5, 10.0, 39.9, 31.1, 69.7, 15.9}};
  double plays = 0;
  for (const auto& row : FSituations) {
    for (const RSituation& situation : row) plays += situation.Times;
  }
  std::printf("How often situations are met, against real games\n");
  for (std::size_t outs = 0; outs < FSituations.size(); ++outs) {
    std::printf("%zu out", outs);
    for (std::size_t bases = 0; bases < FSituations[outs].size(); ++bases) {
      const double ratio = 1000 * FSituations[outs][bases].Times / plays / real[outs][bases];
      std::printf("  %s %.2f %-3s", names[bases], ratio, std::abs(ratio - 1) > 0.15 ? "off" : "");
    }
    std::printf("\n");
  }
}

}  // namespace bench
