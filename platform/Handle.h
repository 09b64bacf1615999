#pragma once

#include <utility>

namespace platform {

// Owns a system descriptor, such as an open file or a socket. Below 0 there is none.
class THandle {
public:
  explicit THandle(int number = -1) : FNumber(number) {}
  THandle(THandle&& other) noexcept : FNumber(std::exchange(other.FNumber, -1)) {}
  THandle& operator=(THandle other) noexcept {
    std::swap(FNumber, other.FNumber);
    return *this;
  }
  ~THandle();

  explicit operator bool() const { return FNumber >= 0; }
  int Get() const { return FNumber; }

private:
  int FNumber;
};

}  // namespace platform
