#include "storage/files/IndexFile.h"

#include <algorithm>
#include <stdexcept>
#include <string>
#include <utility>

#include "storage/files/AllocatedFile.h"
#include "storage/files/Record.h"
#include "storage/files/Symbols.h"

namespace storage {

namespace {

using TRecordBytes = std::span<const std::uint8_t>;

std::size_t GetSize(const RKeyPart& part) {
  switch (part.Type) {
    case TKeyType::Byte: return 1;
    case TKeyType::Word:
    case TKeyType::Integer16: return 2;
    case TKeyType::Integer32: return 4;
    default: return part.Size;
  }
}

std::int64_t GetNumber(const RKeyPart& part, TRecordBytes record) {
  const codec::TReader reader(record);
  std::int64_t number = 0;
  if (part.Type == TKeyType::Byte) reader.U8(part.At, number);
  if (part.Type == TKeyType::Word) reader.U16(part.At, number);
  if (part.Type == TKeyType::Integer16) reader.I16(part.At, number);
  if (part.Type == TKeyType::Integer32) reader.I32(part.At, number);
  return number;
}

std::string GetText(const RKeyPart& part, TRecordBytes record) {
  std::string text;
  codec::TReader(record).ZeroText(part.At, part.Size, text);
  return text;
}

int CompareParts(const RKeyPart& part, TRecordBytes left, TRecordBytes right) {
  switch (part.Type) {
    case TKeyType::Text: return GetText(part, left).compare(GetText(part, right));
    case TKeyType::TextAnyCase: return CompareNames(GetText(part, left), GetText(part, right));
    case TKeyType::Bytes: {
      const auto l = left.subspan(part.At, part.Size), r = right.subspan(part.At, part.Size);
      return std::ranges::lexicographical_compare(l, r) ? -1 : !std::ranges::equal(l, r);
    }
    default: {
      const std::int64_t l = GetNumber(part, left), r = GetNumber(part, right);
      return (l > r) - (l < r);
    }
  }
}

constexpr std::size_t NodeHeaderSize = 6, RootPlace = 5;

std::size_t IndexKeySize(const RIndexForm& form) {
  std::size_t size = 0;
  for (const RKeyPart& part : form.Parts) size += GetSize(part);
  return size;
}

// A record's number, the node with the keys behind it, and its key.
std::size_t GetEntrySize(const RIndexForm& form) {
  return 8 + IndexKeySize(form);
}

std::size_t GetNodeSize(const RIndexForm& form) {
  return NodeHeaderSize + static_cast<std::size_t>(form.KeysPerNode) * GetEntrySize(form);
}

class TIndexWriter {
public:
  explicit TIndexWriter(const RIndexForm& form)
      : FForm(form), FKeySize(IndexKeySize(form)), FNode(GetNodeSize(form)), FFile(FNode.size()) {}

  // From the leaves up: each level spreads its keys evenly over as few nodes as hold them, and the keys between two
  // nodes are the level above. A level has one more child than it has keys.
  platform::TBytes Write(std::vector<RIndexEntry> keys) {
    const int header = FFile.APIAddRecord(FNode);
    std::vector<int> children(keys.size() + 1, 0);
    while (!keys.empty()) {
      const std::size_t most = static_cast<std::size_t>(FForm.KeysPerNode) + 1;
      const std::size_t nodes = (children.size() + most - 1) / most;
      std::vector<RIndexEntry> keysAbove;
      std::vector<int> childrenAbove;
      for (std::size_t node = 0; node < nodes; ++node) {
        const std::size_t first = node * children.size() / nodes;
        const std::size_t last = (node + 1) * children.size() / nodes - 1;
        childrenAbove.push_back(AddNode(std::span(keys).subspan(first, last - first), &children[first]));
        if (last < keys.size()) keysAbove.push_back(keys[last]);
      }
      keys = std::move(keysAbove);
      children = std::move(childrenAbove);
    }
    FFile.APIWriteRecord(header, MakeHeader(children.front()));
    return FFile.GetBytes();
  }

private:
  const platform::TBytes& MakeHeader(int root) {
    std::ranges::fill(FNode, std::uint8_t{0});
    const codec::TWriter header(FNode);
    header.U16(0, FForm.KeysPerNode);
    header.U8(2, FForm.Duplicates);
    header.U16(3, FKeySize);
    header.I32(RootPlace, root);
    header.U16(9, FForm.Parts.size());
    std::size_t at = 11;
    for (const RKeyPart& part : FForm.Parts) {
      header.U8(at, part.Type);
      header.U8(at + 1, part.Descending);
      header.U16(at + 2, GetSize(part));
      at += 4;
    }
    return FNode;
  }

  int AddNode(std::span<const RIndexEntry> keys, const int* children) {
    std::ranges::fill(FNode, std::uint8_t{0});
    const codec::TWriter node(FNode);
    node.U16(0, keys.size());
    node.I32(2, *children);
    std::size_t at = NodeHeaderSize;
    for (const RIndexEntry& key : keys) {
      node.I32(at, key.Number);
      node.I32(at + 4, *++children);
      BuildKey(key.Record, &FNode[at + 8]);
      at += GetEntrySize(FForm);
    }
    return FFile.APIAddRecord(FNode);
  }

  void BuildKey(TRecordBytes record, std::uint8_t* to) const {
    for (const RKeyPart& part : FForm.Parts) to = std::ranges::copy(record.subspan(part.At, GetSize(part)), to).out;
  }

  const RIndexForm& FForm;
  std::size_t FKeySize;
  platform::TBytes FNode;  // the one being made
  RDataFile FFile;
};

// Goes through a stored tree in the order of its keys. Throws if anything is wrong with it.
class TIndexReader {
public:
  TIndexReader(const RIndexForm& form, platform::TBytes bytes, std::size_t recordSize)
      : FForm(form), FFile(std::move(bytes), GetNodeSize(form), {}), FKey(recordSize) {}

  std::vector<platform::TBytes> FindKeysFrom(int first) {
    constexpr int header = 1;
    FFirst = first;
    ReadNode(GetInteger(FFile.APIReadRecord(header), RootPlace), 0);
    return std::move(FFound);
  }

private:
  static int GetInteger(TRecordBytes node, std::size_t at) {
    int number = 0;
    codec::TReader(node).I32(at, number);
    return number;
  }

  static void Require(bool condition) {
    if (!condition) throw std::runtime_error("An index file is damaged.");
  }

  // A node that is reached twice breaks the order of the keys.
  void ReadNode(int number, int depth) {
    constexpr int deepest = 16;
    if (number == 0) return;
    const TRecordBytes node = FFile.APIReadRecord(number);
    int count = 0;
    codec::TReader(node).U16(0, count);
    Require(depth < deepest && count >= 1 && count <= FForm.KeysPerNode);
    ReadNode(GetInteger(node, 2), depth + 1);
    for (std::size_t at = NodeHeaderSize; count > 0; --count, at += GetEntrySize(FForm)) {
      ReadKey(node.subspan(at + 8), GetInteger(node, at));
      ReadNode(GetInteger(node, at + 4), depth + 1);
    }
  }

  void ReadKey(TRecordBytes key, int number) {
    for (const RKeyPart& part : FForm.Parts) {
      std::ranges::copy(key.first(GetSize(part)), FKey.begin() + part.At);
      key = key.subspan(GetSize(part));
    }
    const int order = FLastKey.empty() ? -1 : CompareKeys(FForm, FLastKey, FKey);
    Require(order < 0 || (order == 0 && FForm.Duplicates && FLastNumber < number));
    FLastKey = FKey;
    FLastNumber = number;
    if (number >= FFirst) FFound.push_back(FKey);
  }

  const RIndexForm& FForm;
  const RDataFile FFile;
  platform::TBytes FKey, FLastKey;
  int FFirst = 0, FLastNumber = 0;
  std::vector<platform::TBytes> FFound;
};

}  // namespace

int CompareKeys(const RIndexForm& form, TRecordBytes left, TRecordBytes right) {
  for (const RKeyPart& part : form.Parts) {
    if (const int result = CompareParts(part, left, right)) return part.Descending ? -result : result;
  }
  return 0;
}

platform::TBytes IndexCreateFile(const RIndexForm& form, std::vector<RIndexEntry> order) {
  return TIndexWriter(form).Write(std::move(order));
}

std::vector<platform::TBytes> FindKeysFrom(int first, const RIndexForm& form, platform::TBytes indexFile,
                                           std::size_t recordSize) {
  try {
    return TIndexReader(form, std::move(indexFile), recordSize).FindKeysFrom(first);
  } catch (const std::exception&) {
    return {};
  }
}

}  // namespace storage
