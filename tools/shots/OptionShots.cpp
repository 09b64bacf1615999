#include "dialogs/DlgAbout.h"
#include "dialogs/DlgRules.h"
#include "game/dialogs/DlgAnnouncerAndSound.h"
#include "game/dialogs/DlgCredits.h"
#include "game/dialogs/DlgDisplay.h"
#include "game/dialogs/DlgEndOfGameInSeries.h"
#include "game/dialogs/DlgPersonalInformation.h"
#include "game/dialogs/DlgPrinterFont.h"
#include "game/dialogs/DlgSelectBallpark.h"
#include "game/dialogs/DlgSeriesAndEndOfGame.h"
#include "game/dialogs/DlgSpeedAndConfirmation.h"
#include "tests/support/TestLeague.h"
#include "tools/shots/Shots.h"

namespace {

using namespace dialogs;
using namespace game;

storage::TRules GetLongestRules() {
  storage::TRules rules;
  rules.Name = "Association of the Western Lakeshores";
  rules.SecondText = "Conference of the Northern Harbors";
  rules.ThirdText = "Division East of the Old Lighthouse";
  rules.InjuryRules = storage::TInjuryRules::GameInjuries;
  rules.GamesPerTeam = 162;
  return rules;
}

const TShot Rules("rules", [] {
  return std::make_unique<TDlgRulesForm>(
      GetLongestRules(), TDlgRulesForm::ROptions{.TitleWord = "DEFAULT", .ShowDrop = true, .OKMeansSave = true});
});
const TShot ReadOnlyRules("rules-display", [] {
  return std::make_unique<TDlgRulesForm>(storage::TRules(), TDlgRulesForm::ROptions{.DisplayOnly = true});
});

template <class TForm>
std::unique_ptr<QWidget> Make() {
  return std::make_unique<TForm>(std::decay_t<decltype(std::declval<TForm>().GetOptions())>());
}

const TShot Sound("options-sound", Make<TDlgAnnouncerAndSoundForm>);
const TShot Display("options-display", Make<TDlgDisplayForm>);
const TShot Personal("options-personal", Make<TDlgPersonalInformationForm>);
const TShot Printer("options-printer", Make<TDlgPrinterFontForm>);
const TShot Speed("options-speed", Make<TDlgSpeedAndConfirmationForm>);

const TShot Series("options-series", [] {
  return std::make_unique<TDlgSeriesAndEndOfGameForm>(storage::RSeriesOptions(),
                                                      TDlgSeriesAndEndOfGameForm::ROptions());
});
const TShot EndOfGame("end-of-game", [] {
  return std::make_unique<TDlgEndOfGameForm>(storage::RSeriesOptions{.PrintScript = true}, REndOfGameActions());
});
const TShot EndOfGameInSeries("end-of-game-in-series", [] {
  const REndOfGameActions actions{.CanSaveStatistics = [] { return true; }};
  return std::make_unique<TDlgEndOfGameInSeriesForm>(storage::RSeriesOptions(), actions, false);
});

const TShot Ballpark("ballpark", [] {
  const auto home = std::make_shared<support::TTestHome>();
  home->Put("Data/Config Files/Yolt_YKZ.INI",
            "[GRAPHICS.GCI]\nA=1920,1080,24,1920 x 1080\nB=1024,768,24,1024 x 768\nC=640,480,24,640 x 480\n");
  home->Put(
      "Data/BallParks/FL-DHARB.INI",
      "[FIELD]\nName=Foundry Street Grounds at Night\nLocation=Old Foundry Quarter\n[A]\nField=X\n[B]\nField=X\n");
  home->Put("Data/BallParks/X.DIB", "");
  const auto settings = std::make_shared<storage::TBaseballProfile>();
  auto dialog = std::make_unique<TDlgSelectBallparkForm>(*settings, storage::TFieldOptions(*settings, "FL-DHARB"));
  KeepWith(*dialog, home, settings);
  return dialog;
});

const TShot About("about", [] { return std::make_unique<TAboutBox>("Yolt Stavenhold"); });
const TShot Credits("credits", [] {
  const support::TTestHome home;
  home.Put("Programs/Credits.Txt",
           "Yolt Baseball is a game of dice, cards and long evenings.\n.\nThank you for playing.");
  home.Put("Installation.ini", "[Folders]\nProgramFolder=" + (home / "Programs").string() + "\n");
  return std::make_unique<TDlgCreditsForm>(storage::TBaseballProfile(), "Yolt Stavenhold");
});

}  // namespace
