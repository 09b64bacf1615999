#pragma once

// The help topics of the editing windows and their dialogs. data/help/topics.txt gives each its page.
namespace editor::help {

constexpr int CopyOrganization = 49300;
constexpr int RenameOrganization = 49301;
constexpr int RenameLeague = 49302;
constexpr int RenameDivision = 49303;
constexpr int RenameTeam = 49304;
constexpr int AddComponent = 49305;
constexpr int NewPlayerList = 49306;
constexpr int PlayerLists = 49307;
constexpr int ChoosePlayerList = 49308;
constexpr int FindPlayer = 49309;
constexpr int LineupName = 49310;
constexpr int PlatoonFactors = 49311;
constexpr int OptimizerOptions = 49312;
constexpr int AddOrganization = 49313;
constexpr int DataDisk = 49314;
constexpr int Organization = 49315;
constexpr int Roster = 49316;
constexpr int Lineup = 49317;
constexpr int Optimizer = 49318;
constexpr int EditPlayer = 49319;
constexpr int MoveComponent = 49325;
constexpr int TransferOptions = 49327;
constexpr int NameExtension = 49328;
constexpr int CreateDataDisk = 49331;
constexpr int RecordedNames = 49334;
constexpr int NameSearch = 49335;
constexpr int CreateFarm = 49340;
constexpr int AffiliateTeams = 49341;
constexpr int AffiliateFarm = 49343;
constexpr int PlayerReport = 49531;
constexpr int StatusReport = 49535;
constexpr int InjuryReport = 49539;
constexpr int LeagueRosterReport = 49550;
constexpr int RosterReport = 49551;
constexpr int LineupReport = 49552;
constexpr int BattingStats = 49660;
constexpr int PitchingStats = 49661;
constexpr int FieldingStats = 49662;
constexpr int EditCard = 49663;

}  // namespace editor::help
