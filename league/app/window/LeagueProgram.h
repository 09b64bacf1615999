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

// What the league program's window works with, set as the user has set it. Each thing refers only to those above it.
struct TLeagueProgram {
  TLeagueProgram(std::uint32_t seed, std::string_view settingsName = storage::TBaseballProfile::UsualName);

  storage::TBaseballProfile Profile;
  storage::TDataDiskCollection DataDisks{Profile};
  RScreenOptions Options = ReadScreenOptions(Profile);
  season::RHighlightOptions Highlights;
  season::RHighlightSearch HighlightSearch;  // the last one in this organization
  season::RGenerateOptions GenerateOptions;  // the last ones, and for which organization
  storage::RComponentKey GeneratedFor;
  season::RTeamTransBuffer FranchiseSettings;  // of the loaded organization
  TQueuedNotices Notices;
  reports::TReportPrinter Printer;
  season::TLeagueState State;
  season::TLeaguePlay Play{State};
};

}  // namespace league
