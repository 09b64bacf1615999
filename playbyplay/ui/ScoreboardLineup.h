#pragma once

#include "playbyplay/ui/ScoreboardComponent.h"

namespace playbyplay {

// One side's batting order: who is at bat, and who leads off the next time.
class TScoreboardLineup final : public TScoreboardComponent {
  Q_OBJECT

public:
  TScoreboardLineup(const engine::TBaseballEngine& game, storage::TSide side, QWidget* parent = nullptr);

  void Handle(const engine::RGameEvent& event) override;

  QSize sizeHint() const override;
  QSize minimumSizeHint() const override;  // with room for the players, but maybe not for the city

signals:
  void ReportRequested(storage::TSide side, storage::TRosterIndex player);

protected:
  void paintEvent(QPaintEvent* event) override;
  void mouseDoubleClickEvent(QMouseEvent* event) override;

private:
  QString GetBanner() const;
  int GetSlotAtBat() const;    // 0: the side isn't at bat
  int GetFirstUpSlot() const;  // of a side in the field that has batted; else 0
  QRect GetRow(int slot) const;
  void PaintSlot(QPainter& painter, int slot) const;

  storage::TSide FSide;
};

}  // namespace playbyplay
