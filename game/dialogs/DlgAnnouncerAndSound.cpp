#include "game/dialogs/DlgAnnouncerAndSound.h"

#include <algorithm>

#include "game/dialogs/SliderField.h"

namespace game {

namespace {

// The loudness of a position of the sliders, in tenths of a decibel.
constexpr int LastPosition = 17;
constexpr int ToLevel(int position) {
  return position * 20 + storage::RSoundOptions::LevelOff;
}
constexpr int ToPosition(int level) {
  return std::clamp((level - storage::RSoundOptions::LevelOff) / 20, 0, LastPosition);
}

}  // namespace

TDlgAnnouncerAndSoundForm::TDlgAnnouncerAndSoundForm(const storage::RSoundOptions& options, QWidget* parent)
    : TOptionsForm(tr("Announcer and Sound Options"), HelpTopic, options, parent) {
  FOptions.BroadcastLevel = std::min(options.BroadcastLevel, 3);
  AddGroup(tr("Announcer's Commentary"));
  AddRadioButtons<int>({{tr("Play by Play"), 1}, {tr("Light Commentary"), 2}, {tr("Full Broadcast"), 3}},
                       FOptions.BroadcastLevel);
  AddGroup(tr("Announcer's Affiliation"));
  using storage::TSide;
  AddRadioButtons<TSide>({{tr("Unaffiliated"), TSide::None},
                          {tr("for Visiting Team"), TSide::Visitors},
                          {tr("for Home Team"), TSide::Home}},
                         FOptions.AnnouncersTeam);
  QFormLayout* sounds = AddGroup(tr("Sounds"));
  AddCheckBox(tr("Stadium Music"), FOptions.Music);
  AddCheckBox(tr("Announcer"), FOptions.Voice);
  AddLevel(sounds, tr("Crowd"), FOptions.LevelCrowd);
  AddLevel(sounds, tr("Announcer"), FOptions.LevelAnnouncer);
  AddLevel(sounds, tr("Stadium"), FOptions.LevelStadium);
  AddGroup(tr("Signals"));
  AddCheckBox(tr("Pitcher is Ready"), FOptions.SignalPReady);
  AddCheckBox(tr("Base Advancement"), FOptions.SignalBaseAdv);
  AddCheckBox(tr("Lineup Change Required"), FOptions.SignalLUDialog);
  AddSaveButtons();
}

void TDlgAnnouncerAndSoundForm::AddLevel(QFormLayout* group, const QString& caption, int& level) {
  auto* field = new TSliderField(tr("OFF"), tr("LOUD"));
  QSlider* slider = field->GetSlider();
  slider->setRange(0, LastPosition);
  group->addRow(caption, field);
  level = ToLevel(ToPosition(level));
  Bind(level, [slider](int value) { slider->setValue(ToPosition(value)); });
  connect(slider, &QSlider::valueChanged, this, [&level](int position) { level = ToLevel(position); });
}

}  // namespace game
