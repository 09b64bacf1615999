#pragma once

#include <map>
#include <tuple>

#include "sound/sources/Source.h"

namespace sound {

// A WAVE table, read whole: a loop for each of its states, and sounds that lead from one state to another.
class TWGSource final : public TQNSSource {
public:
  explicit TWGSource(const std::string& file);  // throws an EFileError

  std::optional<RWaveFormat> GetFormat() const override { return FFormat; }
  std::size_t MemorySize() const override { return FData->size(); }
  long CountAcquisitions() const override;

  // Of the sounds between these states the one whose length is nearest. Null: there is none.
  std::shared_ptr<TWaveBuffer> FindTransition(int from, int to, std::int64_t length) const;

private:
  RWaveFormat FFormat;
  std::shared_ptr<const platform::TBytes> FData;
  std::map<std::tuple<int, int, std::int64_t>, std::shared_ptr<TWaveBuffer>> FTransitions;  // from, to, length
};

}  // namespace sound
