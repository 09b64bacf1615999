#pragma once

#include <optional>
#include <string>

#include "sound/basics/IdCollection.h"
#include "sound/sources/Source.h"

namespace sound {

// The sources of all channels. Those who name the same one share it.
class TQNSSourceCollection : public TSharedCollection<TQNSSource> {
public:
  // The id of the source, which is opened unless it is there: take a TUse of it. None: it can't be opened.
  std::optional<int> Open(TSourceKind kind, const std::string& name, const std::string& texts);
};

}  // namespace sound
