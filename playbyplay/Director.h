#pragma once

#include <filesystem>
#include <functional>
#include <vector>

#include "engine/game/Engine.h"
#include "playbyplay/Effects.h"
#include "playbyplay/PlayLine.h"

namespace playbyplay {

class TBroadcast;

// Where a game is followed: a window, or a recording.
class TStage {
public:
  // Returns when neither the sound nor a pause, music or animation keeps the game waiting. True: it had to wait.
  virtual bool Wait(const std::function<bool()>& isSoundBusy) = 0;

  virtual void ShowNewLine() {}
  virtual void ClearView() {}

  // These keep the game waiting until they are over.
  virtual void StartPause(int /*milliseconds*/) {}
  virtual void StartMidi(const std::filesystem::path&) {}
  virtual void StartAnimation(const std::filesystem::path&) {}

protected:
  ~TStage() = default;
};

// Gives a game its pace: when a line is shown and spoken, when an effect is played, and what the game waits for. With
// an open broadcast it keeps time with the voice, without one with pauses in the speed that the user has chosen.
//
// The lines are those of a TPlayByPlay, which hears each event first. All that it is given outlives it.
class TDirector {
public:
  static constexpr int IdleEffectTime = 15'000;  // milliseconds between two calls of IdleEffectTick

  TDirector(const engine::TBaseballEngine& game, const std::vector<TPlayLine>& lines, TStage& stage)
      : FGame(game), FLines(lines), FStage(stage), FKnownLines(lines.size()) {}

  void SetBroadcast(TBroadcast& broadcast) { FBroadcast = &broadcast; }
  void SetEffects(TSFXCategoryCollection& effects) { FEffects = &effects; }

  void Handle(const engine::RGameEvent& event);
  void IdleEffectTick();  // something to listen to while the user thinks

  // The game waits for its music, so there is none when nobody would hear it.
  bool HasMusic() const;

private:
  bool IsSpoken() const;
  bool WaitWhileBusy();
  void Announce(bool isCue);
  void Pause(int units);
  void PauseMs(int milliseconds);

  std::optional<TSFXInstance> Choose(int effect);
  void PlayEffect(int effect, bool isAwaited);
  void PlaySoundEffect(const TSFXInstance& instance, bool isAwaited, bool isIdleEffect);
  void PlayAnthem();
  void PlayMusicEffect(const TSFXInstance& music, bool isAnthem);
  void ShowAnimation(const TSFXInstance& instance);

  const engine::TBaseballEngine& FGame;
  const std::vector<TPlayLine>& FLines;
  TStage& FStage;
  std::size_t FKnownLines;
  TBroadcast* FBroadcast = nullptr;
  TSFXCategoryCollection* FEffects = nullptr;
};

// The catalogue's categories, by the numbers that plays know them by.
inline constexpr const char* EffectNames[] = {"NationalAnthem",
                                              "7thInningStretch",
                                              "DisgruntledCrowd",
                                              "3BlindMice",
                                              "GlassBreaking",
                                              "LocalsCelebration",
                                              "MoonLanding",
                                              "GroaningCrowd",
                                              "PageTurning",
                                              "PoliceSiren",
                                              "RainDelay",
                                              "HappyBirthday",
                                              "CrowdCadence",
                                              "ShipSailing",
                                              "PlayBall",
                                              "LocalsNeedRuns",
                                              "VisitorsHomeRunAny",
                                              "VisitorsHomeRunGoesAhead",
                                              "LocalsHomeRun",
                                              "LocalsHitGoesAhead",
                                              "IdleTimeEffectPreEarlyGame",
                                              "IdleTimeEffectLateGame",
                                              "IdleTimeEffectPostGame",
                                              "VisitorsWin",
                                              "HomeWins",
                                              "HomePBehindPulled",
                                              "VisitorsPAheadPulled",
                                              "PinchHitInTense8thOrLater",
                                              "PinchRunInTense8thOrLater"};

}  // namespace playbyplay
