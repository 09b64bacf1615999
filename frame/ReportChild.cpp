#include "frame/ReportChild.h"

#include <QVBoxLayout>

namespace frame {

TReportChild::TReportChild(std::unique_ptr<reports::TDisplayReportForm> form, storage::RComponentKey subject)
    : FForm(form.release()), FSubject(std::move(subject)) {
  auto* layout = new QVBoxLayout(this);
  layout->setContentsMargins(0, 0, 0, 0);
  layout->addWidget(FForm);
  FForm->Embed();
  setFocusProxy(FForm);
  setWindowTitle(FForm->windowTitle());
  connect(FForm, &QWidget::windowTitleChanged, this, &QWidget::setWindowTitle);
  connect(FForm, &reports::TDisplayReportForm::Closed, this, &QWidget::close);

  using TItem = reports::TDisplayReportForm::TItem;
  FForm->GetItem(TItem::PrintSetup).setText(tr("Printer Set&up"));
  FForm->GetItem(TItem::HelpIndex).setVisible(false);
  FForm->GetItem(TItem::HelpTopic).setText(tr("&Help"));
}

}  // namespace frame
