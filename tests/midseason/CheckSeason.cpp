#include "tests/midseason/CheckSeason.h"

#include <algorithm>
#include <functional>
#include <map>
#include <set>
#include <stdexcept>

#include "storage/season/BoxscoreFiles.h"
#include "storage/season/InjuryFile.h"
#include "storage/season/Statistics.h"
#include "tests/midseason/League.h"

namespace midseason {

namespace {

using storage::RGameResult;
using storage::RPlayerGameRecord;
using storage::Sum;
using storage::TBoxscore;
using storage::TBoxscoreElement;
using storage::TComponentId;
using storage::TGameFlag;
using storage::TGameStatus;
using storage::TPlayerId;
using storage::tPlayerStatsToDate;
using storage::TSide;
using TBatting = storage::TBattingCount;
using TPitching = storage::TPitchingCount;

constexpr TSide BothSides[] = {TSide::Visitors, TSide::Home};

std::vector<TBoxscoreElement> GetPlayers(const storage::TTeamBoxscore& team) {
  return team.BuildElements(storage::TTeamBoxscore::TOrder::Batting);
}

template <class TGet>
int AddUp(const storage::TTeamBoxscore& team, TGet get) {
  int sum = 0;
  for (const TBoxscoreElement& player : GetPlayers(team)) sum += std::invoke(get, player.Stats->Now.Record);
  return sum;
}

TPlayerId FindFlagged(const TBoxscore& boxscore, TGameFlag flag) {
  for (const TSide side : BothSides) {
    for (const TBoxscoreElement& player : GetPlayers(boxscore.Of(side))) {
      if (player.Stats->Now.Record.Is(flag)) return player.Player->GetId();
    }
  }
  return TPlayerId::None;
}

// All records of one file, summed by the key that `getKey` gives them.
template <class TRecord, class TGetKey>
auto SumFile(const storage::TStatistics& statistics, TGetKey getKey) {
  std::map<decltype(getKey(TRecord())), decltype(TRecord::Counts)> sums;
  const auto& file = statistics.Get<TRecord>();
  for (const int number : file.GetOrder()) {
    const TRecord record = file.GetRecord(number);
    sums[getKey(record)] += record.Counts;
  }
  return sums;
}

void Add(tPlayerStatsToDate& season, const RPlayerGameRecord& game) {
  const auto add = [](auto& sum, int count) { sum = static_cast<std::remove_reference_t<decltype(sum)>>(sum + count); };
  add(season.AtBats, game.AtBats);
  add(season.Singles, game.Hits[0]);
  add(season.Doubles, game.Hits[1]);
  add(season.Triples, game.Hits[2]);
  add(season.HomeRuns, game.Hits[3]);
  add(season.RunsBattedIn, game.RunsBattedIn);
  add(season.DoublePlaysHitInto, game.DoublePlaysHitInto);
  add(season.HitByPitch, game.HitByPitch);
  add(season.StolenBases, Sum(game.StolenBases));
  add(season.CaughtStealing, Sum(game.CaughtStealing));
  add(season.Errors, game.Errors);
  add(season.OutsPitched, game.OutsPitched);
  add(season.EarnedRuns, game.EarnedRuns);
  add(season.Wins, game.Is(TGameFlag::Win));
  add(season.Losses, game.Is(TGameFlag::Loss));
  add(season.Saves, game.Is(TGameFlag::Save));
  add(season.Holds, game.Is(TGameFlag::Hold));
  add(season.BlownSaves, game.Is(TGameFlag::BlownSave));
  add(season.HomeRunsAllowed, game.HitsAllowed[3]);
}

auto GetBytes(const tPlayerStatsToDate& figures) {
  std::array<std::uint8_t, tPlayerStatsToDate::Size> bytes{};
  WriteRecord(figures, bytes);
  return bytes;
}

// Goes through the season game by game, keeps its own books, and compares them with the league's.
class TAuditor {
public:
  explicit TAuditor(const storage::TOrganization& organization)
      : FOrganization(organization),
        FSchedule(organization.GetSchedule()),
        FStatistics(organization.GetStatistics()),
        FInjuries(GetInjuries(organization)),
        FHasBoxscores(!FSchedule.GetSeasonSettings().BoxscoresNotSaved) {}

  RSeasonCount Run() {
    for (int day = 0; day < FSchedule.GetSeasonLength(); ++day) {
      for (const storage::TGame* game : FSchedule.GetGames(day)) {
        for (const int gameOfDay : {1, 2}) CheckGame(*game, day, gameOfDay);
      }
    }
    FPlace = "the season";
    CheckTeams();
    if (FHasBoxscores) CheckPlayers();
    if (FSchedule.IsAIMOn()) CheckInjuryRecords();
    CheckFolder();
    FCount.CurrentDay = FSchedule.GetCurrentDay();
    FCount.Days = FSchedule.GetSeasonLength();
    FCount.Injuries = static_cast<int>(FInjuries.size());
    Expect(FCount.OpenGames > 0 || FCount.CurrentDay == FCount.Days, "it is over, but not at its last day");
    return FCount;
  }

private:
  struct RTeamBook {
    int Wins = 0, Losses = 0, Counted = 0, Runs = 0, RunsAllowed = 0, PitchersWins = 0, PitchersLosses = 0;
  };
  struct RPlayerBook {
    tPlayerStatsToDate Season;
    storage::RStreak Hits;
    int Games = 0, GamesPitched = 0;  // also those that don't count
  };

  void Expect(bool holds, const char* what) const {
    if (!holds) throw std::runtime_error("The books don't balance in " + FPlace + ": " + what + ".");
  }

  void CheckGame(const storage::TGame& game, int day, int gameOfDay) {
    const TGameStatus state = game.GetGameState(gameOfDay);
    if (state == TGameStatus::None) return;
    FPlace = GetBoxscoreFileName(game.Home.Team, day, gameOfDay);
    if (!IsFinal(state)) {
      ++FCount.OpenGames;
      return Expect(day >= FSchedule.GetCurrentDay(), "a game before the current day is open");
    }
    const storage::TGameHistory& history = *game.GetGameHistory(gameOfDay);
    CheckMakeUpLink(game, day, history);
    const std::optional<TBoxscore> boxscore = LoadBoxscore(FOrganization, FPlace);
    FBoxscores += boxscore.has_value();
    if (!IsPostponed(state)) Expect(history.Result.has_value(), "a decided game has no result");
    if (!history.Result || (!history.Applied && day > FSchedule.GetCurrentDay())) return;
    Expect(history.Applied, "a game was left out");
    Expect(history.Result->Status == state, "the game's state and its result");
    if (!IsPostponed(state)) AddResult(game, *history.Result);
    if (IsRegulation(state)) {
      Expect(history.Notes && history.Notes->HighlightsComputed, "a game has no highlights");
      Expect(boxscore || !FHasBoxscores, "a game has no boxscore");
    }
    if (!boxscore) return;
    CheckResult(game, *history.Result, *boxscore);
    for (const TSide side : BothSides) {
      CheckSide(*boxscore, side);
      if (IsRegulation(state)) AddSide(boxscore->Of(side));
      const bool hasBegun = boxscore->GetInningCount() > 1 || history.Result->Home.Outs > 0;
      if (FSchedule.IsAIMOn() && hasBegun) CheckHealth(boxscore->Of(side), day);
    }
  }

  void CheckMakeUpLink(const storage::TGame& game, int day, const storage::TGameHistory& history) const {
    if (!history.Notes) return;
    const auto isLinkedFrom = [&](int otherDay, int link) {
      return std::ranges::any_of(std::array{1, 2}, [&](int gameOfDay) {
        const storage::TGameHistory* other = FSchedule.GetGameHistory(game.Home.Team, otherDay, gameOfDay);
        return other && other->Notes && other->Notes->DayLink == link;
      });
    };
    if (const auto makeUpDay = history.Notes->GetMakeUpDay()) Expect(isLinkedFrom(*makeUpDay, day), "its make-up game");
    if (history.Notes->IsMakeUpGame()) Expect(isLinkedFrom(history.Notes->DayLink, ~day), "the game it makes up for");
  }

  void AddResult(const storage::TGame& game, const RGameResult& result) {
    ++FCount.Games;
    for (const TSide side : BothSides) {
      RTeamBook& team = FTeams[(side == TSide::Home ? game.Home : game.Visitors).Team];
      const int runs = result.Of(side).Runs, allowed = result.Of(Other(side)).Runs;
      Expect(runs != allowed, "a decided game is tied");
      ++(runs > allowed ? team.Wins : team.Losses);
      team.Counted += IsRegulation(result.Status);
      if (IsRegulation(result.Status) && result.WinningPitcher != TPlayerId::None) {
        ++(runs > allowed ? team.PitchersWins : team.PitchersLosses);
      }
      FCount.Runs += runs;
    }
    const bool isForfeit = result.Status == TGameStatus::Forfeit || result.Status == TGameStatus::EarlyForfeit;
    Expect(isForfeit || result.WinningPitcher != TPlayerId::None, "no pitcher has won");
  }

  void CheckResult(const storage::TGame& game, const RGameResult& result, const TBoxscore& boxscore) const {
    Expect(boxscore.Home.Key.Team == game.Home.Team && boxscore.Visitors.Key.Team == game.Visitors.Team, "the teams");
    Expect(boxscore.Status == result.Status, "the status");
    Expect(FindFlagged(boxscore, TGameFlag::Win) == result.WinningPitcher, "the winner");
    Expect(FindFlagged(boxscore, TGameFlag::Loss) == result.LosingPitcher, "the loser");
    Expect(FindFlagged(boxscore, TGameFlag::Save) == result.SavePitcher, "the save");
    for (const TSide side : BothSides) {
      Expect(GetSideResult(boxscore.Of(side)) == result.Of(side), "runs, hits, errors and the starter's line");
    }
  }

  void CheckSide(const TBoxscore& boxscore, TSide side) const {
    using R = RPlayerGameRecord;
    const storage::TTeamBoxscore &team = boxscore.Of(side), &opponents = boxscore.Of(Other(side));
    int lineScore = 0;
    for (const storage::TInningStats& inning : boxscore.Innings) lineScore += inning.Of(side).Runs;
    const bool isForfeit = boxscore.Status == TGameStatus::Forfeit || boxscore.Status == TGameStatus::EarlyForfeit;
    Expect(lineScore == AddUp(team, &R::Runs), "the line score and the players' runs");
    Expect(isForfeit || lineScore == team.Stats.Totals.Runs, "the line score and its total");
    constexpr std::pair<std::uint8_t R::*, std::uint8_t R::*> pairs[] = {{&R::Runs, &R::RunsAllowed},
                                                                         {&R::Walks, &R::WalksAllowed},
                                                                         {&R::Strikeouts, &R::StrikeoutsPitched},
                                                                         {&R::HitByPitch, &R::HitBatsmen}};
    for (const auto& [made, allowed] : pairs) {
      Expect(AddUp(team, made) == AddUp(opponents, allowed), "what batters made and pitchers allowed");
    }
    for (std::size_t bases = 0; bases < 4; ++bases) {
      Expect(AddUp(team, [=](const R& line) { return line.Hits[bases]; }) ==
                 AddUp(opponents, [=](const R& line) { return line.HitsAllowed[bases]; }),
             "hits made and allowed");
    }
    Expect(AddUp(team, &R::OutsPitched) == AddUp(team, &R::Putouts), "outs pitched and putouts");
  }

  void AddSide(const storage::TTeamBoxscore& team) {
    FTeams[team.Key.Team].Runs += AddUp(team, &RPlayerGameRecord::Runs);
    FTeams[team.Key.Team].RunsAllowed += AddUp(team, &RPlayerGameRecord::RunsAllowed);
    for (const TBoxscoreElement& player : GetPlayers(team)) {
      const RPlayerGameRecord& line = player.Stats->Now.Record;
      RPlayerBook& book = FPlayers[player.Player->GetId()];
      Add(book.Season, line);
      if (line.AtBats > 0) book.Hits.Continue(Sum(line.Hits) > 0);
    }
    Expect(!team.StatisticsToDate.empty(), "the season's figures are missing");
    for (const tPlayerStatsToDate& shown : team.StatisticsToDate) {
      tPlayerStatsToDate& season = FPlayers[shown.Player].Season;
      season.Player = shown.Player;
      Expect(GetBytes(shown) == GetBytes(season), "a player's season and the boxscores up to it");
    }
  }

  void CheckHealth(const storage::TTeamBoxscore& team, int day) {
    const bool countsInjuries = FSchedule.GetSeasonSettings().InjuryRules >= storage::TInjuryRules::GameInjuries;
    for (const TBoxscoreElement& player : GetPlayers(team)) {
      const TPlayerId id = player.Player->GetId();
      ++FPlayers[id].Games;
      FPlayers[id].GamesPitched += player.Stats->PitchingRole() != storage::TPitchingRole::None;
      const auto& condition = player.Status->Condition;
      Expect(!condition || condition->Restriction == storage::TRestriction::None, "somebody plays who is out");
      bool isListed = false;
      for (const storage::tYTDInjuredPlayer& injury : FInjuries) {
        if (injury.Player != id) continue;
        isListed = isListed || injury.FirstDay == day;
        const bool isOfGame = injury.Source <= storage::tYTDInjuredPlayer::TSource::Game;
        const int first = injury.FirstDay + isOfGame;
        // In a shared league, an owner may not have heard of it yet.
        Expect(day < first || day >= first + injury.Length || FSchedule.GetSeasonSettings().LeaguePlay,
               "somebody plays on a day of his injury");
      }
      const bool wasHurt = player.Status->Role == storage::TRole::Injured && player.Status->Value > 0;
      Expect(!countsInjuries || !wasHurt || isListed, "an injury isn't listed");
    }
  }

  void CheckTeams() {
    const auto byTeam = [](const auto& record) { return record.Team; };
    const auto byPosition = [](const auto& record) { return std::pair(record.Team, record.Position); };
    auto batting = SumFile<storage::RPlayerBatting>(FStatistics, byTeam);
    auto pitching = SumFile<storage::RPlayerPitching>(
        FStatistics, [](const auto& record) { return std::pair(record.Team, record.Role); });
    Expect(SumFile<storage::RPlayerFielding>(FStatistics, byPosition) ==
               SumFile<storage::RTeamFielding>(FStatistics, byPosition),
           "the players' fielding and their teams'");
    const auto& file = FStatistics.Get<storage::RTeamBatting>();
    for (const auto& team : FOrganization.GetTeams()) {
      const TComponentId id = team->GetId();
      const auto number = file.FindKey({.Team = id});
      const storage::RTeamBatting stored = number ? file.GetRecord(*number) : storage::RTeamBatting();
      Expect(batting[id] == stored.Batting, "the batters and their teams");
      Expect(pitching[{id, storage::TPitchingRole::Starting}] == stored.Starters, "the starters and their teams");
      Expect(pitching[{id, storage::TPitchingRole::Relief}] == stored.Relievers, "the relievers and their teams");
      CheckTeam(team->GetRecord(), stored, FTeams[id]);
    }
  }

  void CheckTeam(const storage::RComponentRecord& record, const storage::RTeamBatting& stored,
                 const RTeamBook& book) const {
    using enum storage::TTeamCount;
    storage::TPitchingCounts pitched = stored.Starters;
    pitched += stored.Relievers;
    Expect(record.Wins == book.Wins && record.Losses == book.Losses, "standings and results");
    Expect(pitched[TPitching::Wins] == book.PitchersWins && pitched[TPitching::Losses] == book.PitchersLosses,
           "results and the pitchers' wins and losses");
    Expect(stored.Counts[Games] == book.Counted && pitched[TPitching::GamesStarted] == book.Counted,
           "a team's games and its starts");
    int scored = 0, allowed = 0;
    for (int inning = 1; inning <= 10; ++inning) {
      scored += stored.Counts[InInning(Runs, inning)];
      allowed += stored.Counts[InInning(RunsAllowed, inning)];
    }
    Expect(scored == stored.Batting[TBatting::Runs] && allowed == pitched[TPitching::Runs], "runs by innings");
    Expect(!FHasBoxscores || (scored == book.Runs && allowed == book.RunsAllowed), "a team's runs and the boxscores");
  }

  void CheckPlayers() {
    const auto byPlayer = [](const auto& record) { return record.Player; };
    auto batting = SumFile<storage::RPlayerBatting>(FStatistics, byPlayer);
    auto pitching = SumFile<storage::RPlayerPitching>(FStatistics, byPlayer);
    auto fielding = SumFile<storage::RPlayerFielding>(FStatistics, byPlayer);
    const auto& streaks = FStatistics.Get<storage::RBattingStreaks>();
    for (const auto& player : FOrganization.GetDataDisk().GetPlayers()) {
      const TPlayerId id = player->GetId();
      const tPlayerStatsToDate& book = FPlayers[id].Season;
      Expect(batting[id][TBatting::AtBats] == book.AtBats && batting[id][TBatting::Singles] == book.Singles &&
                 batting[id][TBatting::HomeRuns] == book.HomeRuns &&
                 batting[id][TBatting::RunsBattedIn] == book.RunsBattedIn &&
                 pitching[id][TPitching::OutsPitched] == book.OutsPitched &&
                 pitching[id][TPitching::EarnedRuns] == book.EarnedRuns &&
                 pitching[id][TPitching::Saves] == book.Saves &&
                 fielding[id][storage::TFieldingCount::Errors] == book.Errors,
             "a player's statistics and the boxscores");
      const auto number = streaks.FindKey({.Player = id});
      const storage::RStreak hits = number ? streaks.GetRecord(*number).Hit : storage::RStreak();
      Expect(hits.Current == FPlayers[id].Hits.Current && hits.Longest == FPlayers[id].Hits.Longest,
             "a hitting streak");
    }
  }

  void CheckInjuryRecords() {
    std::set<std::pair<TPlayerId, int>> listed;
    for (const storage::tYTDInjuredPlayer& injury : FInjuries) {
      Expect(listed.emplace(injury.Player, injury.FirstDay).second, "an injury is listed twice");
    }
    if (!FHasBoxscores) return;
    for (const auto& player : FOrganization.GetDataDisk().GetPlayers()) {
      const storage::TAPMManager& manager = *FSchedule.GetAPMManager();
      const auto record = manager.GetPlayerStatus(*player, storage::TAimRecordKind::Current);
      const auto atStart = manager.GetPlayerStatus(*player, storage::TAimRecordKind::Initial);
      const RPlayerBook& book = FPlayers[player->GetId()];
      Expect(record.GamesPlayed - atStart.GamesPlayed ==
                 (IsPositionPlayer(record.UsageRole) ? book.Games : book.GamesPitched),
             "the games in a player's record and in the boxscores");
    }
  }

  void CheckFolder() const {
    Expect(std::ssize(FOrganization.GetFiles().Find(storage::StandardBoxscores)) == FBoxscores,
           "a game that isn't over has a boxscore");
    if (FCount.OpenGames > 0) return;
    const std::filesystem::path dataFolder = FOrganization.GetDataDisk().GetFolder().parent_path();
    for (const std::filesystem::path& folder : {FOrganization.GetFolder(), dataFolder}) {
      for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        const std::string name = entry.path().filename().string();
        Expect(!name.ends_with('_') && name.find('~') == name.npos, "an autosave copy or a side file is left");
      }
    }
  }

  const storage::TOrganization& FOrganization;
  const storage::TSchedule& FSchedule;
  const storage::TStatistics& FStatistics;
  const std::vector<storage::tYTDInjuredPlayer> FInjuries;
  const bool FHasBoxscores;
  std::string FPlace;  // what is being checked
  std::map<TComponentId, RTeamBook> FTeams;
  std::map<TPlayerId, RPlayerBook> FPlayers;
  int FBoxscores = 0;
  RSeasonCount FCount;
};

}  // namespace

RSeasonCount CheckSeason(storage::TOrganization& organization) {
  return TAuditor(organization).Run();
}

RSeasonCount CheckSeason(const std::filesystem::path& dataFolder) {
  const auto disk = OpenFirstDisk(dataFolder);
  return CheckSeason(*disk->GetOrganizations().at(0));
}

}  // namespace midseason
