#pragma once

#include <QDialog>

namespace dialogs {

// The program's name and version. The name may be longer than that on its windows.
class TAboutBox final : public QDialog {
  Q_OBJECT

public:
  explicit TAboutBox(const QString& product, QWidget* parent = nullptr);
};

}  // namespace dialogs
