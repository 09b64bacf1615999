#pragma once

#include <QWidget>

#include "storage/disks/ComponentKey.h"

namespace frame {

// What a frame shows in one of its windows. Its window title stands in that window's title bar, its size hint is the
// size that shows it whole. close() ends it.
class TChildWindow : public QWidget {
  Q_OBJECT

public:
  virtual storage::RComponentKey GetStatusObject() const = 0;  // for the status line
  virtual int GetHelpTopic() const = 0;
  virtual QString GetHelpCaption() const { return {}; }  // of the Help menu's item for it; empty: the program's own
  virtual void SetScreenFont(const QFont& font) { setFont(font); }

  // Its size where windows open as "Full Screen". `whole` would show all of it.
  virtual QSize FillClientArea(QSize area, QSize /*whole*/) const { return area; }

  virtual bool HasContent() const { return true; }  // without any it is not opened

  // Asked before the user closes it or the program. It may ask him in turn.
  virtual bool CanClose() { return true; }

signals:
  void Closed();  // it is deleted a little later

protected:
  void closeEvent(QCloseEvent* event) override;
};

}  // namespace frame
