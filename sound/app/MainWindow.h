#pragma once

#include <functional>

#include <QLabel>
#include <QMainWindow>
#include <QTimer>

#include "desktop/CommandMenus.h"
#include "sound/SoundEngine.h"
#include "sound/app/StatusView.h"
#include "storage/settings/Profile.h"

namespace sound {

// The sound program's window: what the engine is doing, and a way to pause it. Engine and profile outlive it.
class TQNSMainWindow final : public QMainWindow {
public:
  TQNSMainWindow(TSoundEngine& engine, storage::TGenericProfile& profile);

  void RequestRefresh();  // costs nothing while the window is hidden
  void SaveSettings();    // unless it was never shown

  std::function<void()> OnPauseChanged, OnClosed;

private:
  void showEvent(QShowEvent* event) override;
  void closeEvent(QCloseEvent* event) override;

  void BuildMenus();
  void TogglePause();
  void ChooseNormalFont();
  bool CancelAllProductions();
  void Refresh();

  TSoundEngine& FEngine;
  storage::TGenericProfile& FProfile;
  storage::RFontDescriptor FNormalFont, FSmallFont;  // the small one is only kept
  QLabel* FHeadLine = new QLabel;
  TStatusView* FView = new TStatusView;
  desktop::TCommandMenus FMenus{*this};
  QTimer FRefreshTimer;
  bool FWasShown = false;
};

}  // namespace sound
