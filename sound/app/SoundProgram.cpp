#include "sound/app/SoundProgram.h"

#include <algorithm>
#include <chrono>

#include <QApplication>
#include <QMessageBox>

#include "desktop/LoadModule.h"
#include "sound/app/Outputs.h"

namespace sound {

namespace {

constexpr std::int64_t LongestTimer = 32767;            // milliseconds
constexpr std::chrono::minutes FirstClientPatience(2);  // the client may have died while this program started

// None when the module can't be loaded: sounds pass in silence.
TOutputs* FindOutputs() {
  static auto* const outputs = static_cast<TOutputs*>(desktop::LoadModule(YOLT_MODULE));
  return outputs;
}

}  // namespace

TSoundProgram::TSoundProgram(const std::string& settingsName, bool isHidden)
    : FProfile(settingsName), FServer(FEngine, *this, isHidden) {
  FWorkTimer.setSingleShot(true);
  FWorkTimer.setTimerType(Qt::PreciseTimer);
  QObject::connect(&FWorkTimer, &QTimer::timeout, [this] { Work(); });
  FWindow.OnPauseChanged = [this] { Work(); };
  FWindow.OnClosed = [this] { OnNotNeeded(); };
  QApplication::setQuitOnLastWindowClosed(false);
  if (!isHidden) {
    FWindow.show();
    return;
  }
  QTimer::singleShot(FirstClientPatience, &FWindow, [this] {
    if (!FServer.HasClients() && !FWindow.isVisible()) OnNotNeeded();
  });
}

std::unique_ptr<TWaveOutput> TSoundProgram::OpenWaveOutput(int rate) {
  return FindOutputs() ? FindOutputs()->OpenWaveOutput(rate) : nullptr;
}

std::unique_ptr<TMidiOutput> TSoundProgram::OpenMidiOutput(const std::filesystem::path& file) {
  return FindOutputs() ? FindOutputs()->OpenMidiOutput(file) : nullptr;
}

// Each error is reported once, even while the window is hidden. Otherwise nobody would know why there is no sound.
// Nothing waits for the box, and a game keeps the keyboard.
void TSoundProgram::ReportError(const std::string& caption, const std::string& text) {
  TSoundSystem::ReportError(caption, text);
  if (!FToldErrors.insert(text).second) return;
  auto* box = new QMessageBox(QMessageBox::Critical, QString::fromStdString(caption), QString::fromStdString(text),
                              QMessageBox::Ok, FWindow.isVisible() ? &FWindow : nullptr);
  box->setAttribute(Qt::WA_DeleteOnClose);
  box->setAttribute(Qt::WA_ShowWithoutActivating, !FWindow.isVisible());
  box->show();
}

// The game keeps the keyboard, and with it the key to hide the window again. Another game may have shown it already.
void TSoundProgram::OnShowOrHide(bool isShown) {
  FWindow.setAttribute(Qt::WA_ShowWithoutActivating);
  const bool mayBeCovered = isShown && FWindow.isVisible();
  if (mayBeCovered) FWindow.hide();  // a window manager puts a new window on top, but may refuse to raise an old one
  FWindow.setVisible(isShown);
}

void TSoundProgram::OnSecondStart() {
  FWindow.show();
  desktop::FlashWindow(FWindow);
}

void TSoundProgram::OnNotNeeded() {
  QApplication::exit();
}

void TSoundProgram::Work() {
  FWorkTimer.stop();
  if (const auto next = FEngine.Work()) {
    FWorkTimer.start(static_cast<int>(std::clamp<std::int64_t>(*next - ClockNow(), 0, LongestTimer)));
  }
  FWindow.RequestRefresh();
}

}  // namespace sound
