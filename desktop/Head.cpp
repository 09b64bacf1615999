#include "desktop/Head.h"

#include <QVBoxLayout>

namespace desktop {

QFrame* MakeHead(const QString& title, const QList<QLabel*>& lines) {
  auto* head = new QFrame;
  head->setObjectName("head");
  auto* layout = new QVBoxLayout(head);
  layout->setContentsMargins(18, 12, 18, 12);
  if (!title.isEmpty()) {
    auto* label = new QLabel(title);
    label->setObjectName("title");
    layout->addWidget(label);
  }
  for (QLabel* line : lines) layout->addWidget(line);
  return head;
}

}  // namespace desktop
