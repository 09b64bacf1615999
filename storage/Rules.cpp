#include "storage/Rules.h"

namespace storage {

TRules::TRules(const TBlock& block) : Name("(Unidentified)"), FSource(block) {
  Fields(codec::TReader(block), *this);
}

TRules::TBlock TRules::GetBlock() const {
  TBlock block = FSource;
  WriteRecord(*this, block);
  return block;
}

}  // namespace storage
