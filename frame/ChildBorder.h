#pragma once

#include <memory>
#include <string>

#include <QMdiSubWindow>

#include "frame/ChildWindow.h"

namespace frame {

// Title bar and edges around a child window, which it owns. Closing it asks the child and closes that; the area then
// takes both away.
class TChildBorder final : public QMdiSubWindow {
public:
  TChildBorder(std::unique_ptr<TChildWindow> child, std::string key);

  TChildWindow& GetChild() const { return *FChild; }
  const std::string& GetKey() const { return FKey; }
  int GetTitleHeight() const;
  QSize GetWholeSize(QSize area) const;  // that shows all of the child there, beside the scroll bars that it needs

protected:
  void focusInEvent(QFocusEvent* event) override;
  void closeEvent(QCloseEvent* event) override;

private:
  TChildWindow* FChild;
  std::string FKey;
};

}  // namespace frame
