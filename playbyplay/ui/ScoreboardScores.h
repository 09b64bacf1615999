#pragma once

#include <QTimer>

#include "playbyplay/LineScore.h"
#include "playbyplay/ui/ScoreboardComponent.h"

namespace playbyplay {

// The line score, with the count, the time of day and the wind.
class TScoreboardScores final : public TScoreboardComponent {
  Q_OBJECT

public:
  explicit TScoreboardScores(const engine::TBaseballEngine& game, QWidget* parent = nullptr);

  void Handle(const engine::RGameEvent& event) override;

  QSize sizeHint() const override;
  int GetFirstInning() const;  // of those that are shown

protected:
  void paintEvent(QPaintEvent* event) override;

private:
  struct RLayout;

  RLayout GetLayout() const;
  QString GetTeamName(storage::TSide side) const;
  int GetNamesWidth() const;
  void PaintTeams(QPainter& painter, const RLayout& layout) const;
  void PaintInnings(QPainter& painter, const RLayout& layout) const;
  void PaintTotals(QPainter& painter, const RLayout& layout) const;
  void PaintStatus(QPainter& painter, const RLayout& layout) const;
  void PaintGauge(QPainter& painter, const QRect& area) const;
  void Blink();

  TLineScore FLineScore;
  QTimer FSeconds;
  bool FIsCaptionLit = true;
};

}  // namespace playbyplay
