#pragma once

#include <gmock/gmock.h>

#include "league/season/results/SeasonReset.h"
#include "league/season/transfer/Replacement.h"
#include "tests/league/season/SharedLeague.h"

namespace season {

// Plays his home games, and expects of each question that it names what he would lose, and nothing else.
class TOwner {
public:
  TOwner(RSharedLeague& league, std::string name) : FLeague(league), FName(std::move(name)) {
    FLeague.LetItRain(FHome);
  }

  void Join(storage::TComponentId team) {
    FTeam = team;
    Enter();
    Begin();
  }
  void Enter() { FHome.Enter(); }
  storage::TComponentId GetTeam() const { return FTeam; }

  // By his own backup, or, at a new one, by the commissioner's last file: that lacks what he hasn't sent.
  void ChangeComputer() {
    const bool hasBackup = FLeague.Draw(4) > 0;
    if (!hasBackup || FLeague.Draw(2)) Send();
    if (hasBackup) return FLeague.ChangeComputer(FName, FHome);
    FHome.ReplaceOther();  // not even that one knows any more what he has sent
    FHome.Install();
    Begin();
  }

  void BackUp() {
    Say("makes a backup");
    FBackups.push_back({FHome.Write(TTransferKind::Backup, FLeague.MakeFolder()), {FFile, FHasResults, FOwn, FSent}});
  }

  void LookBack() {
    if (!FBackups.empty()) FLeague.LookBack(FName, FHome, FBackups[FLeague.Draw(FBackups.size())].first);
  }

  // "Games that you haven't sent yet: they stay for your next franchise file. You have sent the others, and a later
  // file will bring their results."
  void GoBack() {
    if (FBackups.empty()) return;
    const auto [backup, notes] = FBackups[FLeague.Draw(FBackups.size())];
    if (FLeague.Files[std::get<0>(notes)].Season != GetFile().Season) return;  // he only looks at a former one
    Say("goes back by backup " + backup.parent_path().filename().string());
    const bool hadResults = FHasResults;
    const TThings before = Look(FHome);
    const std::vector<RSentGame> box = FLeague.GetGames(FHome);
    const auto sent = FSent;
    FHome.Load(TTransferKind::Backup, backup);
    std::tie(FFile, FHasResults, FOwn, FSent) = notes;
    FHasResults |= hadResults;
    for (const auto& [game, isAway] : sent) FSent.insert({game, isAway || before.contains(game)});
    ExpectBox(box);
  }

  void PlaySeries() {
    const storage::TSchedule& schedule = FHome.GetSchedule();
    int day = schedule.GetCurrentDay();
    while (day < schedule.GetSeasonLength() && !LeagueGameValid(schedule, FTeam, day)) ++day;
    if (day == schedule.GetSeasonLength()) return;
    const TThings before = Look(FHome);
    const auto isOpen = [&](const std::string& game) { return !before.contains(game); };
    TOwnersGame expected = TOwnersGame::NotPlayed;
    for (const int gameOfDay : {1, 2}) {
      const std::string game = GetBoxscoreFileName(FTeam, day, gameOfDay);
      if (isOpen(game) && FSent.contains(game) && FSent[game]) expected = TOwnersGame::Sent;
    }
    for (const TLeagueHeader& game : FHome.GetBox()) {
      if (game.Record->Day == day && isOpen(GetName(*game.Record))) expected = TOwnersGame::NotSent;
    }
    const TOwnersGame found = FindOpenGame(schedule, FTeam, day);
    Say((found == TOwnersGame::NotPlayed ? "plays from day " : "is told not to play from day ") + std::to_string(day));
    EXPECT_EQ(found, expected);
    if (found != TOwnersGame::NotPlayed) return;
    FHome.PlaySeries(FTeam, day);
    for (const auto& thing : Look(FHome)) {
      if (!before.contains(thing.first)) FOwn.insert_or_assign(thing.first, thing.second);
    }
  }

  void MakeLineup() {
    storage::TTeam& team = *FHome.GetOrganization().FindTeam(FTeam);
    std::vector<storage::TLineup> lineups = team.GetLineups();
    lineups.emplace_back(FName + std::to_string(++FLeague.Count));
    Say("makes lineup " + lineups.back().GetName());
    team.SetLineups(lineups);
    FHome.GetState().Save();
    FOwn["lineup " + lineups.back().GetName()];
  }

  void CallUp() {
    storage::TTeam& team = *FHome.GetOrganization().FindTeam(FTeam);
    if (!team.HasFarm()) return;
    Say("gets a man from the farm");
    const storage::TPlayerId man = team.GetPartner()->GetRoster().at(0);
    team.GetPartner()->RemovePlayer(man);
    team.AddPlayer(man);
    FHome.GetState().Save();
  }

  void Send() {
    RSentMail file{.Season = GetFile().Season};
    file.Games = FLeague.GetGames(FHome);
    for (const auto& [game, result] : file.Games) FSent[GetName(game)] = !GetFile().Things.contains(GetName(game));
    file.Path = FHome.Send(FTeam, FLeague.MakeFolder());
    Say("sends mail " + std::to_string(FLeague.Count) + ", games: " + std::to_string(file.Games.size()));
    FLeague.Mail.push_back(file);
  }

  // He tries the program for a day, and goes back.
  void TryDay() {
    const int day = FHome.GetSchedule().GetCurrentDay();
    if (FHome.GetSchedule().IsCurrentDayComplete()) return;
    Say("plays day " + std::to_string(day) + " automatically");
    FHome.PlayUntil(day + 1);
    if (!FHome.GetBox().empty() || FLeague.Draw(2)) return void(Load(FFile, true));
    Say("resets");
    ResetStatistics(FHome.GetOrganization());
    if (!FHasResults) return;
    FHome.Load(TTransferKind::Commissioner, GetFile().Path);  // he misses the results that he had
    if (!GetFile().HasMark) return;
    FSent.clear();  // his reset has begun another season
    FBackups.clear();
    FHome.ReplaceOther();  // not even that one knows any more what he has sent
  }

  // These return the question.
  std::string LoadLast(bool isSure) { return Load(FLeague.Files.size() - 1, isSure); }
  std::string LoadAgain(bool isSure) { return Load(FFile, isSure); }
  std::string LoadFormer(bool isSure) { return Load(FFile - std::min<std::size_t>(FFile, 1), isSure); }

  // Whether his league is that of the file which he has loaded last.
  bool HasAllOfFile() { return Look(FHome) == GetFile().Things; }

private:
  void Say(const std::string& step) { FLeague.Say(FName + ' ' + step); }
  const RSentLeague& GetFile() const { return FLeague.Files[FFile]; }

  void Begin() {
    FFile = FLeague.Files.size() - 1;
    Say("begins with file " + std::to_string(FFile));
    FHome.Load(TTransferKind::Commissioner, GetFile().Path);
    FHasResults = HasGames(GetFile().Things);
    WriteFranchiseTransferSettings({.Teams = {FTeam}}, FHome.GetOrganization());
    FOwn.clear();
    FSent.clear();  // nothing tells any more which games he has sent
    FBackups.clear();
  }

  std::string Load(std::size_t number, bool isSure) {
    const RSentLeague& file = FLeague.Files[number];
    const std::string question =
        DescribeReplacement(ReadLeagueFile(file.Path, TTransferKind::Commissioner), FHome.Program->Profile);
    Say("loads file " + std::to_string(number) + (question.empty() ? "" : " and is asked: " + question));
    const bool isSameSeason = IsSameSeason(file, question);
    CheckQuestion(question, file, isSameSeason);
    if (!question.empty() && !isSure) {
      Say("says no");
      return question;
    }
    const std::vector<RSentGame> box = FLeague.GetGames(FHome);
    FHome.Load(TTransferKind::Commissioner, file.Path);
    if (question.empty() || isSameSeason) ExpectBox(box);
    FHasResults = HasGames(file.Things) || (file.Season == GetFile().Season && FHasResults);
    FFile = number;
    if (!isSameSeason) {
      EXPECT_TRUE(FHome.GetBox().empty());
      FOwn.clear();
      FSent.clear();
    }
    for (const auto& thing : file.Things) {
      FOwn.erase(thing.first);
      if (FSent.contains(thing.first)) FSent[thing.first] = false;
    }
    return question;
  }

  // Those that the season doesn't have still wait.
  void ExpectBox(const std::vector<RSentGame>& games) {
    const TThings things = Look(FHome);
    const std::vector<RSentGame> box = FLeague.GetGames(FHome);
    for (const auto& [game, result] : games) {
      EXPECT_TRUE(HasThing(things, {GetName(game), result}) || std::ranges::count(box, result, &RSentGame::second) > 0)
          << GetName(game) << " is lost.";
    }
  }

  // Without a mark, only a game that both have tells it. If there is none, the question may say either.
  bool IsSameSeason(const RSentLeague& file, const std::string& question) {
    if (file.Season != GetFile().Season) return false;
    const auto isHere = [things = Look(FHome)](const auto& thing) {
      return IsGame(thing.first) && HasThing(things, thing);
    };
    const bool canTell = file.HasMark || !FHasResults || std::ranges::any_of(file.Things, isHere);
    return canTell || question.find("gets the season") == question.npos;
  }

  void CheckQuestion(const std::string& question, const RSentLeague& file, bool isSameSeason) {
    const TThings things = Look(FHome);
    for (const auto& own : FOwn) {
      if (!HasThing(things, own) || HasThing(file.Things, own)) continue;
      const char* loss = !IsGame(own.first) ? "lineups" : isSameSeason ? "Games" : "gets the season";
      EXPECT_THAT(question, testing::HasSubstr(loss));
    }
    const auto isMissing = [&](const auto& sent) { return !file.Things.contains(sent.first); };
    const std::pair<const char*, bool> claims[] = {
        {"gets the season", !isSameSeason},
        {"begun another season", file.Season > GetFile().Season},
        {"haven't sent yet", !FHome.GetBox().empty()},
        {"You have sent them", std::ranges::any_of(FSent, isMissing)},
    };
    for (const auto& [claim, isTrue] : claims) EXPECT_TRUE(isTrue || question.find(claim) == question.npos) << question;
  }

  RSharedLeague& FLeague;
  const std::string FName;
  TLeagueHome FHome;
  storage::TComponentId FTeam{};
  std::size_t FFile = 0;              // the one that he loaded last
  bool FHasResults = false;           // he has had some of this season
  TThings FOwn;                       // what he has made, until a file brings it back
  std::map<std::string, bool> FSent;  // games of this season: true until a file brings a result
  using TNotes = std::tuple<std::size_t, bool, TThings, std::map<std::string, bool>>;
  std::vector<std::pair<std::filesystem::path, TNotes>> FBackups;  // with these notes
};

}  // namespace season
