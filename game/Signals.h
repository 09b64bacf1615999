#pragma once

namespace game {

// Two short sounds that call the user to the game.
enum class TSignal { Asterisk, Exclamation };
void PlaySignal(TSignal signal);

}  // namespace game
