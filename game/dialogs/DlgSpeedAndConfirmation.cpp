#include "game/dialogs/DlgSpeedAndConfirmation.h"

#include "game/dialogs/SliderField.h"

namespace game {

namespace {

constexpr int GetSlowest(bool isSlowEnabled) {
  return isSlowEnabled ? 2000 : 1000;
}

}  // namespace

TDlgSpeedAndConfirmationForm::TDlgSpeedAndConfirmationForm(const storage::RSpeedOptions& options, QWidget* parent)
    : TOptionsForm(tr("Speed and Confirmation Options"), HelpTopic, options, parent) {
  AddSpeed();
  AddGroup(tr("Confirm IF..."));
  AddCheckBox(tr("Pitcher is Batting"), FOptions.ConfirmPBats);
  AddCheckBox(tr("Intentional Walk"), FOptions.ConfirmIW);
  AddCheckBox(tr("Sacrifice With 2 Outs"), FOptions.ConfirmSACWith2Outs);
  AddCheckBox(tr("Manager Default Substitution"), FOptions.ConfirmManagerDefault);
  AddCheckBox(tr("Exit During Game"), FOptions.ConfirmExit);
  AddSaveButtons();
}

// PlaySpeed is the length of a pause. The slider runs the other way: at its right end the pause is 0.
void TDlgSpeedAndConfirmationForm::AddSpeed() {
  auto* field = new TSliderField(tr("Slow"), tr("Fast"));
  QSlider* slider = field->GetSlider();
  slider->setMaximum(GetSlowest(FOptions.SlowSpeed));
  slider->setSingleStep(20);
  slider->setPageStep(100);
  slider->setTickInterval(100);
  slider->setTickPosition(QSlider::TicksBothSides);
  QFormLayout* group = AddGroup(tr("Game Speed"));
  QCheckBox* slow = AddCheckBox(tr("Enable slower speeds"), FOptions.SlowSpeed);
  group->insertRow(0, field);

  FOptions.PlaySpeed = std::clamp(FOptions.PlaySpeed, 0, slider->maximum());
  Bind(FOptions.PlaySpeed, [slider](int speed) { slider->setValue(slider->maximum() - speed); });
  connect(slider, &QSlider::valueChanged, this,
          [this, slider](int position) { FOptions.PlaySpeed = slider->maximum() - position; });
  connect(slow, &QCheckBox::toggled, this, [this, slider](bool isOn) {
    const int speed = FOptions.PlaySpeed;
    slider->setMaximum(GetSlowest(isOn));
    slider->setValue(slider->maximum() - speed);
    FOptions.PlaySpeed = slider->maximum() - slider->value();  // the slowest has become a faster one
  });
}

}  // namespace game
