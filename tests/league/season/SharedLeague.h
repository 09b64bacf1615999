#pragma once

#include <gmock/gmock.h>
#include <iostream>
#include <map>
#include <ranges>

#include "league/season/results/SharedSeason.h"
#include "league/season/transfer/LeagueRole.h"
#include "league/season/transfer/NextStep.h"
#include "platform/Random.h"
#include "storage/files/Fingerprint.h"
#include "tests/league/season/LeagueHome.h"

// What a test knows of a shared league whose people do by chance what people do.
namespace season {

using TTeams = std::vector<storage::TComponentId>;

// The games that are over, by the names of their boxscores. Saved lineups and rosters have no result.
using TThings = std::map<std::string, storage::RGameResult>;

inline bool IsGame(const std::string& thing) {
  return ParseBoxscoreName(thing).has_value();
}
inline bool HasGames(const TThings& things) {
  return std::ranges::any_of(things | std::views::keys, IsGame);
}
inline bool HasThing(const TThings& things, const TThings::value_type& thing) {
  const auto found = things.find(thing.first);
  return found != things.end() && found->second == thing.second;
}
inline std::string GetName(const storage::RLeagueBoxscoreHeader& game) {
  return GetBoxscoreFileName(game.HomeTeam, game.Day, game.GameOfDay);
}

inline TThings Look(TLeagueHome& home) {
  TThings things;
  const storage::TSchedule& schedule = home.GetSchedule();
  for (int day = 0; day < schedule.GetSeasonLength(); ++day) {
    for (const storage::TGame* game : schedule.GetGames(day)) {
      for (const int gameOfDay : {1, 2}) {
        const storage::TGameHistory* history = game->GetGameHistory(gameOfDay);
        if (!history || !history->Result || !IsFinal(history->GetState())) continue;
        storage::RGameResult& result = things[GetBoxscoreFileName(game->Home.Team, day, gameOfDay)];
        result = *history->Result;
        result.BattingSide = {};  // files don't keep it
      }
    }
  }
  for (const auto& team : home.GetOrganization().GetTeams()) {
    for (const storage::TLineup& lineup : team->GetLineups()) things["lineup " + lineup.GetName()];
    things["roster " + testing::PrintToString(team->GetRoster())];
    if (team->HasFarm()) things["farm " + testing::PrintToString(team->GetPartner()->GetRoster())];
  }
  return things;
}

// What else the league program tells somebody: who he is, what waits in his box, and what he may and has to do.
inline std::set<std::string> AskProgram(TLeagueHome& home) {
  const storage::TOrganization& league = home.GetOrganization();
  storage::TBaseballProfile& profile = home.Program->Profile;
  const auto print = [](auto value) { return ' ' + std::to_string(static_cast<int>(value)); };
  const TTeams teams = ReadFranchiseTransferSettings(league).Teams;
  const TLeagueRole role = GetLeagueRole(league, profile);
  std::set<std::string> answers = {"role" + print(role), "may play" + print(CheckPlayerFiles(league, profile)),
                                   "may have to send games" + print(MayHaveGamesToSend(league, profile))};
  // The commissioner's depends on his last file, which only the computer knows that made it.
  if (role == TLeagueRole::Owner) answers.insert("next step" + print(FindNextStep(home.Program->Play, teams).Step));
  for (const storage::TComponentId team : teams) {
    answers.insert("team" + print(team));
    for (int day = 0; day < home.GetSchedule().GetSeasonLength(); ++day) {
      const TOwnersGame game = FindOpenGame(home.GetSchedule(), team, day);
      if (game != TOwnersGame::NotPlayed) answers.insert("game of team" + print(team) + print(day) + print(game));
    }
  }
  for (const auto& [file, game] : home.GetFiles({storage::LeagueBoxscores})) {
    answers.insert("box" + print(storage::GetFingerprint(platform::ToBytes(game))));
  }
  return answers;
}

struct RSentLeague {  // a commissioner file
  std::filesystem::path Path;
  int Season = 0;
  bool HasMark = true;  // unless an older program began the season
  TThings Things;
};
using RSentGame = std::pair<storage::RLeagueBoxscoreHeader, storage::RGameResult>;
struct RSentMail {  // a franchise file
  std::filesystem::path Path;
  int Season = 0;
  std::vector<RSentGame> Games;
};

// What all people of a league share, and the chance that moves them.
struct RChance {
  void Say(const std::string& step) { Steps += step + '\n'; }
  std::size_t Draw(std::size_t n) { return Random.Draw(static_cast<int>(n)); }
  std::filesystem::path MakeFolder() {
    const std::filesystem::path folder = Folder / std::to_string(++Count);
    std::filesystem::create_directory(folder);
    return folder;
  }

  // He looks at an old backup, and perhaps plays on there.
  void LookBack(const std::string& name, TLeagueHome& home, const std::filesystem::path& old) {
    Say(name + " looks at backup " + old.parent_path().filename().string());
    ComeBack(home, [&] {
      home.Load(TTransferKind::Backup, old);
      const int day = home.GetSchedule().GetCurrentDay();
      if (Draw(2) && home.Program->Play.CanPlay(TPlayCommand::Background)) home.PlayUntil(day + 1);
    });
  }

  // The other one may be new, or has had an older program until now.
  void ChangeComputer(const std::string& name, TLeagueHome& home) {
    const bool isNew = Draw(4) == 0, isOlder = Draw(4) == 0;
    Say(name + " goes on at his other computer" + (isNew ? ", a new one" : isOlder ? ", which has no notes" : ""));
    ComeBack(home, [&] {
      home.ChangeComputer();
      if (isNew) home.Install();
      // Without a mark, too, nothing would tell last year's games from this year's.
      if (isOlder && home.GetSchedule().GetSeasonSettings().Start.IsKnown()) ForgetNotes(home);
    });
  }

  // As if an older program had shared the season until now. All that it notes of an owner is that he has the league.
  static void ForgetNotes(TLeagueHome& home) {
    const storage::TOrganization& league = home.GetOrganization();
    const bool isOwner = GetLeagueRole(league, home.Program->Profile) == TLeagueRole::Owner;
    const TTeams teams = ReadFranchiseTransferSettings(league).Teams;
    platform::GetDisk().Remove(league.GetFolder() / LeagueIni);
    storage::TGenericProfile ini(league.GetFolder() / LeagueIni);
    isOwner ? ini.WriteInteger(LeagueSection, "KnownSeason", 0) : ini.WriteBool(LeagueSection, CommissionerKey, true);
    WriteFranchiseTransferSettings({.Teams = teams}, league);
  }

  // A backup that he makes just before brings all of it back.
  void ComeBack(TLeagueHome& home, const std::function<void()>& leave) {
    const TLeagueHome::TFiles box = home.GetFiles({storage::LeagueBoxscores});
    const TThings things = Look(home);
    const std::set<std::string> answers = AskProgram(home);
    const std::filesystem::path now = home.Write(TTransferKind::Backup, MakeFolder());
    leave();
    home.Load(TTransferKind::Backup, now);
    ClearBox(home, box);
    EXPECT_TRUE(Look(home) == things);
    std::vector<std::string> differences;
    std::ranges::set_symmetric_difference(answers, AskProgram(home), std::back_inserter(differences));
    EXPECT_THAT(differences, testing::IsEmpty());
  }

  // A game that he has sent may wait there again. It does no harm unless one that he hasn't played is taken for it.
  static void ClearBox(TLeagueHome& home, const TLeagueHome::TFiles& former) {
    const TLeagueHome::TFiles files = home.GetFiles({storage::LeagueBoxscores});
    for (const TLeagueHeader& game : home.GetBox()) {
      if (std::ranges::count(former | std::views::values, files.at(game.File)) > 0) continue;
      DeleteLeagueBoxscores(home.GetOrganization(), {game.File});
      const auto& [team, day, gameOfDay] =
          std::tuple(game.Record->HomeTeam, game.Record->Day, static_cast<int>(game.Record->GameOfDay));
      EXPECT_FALSE(IsAnyGameIncomplete(home.GetSchedule(), team, day) &&
                   TOwnersGames(home.GetSchedule()).Find({team, day, gameOfDay}) == TOwnersGame::NotPlayed)
          << GetName(*game.Record) << " is taken for played.";
    }
  }

  platform::TRandom Random;
  platform::TTestFolder Folder{"/dev/shm"};
  int Count = 0;      // for new names
  std::string Steps;  // what they did
};

struct RSharedLeague : RChance {
  static std::vector<RSentGame> GetGames(TLeagueHome& home) {
    std::vector<RSentGame> games;
    for (const TLeagueHeader& game : home.GetBox()) {
      storage::RGameResult result = LoadLeagueBoxscore(home.GetOrganization(), game.File)->Result;
      result.BattingSide = {};
      games.emplace_back(*game.Record, result);
    }
    return games;
  }

  void LetItRain(TLeagueHome& home) {
    home.Seed = static_cast<std::uint32_t>(Draw(1'000'000));
    home.ChangeGame = [this, &home](RReportedGame& game) {
      if (Draw(8) == 0) game.Report.Result.Status = game.Boxscore->Status = storage::TGameStatus::RainOut;
      // Only the date tells of which season an older program's game is: all of them are played today.
      if (!home.GetSchedule().GetSeasonSettings().Start.IsKnown()) --game.Report.Result.StartDate.Year;
    };
  }

  std::vector<RSentLeague> Files;
  std::vector<RSentMail> Mail;  // that the commissioner hasn't read yet
};

}  // namespace season
