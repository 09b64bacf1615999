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
  TEventQueue& Events;
  TQNSSourceCollection& Sources;
  TNotify Notify;
};

// A source as a channel has it attached.
struct TLCHSource {
  TLCHSource(TQNSSourceCollection& sources, int id) : Source(sources, id) {}

  TQNSSourceCollection::TUse Source;
  std::map<TMessageKey, std::shared_ptr<TQNSSourceBuffer>> Buffered;  // kept in memory at the client's wish
};

// A command that has to read files: it is worked off after the client has had his answer.
class TLCHCommand {
public:
  enum class TStep { NotReady, Working, Finished };

  virtual ~TLCHCommand() = default;
  virtual std::string Describe() const = 0;
  virtual TStep Step() = 0;
};

struct RMeasure {
  void Add(std::int64_t value);

  std::int64_t Count = 0, Total = 0, Max = 0;
};

// One voice of a production: its sources, the commands still to be worked off, and the sounds that wait to be played.
// Devices pull its output. Whatever notices it owes at its end, it gives then.
class TLogChannel {
public:
  using TMessages = std::vector<std::unique_ptr<TLCHMessage>>;

  TLogChannel(TChannelKind kind, RChannelContext context);
  virtual ~TLogChannel() = default;

  // The stream holds what follows the record. Where that is damaged, it throws an EFileError.
  virtual TSoundResult HandleRecord(const RCommandRecord& record, storage::TObjReader& stream);
  bool ProcessCommands();  // one step; false: there was none to do

  virtual std::string GetOutputLetters() const = 0;

  TChannelKind GetKind() const { return FKind; }
  std::int64_t GetPosition() const { return FPosition; }  // how far its output has been taken, in its own units
  std::int64_t GetClock() const { return FClock; }        // when that position will be heard
  const std::map<int, TLCHSource>& GetSources() const { return FSources; }
  const std::list<std::unique_ptr<TLCHCommand>>& GetCommands() const { return FCommands; }
  const TFIFOSlottedQueue<TLCHMessage>& GetMessages() const { return FMessages; }
  virtual std::size_t CountPendingNotices() const { return FTimer.CountEvents(); }

protected:
  static constexpr std::size_t MostQueued = 20'000;  // sounds; no client can fill the memory with them

  virtual bool PlaysMessages() const { return false; }
  virtual bool IsReadyToPlay() const { return true; }
  virtual TMessages MakeMessages(const TQNSMssgSeqCollection&) { return {}; }  // one at least, if only a silent one
  virtual std::int64_t PositionToTime(std::int64_t position) const { return position; }
  virtual std::int64_t TimeToPosition(std::int64_t milliseconds) const { return milliseconds; }

  TQNSSource* FindSource(int number) const;

  // The output has been taken up to there: notices are scheduled, and sounds that are over leave the queue.
  void Advance(std::int64_t position, std::int64_t clock);

  TFIFOSlottedQueue<TLCHMessage> FMessages;
  std::int64_t FPosition = 0, FClock = 0;

private:
  class TBufferCommand;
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
  std::map<int, TLCHSource> FSources;  // by the client's numbers
  std::list<std::unique_ptr<TLCHCommand>> FCommands;
  TCallback FTimer;
};

}  // namespace sound
