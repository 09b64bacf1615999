#pragma once

#include <QComboBox>

#include "desktop/MessageBoxes.h"
#include "editor/app/dialogs/DlgFigures.h"
#include "editor/scouts/Profiles.h"

namespace editor {

enum class TProfileUse {
  Edit,
  Choose,
  ChooseInTime,  // the clock of a turn runs: nothing can be saved, so closing asks nothing
};

inline constexpr int NoProfile = -1;

// The texts and help topics in which the editors of scouts and of general managers differ.
struct RProfileWords {
  QString Kind;  // "Scout"
  QString Caption, Purpose;
  std::string SaveAsCaption, SaveAsObject;
  QString ExportCaption, ImportCaption;
  QString ExportPattern;  // what the name of the file has to fit
  QString Loss;           // what a deletion means for so many teams
  int HelpTopic, SaveAsHelpTopic;
};

// What both editors share: the list of profiles, and saving, deleting, importing and exporting them. These take effect
// at once. A derived editor binds its fields to FSettings.
template <class TProfile>
class TDlgProfilesForm : public TDlgRangesForm {
public:
  int GetNumber() const { return FList->currentData().toInt(); }  // of the selected profile

  void accept() override { done(Accepted); }
  void done(int result) override;  // asks first when there are unsaved edits

protected:
  TDlgProfilesForm(const TProfiles& all, TProfileList<TProfile>& profiles, RProfileWords words, TProfileUse use,
                   QWidget* parent);

  void Finish(int current);  // adds the buttons below the fields, and shows that profile
  virtual void ShowSettings() { ShowNumbers(); }

  typename TProfileList<TProfile>::TSettings FSettings;

private:
  const TProfile& GetProfile() const { return *FProfiles.Find(GetNumber()); }
  void Connect(QPushButton& button, void (TDlgProfilesForm::*command)());
  void Try(void (TDlgProfilesForm::*command)());
  void Select(int number);  // the first when there is no such profile
  void ShowProfile();
  void ChooseProfile();  // the one that the list shows now

  bool IsEdited() const { return FUse != TProfileUse::ChooseInTime && FSettings != GetProfile().Settings; }
  desktop::TUnsaved AskToSave(const QString& caption);
  bool MayLeaveProfile();  // false: the user stays with what he has edited

  void Save();
  void SaveAs();
  void Delete();
  void Import();
  void Export();
  QString GetFilePrefix() const { return FWords.Kind.left(1) + '-'; }
  QString GetFileFilter() const;

  const TProfiles& FAll;
  TProfileList<TProfile>& FProfiles;
  RProfileWords FWords;
  TProfileUse FUse;
  QComboBox* FList;
  int FShown = NoProfile;
  QPushButton* FDelete;
};

}  // namespace editor
