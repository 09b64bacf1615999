#pragma once

#include <functional>

#include "dialogs/pickers/DlgSelectBBObject.h"
#include "storage/disks/ComponentKey.h"

namespace dialogs {

enum class TSelectionLevel { DataDisk, Organization, League, Division, Team };

// The picker of league program, editor and statistics program: a data disk, or a component of one level on it. Only an
// OK that closes it changes what it holds.
class TDlgSelectBBSubComponentForm final : public TDlgSelectBBObjectForm {
  Q_OBJECT

public:
  // The kinds that caption and help speak of.
  static constexpr unsigned OfferLeague = 4, OfferDivision = 8, OfferTeam = 16;

  // May refuse the organization that OK would take, and tells the user why.
  using TCheck = std::function<bool(const storage::TOrganization&)>;

  TDlgSelectBBSubComponentForm(storage::TDataDiskCollection& disks, storage::TBaseballProfile& settings,
                               QWidget* parent = nullptr);

  // Asks for one of that level, and offers no other kind. False: cancelled.
  bool Select(TSelectionLevel level);

  void SetLevel(TSelectionLevel level) { FLevel = level; }
  void SetOptions(unsigned flags) { FOptions = flags; }
  void SetCheck(TCheck check) { FCheck = std::move(check); }

  // What was chosen last; none when it is gone.
  storage::TBBComponent* GetComponent() const;
  storage::TTeam* GetSelectedTeam() const;                    // of the line that was selected, at any level
  void SetComponent(const storage::TBBComponent* component);  // with its disk and organization; none: nothing changes
  void ClearComponent() { FComponent = FTeam = {}; }

protected:
  void BuildControls() override;
  void ResetControls() override;
  void SelectionChanged() override;
  bool ValidateSelection() override;
  void StoreSelection() override;

private:
  void ShowCaptions();
  int GetHelpTopic() const;
  const storage::TBBComponent* GetShownComponent() const;
  QWidget* FindOpenChoice() const;  // none: all is chosen that the level needs

  TSelectionLevel FLevel = TSelectionLevel::DataDisk;
  unsigned FOptions = 0;
  TCheck FCheck;
  storage::RComponentKey FComponent, FTeam;
  QLabel* FComponentText = nullptr;
  QGroupBox* FComponentGroup = nullptr;
};

}  // namespace dialogs
