#pragma once

#include <string>
#include <vector>

#include "league/app/calendar/Calendar.h"
#include "league/season/play/LeaguePlay.h"

namespace league {

enum class TCommand {
  None,
  // Select
  LoadOrganization,
  SaveOrganization,
  PlayBackground,
  PlaySpectator,
  PlayManual,
  ShutdownAtEndOfGame,
  ShutdownAtEndOfDay,
  ShutdownOnDate,
  CancelActiveGames,
  BackupOrganization,
  RestoreOrganization,
  Exit,
  // Schedule
  ScheduleRules,
  AddGames,
  DeleteGame,
  DeleteBoxscores,
  RescheduleRainouts,
  AddUnscheduledGames,
  AssignUnscheduledGames,
  DeleteUnscheduledGames,
  NextDay,
  NextIncompleteDay,
  InitializeSchedule,
  ResetStatistics,
  DeleteUnplayedGames,
  GenerateSchedule,
  ImportSchedule,
  ExportSchedule,
  HighlightsSearch,
  HighlightsOptions,
  // League Play
  PlayLeagueGame,
  DeleteLeagueBoxscores,
  CreateOrganizationDisk,
  CommissionersBox,
  CreateCommissionerFile,
  CommissionerFileOptions,
  LoadCommissionerFile,
  LoadFranchiseFile,
  CreateFranchiseFile,
  FranchiseFileOptions,
  HelpOnLeaguePlay,
  // Rules
  OrganizationRules,
  LeagueRules,
  DivisionRules,
  GameRules,
  TeamHomeField,
  AllHomeFields,
  // Lineups
  TeamLineups,
  GameLineup,
  ManagerForAll,
  // A.I.M.
  InitialStatus,
  CurrentStatus,
  TeamInitialStatus,
  TeamCurrentStatus,
  AIMRules,
  // Reports
  ScheduledBoxscore,
  NewspaperBoxscore,
  UnscheduledBoxscore,
  ScheduleSummary,
  DayByDaySchedule,
  TeamSchedule,
  CurrentStandings,
  StandingsOnDay,
  GameStarters,
  DayStarters,
  TeamStatus,
  InjuredPlayers,
  InjuredToDate,
  // Options
  ShowDetail,
  NewspaperStyle,
  ShowUnscheduled,
  Preferences,
  // Help
  HelpIndex,
  HelpOnProgram,
  CommonQuestions,
  HowDoI,
  Glossary,
  WhatsNew,
  About,
  // These are possible whenever their nearest relatives above are.
  PlayOneDay,
  ManagerModeForAll,
  RescheduleGame
};

// What decides whether a command is possible.
struct RCommandSituation {
  const season::TLeaguePlay& Play;
  const TCalendar& Calendar;
  bool IsFocusVisible = true;
  std::vector<storage::TUnscheduledGameListElement> SelectedGames;
  bool HasFreeDates = false;  // their teams, on the focus day
};

bool IsCommandValid(TCommand command, const RCommandSituation& situation);

// No game may be played while it runs.
bool NeedsIdleSeason(TCommand command);

}  // namespace league
