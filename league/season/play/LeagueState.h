#pragma once

#include <vector>

#include "league/season/results/GameResults.h"
#include "storage/disks/DataDisks.h"

namespace season {

// Tells the league program's window what has changed. Most calls come while a game program is waiting for its answer:
// open no box and run no events.
class TLeagueObserver {
public:
  virtual void OrganizationChanging() {}  // destroy everything that refers to it or to its disk's players
  virtual void OrganizationChanged() {}
  virtual void GameChanged(storage::TComponentId /*home*/, int /*day*/) {}  // its state, score or files
  virtual void DayChanged() {}
  virtual void PlayChanged() {}  // who plays or waits, the kind of play or the stop mode
  virtual void UnscheduledGamesChanged() {}

protected:
  ~TLeagueObserver() = default;
};

// The organization that the league program works on. Disks, notices and observers must outlive it. Notices, too, can
// come while a game program is waiting: show them later, from the event loop.
class TLeagueState {
public:
  TLeagueState(storage::TDataDiskCollection& disks, platform::TNotices& notices, std::uint32_t seed)
      : FDisks(disks), FNotices(notices), FRandom(seed) {}

  storage::TRules DefaultRules;  // for games that have no others
  THighlightCutoffs Cutoffs = UsualCutoffs;

  storage::TDataDiskCollection& GetDataDiskList() const { return FDisks; }
  platform::TNotices& GetNotices() const { return FNotices; }
  platform::TRandom& GetRandom() { return FRandom; }

  // Both are null while no organization is loaded.
  storage::TOrganization* GetOrganization() const { return FCurrentOrganization; }
  storage::TSchedule* GetSchedule() const;
  bool IsReady() const;   // it has two teams or more
  bool IsLocked() const;  // its statistics are protected

  // Throws if the schedule can't be read; then nothing changes. If the former organization is on another data disk,
  // that disk is closed and loses its unsaved changes: ask the user first.
  void SetCurrentOrganization(storage::TOrganization& organization);
  void ResetCurrentOrganization();  // before its objects end

  bool IsModified() const;
  bool HasChanges() const;  // that a save would write
  bool HasUnsavedLosses() const;
  bool Save();            // the data disk. False: it failed, and the user was told; the changes stay
  void DiscardChanges();  // reads the disk again; none is loaded when the organization is gone

  TGameResults GetResults();  // of the loaded schedule

  void AddObserver(TLeagueObserver& observer) { FObservers.push_back(&observer); }
  void RemoveObserver(TLeagueObserver& observer) { std::erase(FObservers, &observer); }

  template <class... TArguments>
  void Tell(void (TLeagueObserver::*event)(TArguments...), std::type_identity_t<TArguments>... arguments) const {
    for (TLeagueObserver* observer : FObservers) (observer->*event)(arguments...);
  }

private:
  storage::TDataDiskCollection& FDisks;
  platform::TNotices& FNotices;
  platform::TRandom FRandom;
  storage::TOrganization* FCurrentOrganization = nullptr;
  std::vector<TLeagueObserver*> FObservers;
};

// Saves a data disk. False: it failed, and the user was told.
bool SaveChanges(storage::TDataDisk& disk, platform::TNotices& notices);

}  // namespace season
