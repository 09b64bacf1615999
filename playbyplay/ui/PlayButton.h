#pragma once

#include <functional>
#include <map>
#include <vector>

#include <QAbstractButton>
#include <QIcon>

#include "engine/game/Commands.h"
#include "engine/game/Events.h"

namespace playbyplay {

// Whether the user may give a command now, and its state. The game's own answer isn't enough: nothing is possible while
// another command runs.
using TQueryCommand = std::function<engine::RCommandAnswer(engine::TCommand)>;

bool ChangesButtons(engine::TGameEvent event);  // other commands may be possible after it

// The button of one game command: a plate with the command's picture.
class TPlayButton final : public QAbstractButton {
  Q_OBJECT

public:
  // The command's state chooses among the pictures.
  TPlayButton(engine::TCommand command, const std::vector<const char*>& pictures, QWidget* parent);

  engine::TCommand GetCommand() const { return FCommand; }
  void ShowState(const engine::RCommandAnswer& answer);

  // All buttons of a window are equally large, larger in a large window, and smaller on a small screen.
  static QSize GetSize(const QWidget& window);

protected:
  bool event(QEvent* event) override;
  void paintEvent(QPaintEvent* event) override;
  void mousePressEvent(QMouseEvent* event) override;
  void enterEvent(QEnterEvent*) override { update(); }
  void leaveEvent(QEvent*) override { update(); }

private:
  engine::TCommand FCommand;
  std::vector<const char*> FPictures;
  std::map<std::size_t, QIcon> FIcons;  // of the pictures that were painted: reading all would slow the start
  std::size_t FState = 0;
};

}  // namespace playbyplay
