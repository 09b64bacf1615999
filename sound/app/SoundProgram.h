#pragma once

#include <set>
#include <string>

#include <QTimer>

#include "desktop/LinkWatch.h"
#include "sound/SoundServer.h"
#include "sound/app/MainWindow.h"

namespace sound {

// The sound program: the engine in the event loop, with the real outputs, its clients and its window. It ends the loop
// when the user closes the window, or no client needs it any longer.
class TSoundProgram final : private TSoundSystem, private TServerObserver {
public:
  TSoundProgram(const std::string& settingsName, bool isHidden);
  virtual ~TSoundProgram() = default;

  TQNSMainWindow& GetWindow() { return FWindow; }

private:
  std::unique_ptr<TWaveOutput> OpenWaveOutput(int rate) override;
  std::unique_ptr<TMidiOutput> OpenMidiOutput(const std::filesystem::path& file) override;
  void ReportError(const std::string& caption, const std::string& text) override;

  void OnRequest() override { FWorkTimer.start(0); }
  void OnShowOrHide(bool isShown) override;
  void OnSecondStart() override;
  void OnNotNeeded() override;

  void Work();

  std::set<std::string> FToldErrors;
  storage::TBaseballProfile FProfile;
  TSoundEngine FEngine{*this};
  TQNSMainWindow FWindow{FEngine, FProfile};
  QTimer FWorkTimer;
  TSoundServer FServer;
  desktop::TLinkWatch FWatch{FServer.GetLink()};
};

}  // namespace sound
