#pragma once

#include <optional>
#include <string_view>

#include "league/season/setup/GameSetup.h"
#include "platform/Link.h"
#include "storage/season/BoxscoreFiles.h"

namespace storage {
class TDataDiskCollection;
}  // namespace storage

// What the game program and the league program say to each other. The game program asks for a list, claims a
// game, has it authorized, and reports scores and the result. Every function that reads a block throws if it is
// damaged.
namespace season {

inline constexpr std::string_view RqListAuto = "RqListAuto", RqListManual = "RqListManual";
inline constexpr std::string_view PkRequestGame = "PkRequestGame", RqAuthorizeGame = "RqAuthorizeGame";
inline constexpr std::string_view PkUpdateScore = "PkUpdateScore";
inline constexpr std::string_view PkBoxscore = "PkBoxscore";  // an exhibition game; it needs no claim

// The words by which the league program tells the game program how to play.
inline constexpr std::string_view PlayAutoWord = "PlayAuto", PlayManualWord = "PlayManual", SpectatorWord = "Spectator";

using TGameList = std::optional<storage::TGameListCollection>;
platform::TBytes WriteGameList(const TGameList& list, storage::TGameControl control);
TGameList ReadGameList(platform::TLinkBlock block);

platform::TBytes WriteClaim(const storage::TGameListElement& game);
storage::TGameListElement ReadClaim(platform::TLinkBlock block);

// A game's set-up, with the organization of its teams. An empty block means that there is none.
struct RAuthorizedGame {
  std::string Disk;
  storage::TOrganizationId Organization = storage::TOrganizationId::None;
  RGameSetup Setup;
};
platform::TBytes WriteAuthorizedGame(const std::optional<RAuthorizedGame>& game);
std::optional<RAuthorizedGame> ReadAuthorizedGame(platform::TLinkBlock block);

// How a game stands. A final one has its boxscore, which agrees with the report.
struct RReportedGame {
  storage::RGameReport Report;
  std::optional<storage::TBoxscore> Boxscore;
};
platform::TBytes WriteReportedGame(const RReportedGame& game);
RReportedGame ReadReportedGame(platform::TLinkBlock block, const storage::TDataDiskCollection& disks);

}  // namespace season
