#include "league/season/play/Protocol.h"

#include <algorithm>

#include "platform/Text.h"
#include "storage/disks/DataDisks.h"
#include "storage/files/ObjectStream.h"

namespace season {

namespace {

using platform::TBytes;
using platform::TLinkBlock;
using storage::TObjReader;
using storage::TObjWriter;

constexpr std::size_t ReportedNameLength = 8;

// A game of a list as it is claimed: 24 bytes.
struct RClaimRecord {
  static constexpr std::size_t Size = 24;

  storage::TGameListElement Game;

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& claim) {
    codec.U16(4, claim.Game.HomeTeam);
    codec.U16(6, claim.Game.VisitingTeam);
    codec.I16(8, claim.Game.Day);
    codec.Part(10, claim.Game.Date);
    codec.U8(14, claim.Game.Kind);
    codec.I16(16, claim.Game.GameOfDay);
    codec.I16(18, claim.Game.VisitorsGameNumber);
    codec.I16(20, claim.Game.HomeGameNumber);
    codec.U8(22, claim.Game.State);
  }
};

// The fields of a set-up in their order, for reading and for writing.
template <class TStream, class TGame>
void AuthorizedGame(TStream& stream, TGame& game) {
  auto& rules = game.Setup.Rules;
  storage::RRulesObject object{rules.GetBlock()};
  stream.Object(object);
  if constexpr (TStream::IsReading) rules = storage::TRules(object.Block);
  for (auto* text : {&rules.Name, &rules.SecondText, &rules.ThirdText}) stream.Text(*text);
  for (auto* side : {&game.Setup.Home, &game.Setup.Visitors}) {
    stream.Text(game.Disk);
    stream.U16(game.Organization);
    stream.U16(side->Team);
    stream.Object(side->Manager);
    stream.Object(side->Lineup);
    if (!TStream::IsReading && side->Statuses.empty()) {
      auto none = storage::TObjectId::None;
      stream.U16(none);
    } else {
      stream.Collection({.Limit = static_cast<std::int16_t>(side->Statuses.size()), .Delta = 5}, side->Statuses);
    }
  }
}

void ExpectEnd(const TObjReader& stream) {
  if (stream.GetBytesLeft() > 0) stream.Refuse("It is too long.");
}

const storage::TDataDisk* FindReportedDisk(const storage::TDataDiskCollection& disks, std::string_view name) {
  for (const auto& disk : disks.GetDataDiskList()) {
    if (platform::EqualsInAnyCase(disk->GetName().substr(0, ReportedNameLength), name)) return disk.get();
  }
  return nullptr;
}

bool KnowsAllPlayers(const storage::TTeamBoxscore& team) {
  if (team.Stats.Players.size() != team.Players.size() || team.Statuses.size() != team.Players.size()) return false;
  for (std::size_t i = 0; i < team.Players.size(); ++i) {
    if (team.Stats.Players[i] && !team.Players[i]) return false;
  }
  return true;
}

void CheckBoxscore(const TObjReader& stream, const storage::RGameReport& report, const storage::TBoxscore& boxscore) {
  if (boxscore.Status != report.Result.Status)
    stream.Refuse("The boxscore and the result disagree on how the game ended.");
  for (const storage::TSide side : {storage::TSide::Visitors, storage::TSide::Home}) {
    const storage::TTeamBoxscore& team = boxscore.Of(side);
    if (team.Key.Team != (side == storage::TSide::Home ? report.HomeTeam : report.VisitingTeam)) {
      stream.Refuse("The boxscore is for other teams.");
    }
    if (team.Stats.Totals.Runs != report.Result.Of(side).Runs) stream.Refuse("The boxscore's score is different.");
    if (!KnowsAllPlayers(team)) stream.Refuse("The boxscore names unknown players.");
  }
}

}  // namespace

TBytes WriteGameList(const TGameList& list, storage::TGameControl control) {
  const std::string line = control == storage::TGameControl::Manual ? "HVServer : Manual Game List. Sent "
                                                                    : "HVServer : Auto Game List. Sent ";
  TObjWriter stream;
  stream.Text(line + (list ? std::to_string(list->Games.size()) : "none"));
  stream.Object(list);
  return stream.TakeBytes();
}

TGameList ReadGameList(TLinkBlock block) {
  if (block.empty()) return {};
  TObjReader stream(block, "The list of games");
  std::string line;
  TGameList list;
  stream.Text(line);
  stream.Object(list);
  return list;
}

TBytes WriteClaim(const storage::TGameListElement& game) {
  TObjWriter stream;
  stream.Record(RClaimRecord{game});
  return stream.TakeBytes();
}

storage::TGameListElement ReadClaim(TLinkBlock block) {
  TObjReader stream(block, PkRequestGame);
  RClaimRecord claim;
  stream.Record(claim);
  ExpectEnd(stream);
  return claim.Game;
}

TBytes WriteAuthorizedGame(const std::optional<RAuthorizedGame>& game) {
  TObjWriter stream;
  if (game) AuthorizedGame(stream, *game);
  return stream.TakeBytes();
}

std::optional<RAuthorizedGame> ReadAuthorizedGame(TLinkBlock block) {
  if (block.empty()) return {};
  TObjReader stream(block, "The game's set-up");
  RAuthorizedGame game;
  AuthorizedGame(stream, game);
  return game;
}

TBytes WriteReportedGame(const RReportedGame& game) {
  storage::RGameReport report = game.Report;
  report.HasBoxscore = game.Boxscore.has_value();
  TObjWriter stream;
  stream.Record(report);
  if (game.Boxscore) WriteBoxscore(stream, *game.Boxscore);
  return stream.TakeBytes();
}

RReportedGame ReadReportedGame(TLinkBlock block, const storage::TDataDiskCollection& disks) {
  TObjReader stream(block, "The game's report");
  RReportedGame game;
  stream.Record(game.Report);
  const storage::TGameStatus status = game.Report.Result.Status;
  if (game.Report.Tag != storage::RGameReport().Tag) stream.Refuse("Its marker is missing.");
  if (status == storage::TGameStatus::None || status > storage::TGameStatus::Cancelled)
    stream.Refuse("Unknown status.");
  if (game.Report.HasBoxscore != IsFinal(status))
    stream.Refuse("A finished game must have a boxscore, and no other game may have one.");
  if (game.Report.HasBoxscore) {
    const storage::TDataDisk* disk = FindReportedDisk(disks, game.Report.Disk);
    if (!disk) stream.Refuse("Its data disk isn't installed.");
    game.Boxscore = ReadBoxscore(stream, *disk);
    CheckBoxscore(stream, game.Report, *game.Boxscore);
  }
  ExpectEnd(stream);
  return game;
}

}  // namespace season
