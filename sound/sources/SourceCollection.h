#pragma once

#include <optional>
#include <string>

#include "sound/basics/IdCollection.h"
#include "sound/sources/Source.h"

namespace sound {

// The sources of all channels. Channels that name the same source share it.
class TQNSSourceCollection : public TSharedCollection<TQNSSource> {
public:
  // Finds the source or opens it, and gives its id; the caller has to take a TUse of it. None: it can't be opened.
  std::optional<int> Open(TSourceKind kind, const std::string& name, const std::string& texts);
};

}  // namespace sound
