#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "storage/files/Ids.h"
#include "storage/files/Symbols.h"

namespace storage {

class TDataDisk;
class TOrganization;
class TPlayer;

// What players can be sorted by. Statistics are from the season that a card was made from; the best come first.
enum class TPlayerSortKey : std::uint8_t {
  None,
  Name,
  BattingAverage,
  SluggingAverage,
  OnBasePercentage,
  RunsCreatedPerGame,
  RunsCreated,
  EarnedRunAverage,
  OutsPitched,
  IsolatedPower,
  Bats,
  Throws,
  PositionGroup,
  RatingInGroup,  // by position group, then by the rating for it
  Speed,
  Stealing,
  GamesStarted,
  FieldingGames,
  Team,
  AtBats,
  TotalAverage,
  HomeRuns,
  Wins,
  Saves,
  WalksPerNine,
  Value,  // TPlayer::GetValue
  StrikeoutsPerNine
};
using TPlayerSortKeys = std::array<TPlayerSortKey, 4>;

// How a sorted list is stored.
struct RPlayerSort {
  TPlayerSortKeys Keys{};
  std::vector<TPlayerId> Players;

  static constexpr TObjectId Id = TObjectId::PlayerSort;
  template <class TStream, class TObject>
  static void Fields(TStream& stream, TObject& sort) {
    auto count = static_cast<std::uint16_t>(sort.Players.size());
    stream.U16(count);
    for (auto& key : sort.Keys) stream.U8(key);
    if constexpr (TStream::IsReading) sort.Players.resize(stream.CheckCount(count, 2));
    for (auto& player : sort.Players) stream.U16(player);
  }
};

// Players of one data disk in the order of up to four keys, then by id. A change of a player doesn't move him.
class TPlayerGeneralSort {
public:
  // Without an organization nobody has a team. Disk and organization outlive the list.
  explicit TPlayerGeneralSort(const TPlayerSortKeys& keys, const TOrganization* organization = nullptr);
  TPlayerGeneralSort(const TDataDisk& disk, const RPlayerSort& stored);  // ids that the disk doesn't have drop out

  const TPlayerSortKeys& GetKeys() const { return FKeys; }
  const std::vector<const TPlayer*>& GetPlayers() const { return FPlayers; }

  void Insert(const TPlayer& player);                     // does nothing if he is in it already
  int Compare(const TPlayer& a, const TPlayer& b) const;  // below zero: a comes first

private:
  TPlayerSortKeys FKeys;
  const TOrganization* FOrganization;
  std::vector<const TPlayer*> FPlayers;
};

// A sorted list under a name, as a data disk keeps it.
struct TSavePlayerSort : TSymbol {
  RPlayerSort Sort;

  static constexpr TObjectId Id = TObjectId::SavedPlayerSort;
  template <class TStream, class TObject>
  static void Fields(TStream& stream, TObject& saved) {
    TSymbol::Fields(stream, saved);
    stream.Object(saved.Sort);
  }
};

}  // namespace storage
