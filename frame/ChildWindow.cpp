#include "frame/ChildWindow.h"

namespace frame {

void TChildWindow::closeEvent(QCloseEvent*) {
  emit Closed();
}

}  // namespace frame
