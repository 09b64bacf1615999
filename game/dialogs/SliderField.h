#pragma once

#include <QHBoxLayout>
#include <QLabel>
#include <QSlider>

namespace game {

// A slider between the names of its two ends.
class TSliderField final : public QWidget {
public:
  TSliderField(const QString& low, const QString& high) : FSlider(new QSlider(Qt::Horizontal)) {
    auto* layout = new QHBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(new QLabel(low));
    layout->addWidget(FSlider, 1);
    layout->addWidget(new QLabel(high));
    setFocusProxy(FSlider);
  }

  QSlider* GetSlider() const { return FSlider; }

private:
  QSlider* FSlider;
};

}  // namespace game
