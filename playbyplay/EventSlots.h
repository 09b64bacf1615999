#pragma once

#include <algorithm>
#include <map>

namespace playbyplay {

// Whether the game waits for the end of a sound.
enum class TWaitKind {
  None,
  Holds,
  PassesOnce,  // the game's next wait passes, the one after holds: it prepares a line while the last is spoken
};

// The sounds whose end the sound program is to tell, each under a number. They end in any order.
class TEventSlots {
public:
  int AllocEvent(TWaitKind kind, bool isLine = false) {
    FSlots[++FLast] = {kind == TWaitKind::PassesOnce, isLine};
    return FLast;
  }
  void Free(int number) { FSlots.erase(number); }
  void Clear() { FSlots.clear(); }

  bool IsEmpty() const { return FSlots.empty(); }
  bool IsBusy() const {
    return std::ranges::any_of(FSlots, [](const auto& slot) { return !slot.second.Passes; });
  }

  // After a wait: the sounds that have let it pass hold the next one.
  void EndWait() {
    for (auto& [number, slot] : FSlots) slot.Passes = false;
  }
  // Spoken lines hold the next wait, even those that would have let it pass.
  void HoldForLines() {
    for (auto& [number, slot] : FSlots) slot.Passes &= !slot.IsLine;
  }

private:
  struct RSlot {
    bool Passes, IsLine;
  };
  std::map<int, RSlot> FSlots;
  int FLast = 0;
};

}  // namespace playbyplay
