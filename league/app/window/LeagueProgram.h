#pragma once

#include "league/app/dialogs/ScreenOptions.h"
#include "league/app/window/QueuedNotices.h"
#include "league/season/play/LeaguePlay.h"
#include "league/season/results/HighlightSearch.h"
#include "league/season/schedules/ScheduleGenerator.h"
#include "league/season/transfer/TransferSettings.h"
#include "reports/ui/ReportPrinter.h"
#include "storage/disks/ComponentKey.h"

namespace league {

// Everything that the league program's window works with, read from the user's settings. A member may refer to those
// declared before it.
struct TLeagueProgram {
  TLeagueProgram(std::uint32_t seed, std::string_view settingsName = storage::TBaseballProfile::UsualName);

  storage::TBaseballProfile Profile;
  storage::TDataDiskCollection DataDisks{Profile};
  RScreenOptions Options = ReadScreenOptions(Profile);
  season::RHighlightOptions Highlights;
  season::RHighlightSearch HighlightSearch;    // the last one
  season::RGenerateOptions GenerateOptions;    // the last ones
  storage::RComponentKey GeneratedFor;         // the organization that they were chosen for
  season::RTeamTransBuffer FranchiseSettings;  // of the loaded organization
  TQueuedNotices Notices;
  reports::TReportPrinter Printer;
  season::TLeagueState State;
  season::TLeaguePlay Play{State};
};

}  // namespace league
