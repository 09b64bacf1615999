#pragma once

#include "game/reports/ReportBenchAndBullpen.h"
#include "game/reports/ReportGameScript.h"
#include "reports/ui/DisplayReport.h"
#include "storage/settings/FieldOptions.h"

namespace game {

using reports::TReportPrinter;

// The windows of the reports on the running game, which outlives them with its lines and its ballpark. The main window
// opens them, gives them their font, and calls RecreateReport when the game has gone on.

// Out of date after BatterDone and GameOver.
class TDisplayReportBoxscoreForm final : public reports::TDisplayReportForm {
public:
  TDisplayReportBoxscoreForm(const engine::TBaseballEngine& game, TReportPrinter& printer);
};

class TDisplayReportGameScriptForm final : public reports::TDisplayReportForm {
public:
  TDisplayReportGameScriptForm(const engine::TBaseballEngine& game, const std::vector<playbyplay::TPlayLine>& lines,
                               TReportGameScript::TMode mode, int firstInning, TReportPrinter& printer);
};

class TDisplayReportBenchAndBullpenForm final : public reports::TDisplayReportForm {
public:
  TDisplayReportBenchAndBullpenForm(const engine::TBaseballEngine& game, TBenchReport kind, TReportPrinter& printer);
};

class TDisplayReportWhosePitchingForm final : public reports::TDisplayReportForm {
public:
  TDisplayReportWhosePitchingForm(const engine::TBaseballEngine& game, engine::TSide side, TReportPrinter& printer);
};

class tDisplayBBFieldProps final : public reports::TDisplayReportForm {
public:
  // It shows the park on the date of the game, which in a league is that of the schedule.
  tDisplayBBFieldProps(const engine::TBaseballEngine& game, const storage::TFieldOptions& park,
                       TReportPrinter& printer);
};

}  // namespace game
