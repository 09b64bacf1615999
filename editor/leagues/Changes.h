#pragma once

#include <functional>
#include <string>
#include <vector>

#include "editor/leagues/Model.h"

namespace lineups {
class TLineupSheet;
}  // namespace lineups

namespace editor {

enum class TComponentChange {
  Removed = 1,  // told before it goes; what lies in it goes too, without a notice of its own
  Added,
  Changed,  // its names or its place
  FarmLinks,
  Lineups,
  Roster,
  TurnOver,  // a person has had his turn for this team in a draft
};

enum class TPlayerChange {
  Removed = 1,  // from the team
  Added,
  Edited,
  PitcherKind,  // he became a pitcher, or ceased to be one
};

enum class TDraftKind { None, Waiver, Player };

struct tCompPlayerRec {
  TBBComponent& Component;  // the team that he joined or left, or the organization in which he was edited
  const TPlayer& Player;
  TDraftKind Draft = TDraftKind::None;  // the draft whose pick or cut it is
};

// Hears of everything that is edited. The object that a notice names may be gone after the call: keep ids. Notices come
// by the hundred, so note what is out of date and renew it later; change nothing, and ask the user nothing.
class TChangeObserver {
public:
  virtual void WMComponentChange(TComponentChange, TBBComponent&) {}
  virtual void WMPlayerChange(TPlayerChange, const tCompPlayerRec&) {}
  virtual void WMRefreshData() {}               // anything may look different, as after a save
  virtual void WMDeleteDataDisk(TDataDisk&) {}  // before it goes

  // The saved draft of that kind has changed, or whose turn it is; or it has begun, paused or ended.
  virtual void WMDRNewDraftReport(TOrganization&, TDraftKind) {}
  virtual void WMDRDraftPlayer(TTeam&) {}  // a person's turn has begun, in either kind of draft

  // By the optimizer, which was given `source`.
  virtual void WMLineupSaved(TTeam&, const std::string& /*name*/, const lineups::TLineupSheet& /*source*/) {}

  // A saved player list was stored or deleted by `sender`.
  virtual void WMSavedListChanged(TDataDisk&, const std::string& /*name*/, const void* /*sender*/) {}
  virtual void FiltersSwitched(bool /*on*/) {}  // one switch serves all player lists

protected:
  ~TChangeObserver() = default;
};

// The hub through which all that shows a data disk stays in step. Observers may come and go during a notice.
class TChanges {
public:
  void Add(TChangeObserver& observer) { FObservers.push_back(&observer); }
  void Remove(TChangeObserver& observer) { std::erase(FObservers, &observer); }

  void Tell(const std::function<void(TChangeObserver&)>& notice) const;
  void NotifyComponentChange(TComponentChange change, TBBComponent& component) const;
  void NotifyPlayerChange(TPlayerChange change, const tCompPlayerRec& record) const;
  void NotifyDraftChange(TOrganization& organization, TDraftKind kind) const;
  void NotifyRefresh() const;

private:
  std::vector<TChangeObserver*> FObservers;
};

}  // namespace editor
