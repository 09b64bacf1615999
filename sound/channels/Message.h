#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>

#include "sound/basics/SlottedQueue.h"
#include "sound/link/Protocol.h"

namespace sound {

using TNotify = std::function<void(int index, TNoticeStatus status)>;

// The notices that one play command asked for. Each is sent once: when its time has come, or at the latest when the
// last command, message or event that refers to this is gone. So none can get lost.
class TOwedNotices {
public:
  TOwedNotices(RNoticeWish wish, TNotify notify) : FWish(wish), FNotify(std::move(notify)) {}
  TOwedNotices(const TOwedNotices&) = delete;
  TOwedNotices& operator=(const TOwedNotices&) = delete;
  ~TOwedNotices() {
    for (const auto status : {TNoticeStatus::PassedOn, TNoticeStatus::Started, TNoticeStatus::Ended}) Give(status);
  }

  int GetOffset() const { return FWish.Offset; }
  bool Owes(TNoticeStatus status) const { return (FWish.Flags & GetFlag(status)) != 0; }

  void Give(TNoticeStatus status) {
    if (!Owes(status)) return;
    FWish.Flags &= ~GetFlag(status);
    FNotify(FWish.Index, status);
  }

private:
  RNoticeWish FWish;
  TNotify FNotify;
};

// One sound in a channel's queue.
class TLCHMessage : public TFIFOSlottedQueueElement {
public:
  virtual ~TLCHMessage() = default;
  virtual std::string Describe() const = 0;

  std::int64_t Delay = 0;  // the pause before it
  // A command's first sound gives the notices "passed on" and "started", its last sound gives "ended".
  std::shared_ptr<TOwedNotices> AsFirst, AsLast;
  bool IsScheduled = false;  // its notices have their timed events
};

}  // namespace sound
