#pragma once

#include <optional>

#include <QTreeWidget>

#include "reports/statistics/entities/Standings.h"

namespace dialogs {

// The standings of an organization, to choose one of their lines from: a conference, a division or a team.
class TStandingsList final : public QTreeWidget {
  Q_OBJECT

public:
  TStandingsList();

  // Selects the first line. Without an organization it is empty. The organization outlives what is shown.
  void Fill(const storage::TOrganization* organization);

  void SelectComponent(const storage::TBBComponent* component);  // nothing when it has no line
  const statistics::TStanding* GetSelectedStanding() const;      // none when no line is selected
  QSize sizeHint() const override;                               // room for all lines

signals:
  void StandingChosen();  // by mouse or keys, also the one that is selected already

protected:
  void paintEvent(QPaintEvent* event) override;

private:
  std::optional<statistics::TOrganizationStandings> FStandings;
};

}  // namespace dialogs
