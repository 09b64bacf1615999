#pragma once

#include <vector>

#include <QWidget>

#include "sound/Status.h"

namespace sound {

// The engine's status as bands and tables, one below the other. It is as large as they are.
class TStatusView final : public QWidget {
public:
  using QWidget::QWidget;

  void SetSections(std::vector<RStatusSection> sections);
  void SetDisplayFont(const QFont& font);
  const QFont& GetDisplayFont() const { return FFont; }

private:
  void paintEvent(QPaintEvent* event) override;

  void Measure();
  std::vector<int> MeasureColumns(const RStatusTable& table) const;
  int PaintTable(QPainter& painter, const RStatusTable& table, int top) const;  // gives its bottom
  int GetRowHeight() const;
  QFont GetBoldFont() const;

  std::vector<RStatusSection> FSections;
  QFont FFont;  // the style sheet would take the widget's own away
};

}  // namespace sound
