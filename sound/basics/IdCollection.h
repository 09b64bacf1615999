#pragma once

#include <algorithm>
#include <map>
#include <memory>
#include <utility>

namespace sound {

// Owns objects under small numbers. A number that has become free is given out again, the lowest first.
template <class T>
class TObjIDCollection {
public:
  static constexpr int MostIds = 32767;
  static constexpr int NoId = -1;

  explicit TObjIDCollection(int firstId = 0, int capacity = MostIds) : FFirstId(firstId), FEndId(firstId + capacity) {}

  auto begin() const { return FObjects.begin(); }  // pairs of id and object, by id
  auto end() const { return FObjects.end(); }
  std::size_t GetCount() const { return FObjects.size(); }

  T* At(int id) const { return FObjects.contains(id) ? FObjects.at(id).get() : nullptr; }
  bool IsFree(int id) const { return id >= FFirstId && id < FEndId && !FObjects.contains(id); }
  bool WasGivenOut(int id) const { return id >= FFirstId && id <= FLastId; }  // this id, or a higher one

  int GetFreeId() const {  // NoId when the collection is full
    int id = FFirstId;
    if (FLastId - FFirstId + 1 == static_cast<int>(FObjects.size())) id += static_cast<int>(FObjects.size());
    while (FObjects.contains(id)) ++id;
    return id < FEndId ? id : NoId;
  }

  T& AddAt(int id, std::unique_ptr<T> object) {  // the id has to be free
    FLastId = std::max(FLastId, id);
    return *(FObjects[id] = std::move(object));
  }

  // The object is no longer found while it is destroyed.
  void Delete(int id) { FObjects.extract(id); }
  void FreeAll() {
    while (!FObjects.empty()) Delete(FObjects.begin()->first);
  }

private:
  const int FFirstId, FEndId;
  int FLastId = FFirstId - 1;
  std::map<int, std::unique_ptr<T>> FObjects;
};

// For objects that several users share: each lives as long as somebody holds a TUse of it.
template <class T>
class TSharedCollection : public TObjIDCollection<T> {
public:
  class TUse {
  public:
    TUse(TSharedCollection& collection, int id) : FCollection(collection), FId(id) { ++FCollection.FUseCounts[id]; }
    TUse(const TUse&) = delete;
    TUse& operator=(const TUse&) = delete;
    ~TUse() {
      if (--FCollection.FUseCounts[FId] == 0) FCollection.Delete(FId);
    }

    int GetId() const { return FId; }
    T& operator*() const { return *FCollection.At(FId); }
    T* operator->() const { return FCollection.At(FId); }

  private:
    TSharedCollection& FCollection;
    const int FId;
  };

  int GetUseCount(int id) const { return FUseCounts.at(id); }

private:
  std::map<int, int> FUseCounts;
};

}  // namespace sound
