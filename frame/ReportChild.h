#pragma once

#include <memory>

#include "frame/ChildWindow.h"
#include "reports/ui/DisplayReport.h"

namespace frame {

// A report as a window of a frame. It closes when its report can't be built any more.
class TReportChild : public TChildWindow {
  Q_OBJECT

public:
  TReportChild(std::unique_ptr<reports::TDisplayReportForm> form, storage::RComponentKey subject);

  reports::TDisplayReportForm& GetForm() const { return *FForm; }

  storage::RComponentKey GetStatusObject() const override { return FSubject; }
  int GetHelpTopic() const override { return FForm->GetHelpTopic(); }
  QString GetHelpCaption() const override { return FForm->GetMenuCaption(); }
  void SetScreenFont(const QFont& font) override { FForm->SetReportFont(font); }
  bool HasContent() const override { return FForm->HasReport(); }

private:
  reports::TDisplayReportForm* FForm;
  storage::RComponentKey FSubject;
};

}  // namespace frame
