#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/Files.h"
#include "storage/files/ObjectId.h"
#include "storage/files/Rare.h"
#include "storage/files/Record.h"

namespace storage {

// An object in a stream is the identifier of its class and then its fields. A class that can be stored defines its
// identifier, and lists its fields once, in their stored order:
//
//   struct TGameNote {
//     static constexpr TObjectId Id = TObjectId::GameNote;
//     template <class TStream, class TObject>
//     static void Fields(TStream& stream, TObject& note) { stream.Text(note.Author); stream.U16(note.Day); }
//   };
//
// TObjReader and TObjWriter both go through it; their functions have the same names. Where reading differs, ask
// TStream::IsReading. A derived class calls its base's Fields first. A class that keeps its header light only declares
// Fields there, defines it in its .cpp and instantiates it for both streams. A record with an Id is an object, too.

// How a std::vector is stored: its count, the room that a reader sets aside, the steps in which that room grows, its
// items, and for a sorted one whether it may contain equal keys.
struct RCollectionForm {
  TObjectId Id = TObjectId::Collection;
  std::int16_t Limit = 0;
  std::int16_t Delta = 0;
  bool Sorted = false;
  bool Duplicates = false;
};

class TObjReader {
public:
  static constexpr bool IsReading = true;

  // The bytes outlive the reader. Unreadable data throws an EFileError that names the source.
  TObjReader(std::span<const std::uint8_t> bytes, std::filesystem::path source);

  std::size_t GetBytesLeft() const { return FBytes.size(); }

  template <class T>
  void U8(T& value) {
    codec::TReader(Take(1)).U8(0, value);
  }
  template <class T>
  void I8(T& value) {
    codec::TReader(Take(1)).I8(0, value);
  }
  template <class T>
  void U16(T& value) {
    codec::TReader(Take(2)).U16(0, value);
  }
  template <class T>
  void I16(T& value) {
    codec::TReader(Take(2)).I16(0, value);
  }
  template <class T>
  void U32(T& value) {
    codec::TReader(Take(4)).U32(0, value);
  }
  template <class T>
  void I32(T& value) {
    codec::TReader(Take(4)).I32(0, value);
  }
  template <std::size_t N>
  void Bytes(std::array<std::uint8_t, N>& bytes) {
    codec::TReader(Take(N)).Bytes(0, bytes);
  }
  template <class TRecord>
  void Record(TRecord& record) {
    record = ReadRecord<TRecord>(Take(TRecord::Size));
  }
  void Text(std::string& text);

  // Null when there is none. Refuses an object of another class.
  template <class T>
  std::unique_ptr<T> GetObject() {
    if (!Enter(T::Id)) return nullptr;
    auto object = std::make_unique<T>();
    Content(*object);
    Leave();
    return object;
  }
  template <class T>
  void Object(std::unique_ptr<T>& object) {
    object = GetObject<T>();
  }
  template <class T>
  void Object(T& object) {  // which has to be there
    if (!Enter(T::Id)) Refuse("An object is missing.");
    Content(object);
    Leave();
  }
  template <class T>
  void Object(std::optional<T>& object) {
    Optional(object);
  }
  template <class T>
  void Object(TRare<T>& object) {
    Optional(object);
  }

  // A collection that isn't there reads as an empty one.
  template <class TItem>
  void Collection(const RCollectionForm& form, std::vector<TItem>& items) {
    items.clear();
    if (!Enter(form.Id)) return;
    Items(form, items);
    Leave();
  }
  // Without the identifier: the first part of a class that is a collection and more.
  template <class TItem>
  void Items(const RCollectionForm& form, std::vector<TItem>& items) {
    items.clear();
    for (std::size_t count = TakeCount(); count > 0; --count) Item(items.emplace_back());
    if (form.Sorted) Take(1);
  }

  // Returns the count after checking that so many items of this size can follow.
  std::size_t CheckCount(std::size_t count, std::size_t itemSize) const;

  [[noreturn]] void Refuse(std::string_view what) const;

private:
  template <class TOptional>
  void Optional(TOptional& object) {
    object.reset();
    if (!Enter(std::remove_reference_t<decltype(*object)>::Id)) return;
    Content(object.emplace());
    Leave();
  }
  void Item(std::string& text) { Text(text); }
  template <class T>
  void Item(T& object) {
    Object(object);
  }

  template <class T>
  void Content(T& object) {
    if constexpr (requires { T::Size; }) {
      Record(object);
    } else {
      T::Fields(*this, object);
    }
  }

  std::span<const std::uint8_t> Take(std::size_t count);
  std::size_t TakeCount();   // and skips the rest before the first item
  bool Enter(TObjectId id);  // false: no object
  void Leave() { --FDepth; }

  std::span<const std::uint8_t> FBytes;  // those still to be read
  std::filesystem::path FSource;
  int FDepth = 0;
};

class TObjWriter {
public:
  static constexpr bool IsReading = false;

  platform::TBytes TakeBytes() { return std::move(FBytes); }

  template <class T>
  void U8(const T& value) {
    codec::TWriter(Add(1)).U8(0, value);
  }
  template <class T>
  void I8(const T& value) {
    codec::TWriter(Add(1)).I8(0, value);
  }
  template <class T>
  void U16(const T& value) {
    codec::TWriter(Add(2)).U16(0, value);
  }
  template <class T>
  void I16(const T& value) {
    codec::TWriter(Add(2)).I16(0, value);
  }
  template <class T>
  void U32(const T& value) {
    codec::TWriter(Add(4)).U32(0, value);
  }
  template <class T>
  void I32(const T& value) {
    codec::TWriter(Add(4)).I32(0, value);
  }
  template <std::size_t N>
  void Bytes(const std::array<std::uint8_t, N>& bytes) {
    codec::TWriter(Add(N)).Bytes(0, bytes);
  }
  template <class TRecord>
  void Record(const TRecord& record) {
    WriteRecord(record, Add(TRecord::Size));
  }
  void Text(const std::string& text);  // at most 65,535 characters

  template <class T>
  void PutObject(const T* object) {
    U16(object ? T::Id : TObjectId::None);
    if (!object) return;
    if constexpr (requires { T::Size; }) {
      Record(*object);
    } else {
      T::Fields(*this, *object);
    }
  }
  template <class T>
  void Object(const std::unique_ptr<T>& object) {
    PutObject<T>(object.get());
  }
  template <class T>
  void Object(const std::optional<T>& object) {
    PutObject<T>(object ? &*object : nullptr);
  }
  template <class T>
  void Object(const TRare<T>& object) {
    PutObject<T>(object.operator->());
  }
  template <class T>
  void Object(const T& object) {
    PutObject(&object);
  }

  template <class TItem>
  void Collection(const RCollectionForm& form, const std::vector<TItem>& items) {
    U16(form.Id);
    Items(form, items);
  }
  template <class TItem>
  void Items(const RCollectionForm& form, const std::vector<TItem>& items) {
    AddCount(form, items.size());
    for (const TItem& item : items) Item(item);
    if (form.Sorted) U8(form.Duplicates);
  }

private:
  void Item(const std::string& text) { Text(text); }
  template <class T>
  void Item(const T& object) {
    Object(object);
  }

  std::span<std::uint8_t> Add(std::size_t count);
  void AddCount(const RCollectionForm& form, std::size_t count);  // at most 32,767

  platform::TBytes FBytes;
};

}  // namespace storage
