#include "reports/statistics/ReportEntityStatsPlayer.h"

#include <algorithm>
#include <numeric>

#include "reports/statistics/LeagueCounts.h"
#include "reports/statistics/PlayerCounts.h"
#include "reports/statistics/PlayerRatings.h"
#include "reports/statistics/PlayerStreaks.h"
#include "reports/statistics/PositionText.h"
#include "storage/DataDisk.h"
#include "storage/GameStats.h"
#include "storage/InjuryFile.h"
#include "storage/OrgStats.h"
#include "storage/Organization.h"
#include "storage/Player.h"
#include "storage/Schedule.h"

namespace statistics {

using enum TStatId;
using enum TStatSource;
using storage::TGameFlag;

namespace {

bool IsRating(TStatId id) {
  return id >= aidaStartGrade && id <= aidaVerbalSpeedSort;
}

// Some figures in the field belong to pitchers and catchers: positions as bits. 0: to any fielder.
unsigned GetCreditedPositions(TStatId id) {
  constexpr unsigned pitcher = 1u << 1, catcher = 1u << 2;
  switch (id) {
    case aidfPB:
    case aidfOSB:
    case aidfOCS:
      return catcher;
    case aidfOPCK:
      return pitcher | catcher;
    default:
      return 0;
  }
}

// What is kept up during a game: the league's season with this game in it.
bool IsKeptToDate(TStatId id) {
  switch (id) {
    case aidbG:
    case aidbGS:
      return false;
    case aidpG:
    case aidspG:
    case aidpW:
    case aidpL:
    case aidpS:
    case aidpOP:
    case aidpER:
    case aidpSHOG:
    case aidpBS:
    case aidpHLD:
      return true;
    default:
      return id <= aidruSBP;
  }
}

std::string GetInitialLast(const storage::RPlayerRecord& card) {
  return card.FirstName.substr(0, 1) + ". " + card.LastName;
}

std::string ToLower(std::string text) {
  for (char& c : text) {
    if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
  }
  return text;
}

// "PH-1B": how he came in and where he played.
std::string GetPositionsPlayed(const storage::TPlayerStats& stats) {
  const storage::RPlayerGameRecord& line = stats.Now.Record;
  std::string text;
  if (line.Is(TGameFlag::PinchRunner)) {
    text = "PR";
  } else if (line.Is(TGameFlag::PinchHitter)) {
    text = "PH";
  }
  for (const storage::TPosition position : stats.GetPositionsPlayed()) {
    if (!text.empty()) text += "-";
    text += GetPositionText(ToInt(position), TPositionForm::Short);
  }
  return text;
}

// How well a starting pitcher did, around 50.
RNumber GetGameScore(const storage::TPlayerStats& stats) {
  const auto* stint = stats.StartingPosition() == storage::TPosition::Pitcher ? stats.GetStartingStint() : nullptr;
  if (!stint) return {};
  const storage::RPlayerGameRecord& line = stint->Record;
  const int innings = line.OutsPitched / 3;
  const int hits = std::accumulate(line.HitsAllowed.begin(), line.HitsAllowed.end(), 0);
  return Whole(50 + line.OutsPitched + std::max(0, 2 * (innings - 4)) + line.StrikeoutsPitched - line.WalksAllowed -
               line.IntentionalWalksAllowed - 2 * (hits + line.RunsAllowed + line.EarnedRuns));
}

RDataValue GetLinePosition(const storage::RPlayerGameRecord& line, TPositionForm form) {
  const bool isShort = form == TPositionForm::Short;
  if (line.Position != storage::TPosition::None) return RDataValue(GetPositionText(ToInt(line.Position), form));
  if (line.Is(TGameFlag::PinchHitter)) return RDataValue(isShort ? "PH" : "Pinch Hit");
  if (line.Is(TGameFlag::PinchRunner)) return RDataValue(isShort ? "PR" : "Pinch Run");
  return {};
}

}  // namespace

TReportEntityStatsPlayer::TReportEntityStatsPlayer(RSources sources, ROptions options, TRowName name,
                                                   TLineName lineName)
    : TReportEntityStatistical(options), FSources(std::move(sources)), FName(name), FLineName(lineName) {}

RDataValue TReportEntityStatsPlayer::GetValue(const TStatDef& def) const {
  if (IsRating(def.Id) && FSources.Player) {
    auto text = GetRatingText(def, *FSources.Player, GetOptions().Position);
    if (text) return *std::move(text);
  }
  if (auto text = GetConditionText(def.Id, GetCondition())) return *std::move(text);
  const storage::TPlayerStats* game = def.Source == sdsGM ? FSources.GameStats : nullptr;
  switch (def.Id) {
    case aidIdentity:
      return RDataValue(GetIdentity(def.Source));
    case colPosition:
      return game ? GetLinePosition(game->Now.Record, TPositionForm::Short) : RDataValue();
    case colPositionName:
      return game ? GetLinePosition(game->Now.Record, TPositionForm::Name) : RDataValue();
    case colPositionsPlayed:
      return game ? RDataValue(GetPositionsPlayed(*game)) : RDataValue();
    case colLineName:
      return FSources.Player && FSources.GameStats ? RDataValue(GetLineName(def.Source)) : RDataValue();
    case colPitchingDecisions:
      return FSources.GameStats ? RDataValue(GetPitchingDecision(def.Source)) : RDataValue();
    case colTeamCity:
    case colTeamInitials:
    case colTeamLeagueInitials:
    case colCurrentTeam:
      return GetTeamColumn(def.Id);
    case colInjuryStart:
    case colInjuryEnd:
    case colInjuryType:
    case colInjuryTeam:
    case colInjuryLeague:
      return FSources.Injury ? GetInjuryColumn(def.Id) : RDataValue();
    case colSource:
      return GetSourceColumn(def.Source);
    case colBase: {
      constexpr const char* bases[] = {"1st", "2nd", "3rd"};
      const int base = GetOptions().Position;
      return base >= 1 && base <= 3 ? RDataValue(bases[base - 1]) : RDataValue();
    }
    case colRank:
      return Draft.IsCut ? RDataValue("-cut-") : RDataValue(GetNumber(def));
    case colScoutName:
      return Draft.Scout.empty() ? RDataValue() : RDataValue(Draft.Scout);
    case colGeneralManager:
      return Draft.GeneralManager.empty() ? RDataValue() : RDataValue(Draft.GeneralManager);
    case colOriginalTeam:
      return Draft.OriginalTeam.empty() ? RDataValue() : RDataValue(Draft.OriginalTeam);
    default:
      return TReportEntityStatistical::GetValue(def);
  }
}

RNumber TReportEntityStatsPlayer::GetCount(const TStatDef& def) const {
  const storage::TPlayer* player = FSources.Player;
  if (IsRating(def.Id)) return player ? GetRating(def.Id, *player, GetOptions().Position) : RNumber();
  switch (def.Id) {
    case colAge:
      return player && player->GetRecord().Age != 0 ? Whole(player->GetRecord().Age) : RNumber();
    case colRank:
      return RankNumber > 0 ? Whole(RankNumber) : RNumber();
    case colPlayerRank:
      return Draft.ScoutValue ? Real(0, *Draft.ScoutValue) : RNumber();
    case colTeamId:
      return FSources.Component ? Whole(ToInt(FSources.Component->GetId())) : RNumber();
    case colBattingOrder:
      return def.Source == sdsGM && FSources.GameStats ? Whole(FSources.GameStats->Now.Record.SlotAtEntry) : RNumber();
    case aidgsrGameScore:
      return FSources.GameStats ? GetGameScore(*FSources.GameStats) : RNumber();
    case colInjuryDays:
      return FSources.Injury ? Whole(FSources.Injury->Length) : RNumber();
    default:
      break;
  }
  if (IsStreak(def.Id)) return GetStreak(def, FSources.LeagueStats.get());
  if (def.Id == colRecovery && !GetCondition().Today) return GetSeasonRecovery();
  if (def.Id >= colRole && def.Id <= colUseToDate) return GetConditionNumber(def.Id, GetCondition());
  if (def.Id > aidrpPCT) return TReportEntityStatistical::GetCount(def);
  const RNumber count = GetSourceCount(def);
  return IsCredited(def, count) ? count : RNumber();
}

RPlayerCondition TReportEntityStatsPlayer::GetCondition() const {
  const auto* status = FSources.PlayerStatus;
  return {FSources.Player, status && status->Condition ? &*status->Condition : nullptr, FSources.AimRecord};
}

// How much of his arm a pitcher gets back each day, when there is no game that tells.
RNumber TReportEntityStatsPlayer::GetSeasonRecovery() const {
  const auto* record = FSources.AimRecord;
  if (!record || record->UsageRole == storage::TUsageRole::None || IsPositionPlayer(record->UsageRole)) return {};
  if (!FSources.Player || !FSources.Component) return {};
  const auto& settings = FSources.Component->GetOrganization().GetSchedule().GetSeasonSettings();
  return Whole(storage::APMRecoveryTableValue(settings.PitcherDurability, FSources.Player->GetPitchingRole(),
                                              FSources.Player->GetRecord().InjuryRating));
}

RNumber TReportEntityStatsPlayer::GetSourceCount(const TStatDef& def) const {
  switch (def.Source) {
    case sdsDD:
      return FSources.SeasonStats ? GetSeasonCount(def.Id, *FSources.SeasonStats, def.Param) : RNumber();
    case sdsGM:
      return FSources.GameStats ? GetGameCount(def.Id, *FSources.GameStats) : RNumber();
    case sdsQD: {
      const auto count =
          FSources.LeagueStats ? GetLeagueCount(def.Id, RLeagueCounts(*FSources.LeagueStats)) : std::nullopt;
      return count ? Whole(*count) : RNumber();
    }
    case sdsNOW:
      return GetCountToDate(def.Id);
    default:
      return {};
  }
}

// The league's season with this game in it.
RNumber TReportEntityStatsPlayer::GetCountToDate(TStatId id) const {
  if (!FSources.GameStats || !IsKeptToDate(id)) return {};
  const RNumber game = GetGameCount(id, *FSources.GameStats);
  if (!FSources.LeagueStats) return Whole(static_cast<int>(game.Value));
  return Whole(GetLeagueCount(id, RLeagueCounts(*FSources.LeagueStats)).value_or(0) + static_cast<int>(game.Value));
}

// Whether the player's place in the field lets him have the figure at all.
bool TReportEntityStatsPlayer::IsCredited(const TStatDef& def, const RNumber& count) const {
  const unsigned credited = GetCreditedPositions(def.Id);
  if (credited == 0) return true;
  const bool isRated = FSources.Player && (FSources.Player->GetPositionMask() & credited) != 0;
  const int position = GetOptions().Position;
  const bool isRowAboutIt = (1u << position & credited) != 0;
  switch (def.Source) {
    case sdsDD:
      return isRated;
    case sdsQD:
      return GetOptions().OwnRatingsOnly ? isRated || count.Value > 0 : isRowAboutIt || position == 0;
    default: {
      const auto played =
          FSources.GameStats ? FSources.GameStats->GetPositionsPlayed() : std::vector<storage::TPosition>();
      return isRowAboutIt || std::any_of(played.begin(), played.end(), [&](storage::TPosition place) {
               return (1u << ToInt(place) & credited) != 0;
             });
    }
  }
}

std::string TReportEntityStatsPlayer::GetIdentity(TStatSource source) const {
  if (!FSources.Player) {
    if (source == sdsQD) return "UNKNOWN";
    if (source != sdsDD) return "";
    if (!Draft.Substitute.empty()) return Draft.Substitute;
    return Draft.IsVoid ? "-void-" : Draft.IsPassed ? "-pass-" : "";
  }
  switch (FName) {
    case TRowName::None:
      return "";
    case TRowName::Last:
      return FSources.Player->GetName(storage::TNameFormat::Last);
    case TRowName::FirstLast:
      return FSources.Player->GetName(storage::TNameFormat::FirstLast);
    case TRowName::LastInitial:
      return FSources.Player->GetName(storage::TNameFormat::LastInitial) + ".";
    case TRowName::LastFirst:
      return FSources.Player->GetName(storage::TNameFormat::LastFirst);
    case TRowName::InitialLast:
      return GetInitialLast(FSources.Player->GetRecord());
  }
  return "";
}

std::string TReportEntityStatsPlayer::GetLineName(TStatSource source) const {
  const std::string name = GetInitialLast(FSources.Player->GetRecord());
  switch (FLineName) {
    case TLineName::None:
      return "";
    case TLineName::Initial:
      return name;
    case TLineName::WithPositions:
      return name + ", " + ToLower(GetPositionsPlayed(*FSources.GameStats));
    case TLineName::Indented:
      return "  " + name + ", " + ToLower(GetPositionsPlayed(*FSources.GameStats));
    case TLineName::WithDecision:
      return name + GetPitchingDecision(source);
  }
  return "";
}

// ",  SOP W, 12- 3": what a pitcher made of the game, and the how manieth it is in the league's season.
std::string TReportEntityStatsPlayer::GetPitchingDecision(TStatSource source) const {
  const storage::RPlayerGameRecord& line = FSources.GameStats->Now.Record;
  const TStatSource season = source == sdsGM ? sdsNOW : sdsQD;
  const auto addCount = [&](std::string& text, TStatId id) {
    const RNumber count = FSources.LeagueStats ? GetNumber({season, id}) : RNumber();
    if (count.HasValue()) text += ", " + std::to_string(static_cast<int>(count.Value));
    return count.HasValue();
  };

  std::string text;
  if (line.Is(TGameFlag::SaveSituation)) text += "SOP ";
  if (line.Is(TGameFlag::Save)) {
    text += "S";
    addCount(text, aidpS);
  }
  if (line.Is(TGameFlag::Hold)) {
    text += "H";
    addCount(text, aidpHLD);
  }
  const bool isDecided = line.Is(TGameFlag::Win) || line.Is(TGameFlag::Loss);
  if (line.Is(TGameFlag::BlownSave)) {
    text += "BS";
    const bool isCounted = addCount(text, aidpBS);
    if (isDecided) text += isCounted ? "; " : " ";
  }
  if (isDecided) {
    text += line.Is(TGameFlag::Win) ? "W" : "L";
    const RDataValue record = FSources.LeagueStats ? GetValue({season, aidpWiLo}) : RDataValue();
    if (record.HasValue()) text += ", " + std::string(record.GetText());
  }
  return text.empty() ? text : ",  " + text;
}

bool TReportEntityStatsPlayer::IsLeaderQualified(TStatId id, int teamGames, int position) const {
  if (!FSources.LeagueStats) return false;
  if (IsStreak(id) && !GetNumber({sdsQD, id}).HasValue()) return false;
  return IsQualified(GetStatistic(id), RLeagueCounts(*FSources.LeagueStats), teamGames, position);
}

// The teams whose rosters have him. Who isn't there may play for a farm.
std::vector<storage::TTeam*> TReportEntityStatsPlayer::GetTeams() const {
  if (!FSources.Player || !FSources.Component) return {};
  const storage::TOrganization& organization = FSources.Component->GetOrganization();
  const storage::TPlayerId player = FSources.Player->GetId();
  auto teams = organization.GetTeamsOfPlayer(player);
  if (teams.empty() && organization.HasFarm()) teams = organization.GetPartner()->GetTeamsOfPlayer(player);
  return teams;
}

RDataValue TReportEntityStatsPlayer::GetTeamColumn(TStatId id) const {
  const storage::TBBComponent* component = FSources.Component;
  const bool isAboutTeam = component && component->GetKind() == storage::TComponentKind::Team;
  if (id == colTeamCity && isAboutTeam) return RDataValue(component->GetName(2));

  const auto teams = GetTeams();
  if (teams.size() > 1) {
    if (id == colTeamLeagueInitials) return RDataValue("");
    return RDataValue(std::to_string(teams.size()) + (id == colCurrentTeam ? " Tms" : " T"));
  }
  if (teams.empty()) {
    if (id == colCurrentTeam) return RDataValue("None");
    return RDataValue(id == colTeamInitials && isAboutTeam ? component->GetAbbreviation() : "");
  }

  const storage::TTeam& team = *teams.front();
  const storage::TConference* league = team.GetConference();
  const std::string leagueInitials = league ? league->GetAbbreviation() : "";
  switch (id) {
    case colTeamCity:
      return RDataValue(team.GetName(2));
    case colTeamInitials:
      return RDataValue(team.GetAbbreviation());
    case colCurrentTeam:
      return RDataValue(league ? team.GetAbbreviation() + " " + leagueInitials : "");
    default: {
      const bool isAboutFarm = component->GetOrganization().IsFarm();
      if (team.IsFarm() != isAboutFarm) return RDataValue(team.IsFarm() ? "FARM" : "MAIN");
      return RDataValue(leagueInitials);
    }
  }
}

RDataValue TReportEntityStatsPlayer::GetInjuryColumn(TStatId id) const {
  const storage::RInjury& injury = *FSources.Injury;
  if (id == colInjuryType) return RDataValue(injury.Source == storage::RInjury::TSource::Game ? "A" : "G");
  if (!FSources.Component) return {};
  const storage::TOrganization& organization = FSources.Component->GetOrganization();
  const storage::TTeam* team = organization.FindTeam(injury.Team);
  switch (id) {
    case colInjuryStart:
      return RDataValue(DateTextSlashYYYY(organization.GetSchedule().GetDate(injury.FirstDay)));
    case colInjuryEnd:
      return RDataValue(DateTextSlashYYYY(organization.GetSchedule().GetDate(injury.FirstDay + injury.Length)));
    case colInjuryTeam:
      return RDataValue(team ? team->GetAbbreviation() : "???");
    default: {
      const storage::TConference* league = team ? team->GetConference() : nullptr;
      return RDataValue(league ? league->GetAbbreviation() : "???");
    }
  }
}

RDataValue TReportEntityStatsPlayer::GetSourceColumn(TStatSource source) const {
  switch (source) {
    case sdsYolt:
      return FSources.Player ? RDataValue("Ratings") : RDataValue();
    case sdsDD: {
      if (!FSources.Player || !FSources.SeasonStats || !FSources.Component) return {};
      const std::string& disk = FSources.Component->GetOrganization().GetDataDisk().GetName();
      return RDataValue(disk.empty() ? "(None)" : disk);
    }
    case sdsQD:
      return FSources.LeagueStats ? RDataValue("Season") : RDataValue();
    case sdsGM:
      return FSources.GameStats ? RDataValue("Game") : RDataValue();
    default:
      return {};
  }
}

}  // namespace statistics
