#include "dialogs/DlgAbout.h"

#include <QApplication>
#include <QLabel>
#include <QPushButton>
#include <QVBoxLayout>

#include "storage/season/Boxscore.h"

namespace dialogs {

TAboutBox::TAboutBox(const QString& product, QWidget* parent) : QDialog(parent) {
  setWindowTitle(product);
  auto* head = new QFrame;
  head->setObjectName("head");
  auto* icon = new QLabel;
  icon->setPixmap(QApplication::windowIcon().pixmap(64));
  auto* title = new QLabel(product);
  title->setObjectName("title");
  auto* names = new QVBoxLayout;
  names->addStretch();
  names->addWidget(title);
  names->addWidget(new QLabel(tr("Version %1").arg(QApplication::applicationVersion())));
  names->addStretch();
  auto* top = new QHBoxLayout(head);
  top->setContentsMargins(18, 12, 18, 12);
  top->setSpacing(18);
  top->addWidget(icon);
  top->addLayout(names, 1);

  auto* texts = new QVBoxLayout;
  texts->setContentsMargins(18, 14, 18, 14);
  texts->addWidget(new QLabel(tr("Update #1")));
  texts->addWidget(new QLabel(tr("PlayByPlayUpdate #%1").arg(storage::TBoxscore::TableUpdate)));
  texts->addWidget(new QLabel(tr("A game of dice, cards and long evenings.")));
  auto* ok = new QPushButton(tr("OK"));
  ok->setDefault(true);
  connect(ok, &QPushButton::clicked, this, &QDialog::accept);
  texts->addSpacing(8);
  texts->addWidget(ok, 0, Qt::AlignRight);

  auto* layout = new QVBoxLayout(this);
  layout->setContentsMargins(0, 0, 0, 0);
  layout->setSizeConstraint(QLayout::SetFixedSize);
  layout->addWidget(head);
  layout->addLayout(texts);
}

}  // namespace dialogs
