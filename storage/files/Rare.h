#pragma once

#include <memory>
#include <optional>
#include <utility>

namespace storage {

// An optional value that takes only the room of a pointer while it is absent: for values that few objects have.
template <class T>
class TRare {
public:
  TRare(std::nullopt_t = std::nullopt) {}
  TRare(T value) : FValue(std::make_unique<T>(std::move(value))) {}
  TRare(std::optional<T> value) : FValue(value ? std::make_unique<T>(std::move(*value)) : nullptr) {}
  TRare(const TRare& other) : FValue(other ? std::make_unique<T>(*other) : nullptr) {}
  TRare(TRare&&) noexcept = default;
  TRare& operator=(TRare other) noexcept {
    FValue = std::move(other.FValue);
    return *this;
  }

  bool has_value() const { return FValue != nullptr; }
  explicit operator bool() const { return has_value(); }
  T& operator*() { return *FValue; }
  const T& operator*() const { return *FValue; }
  T* operator->() { return FValue.get(); }
  const T* operator->() const { return FValue.get(); }

  T& emplace() { return *(FValue = std::make_unique<T>()); }
  void reset() { FValue.reset(); }

private:
  std::unique_ptr<T> FValue;
};

}  // namespace storage
