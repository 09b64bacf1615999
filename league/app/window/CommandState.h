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
  PlayOneDay,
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
  ManagerModeForAll,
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
  // Only on a double click
  RescheduleGame
};

// What decides whether a command is possible.
struct RCommandSituation {
  const season::TLeaguePlay& Play;
  const TCalendar& Calendar;
  bool IsFocusVisible = true;
  std::vector<storage::TUnscheduledGameListElement> SelectedGames;
  bool HasFreeDates = false;  // the teams of the selected games are both free on the focus day
};

bool IsCommandValid(TCommand command, const RCommandSituation& situation);

// True for a command during which no game may be played.
bool NeedsIdleSeason(TCommand command);

}  // namespace league
