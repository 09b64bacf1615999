#pragma once

#include <functional>
#include <memory>
#include <set>
#include <string>
#include <utility>

#include "engine/game/Engine.h"
#include "playbyplay/EventSlots.h"
#include "playbyplay/PlayByPlay.h"
#include "playbyplay/SoundSources.h"
#include "sound/link/SoundClient.h"
#include "storage/settings/Profile.h"

namespace playbyplay {

// A game's production in the sound program: the announcer, the crowd, and the stadium's effects. It never waits for a
// sound; it only knows whether the game should. While it is closed it does nothing.
//
// Each kind of failure is reported once. Without the sound program or the announcer's own archive it closes, and stays
// closed until the option Voice has been switched off and on. All that it is given outlives it.
class TBroadcast {
public:
  TBroadcast(const engine::TBaseballEngine& game, TPlayByPlay& playByPlay, sound::TSoundClient& client,
             const storage::TBaseballProfile& profile, platform::TNotices& notices)
      : FGame(game), FPlayByPlay(playByPlay), FClient(client), FProfile(profile), FNotices(notices) {}
  ~TBroadcast() { FPlayByPlay.SetNames(nullptr); }

  // Called when a sound or the production has ended, in the middle of any operation: it must not call back.
  std::function<void()> OnChange;
  std::function<void()> OnGiveUp;  // Voice is to be switched off, once the game's step allows it
  // Asks whether to look for the announcer's recordings again. When it isn't set, the user only gets a notice.
  std::function<bool(const std::string& caption, const std::string& text)> AskRetry;

  void FollowOptions();  // opens or closes it, and sets its levels
  bool IsOpen() const { return FProduction && FProduction->IsOpen(); }
  bool IsHeard() const { return IsOpen() && FIsHeard; }  // not while the computer has no sound output
  void CheckSoundProgram();  // if the program hangs, this takes ten seconds and ends the production
  void ReportLoss();         // tells the user if the production has ended by itself

  void Follow(const engine::RGameEvent& event);  // the crowd, the volumes, and the names that are kept in memory

  const RAnnouncement& GetAnnouncement() const { return FPlayByPlay.GetAnnouncement(); }
  void PlayAnnouncement(TWaitKind kind);
  void QueuePause(TWaitKind kind, int milliseconds);

  void PlayEffect(const std::string& file, TWaitKind kind, bool isIdleEffect);
  void HushCrowd();
  bool PlayMusic(const std::string& file);  // holds the game until shortly before its end
  bool IsMusicPlaying() const { return FIsMusicPlaying; }
  void StopMusic();
  void CheerMusic(bool isAnthem);  // the crowd's cheer at its end

  TEventSlots& GetEvents() { return FEvents; }
  bool IsIdle() const { return IsHeard() && FCrowdState == TCrowdState::Murmur && FEvents.IsEmpty(); }

private:
  using TCrowdState = engine::RCrowdChange::TState;
  using TClips = std::set<std::pair<int, int>>;  // sources and entries

  void OpenProduction();
  void CloseProduction();
  void GiveUp();
  std::filesystem::path FindAudioFile(int source) const;
  bool FindAnnouncerAudio();
  bool AttachFile(int channel, int source);
  bool SetUpChannels();
  bool SetUpStadium();
  bool Patch(int channel);
  void ApplySoundLevels();
  void LoadNameIndex(sound::TVATCollection& index, int source);
  void HandleNotice(const sound::RNotice& notice);

  void PrepareGameAudio();
  void ReleaseNameClips() { KeepClips({}); }
  TClips ListGameClips() const;
  void KeepClips(const TClips& clips);
  void ChangeVolume(engine::TSoundChannel where, const engine::RVolumeChange& change);
  void ChangeCrowd(const engine::RCrowdChange& change);
  void ReturnToMurmur(int ramp, int change);
  void PlayAnnouncerSequence(sound::TQNSMssgSeqCollection speech, TWaitKind kind, int offset, bool isLine);
  bool Play(int channel, TWaitKind kind, int offset = 0, bool isLine = false);

  bool Check(sound::TSoundResult result, const std::string& reason = {});
  void ReportProductionError(const std::string& caption);

  const engine::TBaseballEngine& FGame;
  TPlayByPlay& FPlayByPlay;
  sound::TSoundClient& FClient;
  const storage::TBaseballProfile& FProfile;
  platform::TNotices& FNotices;

  RNameIndexes FNames;
  TClips FKeptClips;
  TEventSlots FEvents;
  bool FIsHeard = true;
  bool FIsMusicPlaying = false;
  bool FHasCrowd = false;
  TCrowdState FCrowdState = TCrowdState::Murmur;
  bool FIsIdleEffectHeard = false;

  bool FIsOpening = false, FHasGivenUp = false;
  sound::TSoundResult FError = sound::TSoundResult::Ok;  // the first since the last report
  std::string FReason;
  std::set<std::string> FToldCaptions;
  std::unique_ptr<sound::TProductionInterface> FProduction;
};

}  // namespace playbyplay
