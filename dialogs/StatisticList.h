#pragma once

#include <QListWidget>

#include "reports/statistics/leaders/SortChoices.h"

namespace dialogs {

// Statistics by their names, to choose one from.
class TStatisticList final : public QListWidget {
public:
  TStatisticList();

  void Fill(const std::vector<statistics::RStatChoice>& choices);  // none is selected then
  void Select(statistics::TStatId id);                             // nothing when it isn't there
  statistics::TStatId GetSelected() const;
};

}  // namespace dialogs
