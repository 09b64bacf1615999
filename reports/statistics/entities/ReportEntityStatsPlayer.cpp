#include "reports/statistics/entities/ReportEntityStatsPlayer.h"

#include <algorithm>

#include "reports/statistics/entities/GameScore.h"
#include "reports/statistics/entities/LeagueCounts.h"
#include "reports/statistics/entities/PlayerCounts.h"
#include "reports/statistics/entities/PlayerRatings.h"
#include "reports/statistics/entities/PlayerStreaks.h"
#include "storage/season/GameStats.h"
#include "storage/season/InjuryFile.h"
#include "storage/season/OrgStats.h"
#include "storage/season/Schedule.h"
#include "storage/teams/Organization.h"
#include "storage/teams/Player.h"

namespace statistics {

using enum TStatId;
using enum TStatSource;
using storage::TGameFlag;

namespace {

bool IsRating(TStatId id) {
  return id >= aidaStartGrade && id <= aidaVerbalSpeedSort;
}

// These are 0 for a row without a player, so that a roster with an empty place still has totals.
bool IsCountedByHand(TStatId id) {
  return (id >= aidaBatsLeft && id <= aidaBatsBoth) || id == aidaThrowsLeft || id == aidaThrowsRight;
}

// The positions, as bits, whose players can have a fielding figure. 0: every fielder can.
unsigned GetCreditedPositions(TStatId id) {
  constexpr unsigned pitcher = 1u << ToInt(storage::TPosition::Pitcher),
                     catcher = 1u << ToInt(storage::TPosition::Catcher);
  switch (id) {
    case aidfPB:
    case aidfOSB:
    case aidfOCS: return catcher;
    case aidfOPCK: return pitcher | catcher;
    default: return 0;
  }
}

// The counts that sdsNOW has: the league's season plus this game.
bool IsKeptToDate(TStatId id) {
  switch (id) {
    case aidbG:
    case aidbGS: return false;
    case aidpG:
    case aidspG:
    case aidpW:
    case aidpL:
    case aidpS:
    case aidpOP:
    case aidpER:
    case aidpSHOG:
    case aidpBS:
    case aidpHLD: return true;
    default: return id <= aidruSBP;
  }
}

RNumber GetStartersGameScore(const storage::TPlayerStats& stats) {
  const auto* stint = stats.StartingPosition() == storage::TPosition::Pitcher ? stats.GetStartingStint() : nullptr;
  if (!stint) return {};
  const storage::RPlayerGameRecord& line = stint->Record;
  return Whole(GetGameScore({.Outs = line.OutsPitched,
                             .Strikeouts = line.StrikeoutsPitched,
                             .Walks = line.WalksAllowed,  // the intentional ones are among them
                             .Hits = storage::Sum(line.HitsAllowed),
                             .Runs = line.RunsAllowed,
                             .EarnedRuns = line.EarnedRuns}));
}

RDataValue GetNote(const std::string& text) {
  return text.empty() ? RDataValue() : RDataValue(text);
}

}  // namespace

TReportEntityStatsPlayer::TReportEntityStatsPlayer(RSources sources, ROptions options, TRowName name,
                                                   TLineName lineName)
    : TReportEntityStatistical(options), FSources(std::move(sources)), FNameFormat(name), FLineNameFormat(lineName) {}

RDataValue TReportEntityStatsPlayer::GetValue(const TStatDef& def) const {
  if (IsRating(def.Id) && FSources.Player) {
    auto text = GetRatingText(def, *FSources.Player, GetOptions().Position);
    if (text) return *std::move(text);
  }
  if (auto text = GetConditionText(def.Id, GetCondition())) return *std::move(text);
  switch (def.Id) {
    case aidIdentity: return RDataValue(GetIdentity(def.Source));
    case colPosition:
    case colPositionName:
    case colLineName:
    case colPositionsPlayed:
    case colPitchingDecisions: return FSources.GameStats ? GetLineColumn(def) : RDataValue();
    case colTeamCity:
    case colTeamInitials:
    case colTeamLeagueInitials:
    case colCurrentTeam: return GetTeamColumn(def.Id);
    case colInjuryStart:
    case colInjuryEnd:
    case colInjuryType:
    case colInjuryTeam:
    case colInjuryLeague: return FSources.Injury ? GetInjuryColumn(def.Id) : RDataValue();
    case colSource: return GetSourceColumn(def.Source);
    case colBase: {
      constexpr const char* bases[] = {"1st", "2nd", "3rd"};
      const int base = GetOptions().Position;
      return base >= 1 && base <= 3 ? RDataValue(bases[base - 1]) : RDataValue();
    }
    case colRank: return Draft.CutFlag ? RDataValue("-cut-") : RDataValue(GetNumber(def));
    case aidpWiLo:
      if (def.Source == sdsNOW && !FSources.LeagueStats) return {};
      return TReportEntityStatistical::GetValue(def);
    case colScoutName: return GetNote(Draft.Scout);
    case colGeneralManager: return GetNote(Draft.GeneralManager);
    case colOriginalTeam: return GetNote(Draft.OriginalTeam);
    default: return TReportEntityStatistical::GetValue(def);
  }
}

RNumber TReportEntityStatsPlayer::GetCount(const TStatDef& def) const {
  const storage::TPlayer* player = FSources.Player;
  if (IsRating(def.Id)) {
    if (player) return GetRating(def.Id, *player, GetOptions().Position);
    return IsCountedByHand(def.Id) ? Whole(0) : RNumber();
  }
  switch (def.Id) {
    case colAge:
      return player && player->GetRecord().HasOrigin && player->GetRecord().Age != 0 ? Whole(player->GetRecord().Age)
                                                                                     : RNumber();
    case colRank: return RankNumber > 0 ? Whole(RankNumber) : RNumber();
    case colPlayerRank: return Draft.ScoutValue ? Real(0, *Draft.ScoutValue) : RNumber();
    case colTeamId: return FSources.Component ? Whole(ToInt(FSources.Component->GetId())) : RNumber();
    case colBattingOrder:
      return def.Source == sdsGM && FSources.GameStats ? Whole(FSources.GameStats->Now.Record.SlotAtEntry) : RNumber();
    case aidgsrGameScore: return FSources.GameStats ? GetStartersGameScore(*FSources.GameStats) : RNumber();
    case colInjuryDays: return FSources.Injury ? Whole(FSources.Injury->Length) : RNumber();
    default: break;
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

// A pitcher's daily recovery outside a game, where no condition record holds it.
RNumber TReportEntityStatsPlayer::GetSeasonRecovery() const {
  const auto* record = FSources.AimRecord;
  if (!record || record->UsageRole == storage::TUsageRole::None || IsPositionPlayer(record->UsageRole)) return {};
  if (!FSources.Player || !FSources.Component) return {};
  const auto& settings = FSources.Component->GetOrganization().GetSchedule().GetSeasonSettings();
  return Whole(storage::APMRecoveryTableValue(settings.PitcherDurability, FSources.Player->GetPitchingRole(),
                                              FSources.Player->GetRecord().InjuryRating));
}

RNumber TReportEntityStatsPlayer::GetSourceCount(const TStatDef& def) const {
  // Only a league's season counts the games with several hits.
  if (def.Id == aidbMHG && def.Source >= sdsDD && def.Source != sdsQD) return Whole(0, TValueStatus::Partial);
  switch (def.Source) {
    case sdsDD: return FSources.SeasonStats ? GetSeasonCount(def.Id, *FSources.SeasonStats, def.Param) : RNumber();
    case sdsGM: return FSources.GameStats ? GetGameCount(def.Id, *FSources.GameStats) : RNumber();
    case sdsQD: {
      const auto count =
          FSources.LeagueStats ? GetLeagueCount(def.Id, RLeagueCounts(*FSources.LeagueStats)) : std::nullopt;
      return count ? Whole(*count) : RNumber();
    }
    case sdsNOW: return GetCountToDate(def.Id);
    default: return {};
  }
}

// The league's season with this game in it. Without a league it is this game alone, and games pitched are unknown.
RNumber TReportEntityStatsPlayer::GetCountToDate(TStatId id) const {
  if (!FSources.GameStats || !IsKeptToDate(id)) return {};
  const RNumber game = GetGameCount(id, *FSources.GameStats);
  if (!FSources.LeagueStats) return id == aidpG ? RNumber() : Whole(static_cast<int>(game.Value));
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
    case sdsDD: return isRated;
    case sdsQD: return GetOptions().OwnRatingsOnly ? isRated || count.Value > 0 : isRowAboutIt || position == 0;
    default: {
      const auto played =
          FSources.GameStats ? FSources.GameStats->GetPositionsPlayed() : std::vector<storage::TPosition>();
      return isRowAboutIt || std::any_of(played.begin(), played.end(), [&](storage::TPosition place) {
               return (1u << ToInt(place) & credited) != 0;
             });
    }
  }
}

bool TReportEntityStatsPlayer::IsLeaderQualified(TStatId id, int teamGames, int position) const {
  if (!FSources.LeagueStats) return false;
  if (IsStreak(id) && !GetNumber({sdsQD, id}).HasValue()) return false;
  return IsQualified(GetStatistic(id), RLeagueCounts(*FSources.LeagueStats), teamGames, position);
}

}  // namespace statistics
