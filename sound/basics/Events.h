#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <utility>

namespace sound {

class TCallback;

// What is to be done at a time of the engine's clock, in milliseconds. Events of the same time keep their order.
class TFIFOSortedQueue {
public:
  static constexpr std::int64_t Early = 50;  // an event that is due so soon runs now, and needs no timer of its own

  std::optional<std::int64_t> HeadAt() const;
  void FireDue(std::int64_t now);  // events that are scheduled meanwhile wait for the next call

private:
  friend TCallback;

  struct TQNSEvent {
    const TCallback* Target;
    std::function<void()> Fire;
  };

  std::map<std::pair<std::int64_t, std::uint64_t>, TQNSEvent> FEvents;  // by time and number
  std::uint64_t FCount = 0;
};

// The target of timed events. Destroying it cancels those that haven't fired. The queue outlives it.
class TCallback {
public:
  explicit TCallback(TFIFOSortedQueue& events) : FQueue(events) {}
  TCallback(const TCallback&) = delete;
  TCallback& operator=(const TCallback&) = delete;
  ~TCallback() { CancelEvents(); }

  void Schedule(std::int64_t at, std::function<void()> fire);
  void CancelEvents();
  std::size_t CountEvents() const;

private:
  TFIFOSortedQueue& FQueue;
};

std::string FormatClock(std::int64_t milliseconds);  // 1:02:03.004

}  // namespace sound
