#pragma once

#include <optional>

#include <QElapsedTimer>

#include "editor/app/dialogs/DlgFigures.h"
#include "editor/lineups/VoslinOptions.h"

namespace editor {

// A dialog with the two platoon factors, one digit each. It doesn't let the user leave one empty.
class TPlatoonFactorForm : public TDlgFiguresForm {
  Q_OBJECT

protected:
  using TDlgFiguresForm::TDlgFiguresForm;
  void AddFactorsAndButtons(const QString& title, lineups::RPlatoonFactors& factors);

private:
  void AddFactor(QFormLayout& group, const QString& caption, int& factor);
};

class TPlatoonFactorDlg final : public TPlatoonFactorForm {
public:
  TPlatoonFactorDlg(lineups::RPlatoonFactors factors, QWidget* parent);
  lineups::RPlatoonFactors GetFactors() const { return FFactors; }

private:
  lineups::RPlatoonFactors FFactors;
};

class TVoslinOptionsDlg final : public TPlatoonFactorForm {
public:
  TVoslinOptionsDlg(const lineups::RVoslinOptions& options, QWidget* parent);
  const lineups::RVoslinOptions& GetOptions() const { return FOptions; }

private:
  lineups::RVoslinOptions FOptions;
};

// Counts the orders of a search that takes long, and lets the user stop it. Most searches end before it shows.
class TVoslinCounter final : public desktop::TDlgBBCommonForm {
public:
  explicit TVoslinCounter(QWidget* parent);

  bool SetCounter(int count);  // true: stop
  void reject() override { FIsAskedToStop = true; }

private:
  QLabel* FLineupsEvaluated = new QLabel;
  QElapsedTimer FSinceShown;
  bool FIsAskedToStop = false;
};

// None: the user has stopped the search.
std::optional<lineups::RBestOrders> FindBestOrdersWithCounter(const lineups::tVoslinCollection& optimizer,
                                                              QWidget* parent);

}  // namespace editor
