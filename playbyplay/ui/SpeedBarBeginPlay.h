#pragma once

#include "playbyplay/ui/MovablePanel.h"
#include "playbyplay/ui/PlayButton.h"

namespace playbyplay {

// The buttons that lead to the next play: the defense's on the left, the offense's on the right.
class TSpeedBarBeginPlay final : public TMovablePanel {
  Q_OBJECT

public:
  explicit TSpeedBarBeginPlay(TQueryCommand query, QWidget* parent = nullptr);

  void Handle(const engine::RGameEvent& event) override;
  void setVisible(bool visible) override;  // shown again, its buttons are up to date

  QSize sizeHint() const override;

signals:
  void CommandChosen(engine::TCommand command);

protected:
  void resizeEvent(QResizeEvent* event) override;

private:
  void RefreshButtons();

  TQueryCommand FQuery;
  std::vector<TPlayButton*> FButtons;  // from top to bottom, the left column first
};

}  // namespace playbyplay
