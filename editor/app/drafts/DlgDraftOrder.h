#pragma once

#include <vector>

#include "editor/app/dialogs/DlgMatchLines.h"
#include "editor/drafts/PickEdits.h"
#include "editor/drafts/TeamOrder.h"

namespace editor {

// The order in which the teams pick, or take their waiver turns.
class TDraftTeamOrderDlg final : public TDlgMatchLinesForm {
  Q_OBJECT

public:
  TDraftTeamOrderDlg(TOrganization& organization, TDraftKind kind, QWidget* parent = nullptr);

  void accept() override;

private:
  void ShowLists() override;
  void Match(std::size_t place, std::size_t choice) override;
  void Unmatch(std::size_t place) override;

  TTeamOrder FOrder;
};

// What the two dialogs of the saved draft's picks share. When the changes can't be made they say why, and stay.
class TDlgPicksForm : public TDlgMatchLinesForm {
  Q_OBJECT

public:
  void accept() override;
  void reject() override;  // the picks of a whole draft may have been entered

protected:
  TDlgPicksForm(const QString& caption, TOrganization& organization, const TChanges& changes, QWidget* parent);

  void ListPicks(const TDraftChoices& picks, bool open, bool made);
  QStringList BeginLine(const tDraftChoice& pick) const;  // its round, its number and its team
  QString GetTeamName(TComponentId team) const;
  virtual bool IsChanged() const = 0;
  virtual void Apply(const TChanges& changes) = 0;

  TOrganization& FOrganization;
  std::vector<std::size_t> FListed;  // the picks in the list, by their places in the draft

private:
  const TChanges& FChanges;
};

// Gives picks to other teams, or to none.
class TTradePicksDlg final : public TDlgPicksForm {
  Q_OBJECT

public:
  TTradePicksDlg(TOrganization& organization, const TChanges& changes, QWidget* parent = nullptr);

private:
  void ShowLists() override;
  void Match(std::size_t place, std::size_t choice) override;
  void Unmatch(std::size_t place) override { FTrades.Void(FListed.at(place)); }
  bool IsChanged() const override { return FTrades.IsChanged(); }
  void Apply(const TChanges& changes) override { FTrades.Apply(changes); }
  void SwitchPicks();

  TPickTrades FTrades;
  std::vector<TBBComponent*> FTeams;
  bool FShowsAll = false;
  QPushButton* FSwitch;
};

// Gives made picks other players.
class TEditPicksDlg final : public TDlgPicksForm {
  Q_OBJECT

public:
  TEditPicksDlg(TOrganization& organization, const TChanges& changes, QWidget* parent = nullptr);

private:
  void ShowLists() override;
  void Match(std::size_t place, std::size_t choice) override;
  bool IsChanged() const override { return FEdits.IsChanged(); }
  void Apply(const TChanges& changes) override { FEdits.Apply(changes); }

  TPickEdits FEdits;
};

}  // namespace editor
