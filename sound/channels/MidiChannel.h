#pragma once

#include <filesystem>
#include <list>

#include "sound/channels/AudioChannel.h"
#include "sound/sources/FolderSources.h"

namespace sound {

// A MIDI file, first in its channel's queue and then in a device's. Without a buffer there is nothing to play.
class TMIDIMssg final : public TLCHMessage {
public:
  std::string Describe() const override;

  void Started();
  void Ended();  // also when it couldn't be played

  std::shared_ptr<TMDFileBuffer> Buffer;
  int SourceId = 0;
  bool HasEnded = false;
};

// A message as a device holds it. The channel owns the message, so deleting the channel stops its music.
using TMIDIBlock = std::weak_ptr<TMIDIMssg>;

// Plays whole MIDI files. Its positions are milliseconds. It has volumes like any channel, and doesn't use them.
class TLCHAudioMIDI final : public TLCHAudio {
public:
  explicit TLCHAudioMIDI(RChannelContext context) : TLCHAudio(TChannelKind::Midi, std::move(context)) {}

  std::string GetOutputLetters() const override { return "B"; }
  std::size_t CountPendingNotices() const override { return FHandedOut.size(); }

  TMIDIBlock RequestBlock(std::int64_t time);  // expired when no message is due

private:
  bool PlaysMessages() const override { return true; }
  TMessages MakeMessages(const TQNSMssgSeqCollection& entry) override;

  std::list<std::shared_ptr<TMIDIMssg>> FHandedOut;
};

}  // namespace sound
