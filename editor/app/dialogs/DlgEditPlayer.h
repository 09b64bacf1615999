#pragma once

#include <map>

#include <QComboBox>
#include <QLineEdit>

#include "desktop/DlgBBCommon.h"
#include "editor/app/dialogs/DlgChooseLine.h"
#include "editor/players/PlayerEdit.h"

namespace editor {

// A player's names and ratings, and the way to the numbers of his card and of his season. He outlives the dialog.
class TEditPlayerDlg final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  TEditPlayerDlg(const TPlayer& player, const storage::TBaseballProfile& settings, QWidget* parent = nullptr);

  const TPlayerEdit& GetEdit() const { return FEdit; }
  void accept() override;
  void reject() override;

private:
  QLineEdit* AddName(QHBoxLayout& row, const QString& caption, std::string& name, TRecordedNames list,
                     const storage::TBaseballProfile& settings);
  void AddRatings(QHBoxLayout& sides, const QString& title, TRating first, TRating last);
  void AddFurtherDialogs();
  void ShowRatings();
  void ResetRatings();
  void EditCard();
  template <class TDialog>
  bool EditSeason();
  void EditPitching();

  const TPlayer& FPlayer;
  TPlayerEdit FEdit;
  QLineEdit *FFirstName, *FLastName;
  std::map<TRating, std::pair<QLabel*, QComboBox*>> FRatings;
};

}  // namespace editor
