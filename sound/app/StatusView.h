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

private:
  void paintEvent(QPaintEvent* event) override;
  void changeEvent(QEvent* event) override;

  void Measure();
  std::vector<int> MeasureColumns(const RStatusTable& table) const;
  int PaintTable(QPainter& painter, const RStatusTable& table, int top) const;  // gives its bottom
  int GetRowHeight() const;
  QFont GetBoldFont() const;

  std::vector<RStatusSection> FSections;
};

}  // namespace sound
