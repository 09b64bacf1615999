#pragma once

#include <cstdint>
#include <list>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "sound/basics/Events.h"
#include "sound/channels/Message.h"
#include "sound/sources/SourceCollection.h"
#include "storage/files/ObjectStream.h"

namespace sound {

// What a channel uses of its engine and its production, which outlive it.
struct RChannelContext {
  TFIFOSortedQueue& Events;
  TQNSSourceCollection& Sources;
  TNotify OnNotify;
};

// A source as a channel has it attached.
struct TLCHSource {
  TLCHSource(TQNSSourceCollection& sources, int id) : Source(sources, id) {}

  void Preload(const TMessageKey& key);  // keeps the sound in memory until it is unloaded
  void Unload(const TMessageKey& key) { Buffered.erase(FoldKey(key)); }

  TQNSSourceCollection::TUse Source;
  std::map<TMessageKey, std::shared_ptr<TQNSSourceBuffer>> Buffered;  // the preloaded sounds
};

// A command that has to read files: it is carried out after the batch has been answered.
class TLCHCommand {
public:
  enum class TStep { NotReady, Working, Finished };

  virtual ~TLCHCommand() = default;
  virtual std::string Describe() const = 0;
  virtual TStep Step() = 0;
};

// Count, sum and largest of some measured values, for the status display.
struct RMeasure {
  void Add(std::int64_t value);

  std::int64_t Count = 0, Total = 0, Max = 0;
};

// One voice of a production: its sources, the commands still to be carried out, and the sounds that wait to be played.
// Devices pull its output. When it is destroyed, it sends all notices that it still owes.
class TLogChannel {
public:
  using TMessages = std::vector<std::unique_ptr<TLCHMessage>>;
  using TLCHSourceCollection = std::map<int, TLCHSource>;  // by the client's numbers

  TLogChannel(TChannelKind kind, RChannelContext context);
  virtual ~TLogChannel() = default;

  // The stream holds what follows the record. Where that is damaged, it throws an EFileError.
  virtual TSoundResult HandleRecord(const RCommandRecord& record, storage::TObjReader& stream);
  bool ProcessCommands();  // one step; false: there was none to do

  virtual std::string GetOutputLetters() const = 0;

  TChannelKind GetKind() const { return FKind; }
  std::int64_t GetPosition() const { return FPosition; }  // how far its output has been taken, in its own units
  std::int64_t GetClock() const { return FClock; }        // when that position will be heard
  const TLCHSourceCollection& GetSources() const { return FChannelSources; }
  const std::list<std::unique_ptr<TLCHCommand>>& GetCommands() const { return FCommands; }
  const TFIFOSlottedQueue<TLCHMessage>& GetMessages() const { return FMessages; }
  virtual std::size_t CountPendingNotices() const { return FTimer.CountEvents(); }

protected:
  static constexpr std::size_t MostQueued = 20'000;  // sounds or commands: a limit to a client's memory

  virtual bool PlaysMessages() const { return false; }
  virtual bool IsReadyToPlay() const { return true; }
  virtual TMessages MakeMessages(const TQNSMssgSeqCollection&) { return {}; }  // never empty: if need be, a silent one
  virtual std::int64_t PositionToTime(std::int64_t position) const { return position; }
  virtual std::int64_t TimeToPosition(std::int64_t milliseconds) const { return milliseconds; }

  TQNSSource* FindSource(int number) const;

  // Called when a device has mixed up to that position: schedules notices, and drops the sounds that are over.
  void Advance(std::int64_t position, std::int64_t clock);

  TFIFOSlottedQueue<TLCHMessage> FMessages;
  std::int64_t FPosition = 0, FClock = 0;

private:
  class TLCHCmmdMessageProcessor;
  class TPlayCommand;

  bool AcceptsSourceKind(TSourceKind kind) const;
  TSoundResult AddSource(const RCommandRecord& record, storage::TObjReader& stream);
  TSoundResult RemoveSource(int number);
  TSoundResult ReleaseBuffers(int number);
  TSoundResult HandleMessageTree(const RCommandRecord& record, storage::TObjReader& stream);
  void UnbufferMessages(const TQNSMssgSeqCollection& entry);
  void ScheduleNotices(TLCHMessage& message);

  const TChannelKind FKind;
  RChannelContext FContext;
  TLCHSourceCollection FChannelSources;
  std::list<std::unique_ptr<TLCHCommand>> FCommands;
  TCallback FTimer;
};

}  // namespace sound
