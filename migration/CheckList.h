#pragma once

#include <vector>

#include <QGroupBox>
#include <QHBoxLayout>
#include <QLabel>
#include <QListWidget>
#include <QPushButton>

#include "migration/copying/OldInstallation.h"

namespace migration {

// Things of one kind with a box to check for each, and the buttons All and None. Things that are there already are
// gray.
class TCheckList final : public QGroupBox {
  Q_OBJECT

public:
  explicit TCheckList(const QString& title);

  void SetOffers(std::vector<ROffer> offers, const QString& textWhenEmpty);
  std::vector<ROffer> GetChecked() const;

  void AddEnableAll();  // a button that lets the gray ones be chosen, too

signals:
  void Changed();

protected:
  bool eventFilter(QObject* viewport, QEvent* event) override;

private:
  void Fill(bool enablesAll);
  void CheckAll(Qt::CheckState state);
  void RefreshButtons();

  std::vector<ROffer> FOffers;
  QListWidget* FList = new QListWidget;
  QLabel* FEmpty = new QLabel;
  QHBoxLayout* FButtons = new QHBoxLayout;
  QPushButton* FAll = new QPushButton(tr("&All"));
  QPushButton* FNone = new QPushButton(tr("&None"));
  QPushButton* FEnableAll = nullptr;
};

}  // namespace migration
