#pragma once

#include <optional>
#include <string>
#include <vector>

#include "storage/season/InjuryRecord.h"

namespace storage {
class TAPMManager;
class TSchedule;
class TTeam;
struct tYTDInjuredPlayer;
}  // namespace storage

namespace league {

// A player with his record of the injury management, as the user is changing it.
struct tPlyrListElement {
  const storage::TPlayer* Player = nullptr;
  const storage::TTeam* Team = nullptr;  // none: he plays for nobody
  storage::RGameDay When;                // his next game
  storage::TPlayerAPMStatus Status;
  int InjuryEnd = 0;  // the day on which he is over his injury, even when a disabled list keeps him longer
  bool IsModified = false;

  bool HasRecord() const { return Status.UsageRole != storage::TUsageRole::None; }
  bool IsPitcher() const { return !IsPositionPlayer(Status.UsageRole); }
  bool IsInitial() const { return Status.Kind == storage::TAimRecordKind::Initial; }
  int GetDaysLeft() const { return APMInjuryDaysLeft(Status, GetFirstCountedDay(Status.Restriction)); }
  int GetFirstCountedDay(storage::TRestriction restriction) const;  // of the days that this keeps him out
};

constexpr bool IsDisabledList(storage::TRestriction restriction) {
  return restriction >= storage::TRestriction::SevenDayList && restriction <= storage::TRestriction::SixtyDayList;
}

// The initial or the current records of a team with its farm team, or of all players of a data disk, by name. Changes
// stay here until they are saved. The schedule outlives it, and its injury management is on.
class TPlayerStatusList {
public:
  TPlayerStatusList(storage::TSchedule& schedule, storage::TAimRecordKind kind, const storage::TTeam* team);

  const storage::TSchedule& GetSchedule() const { return FSchedule; }
  bool IsInitial() const { return FKind == storage::TAimRecordKind::Initial; }
  bool IncludesFarm() const { return FIncludesFarm; }
  const std::vector<tPlyrListElement>& GetElements() const { return FElements; }

  void Change(std::size_t element, const storage::TPlayerAPMStatus& status);
  bool IsChanged() const;

  // At once; all other changes on the disk stay unsaved. A new or changed placement on a disabled list goes into the
  // list of injuries.
  void Save();
  // Saves, and calculates the position players' initial records again.
  void RecomputeSeasonFactors(bool fullSeason);

private:
  void Add(const storage::TPlayer& player, const storage::TTeam* team);
  std::optional<storage::tYTDInjuredPlayer> GetNewPlacement(const tPlyrListElement& element) const;
  storage::TAPMManager& GetManager() const;

  storage::TSchedule& FSchedule;
  storage::TAimRecordKind FKind;
  bool FIncludesFarm = false;
  std::vector<tPlyrListElement> FElements;
};

}  // namespace league
