#include "storage/teams/PlayerKeys.h"

namespace storage {

namespace {

enum class TEntry : std::uint16_t { None = 0, Player = 1400 };

}  // namespace

std::vector<TPlayerId> LoadKeyList(TObjReader& stream) {
  std::size_t count = 0;
  stream.U16(count);
  std::vector<TPlayerId> players;
  for (stream.CheckCount(count, sizeof(TEntry)); count > 0; --count) {
    TEntry entry{};
    stream.U16(entry);
    if (entry == TEntry::None) continue;
    if (entry != TEntry::Player) stream.Refuse("A list of players contains something else.");
    std::string disk;
    stream.Text(disk);
    stream.U16(players.emplace_back());
  }
  return players;
}

void StoreKeyList(TObjWriter& stream, const std::string& disk, const std::vector<TPlayerId>& players) {
  stream.U16(players.size());
  for (const TPlayerId player : players) {
    stream.U16(TEntry::Player);
    stream.Text(disk);
    stream.U16(player);
  }
}

}  // namespace storage
