#pragma once

#include <QCheckBox>
#include <QLabel>

#include "league/app/dialogs/RangeField.h"
#include "league/season/results/HighlightOptions.h"

namespace league {

// A check box for each kind of highlight, in six groups, with the cutoffs beside them.
class THighlightPanels final : public QWidget {
  Q_OBJECT

public:
  enum class TCutoffs { Edited, Shown };
  explicit THighlightPanels(TCutoffs cutoffs);

  season::THighlightSet GetChecked() const;
  void SetChecked(season::THighlightSet kinds);
  season::THighlightCutoffs GetCutoffs() const;
  void SetCutoffs(const season::THighlightCutoffs& cutoffs);
  bool CheckCutoffs();  // false: the user was told of one that is out of its range

signals:
  void ChecksChanged();

private:
  struct RRow {
    season::THighlight Kind;
    QCheckBox* Box;
    TRangeField* Field = nullptr;
    QLabel* Figure = nullptr;
  };

  QWidget* MakePanel(const QString& title, season::THighlightGroup group, bool isOfTeam, TCutoffs cutoffs);

  std::vector<RRow> FRows;
  season::THighlightCutoffs FCutoffs{};  // also those that no field shows
};

}  // namespace league
