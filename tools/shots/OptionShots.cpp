#include "dialogs/DlgAnnouncerAndSound.h"
#include "dialogs/DlgDisplay.h"
#include "dialogs/DlgEndOfGameInSeries.h"
#include "dialogs/DlgPersonalInformation.h"
#include "dialogs/DlgPrinterFont.h"
#include "dialogs/DlgRules.h"
#include "dialogs/DlgSeriesAndEndOfGame.h"
#include "dialogs/DlgSpeedAndConfirmation.h"
#include "tools/shots/Shots.h"

namespace {

using namespace dialogs;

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

}  // namespace
