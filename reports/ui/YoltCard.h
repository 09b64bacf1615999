#pragma once

#include <QWidget>

namespace storage {
class TPlayer;
}  // namespace storage

namespace reports {

// A player's card as it would be printed. It keeps nothing of the player.
class TfrmYoltCard final : public QWidget {
public:
  explicit TfrmYoltCard(const storage::TPlayer& player);

protected:
  void paintEvent(QPaintEvent* event) override;
};

}  // namespace reports
