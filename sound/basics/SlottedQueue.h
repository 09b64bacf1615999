#pragma once

#include <algorithm>
#include <cstdint>
#include <deque>
#include <limits>
#include <memory>
#include <optional>
#include <utility>

namespace sound {

// A stretch of a channel's time line, in the channel's own units.
struct TFIFOSlottedQueueElement {
  static constexpr std::int64_t Open = std::numeric_limits<std::int64_t>::max();  // until the next element

  bool IsOpen() const { return Duration == Open; }
  std::int64_t GetEnd() const { return IsOpen() ? Open : At + Duration; }
  bool IsDue(std::int64_t now) const { return now >= GetEnd(); }  // whether it is over

  std::int64_t At = 0, Duration = 0;
};

// Owns elements that follow one another on a time line, with or without gaps. Only the last can be open.
template <class T>
class TFIFOSlottedQueue {
public:
  // The part of an element that lies in a window of time.
  struct RSlot {
    T& Element;
    std::int64_t Gap;     // before it, in the window
    std::int64_t Offset;  // into the element
    std::int64_t Count;
  };

  auto begin() const { return FElements.begin(); }
  auto end() const { return FElements.end(); }
  std::size_t GetCount() const { return FElements.size(); }
  T* Head() const { return FElements.empty() ? nullptr : FElements.front().get(); }
  T* Tail() const { return FElements.empty() ? nullptr : FElements.back().get(); }

  // The earliest time at which another element can begin.
  std::int64_t NextAt() const { return !Tail() ? 0 : Tail()->IsOpen() ? Tail()->At : Tail()->GetEnd(); }

  // Appends the element at that time, or at NextAt if that is later. An open element before it ends where it begins.
  T& PreEmptiveEnQueue(std::unique_ptr<T> element, std::int64_t at) {
    element->At = std::max(at, NextAt());
    if (Tail() && Tail()->IsOpen()) Tail()->Duration = element->At - Tail()->At;
    return *FElements.emplace_back(std::move(element));
  }
  T& EnQueue(std::unique_ptr<T> element) { return PreEmptiveEnQueue(std::move(element), 0); }

  std::unique_ptr<T> DeQueue() {  // null: it is empty
    if (FElements.empty()) return nullptr;
    std::unique_ptr<T> head = std::move(FElements.front());
    FElements.pop_front();
    return head;
  }
  std::unique_ptr<T> DeQueueIfDue(std::int64_t now) { return Head() && Head()->IsDue(now) ? DeQueue() : nullptr; }

  // The first element that overlaps the window. Elements without duration are skipped.
  std::optional<RSlot> FindSlot(std::int64_t at, std::int64_t window) const {
    auto found = std::ranges::partition_point(FElements, [at](const auto& element) { return element->IsDue(at); });
    found = std::find_if(found, end(), [](const auto& element) { return element->Duration > 0; });
    if (found == end() || (*found)->At >= at + window) return {};
    T& element = **found;
    const std::int64_t start = std::max(at, element.At);
    return RSlot{element, start - at, start - element.At, std::min(element.GetEnd(), at + window) - start};
  }

private:
  std::deque<std::unique_ptr<T>> FElements;
};

}  // namespace sound
