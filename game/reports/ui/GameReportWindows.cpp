#include "game/reports/ui/GameReportWindows.h"

#include "game/reports/GameReports.h"
#include "game/reports/ReportBBFieldProps.h"
#include "game/reports/ReportWhosePitching.h"
#include "storage/Schedule.h"

namespace game {

using reports::TDisplayReportForm;

TDisplayReportBoxscoreForm::TDisplayReportBoxscoreForm(const engine::TBaseballEngine& game, TReportPrinter& printer)
    : TDisplayReportForm([&game] { return MakeBoxscoreReport(game); }, printer, {tr("&Boxscore"), 49532}) {}

TDisplayReportGameScriptForm::TDisplayReportGameScriptForm(const engine::TBaseballEngine& game,
                                                           const std::vector<playbyplay::TPlayLine>& lines,
                                                           TReportGameScript::TMode mode, int firstInning,
                                                           TReportPrinter& printer)
    : TDisplayReportForm([=, &game, &lines] { return TReportGameScript(game, lines, mode, firstInning); }, printer,
                         mode == TReportGameScript::TMode::Script ? ROptions{tr("&Script"), 49533}
                                                                  : ROptions{tr("&Instant Replay"), 49534}) {}

}  // namespace game
