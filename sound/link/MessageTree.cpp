#include "sound/link/MessageTree.h"

#include <utility>

#include "storage/files/ObjectStream.h"

namespace sound {

namespace {

enum class TKeyKind : std::uint8_t { Number = 1, Name = 2 };

constexpr storage::RCollectionForm SequenceForm = {.Limit = 5, .Delta = 5};
constexpr storage::RCollectionForm VariablesForm = {storage::TObjectId::SoundMessageVariables, 5, 2};

}  // namespace

TQNSMssgDescriptor& TQNSMssgSeqCollection::AddMessageItem(int source, TMessageKey key) {
  Items.push_back({source, std::move(key)});
  return Items.back();
}

template <class TStream, class TObject>
void TQNSMssgSeqCollection::Fields(TStream& stream, TObject& sequence) {
  stream.Items(SequenceForm, sequence.Items);
}

TQNSMssgSeqCollection& TQNSMssgDescriptor::AddVariableSequence() {
  return *AddVariableSequence(Variables.size());
}

TQNSMssgSeqCollection* TQNSMssgDescriptor::AddVariableSequence(std::size_t index) {
  if (IsSequenceUsed(index)) return nullptr;
  if (index >= Variables.size()) Variables.resize(index + 1);
  return &Variables[index].emplace();
}

const TQNSMssgSeqCollection* TQNSMssgDescriptor::GetSequence(std::size_t index) const {
  return IsSequenceUsed(index) ? &*Variables[index] : nullptr;
}

template <class TStream, class TObject>
void TQNSMssgDescriptor::Fields(TStream& stream, TObject& item) {
  stream.I32(item.Source);
  TKeyKind kind = std::holds_alternative<int>(item.Key) ? TKeyKind::Number : TKeyKind::Name;
  stream.U8(kind);
  if constexpr (TStream::IsReading) {
    if (kind != TKeyKind::Number && kind != TKeyKind::Name) stream.Refuse("A sound has neither a number nor a name.");
    if (kind == TKeyKind::Name) item.Key = std::string();
  }
  kind == TKeyKind::Number ? stream.I32(std::get<int>(item.Key)) : stream.Text(std::get<std::string>(item.Key));
  if (TStream::IsReading || !item.Variables.empty()) {
    stream.Collection(VariablesForm, item.Variables);
  } else {
    storage::TObjectId none = storage::TObjectId::None;
    stream.U16(none);
  }
}

template void TQNSMssgSeqCollection::Fields(storage::TObjReader&, TQNSMssgSeqCollection&);
template void TQNSMssgSeqCollection::Fields(storage::TObjWriter&, const TQNSMssgSeqCollection&);

}  // namespace sound
