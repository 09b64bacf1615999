#pragma once

#include <memory>

#include <QAbstractScrollArea>

#include "reports/ReportLayout.h"

namespace reports {

// Shows a report and scrolls through it, in whatever window it stands.
class TReportView final : public QAbstractScrollArea {
  Q_OBJECT

public:
  explicit TReportView(QWidget* parent = nullptr);

  void SetReport(TReportShell report);
  void SetReportFont(const QFont& font);
  const TReportShell& GetReport() const { return *FReport; }

  QSize GetReportSize() const;  // with its margins
  QSize sizeHint() const override { return GetReportSize(); }

protected:
  void paintEvent(QPaintEvent* event) override;
  void resizeEvent(QResizeEvent* event) override;
  void keyPressEvent(QKeyEvent* event) override;

private:
  void LayoutReport();
  void UpdateScrollBars();

  std::unique_ptr<const TReportShell> FReport;
  std::unique_ptr<const TReportLayout> FLayout;  // of that report
};

}  // namespace reports
