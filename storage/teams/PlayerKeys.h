#pragma once

#include <string>
#include <vector>

#include "storage/files/Ids.h"
#include "storage/files/ObjectStream.h"

namespace storage {

// Lists of players as rosters and other programs get them: each with the name of his data disk, which the reader knows
// already. Places without a player are left out.
std::vector<TPlayerId> LoadKeyList(TObjReader& stream);
void StoreKeyList(TObjWriter& stream, const std::string& disk, const std::vector<TPlayerId>& players);

}  // namespace storage
