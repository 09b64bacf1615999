#include "game/reports/ui/GameReportWindows.h"

#include "game/reports/GameReports.h"
#include "game/reports/ReportWhosePitching.h"
#include "reports/ReportBBFieldProps.h"

namespace game {

using reports::TDisplayReportForm;

namespace {

TDisplayReportForm::ROptions Describe(TBenchReport kind) {
  switch (kind) {
    case TBenchReport::DefensiveBullpen: return {TDisplayReportForm::tr("&Defensive Bull Pen"), 49526};
    case TBenchReport::DefensiveBench: return {TDisplayReportForm::tr("&Defensive Bench"), 49527};
    case TBenchReport::OffensiveBullpen: return {TDisplayReportForm::tr("&Offensive Bull Pen"), 49528};
    case TBenchReport::OffensiveBatters: return {TDisplayReportForm::tr("&Offensive Batters"), 49529};
    case TBenchReport::OffensiveRunners: return {TDisplayReportForm::tr("&Offensive Runners"), 49530};
  }
  return {};
}

}  // namespace

TDisplayReportBoxscoreForm::TDisplayReportBoxscoreForm(const engine::TBaseballEngine& game, TReportPrinter& printer)
    : TDisplayReportForm([&game] { return MakeBoxscoreReport(game); }, printer, {tr("&Boxscore"), 49532}) {}

TDisplayReportGameScriptForm::TDisplayReportGameScriptForm(const engine::TBaseballEngine& game,
                                                           const std::vector<playbyplay::TPlayLine>& lines,
                                                           TReportGameScript::TMode mode, int firstInning,
                                                           TReportPrinter& printer)
    : TDisplayReportForm([=, &game, &lines] { return TReportGameScript(game, lines, mode, firstInning); }, printer,
                         mode == TReportGameScript::TMode::Script ? ROptions{tr("&Script"), 49533}
                                                                  : ROptions{tr("&Instant Replay"), 49534}) {}

TDisplayReportBenchAndBullpenForm::TDisplayReportBenchAndBullpenForm(const engine::TBaseballEngine& game,
                                                                     TBenchReport kind, TReportPrinter& printer)
    : TDisplayReportForm([&game, kind] { return TReportBenchAndBullpen(game, kind); }, printer, Describe(kind)) {}

TDisplayReportWhosePitchingForm::TDisplayReportWhosePitchingForm(const engine::TBaseballEngine& game,
                                                                 engine::TSide side, TReportPrinter& printer)
    : TDisplayReportForm([&game, side] { return TReportWhosePitching(game, side); }, printer,
                         {tr("&PreGame Situation"), 49538}) {}

tDisplayBBFieldProps::tDisplayBBFieldProps(const engine::TBaseballEngine& game, const storage::TFieldOptions& park,
                                           TReportPrinter& printer)
    : TDisplayReportForm(
          [&game, &park] {
            const bool hasBegun = game.GetState() != engine::TGameState::BeforeGame;
            return reports::tReportBBFieldProps(park, game.GetGameIdentity().Date,
                                                hasBegun ? std::optional(game.GetPark().Wind) : std::nullopt);
          },
          printer, {tr("&Ballpark Report"), 49586}) {}

}  // namespace game
