#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "storage/files/ObjectStream.h"

namespace storage {

// Compares names in stored collections, without regard to case: below zero, zero or above.
int CompareNames(std::string_view left, std::string_view right);

// Something with a name that the user may change, and a number by which others refer to it.
struct TSymbol {
  static constexpr TObjectId Id = TObjectId::Symbol;

  std::string Name;
  std::int16_t Number = -1;

  template <class TStream, class TObject>
  static void Fields(TStream& stream, TObject& symbol) {
    stream.Text(symbol.Name);
    stream.I16(symbol.Number);
  }
};

// Symbols in the order of their names, each name once. Pointers into it last until it changes.
template <class T>
class TSymbolCollection {
public:
  const std::vector<T>& GetSymbols() const { return FSymbols; }

  const T* FindSymbol(std::string_view name) const {
    const auto place = FindPlace(name);
    return place != FSymbols.end() && CompareNames(place->Name, name) == 0 ? &*place : nullptr;
  }
  T* FindSymbol(std::string_view name) { return const_cast<T*>(std::as_const(*this).FindSymbol(name)); }
  T* GetByValue(int number) {
    const auto found = std::ranges::find(FSymbols, number, &T::Number);
    return found != FSymbols.end() && number >= 0 ? &*found : nullptr;
  }

  // Returns false and adds nothing if the name is taken. Numbers of removed symbols aren't used again.
  bool AddSymbol(T symbol) { return AddSymbolWithValue(std::move(symbol), FNextNumber); }
  bool AddSymbolWithValue(T symbol, int number) {
    if (FindSymbol(symbol.Name)) return false;
    symbol.Number = static_cast<std::int16_t>(number);
    FNextNumber = std::max(FNextNumber, number + 1);
    FSymbols.insert(FindPlace(symbol.Name), std::move(symbol));
    return true;
  }

  void RemoveSymbol(std::string_view name) {
    if (const T* symbol = FindSymbol(name)) FSymbols.erase(FSymbols.begin() + (symbol - FSymbols.data()));
  }

  bool CanRename(std::string_view name, std::string_view newName) {
    const T* other = FindSymbol(newName);
    return !newName.empty() && (!other || other == FindSymbol(name));
  }
  bool RenameSymbol(std::string_view name, std::string_view newName) {
    T* symbol = FindSymbol(name);
    if (!symbol || !CanRename(name, newName)) return false;
    symbol->Name = newName;
    Sort();
    return true;
  }

  static constexpr TObjectId Id = TObjectId::SymbolCollection;
  template <class TStream, class TObject>
  static void Fields(TStream& stream, TObject& collection) {
    stream.Items({.Limit = 10, .Delta = 5, .Sorted = true}, collection.FSymbols);
    if constexpr (TStream::IsReading) collection.Adopt();
  }

private:
  auto FindPlace(std::string_view name) const {
    return std::ranges::partition_point(FSymbols, [&](const T& s) { return CompareNames(s.Name, name) < 0; });
  }
  void Sort() {
    std::ranges::stable_sort(FSymbols, [](const T& a, const T& b) { return CompareNames(a.Name, b.Name) < 0; });
  }
  void Adopt() {  // what was read may be in another order
    Sort();
    for (const T& symbol : FSymbols) FNextNumber = std::max(FNextNumber, symbol.Number + 1);
  }

  std::vector<T> FSymbols;
  int FNextNumber = 0;
};

}  // namespace storage
