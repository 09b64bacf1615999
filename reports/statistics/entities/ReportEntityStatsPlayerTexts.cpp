#include "platform/Text.h"
#include "reports/statistics/PositionText.h"
#include "reports/statistics/entities/ReportEntityStatsPlayer.h"
#include "storage/season/GameStats.h"
#include "storage/season/InjuryFile.h"
#include "storage/season/Schedule.h"
#include "storage/teams/DataDisk.h"
#include "storage/teams/Organization.h"
#include "storage/teams/Player.h"

// What a player's row says in words: his name, his line in a boxscore, his teams and his injuries.
namespace statistics {

using enum TStatId;
using enum TStatSource;
using storage::TGameFlag;

namespace {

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

RDataValue GetLinePosition(const storage::RPlayerGameRecord& line, TPositionForm form) {
  const bool isShort = form == TPositionForm::Short;
  if (line.Position != storage::TPosition::None) return RDataValue(GetPositionText(ToInt(line.Position), form));
  if (line.Is(TGameFlag::PinchHitter)) return RDataValue(isShort ? "PH" : "Pinch Hit");
  if (line.Is(TGameFlag::PinchRunner)) return RDataValue(isShort ? "PR" : "Pinch Run");
  return {};
}

}  // namespace

std::string GetInitialLast(const storage::TPlayer& player) {
  return player.GetRecord().FirstName.substr(0, 1) + ". " + player.GetRecord().LastName;
}

std::string TReportEntityStatsPlayer::GetIdentity(TStatSource source) const {
  if (!FSources.Player) {
    if (source == sdsQD) return "UNKNOWN";
    if (source != sdsDD) return "";
    if (!Draft.SubstituteName.empty()) return Draft.SubstituteName;
    return Draft.VoidFlag ? "-void-" : Draft.PassFlag ? "-pass-" : "";
  }
  switch (FNameFormat) {
    case TRowName::None: return "";
    case TRowName::FirstLast: return FSources.Player->GetName(storage::TNameFormat::FirstLast);
    case TRowName::LastInitial: return FSources.Player->GetName(storage::TNameFormat::LastInitial) + ".";
    case TRowName::LastFirst: return FSources.Player->GetName(storage::TNameFormat::LastFirst);
  }
  return "";
}

RDataValue TReportEntityStatsPlayer::GetLineColumn(const TStatDef& def) const {
  if (def.Id == colLineName) return FSources.Player ? RDataValue(GetLineName(def.Source)) : RDataValue();
  if (def.Id == colPitchingDecisions) return RDataValue(GetPitchingDecision(def.Source));
  if (def.Source != sdsGM) return {};
  if (def.Id == colPositionsPlayed) return RDataValue(GetPositionsPlayed(*FSources.GameStats));
  return GetLinePosition(FSources.GameStats->Now.Record,
                         def.Id == colPosition ? TPositionForm::Short : TPositionForm::Name);
}

std::string TReportEntityStatsPlayer::GetLineName(TStatSource source) const {
  const std::string name = GetInitialLast(*FSources.Player);
  switch (FLineNameFormat) {
    case TLineName::None: return "";
    case TLineName::WithPositions: return name + ", " + platform::ToLower(GetPositionsPlayed(*FSources.GameStats));
    case TLineName::Indented: return "  " + name + ", " + platform::ToLower(GetPositionsPlayed(*FSources.GameStats));
    case TLineName::WithDecision: return name + GetPitchingDecision(source);
  }
  return "";
}

// ",  SOP W, 12- 3": what a pitcher made of the game, and the count of it in the league's season.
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
    const RDataValue record = GetValue({season, aidpWiLo});
    if (record.HasValue()) text += ", " + std::string(record.GetText());
  }
  return text.empty() ? text : ",  " + text;
}

// The teams whose rosters have him, or else the farm teams that do.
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
  if (id == colTeamCity && isAboutTeam) return RDataValue(component->GetCity());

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
    case colTeamCity: return RDataValue(team.GetCity());
    case colTeamInitials: return RDataValue(team.GetAbbreviation());
    case colCurrentTeam: return RDataValue(league ? team.GetAbbreviation() + " " + leagueInitials : "");
    default: {
      const bool isAboutFarm = component->GetOrganization().IsFarm();
      if (team.IsFarm() != isAboutFarm) return RDataValue(team.IsFarm() ? "FARM" : "MAIN");
      return RDataValue(leagueInitials);
    }
  }
}

RDataValue TReportEntityStatsPlayer::GetInjuryColumn(TStatId id) const {
  const storage::tYTDInjuredPlayer& injury = *FSources.Injury;
  // "A" is what injury management drew after a game, "G" what happened in a play.
  if (id == colInjuryType) return RDataValue(injury.Source == storage::tYTDInjuredPlayer::TSource::Game ? "A" : "G");
  if (!FSources.Component) return {};
  const storage::TOrganization& organization = FSources.Component->GetOrganization();
  const storage::TTeam* team = organization.FindTeam(injury.Team);
  switch (id) {
    case colInjuryStart:
      if (!ShowInjuryStart) return RDataValue("");
      return RDataValue(DateTextSlashYYYY(organization.GetSchedule().GetDate(injury.FirstDay)));
    case colInjuryEnd:
      return RDataValue(DateTextSlashYYYY(organization.GetSchedule().GetDate(injury.FirstDay + injury.Length)));
    case colInjuryTeam: return RDataValue(team ? team->GetAbbreviation() : "???");
    default: {
      const storage::TConference* league = team ? team->GetConference() : nullptr;
      return RDataValue(league ? league->GetAbbreviation() : "???");
    }
  }
}

RDataValue TReportEntityStatsPlayer::GetSourceColumn(TStatSource source) const {
  switch (source) {
    case sdsYolt: return FSources.Player ? RDataValue("Ratings") : RDataValue();
    case sdsDD:
      if (!FSources.Player || !FSources.SeasonStats || !FSources.Component) return {};
      return RDataValue(FSources.Component->GetOrganization().GetDataDisk().GetNameOrNone());
    case sdsQD: return FSources.LeagueStats ? RDataValue("Season") : RDataValue();
    case sdsGM: return FSources.GameStats ? RDataValue("Game") : RDataValue();
    default: return {};
  }
}

}  // namespace statistics
