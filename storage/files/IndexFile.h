#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

#include "platform/Files.h"

namespace storage {

// The kinds of key parts, as index files number them.
enum class TKeyType : std::uint8_t { Byte, Word, Integer16, Integer32, Text, TextAnyCase, Bytes };

// Where a part of the key is in the record.
struct RKeyPart {
  std::uint16_t At = 0;
  TKeyType Type = TKeyType::Word;
  std::uint16_t Size = 0;  // of texts and bytes; numbers have theirs
  bool Descending = false;
};

// An order of records, and how it is stored.
struct RIndexForm {
  std::vector<RKeyPart> Parts;
  int KeysPerNode = 100;    // even, at least 4
  bool Duplicates = false;  // equal keys are allowed, and ordered by record number
};

// Compares the keys of two records: below zero, zero or above.
int CompareKeys(const RIndexForm& form, std::span<const std::uint8_t> left, std::span<const std::uint8_t> right);

struct RIndexEntry {
  int Number = 0;
  std::span<const std::uint8_t> Record;
};

// The file that stores an order, for programs that search it record by record: a B-tree in which every node but the
// root is at least half full.
platform::TBytes IndexCreateFile(const RIndexForm& form, std::vector<RIndexEntry> order);

// The keys that an index file has for the records from number `first` on, each as a record with its key fields set. A
// damaged file has none.
std::vector<platform::TBytes> FindKeysFrom(int first, const RIndexForm& form, platform::TBytes indexFile,
                                           std::size_t recordSize);

}  // namespace storage
