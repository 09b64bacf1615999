#include "frame/ChildWindow.h"

#include <QCloseEvent>

namespace frame {

void TChildWindow::closeEvent(QCloseEvent* event) {
  event->accept();
  emit Closed();
}

}  // namespace frame
