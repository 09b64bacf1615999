#pragma once

#include <vector>

#include "editor/app/dialogs/DlgFigures.h"
#include "editor/drafts/DraftRules.h"

namespace editor {

// What both dialogs of rules share: a field that is empty at OK takes a usual number.
class TDlgDraftRulesForm : public TDlgRangesForm {
  Q_OBJECT

public:
  void accept() override;

protected:
  using TDlgRangesForm::TDlgRangesForm;

  QLineEdit* AddNumber(QFormLayout& group, const QString& caption, int& number, RRuleRange range, int whenEmpty);
  virtual void Store() = 0;

private:
  struct RUsual {
    QLineEdit* Field;
    int* Number;
    int WhenEmpty;
  };
  std::vector<RUsual> FUsual;
};

// The rules of an organization's player draft, and the length of its season.
class TDraftRulesDlg final : public TDlgDraftRulesForm {
  Q_OBJECT

public:
  explicit TDraftRulesDlg(TOrganization& organization, QWidget* parent = nullptr);

private:
  void AddOrder(QBoxLayout& column);
  void AddTurns(QBoxLayout& column);
  void Store() override;

  TOrganization& FOrganization;
  RDraftRules FRules;
  int FGamesPerTeam, FRoleGames;
};

// While a draft runs its limits can't be changed.
class TWaiverRulesDlg final : public TDlgDraftRulesForm {
  Q_OBJECT

public:
  TWaiverRulesDlg(TOrganization& organization, bool isDraftRunning, QWidget* parent = nullptr);

private:
  void Store() override { SetWaiverRules(FOrganization, FRules); }

  TOrganization& FOrganization;
  RWaiverRules FRules;
};

}  // namespace editor
