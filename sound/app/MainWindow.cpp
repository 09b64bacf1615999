#include "sound/app/MainWindow.h"

#include <algorithm>

#include <QCloseEvent>
#include <QFontDialog>
#include <QMessageBox>
#include <QScreen>
#include <QScrollArea>
#include <QVBoxLayout>

#include "desktop/Fonts.h"
#include "desktop/Head.h"
#include "desktop/HelpWindow.h"
#include "desktop/Text.h"
#include "desktop/WindowPlace.h"

namespace sound {

namespace {

constexpr const platform::RProgram& SoundProgram = platform::GetProgram(platform::TProgram::Sound);
constexpr int SoundProgramTopic = 49190;
constexpr int RefreshTime = 200;  // milliseconds
constexpr int RoomForIcons = 64;  // below the window
constexpr int WidthOfAllColumns = 1020;

bool HasFailedOutput(const TSoundEngine& engine) {
  return std::ranges::any_of(engine.GetDevices(),
                             [](const auto& entry) { return entry.second->GetStatus().Error != TDeviceError::None; });
}

}  // namespace

TQNSMainWindow::TQNSMainWindow(TSoundEngine& engine, storage::TGenericProfile& profile)
    : FEngine(engine),
      FProfile(profile),
      FNormalFont(profile.ReadFont(SoundProgram.Section, "Font")),
      FSmallFont(profile.ReadFont(SoundProgram.Section, "SmallFont")) {
  setWindowTitle(desktop::ToQString(SoundProgram.Caption));
  auto* scroller = new QScrollArea;
  scroller->setFrameShape(QFrame::NoFrame);
  scroller->setWidgetResizable(true);
  scroller->setWidget(FView);
  FView->SetDisplayFont(desktop::ApplyFontDescriptor(FNormalFont));

  setCentralWidget(new QWidget);
  auto* layout = new QVBoxLayout(centralWidget());
  layout->setContentsMargins({});
  layout->setSpacing(0);
  FHeadLine->setWordWrap(true);
  layout->addWidget(desktop::MakeHead(tr("Sound Program"), {FHeadLine}));
  layout->addWidget(scroller, 1);
  BuildMenus();

  FRefreshTimer.setSingleShot(true);
  connect(&FRefreshTimer, &QTimer::timeout, this, &TQNSMainWindow::Refresh);
  const QSize room = screen()->availableSize();
  desktop::PlaceWindow(*this, profile, SoundProgram.Section,
                       {std::max(room.width() / 2, WidthOfAllColumns), room.height() - RoomForIcons});
}

void TQNSMainWindow::RequestRefresh() {
  if (isVisible() && !FRefreshTimer.isActive()) FRefreshTimer.start(RefreshTime);
}

void TQNSMainWindow::SaveSettings() {
  if (!FWasShown) return;
  FProfile.Change([this] {
    desktop::SaveWindowPlace(*this, FProfile, SoundProgram.Section);
    FProfile.WriteFont(SoundProgram.Section, "Font", FNormalFont);
    FProfile.WriteFont(SoundProgram.Section, "SmallFont", FSmallFont);
  });
}

void TQNSMainWindow::showEvent(QShowEvent*) {
  FWasShown = true;
  Refresh();
}

void TQNSMainWindow::closeEvent(QCloseEvent* event) {
  event->setAccepted(CancelAllProductions());
  if (event->isAccepted() && OnClosed) OnClosed();
}

void TQNSMainWindow::BuildMenus() {
  FMenus.Add({.Menu = "&Controls",
              .Caption = "&Pause",
              .Act = [this] { TogglePause(); },
              .GetCaption = [this] { return FEngine.IsPaused() ? tr("&Continue") : tr("&Pause"); }});
  FMenus.Add({.Menu = "&Display", .Caption = "&Normal Font", .Act = [this] { ChooseNormalFont(); }});
  FMenus.Add({.Menu = "&Display", .Caption = "SmallFont", .IsPossible = [] { return false; }});
  desktop::SetHelpTopic(*this, SoundProgramTopic);
  FMenus.Add({"&Help", "&Sound Program", "F1", [] { desktop::ShowHelpTopic(SoundProgramTopic); }});
}

void TQNSMainWindow::TogglePause() {
  FEngine.SetPaused(!FEngine.IsPaused());
  Refresh();
  if (OnPauseChanged) OnPauseChanged();
}

void TQNSMainWindow::ChooseNormalFont() {
  bool isChosen = false;
  const QFont font = QFontDialog::getFont(&isChosen, FView->GetDisplayFont(), this);
  if (!isChosen) return;
  FNormalFont = desktop::FontToDescriptor(font);
  FView->SetDisplayFont(desktop::ApplyFontDescriptor(FNormalFont));
}

bool TQNSMainWindow::CancelAllProductions() {
  if (FEngine.GetProductions().GetCount() > 0 &&
      QMessageBox::warning(this, tr("Warning !"),
                           tr("Productions are still active.  Do you wish to cancel all Broadcasts?."),
                           QMessageBox::Yes | QMessageBox::No, QMessageBox::No) != QMessageBox::Yes) {
    return false;
  }
  FEngine.CancelAllProductions();
  return true;
}

void TQNSMainWindow::Refresh() {
  if (FEngine.IsPaused()) {
    FHeadLine->setText(tr("Paused: games wait for their sound until you choose Controls > Continue."));
  } else if (FEngine.GetProductions().GetCount() == 0) {
    FHeadLine->setText(tr("Nothing is playing. The game starts and closes this program by itself."));
  } else if (HasFailedOutput(FEngine)) {
    FHeadLine->setText(tr("The computer's sound isn't available. Games go on in silence."));
  } else {
    FHeadLine->setText(tr("This program plays the announcer, the crowd and the music. Each game has one production."));
  }
  FView->SetSections(DescribeEngine(FEngine));
}

}  // namespace sound
