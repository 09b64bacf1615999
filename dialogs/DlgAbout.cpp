#include "dialogs/DlgAbout.h"

#include <QApplication>
#include <QLabel>
#include <QPushButton>
#include <QVBoxLayout>

#include "storage/season/Boxscore.h"

namespace dialogs {

TAboutBox::TAboutBox(const QString& product, QWidget* parent) : TDlgBBCommonForm(parent) {
  constexpr int IconSize = 64;
  setWindowTitle(product);
  SetHead(product, {tr("Version %1").arg(QApplication::applicationVersion())});
  SetHelpTopic(HelpTopic);

  auto* icon = new QLabel;
  icon->setPixmap(QApplication::windowIcon().pixmap(IconSize));
  auto* texts = new QVBoxLayout;
  texts->addWidget(new QLabel(tr("Update #1")));
  texts->addWidget(new QLabel(tr("PlayByPlayUpdate #%1").arg(storage::TBoxscore::TableUpdate)));
  texts->addWidget(new QLabel(tr("A game of dice, cards and long evenings.")));
  auto* row = new QHBoxLayout;
  row->setSpacing(18);
  row->addWidget(icon);
  row->addLayout(texts, 1);
  GetBody()->addLayout(row);
  AddDefaultButton(tr("OK"))->setFocus();
}

}  // namespace dialogs
