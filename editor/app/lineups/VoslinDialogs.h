#pragma once

#include <vector>

#include <QElapsedTimer>
#include <QLineEdit>

#include "desktop/DlgBBCommon.h"
#include "editor/lineups/VoslinOptions.h"

namespace editor {

// A dialog with the two platoon factors, one digit each. It doesn't let the user leave one empty.
class TPlatoonFactorForm : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  void accept() override;

protected:
  using TDlgBBCommonForm::TDlgBBCommonForm;
  void AddFactorsAndButtons(const QString& title, lineups::RPlatoonFactors& factors);

private:
  void AddFactor(QFormLayout& group, const QString& caption, int& factor);
  bool CheckFactors();

  std::vector<QLineEdit*> FFields;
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

}  // namespace editor
