#pragma once

#include "league/app/dialogs/ScreenOptions.h"
#include "league/app/window/QueuedNotices.h"
#include "league/season/play/LeaguePlay.h"
#include "reports/ui/ReportPrinter.h"

namespace league {

// What the league program's window works with, set as the user has set it. Each thing refers only to those above it.
struct TLeagueProgram {
  TLeagueProgram(std::uint32_t seed, std::string_view settingsName = storage::TBaseballProfile::UsualName);

  storage::TBaseballProfile Profile;
  storage::TDataDiskCollection DataDisks{Profile};
  RScreenOptions Options = ReadScreenOptions(Profile);
  TQueuedNotices Notices;
  reports::TReportPrinter Printer;
  season::TLeagueState State;
  season::TLeaguePlay Play{State};
};

}  // namespace league
