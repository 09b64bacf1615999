#include "league/app/MorvikMenu.h"

#include "desktop/HelpWindow.h"
#include "desktop/Text.h"
#include "league/app/commands/HighlightCommands.h"
#include "league/app/commands/OptionCommands.h"
#include "league/app/commands/OrganizationCommands.h"
#include "league/app/commands/PlayCommands.h"
#include "league/app/commands/ReportCommands.h"
#include "league/app/commands/ScheduleCommands.h"
#include "league/app/commands/SetUpCommands.h"
#include "league/app/commands/TransferCommands.h"
#include "league/app/commands/UnscheduledCommands.h"
#include "league/app/window/CommandContext.h"

namespace league {

namespace {

using C = TCommand;
using TContext = const TCommandContext&;

constexpr char Select[] = "&Select", Schedule[] = "S&chedule", LeaguePlay[] = "&League Play", Rules[] = "R&ules";
constexpr char Lineups[] = "L&ineups", AIM[] = "&A.I.M.", Reports[] = "&Reports", Options[] = "&Options";
constexpr char Help[] = "&Help";

constexpr int WhatsNewTopic = 49223, LeaguePlayTopic = 49228;

// A caption with a name in the menu's column of keys.
QString Naming(const char* caption, const std::string& name) {
  return QObject::tr(caption) + '\t' + desktop::ToQString(name).replace('&', "&&");
}

QString NamingTeam(const char* caption, TContext context) {
  return Naming(caption, context.GetFocusTeam()->GetFullName());
}

template <int Topic>
void ShowTopic(TCommandContext&) {
  desktop::ShowHelpTopic(Topic);
}

constexpr RCommandRow CommandRows[] = {
    {Select, "&Load Organization", C::LoadOrganization, SelectLoadOrgClick},
    {Select, "&Save Organization", C::SaveOrganization, SelectSaveOrgClick},
    {Select},
    {Select, "Play  Automatic Games(&Background)", C::PlayBackground, SelectPlayAutoBackClick},
    {Select, "Play  &Automatic Games(Background) 1 Day", C::PlayOneDay, SelectPlayAutoBack1DayClick},
    {Select, "Play Automatic Games(S&pectator)", C::PlaySpectator, SelectPlayAutoSpecClick},
    {Select, "Play &Manual Game", C::PlayManual, SelectPlayManualClick},
    {Select},
    {Select, "Shutdown Auto-Games at End of &Game", C::ShutdownAtEndOfGame, SelectShutdownAutoGameClick},
    {Select, "Shutdown Auto-Games at End of &Day", C::ShutdownAtEndOfDay, SelectShutdownAutoDayClick},
    {Select, "Shutdown Auto-Games on Da&te", C::ShutdownOnDate, SelectShutdownAutoDateClick},
    {Select, "&Cancel Active Game(s)", C::CancelActiveGames, SelectCancelActiveClick},
    {Select},
    {Select, "Backup &Organization", C::BackupOrganization, SelectBackupOrgClick},
    {Select, "&Restore Organization", C::RestoreOrganization, SelectRestoreOrgClick},
    {Select},
    {Select, "E&xit", C::Exit, [](TCommandContext& c) { c.Window.close(); }},

    {Schedule, "Schedule and A.I.M. &Rules", C::ScheduleRules, ScheduleSchedandAIMRulesClick},
    {Schedule},
    {Schedule, "&Add Games", C::AddGames, ScheduleAddGamesClick, "Ins"},
    {Schedule, "&Delete Game", C::DeleteGame, ScheduleDeleteGameClick, "Del"},
    {Schedule, "Delete &Boxscores", C::DeleteBoxscores, ScheduleDeleteBoxscoresClick},
    {Schedule, "Reschedu&le Rainouts", C::RescheduleRainouts, ScheduleRescheduleRainoutsClick},
    {nullptr, "Reschedule Game", C::RescheduleGame, RescheduleFocusGame},
    {Schedule},
    {Schedule, "Add &Unscheduled Games", C::AddUnscheduledGames, ScheduleAddUnschedGamesClick, "Ctrl+Ins"},
    {Schedule, "Assign Unscheduled &Games", C::AssignUnscheduledGames, ScheduleAssignUnschedGamesClick, "Shift+Ins"},
    {Schedule, "D&elete Unscheduled Games", C::DeleteUnscheduledGames, ScheduleDeleteUnschedGamesClick, "Ctrl+Del"},
    {Schedule},
    {Schedule, "&Next Day", C::NextDay, ScheduleNextDayClick},
    {Schedule, "Next &Incomplete Day", C::NextIncompleteDay, ScheduleNextIncompleteDayClick},
    {Schedule},
    {Schedule, "Initiali&ze Schedule", C::InitializeSchedule, ScheduleInitializeScheduleClick},
    {Schedule, "Rese&t Statistics", C::ResetStatistics, ScheduleResetStatisticsClick},
    {Schedule, "Delete Un&played Games", C::DeleteUnplayedGames, ScheduleDeleteUnplayedGamesClick},
    {Schedule, "Generate New &Schedule", C::GenerateSchedule, ScheduleGenerateNewScheduleClick},
    {Schedule, "Import &CSV Schedule File", C::ImportSchedule, ScheduleImportCSVScheduleClick},
    {Schedule, "E&xport CSV Schedule File", C::ExportSchedule, ScheduleExportCSVScheduleClick},
    {Schedule},
    {Schedule, "&Highlights Search", C::HighlightsSearch, ScheduleHighlightsSearchClick},
    {Schedule, "Highlights &Options", C::HighlightsOptions, ScheduleHighlightsOptionsClick},

    {LeaguePlay, "&Play League Game", C::PlayLeagueGame, LeaguePlayPlayGameClick},
    {LeaguePlay, "&Delete League Boxscores", C::DeleteLeagueBoxscores, LeaguePlayDeleteBoxscoreClick},
    {LeaguePlay},
    {LeaguePlay, "Create &Organization Disk", C::CreateOrganizationDisk, LeaguePlayCreateOrgDiskClick},
    {LeaguePlay, "Commissioners &Box", C::CommissionersBox, LeaguePlayCommishBoxClick},
    {LeaguePlay, "&Create Commissioner File", C::CreateCommissionerFile, LeaguePlayCreateCommishFileClick},
    {LeaguePlay, "Commissioner File Options", C::CommissionerFileOptions, LeaguePlayCommishFileOptionsClick},
    {LeaguePlay, "Lo&ad Commissioner File", C::LoadCommissionerFile, LeaguePlayLoadCommishFileClick},
    {LeaguePlay},
    {LeaguePlay, "&Load Franchise File", C::LoadFranchiseFile, LeaguePlayLoadFranchiseFileClick},
    {LeaguePlay, "Create &Franchise File", C::CreateFranchiseFile, LeaguePlayCreateFranchiseFileClick},
    {LeaguePlay, "Franchise File Options", C::FranchiseFileOptions, LeaguePlayFranchiseOptionsClick},
    {LeaguePlay},
    {LeaguePlay, "&Help on League Play", C::HelpOnLeaguePlay, ShowTopic<LeaguePlayTopic>},

    {Rules, "For &Organization", C::OrganizationRules, RulesOrganizationClick},
    {Rules, "For &League", C::LeagueRules, RulesLeagueClick, "",
     [](TContext c) { return Naming("&League", c.GetFocusTeam()->GetConference()->GetName()); }},
    {Rules, "For &Division", C::DivisionRules, RulesDivisionClick, "",
     [](TContext c) { return Naming("&Division", c.GetFocusTeam()->GetDivision()->GetName()); }},
    {Rules, "For &Game", C::GameRules, RulesGameClick},
    {Rules},
    {Rules, "&Team Home Field", C::TeamHomeField, RulesTeamHomeFieldClick, "",
     [](TContext c) { return NamingTeam("&Team Home Field", c); }},
    {Rules, "&Home Fields - All Teams", C::AllHomeFields, RulesHomeFieldsAllTeamsClick},

    {Lineups, "For &Team", C::TeamLineups, LineupsForTeamClick, "",
     [](TContext c) { return NamingTeam("For &Team", c); }},
    {Lineups, "For &Game", C::GameLineup, LineupsForGameClick},
    {Lineups},
    {Lineups, "&Manager - All Teams", C::ManagerForAll, LineupsManagerAllTeamsClick},
    {Lineups, "&Set Manager Mode - All Teams", C::ManagerModeForAll, LineupsSetManagerModeClick},

    {AIM, "Edit &Initial Player Status", C::InitialStatus, AIMEditInitialPlayerStatusClick},
    {AIM, "Edit &Current Player Status", C::CurrentStatus, AIMEditCurrentPlayerStatusClick},
    {AIM, "&Edit Team Initial Player Status", C::TeamInitialStatus, AIMEditTeamInitialPlayerStatusClick, "",
     [](TContext c) { return NamingTeam("&Edit Team Initial Status", c); }},
    {AIM, "Edit &Team Current Player Status", C::TeamCurrentStatus, AIMEditTeamCurrentPlayerStatusClick, "",
     [](TContext c) { return NamingTeam("Edit &Team Current Status", c); }},
    {AIM},
    {AIM, "A.I.M. and Schedule &Rules", C::AIMRules, ScheduleSchedandAIMRulesClick},

    {Reports, "Scheduled &Boxscore", C::ScheduledBoxscore, ReportsScheduledBoxscoreClick},
    {Reports, "&Newspaper Style Boxscore", C::NewspaperBoxscore, ReportsNewspaperStyleBoxscoreClick},
    {Reports, "&Unscheduled Boxscore", C::UnscheduledBoxscore, ReportsUnscheduledBoxscoreClick},
    {Reports},
    {Reports, "&Schedule Summary", C::ScheduleSummary, ReportsScheduleSummaryClick},
    {Reports, "&Day-By-Day Schedule", C::DayByDaySchedule, ReportsDayByDayScheduleClick},
    {Reports, "T&eam Schedule", C::TeamSchedule, ReportsTeamScheduleClick, "",
     [](TContext c) { return NamingTeam("T&eam Schedule", c); }},
    {Reports},
    {Reports, "Standings - &Current", C::CurrentStandings, ReportsStandingsCurrentClick},
    {Reports, "Standings - &On Day", C::StandingsOnDay, ReportsStandingsOnDayClick},
    {Reports},
    {Reports, "&Game Starting Pitchers", C::GameStarters, ReportsGameStartingPitchersClick},
    {Reports, "Day Starting &Pitchers", C::DayStarters, ReportsDayStartingPitchersClick},
    {Reports},
    {Reports, "&Team Status", C::TeamStatus, ReportsTeamStatusClick, "",
     [](TContext c) { return NamingTeam("&Team Status", c); }},
    {Reports, "&Injured-DL Players", C::InjuredPlayers, ReportsInjuredPlayersClick},
    {Reports, "&YTD Injured-DL Players", C::InjuredToDate, ReportsYTDInjuredPlayersClick},

    {Options, "Show &Detail", C::ShowDetail, OptionsShowDetailClick, "",
     [](TContext c) { return QObject::tr(c.Program.Options.DetailView ? "Hide &Detail" : "Show &Detail"); }},
    {Options, "&Newspaper Boxscores", C::NewspaperStyle, OptionsNewspaperBoxscoresClick, "",
     [](TContext c) {
       return QObject::tr(c.Program.Options.NewspaperBoxscores ? "Change to &Regular Boxscores"
                                                               : "Change to &Newspaper Boxscores");
     }},
    {Options, "Show &Unscheduled Games", C::ShowUnscheduled, OptionsShowUnscheduledGamesClick, "",
     [](TContext c) { return QObject::tr(c.Unscheduled.isHidden() ? "Show &Unscheduled" : "Hide &Unscheduled"); }},
    {Options},
    {Options, "&Preferences...", C::Preferences, OptionsPreferencesClick},

    {Help, "&Index", C::HelpIndex, [](TCommandContext&) { desktop::ShowHelpIndex(); }, "Shift+F1"},
    {Help, "&Halvenor", C::HelpOnProgram, ShowTopic<MainWindowTopic>, "F1"},
    {Help, "Common &Questions", C::CommonQuestions, ShowTopic<desktop::QuestionsTopic>},
    {Help, "How &Do I...", C::HowDoI, ShowTopic<desktop::HowDoITopic>},
    {Help, "&Glossary", C::Glossary, ShowTopic<desktop::GlossaryTopic>},
    {Help, "&What's New", C::WhatsNew, ShowTopic<WhatsNewTopic>},
    {Help},
    {Help, "&About ...", C::About, HelpAboutClick},
};

}  // namespace

std::span<const RCommandRow> GetCommandRows() {
  return CommandRows;
}

}  // namespace league
