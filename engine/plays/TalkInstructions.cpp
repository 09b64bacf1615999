#include <iterator>
#include <optional>
#include <stdexcept>

#include "engine/plays/Executor.h"

// What is heard and read of a game.

namespace engine {

namespace {

using TCrowdState = RCrowdChange::TState;
using TVolumeOperation = RVolumeChange::TOperation;

constexpr int LastMessage = 65535;
constexpr int Decibel = 10;  // instructions count whole ones, events tenths

std::optional<TSoundChannel> FindChannel(int code) {
  const auto channel = static_cast<TSoundChannel>(code);
  return channel <= TSoundChannel::Stadium ? std::optional(channel) : std::nullopt;
}

// By the code that an instruction has for it.
TCrowdState GetCrowdState(std::size_t code) {
  using enum TCrowdState;
  constexpr TCrowdState states[] = {Murmur, Cheer,  Murmur,   Clapping, Groan,  Murmur, Murmur,
                                    Cheer,  Murmur, Applause, Groan,    Murmur, Boos};
  return code < std::size(states) ? states[code] : Murmur;
}

}  // namespace

bool TBaseballEngineExecutor::RunTalkInstruction(TOpcode opcode) {
  switch (opcode) {
    case TOpcode::Message: {
      const int number = FCode.Long();
      if (number < 0 || number > LastMessage) throw std::out_of_range("BBE Invalid message.");
      NotifyAnnouncerMessage(number, false);
      break;
    }
    case TOpcode::BattedBall: CueBattedBall(); break;
    case TOpcode::ScoringTalk: {
      const int block = FTables.GetScoringInInningBlock(FHalf.StartLead, EditInning(FBattingSide).Runs);
      if (block < 0) break;
      PushCall();
      LoadCodeBlock(block);
      break;
    }
    case TOpcode::Pause: NotifyPause(FCode.Word(), TPauseUnit::PlaySpeed); break;
    case TOpcode::Wait: NotifyPause(FCode.Word(), TPauseUnit::Milliseconds); break;
    case TOpcode::Louder: ChangeVolume(TVolumeOperation::Louder); break;
    case TOpcode::FullVolume: ChangeVolume(TVolumeOperation::FullVolume); break;
    case TOpcode::HoldVolume: ChangeVolume(TVolumeOperation::HoldVolume); break;
    case TOpcode::Crowd: ChangePlayState(); break;
    case TOpcode::Effect: SetBackgroundSound(); break;
    default: return false;
  }
  return true;
}

void TBaseballEngineExecutor::NotifyAnnouncerMessage(int message, bool isCue) const {
  Notify({.Kind = TGameEvent::AnnouncerMessage, .Message = message, .IsCue = isCue});
}

void TBaseballEngineExecutor::NotifyPause(int duration, TPauseUnit unit) const {
  Notify({.Kind = TGameEvent::Pause, .Duration = duration, .Unit = unit});
}

void TBaseballEngineExecutor::CueBattedBall() {
  const bool isHeard = FCode.Byte() == 0;
  if (isHeard && FBattedBallMessage >= 0) NotifyAnnouncerMessage(FBattedBallMessage, true);
}

void TBaseballEngineExecutor::ChangeVolume(TVolumeOperation operation) {
  const std::optional<TSoundChannel> channel = FindChannel(FCode.Byte());
  RVolumeChange change{operation};
  if (operation == TVolumeOperation::Louder) {
    if (!channel) throw std::out_of_range("BBE Invalid CASE case.");
    change.Level = FCode.Signed() * Decibel;
  }
  change.Time = FCode.Word();
  if (channel) Notify({.Kind = TGameEvent::VolumeChange, .Channel = *channel, .Volume = change});
}

void TBaseballEngineExecutor::ChangePlayState() {
  RCrowdChange change{GetCrowdState(FCode.Byte())};
  change.TransitionTime = FCode.Word();
  change.Level = FCode.Signed() * Decibel;
  change.RampTime = FCode.Word();
  Notify({.Kind = TGameEvent::PlayStateChange, .Crowd = change});
}

void TBaseballEngineExecutor::SetBackgroundSound() {
  const std::optional<TSoundChannel> channel = FindChannel(FCode.Byte());
  const int effect = FCode.Byte();
  if (channel) Notify({.Kind = TGameEvent::BackgroundSound, .Channel = *channel, .Effect = effect});
}

}  // namespace engine
