#pragma once

#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "storage/files/ObjectId.h"

// A message is what a channel plays in one go: a sequence of sounds. A sound of an archive may have gaps, its
// variables, and each of them is filled by a sequence again: "Here comes <first name, last name>".
namespace sound {

using TMessageKey = std::variant<int, std::string>;  // an archive's entry, or a file's name

struct TQNSMssgDescriptor;

struct TQNSMssgSeqCollection {
  static constexpr storage::TObjectId Id = storage::TObjectId::SoundMessageSequence;

  // The result is valid until the next item is added.
  TQNSMssgDescriptor& AddMessageItem(int source, TMessageKey key);

  std::vector<TQNSMssgDescriptor> Items;

  template <class TStream, class TObject>
  static void Fields(TStream& stream, TObject& sequence);
};

using TQNSMssgVarCollection = std::vector<std::optional<TQNSMssgSeqCollection>>;

struct TQNSMssgDescriptor {
  static constexpr storage::TObjectId Id = storage::TObjectId::SoundMessageDescriptor;

  // An empty sequence for the variable after the last, or for the given one: null if that has one already. The result
  // is valid until the next variable is added.
  TQNSMssgSeqCollection& AddVariableSequence();
  TQNSMssgSeqCollection* AddVariableSequence(std::size_t index);

  bool IsSequenceUsed(std::size_t index) const { return index < Variables.size() && Variables[index]; }
  const TQNSMssgSeqCollection* GetSequence(std::size_t index) const;  // null: the variable stays silent

  int Source = 0;  // by the number under which it was attached to the channel
  TMessageKey Key;
  TQNSMssgVarCollection Variables;

  template <class TStream, class TObject>
  static void Fields(TStream& stream, TObject& item);
};

}  // namespace sound
