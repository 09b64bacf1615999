#include "reports/statistics/entities/ReportEntityStandings.h"

#include <stdexcept>

#include "reports/statistics/Catalogue.h"
#include "storage/season/Schedule.h"
#include "storage/teams/Organization.h"

namespace statistics {

using enum TStatId;

namespace {

RDataValue GetMagicNumberText(int number) {
  if (number < 0) return RDataValue("-");
  return RDataValue(number == 0 ? "X" : std::to_string(number));
}

RDataValue GetGamesBehindText(int halfGames) {
  return halfGames <= 0 ? RDataValue("-") : RDataValue(Real(1, halfGames / 2.0));
}

std::string GetStreakText(const RTeamSeason& season) {
  if (season.Wins.Current > 0) return "W " + std::to_string(season.Wins.Current);
  return season.Losses.Current > 0 ? "L " + std::to_string(season.Losses.Current) : "-";
}

RGamePair Find(const TVersusCollection& pairs, int id) {
  const auto found = pairs.find(storage::TComponentId(id));
  return found != pairs.end() ? found->second : RGamePair();
}

// Each pair of numbers has four identifiers: the two, their sum and both as a text.
enum { FirstOfPair, SecondOfPair, SumOfPair, TextOfPair };
struct RPairStatistic {
  TStatId First;
  RGamePair Pair;
};

std::optional<RPairStatistic> FindPair(const TStatDef& def, const RTeamSeason& season) {
  const RPairStatistic pairs[] = {
      {aidstnCurSeriesWins, season.Series},
      {aidstnLast10Wins, season.LastTen},
      {aidstnHomeWins, season.Home},
      {aidstnAwayWins, season.Away},
      {aidstnOneRunWins, season.OneRun},
      {aidstnExtraInnWins, season.ExtraInnings},
      {aidstnVsDiviNumberWins, Find(season.AgainstDivisions, def.Param)},
      {aidstnVsTeamNumberWins, Find(season.AgainstTeams, def.Param)},
      {aidstnVsDiviNumberHome, Find(season.GamesAgainstDivisions, def.Param)},
      {aidstnVsTeamNumberHome, Find(season.GamesAgainstTeams, def.Param)},
      {aidstnTotalHome, season.Games},
  };
  for (const RPairStatistic& pair : pairs) {
    if (def.Id >= pair.First && ToInt(def.Id) <= ToInt(pair.First) + TextOfPair) return pair;
  }
  return std::nullopt;
}

RDataValue GetPart(const RPairStatistic& pair, TStatId id) {
  const auto [first, second] = pair.Pair;
  switch (ToInt(id) - ToInt(pair.First)) {
    case FirstOfPair: return Whole(first);
    case SecondOfPair: return Whole(second);
    case SumOfPair: return Whole(first + second);
    default: return DataValueSetDashedPair(first, second);
  }
}

}  // namespace

TReportEntityStandings::TReportEntityStandings(const TStanding& standing, std::optional<RGames> games)
    : FStanding(standing) {
  if (!games) return;
  FGamesPerTeam = games->Schedule.GetSeasonSettings().GamesPerTeam;
  FSeason =
      standing.Team() ? CountSeason(games->Schedule, *standing.Team(), games->LastDay, games->Opponent) : RTeamSeason();
}

RDataValue TReportEntityStandings::GetValue(const TStatDef& def) const {
  auto value = GetStandingValue(def.Id);
  if (!value && FSeason) value = GetSeasonValue(def);
  if (value) return *std::move(value);
  throw std::logic_error("RESTND Invalid AID number(" + std::to_string(ToInt(def.Id)) + "," +
                         std::string(GetStatistic(def.Id).Name) + ").");
}

std::optional<RDataValue> TReportEntityStandings::GetStandingValue(TStatId id) const {
  const RRace &division = FStanding.Division, &wildCard = FStanding.WildCard;
  switch (id) {
    case aidstnWins: return Whole(FStanding.Wins);
    case aidstnLosses: return Whole(FStanding.Losses);
    case aidstnPercent: return Real(3, FStanding.WinPercentage);
    case aidstnNumericPlace: return Whole(division.Place);
    case aidstnHalfGamesBehind: return Whole(division.HalfGamesBehind);
    case aidstnGamesBehindText: return GetGamesBehindText(division.HalfGamesBehind);
    case aidstnMagicNumber: return Whole(division.MagicNumber);
    case aidstnMagicNumberText: return GetMagicNumberText(division.MagicNumber);
    case aidstnWildcardPlace: return Whole(wildCard.Place);
    case aidstnWildcardHalfGamesBehind: return Whole(wildCard.HalfGamesBehind);
    case aidstnWildcardGamesBehindText: return GetGamesBehindText(wildCard.HalfGamesBehind);
    case aidstnWildCardMagicNumber: return Whole(wildCard.MagicNumber);
    case aidstnWildCardMagicNumberText: return GetMagicNumberText(wildCard.MagicNumber);
    case colRank: return RankNumber > 0 ? Whole(RankNumber) : RNumber();
    case colBlank: return RDataValue("", TValueStatus::None);
    case aidIdentity:
      return RDataValue(std::string(2 * static_cast<std::size_t>(FStanding.IndentLevel()), ' ') + FStanding.GetName());
    default: return std::nullopt;
  }
}

std::optional<RDataValue> TReportEntityStandings::GetSeasonValue(const TStatDef& def) const {
  const int played = FStanding.Wins + FStanding.Losses;
  switch (def.Id) {
    case aidstnCurWin: return Whole(FSeason->Wins.Current);
    case aidstnLongWin: return Whole(FSeason->Wins.Longest);
    case aidstnCurLoss: return Whole(FSeason->Losses.Current);
    case aidstnLongLoss: return Whole(FSeason->Losses.Longest);
    case aidstnCurNoError: return Whole(FSeason->Errorless.Current);
    case aidstnLongNoError: return Whole(FSeason->Errorless.Longest);
    case aidstnTeamShutouts: return Whole(FSeason->Shutouts);
    case aidstnCurrentSteak: return RDataValue(GetStreakText(*FSeason));
    case aidstnGamesPlayed: return Whole(played);
    case aidstnGamesRemaining: return Whole(FGamesPerTeam - played);
    case aidstnCurSeriesTotal: return Whole(FSeason->SeriesGames);
    case aidstnCurSeriesGameNum: return Whole(FSeason->Series.First + FSeason->Series.Second + 1);
    default: break;
  }
  const auto pair = FindPair(def, *FSeason);
  if (!pair) return std::nullopt;
  // A team has no record against itself.
  const bool isAgainstTeam = pair->First == aidstnVsTeamNumberWins || pair->First == aidstnVsTeamNumberHome;
  if (isAgainstTeam && FStanding.Team() && ToInt(FStanding.Team()->GetId()) == def.Param) {
    const bool isText = ToInt(def.Id) - ToInt(pair->First) == TextOfPair;
    return isText ? RDataValue() : RDataValue(Whole(0, TValueStatus::NotAvailable));
  }
  return GetPart(*pair, def.Id);
}

}  // namespace statistics
