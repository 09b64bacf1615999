#include <optional>
#include <stdexcept>

#include "engine/plays/Executor.h"

// What is heard and read of a game.

namespace engine {

namespace {

std::optional<int> FindChannel(int code) {
  if (code > 2) return std::nullopt;
  return code == 0 ? RSoundChange::Crowd : code == 1 ? RSoundChange::Announcer : RSoundChange::Stadium;
}

int GetCrowdState(int kind) {
  switch (kind) {
    case 1:
    case 7:
      return 1;
    case 4:
    case 10:
      return 2;
    case 12:
      return 3;
    case 3:
      return 4;
    case 9:
      return 5;
    default:
      return 0;
  }
}

}  // namespace

bool TBaseballEngineExecutor::RunTalkInstruction(TOpcode opcode) {
  switch (opcode) {
    case TOpcode::Message: {
      const int number = FCode.Long();
      if (number < 0 || number > 65535) throw std::out_of_range("BBE Invalid message.");
      Notify({.Kind = TGameEvent::AnnouncerMessage, .Value = number});
      break;
    }
    case TOpcode::BattedBall:
      if (FCode.Byte() == 0 && FBattedBallMessage >= 0) {
        Notify({.Kind = TGameEvent::AnnouncerMessage, .Code = 1, .Value = FBattedBallMessage});
      }
      break;
    case TOpcode::ScoringTalk: {
      const int block = FTables.GetScoringInInningBlock(FHalf.StartLead, EditInning(FBattingSide).Runs);
      if (block < 0) break;
      PushCall();
      LoadCodeBlock(block);
      break;
    }
    case TOpcode::Pause:
      Notify({.Kind = TGameEvent::Pause, .Code = 0, .Value = FCode.Word()});
      break;
    case TOpcode::Wait:
      Notify({.Kind = TGameEvent::Pause, .Code = 1, .Value = FCode.Word()});
      break;
    case TOpcode::Louder: {
      const std::optional<int> channel = FindChannel(FCode.Byte());
      if (!channel) throw std::out_of_range("BBE Invalid CASE case.");
      const int level = FCode.Signed() * 10;
      NotifySound(TGameEvent::VolumeChange, {*channel, RSoundChange::Louder, {level, FCode.Word()}});
      break;
    }
    case TOpcode::FullVolume:
    case TOpcode::HoldVolume: {
      const std::optional<int> channel = FindChannel(FCode.Byte());
      const int value = FCode.Word();
      const int operation = opcode == TOpcode::FullVolume ? RSoundChange::FullVolume : RSoundChange::HoldVolume;
      if (channel) NotifySound(TGameEvent::VolumeChange, {*channel, operation, {0, value}});
      break;
    }
    case TOpcode::Crowd: {
      const int state = GetCrowdState(FCode.Byte());
      const int first = FCode.Word();
      const int level = FCode.Signed() * 10;
      NotifySound(TGameEvent::PlayStateChange, {RSoundChange::Crowd, 0, {state, first, level, FCode.Word()}});
      break;
    }
    case TOpcode::Effect: {
      const std::optional<int> channel = FindChannel(FCode.Byte());
      const int value = FCode.Byte();
      if (channel) Notify({.Kind = TGameEvent::BackgroundSound, .Code = *channel, .Value = value});
      break;
    }
    default:
      return false;
  }
  return true;
}

}  // namespace engine
