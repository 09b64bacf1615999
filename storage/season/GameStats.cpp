#include "storage/season/GameStats.h"

#include <algorithm>
#include <stdexcept>

#include "storage/files/ObjectStream.h"

namespace storage {

namespace {

const TPlayerStats::RStint& GetOldest(const TPlayerStats& player) {
  return player.GetStints().empty() ? player.Now : player.GetStints().front();
}

}  // namespace

std::vector<TPosition> TPlayerStats::GetPositionsPlayed() const {
  std::vector<TPosition> positions;
  const auto add = [&](const RStint& stint) {
    const TPosition position = stint.Record.Position;
    if (position != TPosition::None && std::ranges::find(positions, position) == positions.end()) {
      positions.push_back(position);
    }
  };
  for (const RStint& stint : FStints) add(stint);
  add(Now);
  return positions;
}

TPosition TPlayerStats::StartingPosition() const {
  const RPlayerGameRecord& first = GetOldest(*this).Record;
  return first.Is(TGameFlag::Started) ? first.Position : TPosition::None;
}

const TPlayerStats::RStint* TPlayerStats::GetStartingStint() const {
  if (!Now.Record.Is(TGameFlag::Started)) return nullptr;
  for (std::size_t i = 0; i < FStints.size(); ++i) {
    const RPlayerGameRecord& older = FStints[i].Record;
    const RPlayerGameRecord& newer = i + 1 < FStints.size() ? FStints[i + 1].Record : Now.Record;
    const bool relieving = older.Is(TGameFlag::Relieved) && newer.Is(TGameFlag::Relieved);
    if (older.Position != newer.Position || (newer.Position == TPosition::Pitcher && !relieving)) return &FStints[i];
  }
  return &Now;
}

TPitchingRole TPlayerStats::PitchingRole() const {
  const auto positions = GetPositionsPlayed();
  if (std::ranges::find(positions, TPosition::Pitcher) == positions.end()) return TPitchingRole::None;
  if (Now.Record.Is(TGameFlag::Relieved)) return TPitchingRole::Relief;
  if (Now.Record.Is(TGameFlag::Started)) return TPitchingRole::Starting;
  throw std::range_error("Invalid Pitching Role State.");
}

RPlayerGameRecord TPlayerStats::GetStintStatistics(std::size_t stint) const {
  constexpr std::size_t firstCounter = 9;
  const RPlayerGameRecord& end = stint < FStints.size() ? FStints[stint].Record : Now.Record;
  if (stint == 0) return end;
  const RPlayerGameRecord& start = FStints.at(stint - 1).Record;

  std::array<std::uint8_t, RPlayerGameRecord::Size> counts{}, before{};
  WriteRecord(end, counts);
  WriteRecord(start, before);
  for (std::size_t i = firstCounter; i < counts.size(); ++i) {
    counts[i] = static_cast<std::uint8_t>(counts[i] - std::min(counts[i], before[i]));
  }
  auto own = ReadRecord<RPlayerGameRecord>(counts);
  own.Position = end.Position;
  own.Flags = static_cast<std::uint16_t>(end.Flags & ~start.Flags);
  return own;
}

void TPlayerStats::ClearMarksInChain() {
  const bool openSituation = Now.Record.Is(TGameFlag::SaveSituation) && !Now.Record.Is(TGameFlag::BlownSave);
  if (!Now.Record.Is(TGameFlag::Hold) && !openSituation) return;
  ClearInChain(TGameFlag::SaveSituation);
  ClearInChain(TGameFlag::Hold);
}

void TPlayerStats::ClearHold() {
  if (Now.Record.Is(TGameFlag::Hold)) ClearInChain(TGameFlag::Hold);
}

void TPlayerStats::ClearInChain(TGameFlag flag) {
  Now.Record.Set(flag, false);
  for (RStint& stint : FStints) stint.Record.Set(flag, false);
}

// Each stint holds the one before it as an object of its own.
template <class TStream, class TObject>
void TPlayerStats::Fields(TStream& stream, TObject& player) {
  std::optional<TPlayerStats> previous;
  if constexpr (!TStream::IsReading) {
    if (!player.FStints.empty()) {
      previous.emplace().Now = player.FStints.back();
      previous->FStints.assign(player.FStints.begin(), player.FStints.end() - 1);
    }
  }
  stream.Object(previous);
  if constexpr (TStream::IsReading) {
    if (previous) {
      player.FStints = std::move(previous->FStints);
      player.FStints.push_back(previous->Now);
    }
  }
  stream.I8(player.Now.BattingEntry);
  stream.I8(player.Now.PitchingEntry);
  bool hasPlayed = player.Now.Record.SlotAtEntry != 0 || player.Now.Record.Position != TPosition::None;
  stream.U8(hasPlayed);
  if (hasPlayed) stream.Record(player.Now.Record);
}
template void TPlayerStats::Fields(TObjReader&, TPlayerStats&);
template void TPlayerStats::Fields(TObjWriter&, const TPlayerStats&);

template <class TStream, class TObject>
void TTeamStats::Fields(TStream& stream, TObject& team) {
  stream.Record(team.Totals);
  stream.Collection({.Limit = static_cast<std::int16_t>(team.Players.size())}, team.Players);
}
template void TTeamStats::Fields(TObjReader&, TTeamStats&);
template void TTeamStats::Fields(TObjWriter&, const TTeamStats&);

}  // namespace storage
