#pragma once

#include <map>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace bench {

// A value of a JSON text, for reading. What is asked for with Get has to be there and of that kind, else it throws.
class TJson {
public:
  using TList = std::vector<TJson>;
  using TObject = std::map<std::string, TJson, std::less<>>;

  static TJson Parse(std::string_view text);

  bool IsNull() const { return std::holds_alternative<std::monostate>(FValue); }
  bool GetBool() const { return std::holds_alternative<double>(FValue) ? GetInt() != 0 : Get<bool>("true or false"); }
  int GetInt() const { return static_cast<int>(Get<double>("a number")); }
  const std::string& GetText() const { return Get<std::string>("a text"); }
  const TList& GetList() const { return Get<TList>("a list"); }
  const TJson& operator[](std::string_view key) const;  // null when the object doesn't have it

private:
  class TParser;

  template <class T>
  const T& Get(const char* kind) const {
    if (const T* value = std::get_if<T>(&FValue)) return *value;
    ThrowWrongKind(kind);
  }
  [[noreturn]] static void ThrowWrongKind(const char* kind);

  std::variant<std::monostate, bool, double, std::string, TList, TObject> FValue;
};

}  // namespace bench
