#include "sound/basics/Events.h"

#include <algorithm>
#include <iomanip>
#include <sstream>

namespace sound {

std::optional<std::int64_t> TFIFOSortedQueue::HeadAt() const {
  return FEvents.empty() ? std::nullopt : std::optional(FEvents.begin()->first.first);
}

void TFIFOSortedQueue::FireDue(std::int64_t now) {
  const std::uint64_t firstNew = FCount;
  while (!FEvents.empty()) {
    const auto [at, number] = FEvents.begin()->first;
    if (at >= now + Early || number >= firstNew) return;
    FEvents.extract(FEvents.begin()).mapped().Fire();
  }
}

void TCallback::Schedule(std::int64_t at, std::function<void()> fire) {
  FQueue.FEvents[{at, FQueue.FCount++}] = {this, std::move(fire)};
}

void TCallback::CancelEvents() {
  std::erase_if(FQueue.FEvents, [this](const auto& event) { return event.second.Target == this; });
}

std::size_t TCallback::CountEvents() const {
  return static_cast<std::size_t>(
      std::ranges::count(FQueue.FEvents, this, [](const auto& event) { return event.second.Target; }));
}

std::string FormatClock(std::int64_t milliseconds) {
  const std::int64_t seconds = milliseconds / 1000;
  std::ostringstream text;
  text << seconds / 3600 << std::setfill('0') << ':' << std::setw(2) << seconds / 60 % 60 << ':' << std::setw(2)
       << seconds % 60 << '.' << std::setw(3) << milliseconds % 1000;
  return text.str();
}

}  // namespace sound
