#include <climits>
#include <gmock/gmock.h>

#include "league/season/results/GameResults.h"
#include "league/season/results/SeasonReset.h"
#include "storage/season/BoxscoreFiles.h"
#include "storage/season/InjuryFile.h"
#include "storage/season/Statistics.h"
#include "tests/platform/FailingFiles.h"
#include "tests/support/TestGame.h"
#include "tests/support/TestLeague.h"

namespace season {

using namespace storage;
using support::EditLine;
using enum TGameStatus;

constexpr TComponentId Home{1}, Visitors{2};

class TCollectedNotices final : public platform::TNotices {
public:
  void Notify(platform::TNoticeKind, std::string_view, std::string_view text) override { Texts.emplace_back(text); }
  bool Ask(std::string_view, std::string_view) override { return true; }
  std::vector<std::string> Texts;
};

// Team 1 plays at home against team 2, on day 0 and again on day 2.
class GameResults : public testing::Test {
protected:
  GameResults() : FDisk(platform::GetDataFolder(), "Test") {
    support::FillWithLeague(FDisk, 2, 12);
    GetSchedule().AddScheduledGame(0, Home, TGameKind::Day, Visitors);
    GetSchedule().AddScheduledGame(2, Home, TGameKind::Day, Visitors);
  }

  TOrganization& GetLeague() { return *FDisk.GetOrganizations().front(); }
  TSchedule& GetSchedule() { return GetLeague().GetSchedule(); }
  TGameResults GetResults() { return {GetSchedule(), UsualCutoffs, FRandom, FNotices}; }

  template <class TChange>
  void ChangeSettings(TChange change) {
    RSeasonSettings settings = GetSchedule().GetSeasonSettings();
    change(settings);
    GetSchedule().SetSeasonSettings(settings);
  }

  // The home team scores once, and the visitors as often as it is said.
  TBoxscore MakeBoxscore(int visitorsRuns = 0) {
    TBoxscore boxscore = support::MakeBoxscore(*GetLeague().FindTeam(Visitors), *GetLeague().FindTeam(Home));
    boxscore.Visitors.Stats.Totals.Runs = static_cast<std::uint16_t>(visitorsRuns);
    return boxscore;
  }

  void Play(int day, const TBoxscore& boxscore, TGameStatus status = Final) {
    GetResults().FinishGame(Home, day, 1, {.Status = status}, boxscore);
  }

  const TGameHistory& GetHistory(int day) { return *GetSchedule().GetGameHistory(Home, day, 1); }

  // Wins and losses of both teams, and the games in their statistics.
  std::vector<int> GetStandings() {
    std::vector<int> standings;
    for (const auto& team : GetLeague().GetTeams()) {
      const RComponentRecord& record = team->GetRecord();
      const auto& file = GetLeague().GetStatistics().Get<RTeamBatting>();
      const auto number = file.FindKey({.Team = team->GetId()});
      standings.insert(standings.end(),
                       {record.Wins, record.Losses, number ? file.GetRecord(*number).Counts[TTeamCount::Games] : 0});
    }
    return standings;
  }

  support::TTestHome FHome;
  TDataDisk FDisk;
  platform::TRandom FRandom{1};
  TCollectedNotices FNotices;
};

TEST_F(GameResults, CountAsTheGameEnded) {
  const struct {
    TGameStatus Status;
    int VisitorsRuns;
    std::vector<int> Standings;
    bool HasHighlights;
  } cases[] = {
      {Final, 0, {1, 0, 1, 0, 1, 1}, true},         {Final, 5, {0, 1, 1, 1, 0, 1}, true},
      {Called, 0, {1, 0, 1, 0, 1, 1}, true},        {Forfeit, 0, {1, 0, 1, 0, 1, 1}, true},
      {Tie, 1, {0, 0, 0, 0, 0, 0}, false},          {RainOut, 0, {0, 0, 0, 0, 0, 0}, false},
      {EarlyForfeit, 0, {1, 0, 0, 0, 1, 0}, false},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(static_cast<int>(c.Status));
    ResetStatistics(GetLeague());
    Play(0, MakeBoxscore(c.VisitorsRuns), c.Status);
    EXPECT_EQ(GetStandings(), c.Standings);
    EXPECT_EQ(GetHistory(0).GetState(), c.Status);
    EXPECT_EQ(GetHistory(0).Notes.has_value(), c.HasHighlights);
    EXPECT_TRUE(GetHistory(0).Applied);
    EXPECT_TRUE(GetLeague().Is(TOrganizationFlag::HasStatistics));
  }
}

TEST_F(GameResults, TellWhetherLeaguesHaveMet) {
  const auto haveMet = [this] { return GetLeague().Is(TOrganizationFlag::HasInterConferenceGames); };
  Play(0, MakeBoxscore());
  EXPECT_FALSE(haveMet());
  GetLeague().FindTeam(Visitors)->SetParentComponent(GetLeague().AddConference("Inland"));
  Play(2, MakeBoxscore());
  EXPECT_TRUE(haveMet());
  ResetSeason(GetSchedule());
  EXPECT_FALSE(haveMet());
}

TEST_F(GameResults, TellInTheBoxscoreWhatPlayersHaveDoneSoFar) {
  TBoxscore boxscore = MakeBoxscore();
  EditLine(boxscore.Home, 2).AtBats = 4;
  EditLine(boxscore.Home, 2).Hits = {1, 0, 0, 1};
  Play(0, boxscore);
  Play(2, boxscore);
  const auto saved = LoadBoxscore(GetLeague(), GetBoxscoreFileName(Home, 2, 1));
  ASSERT_TRUE(saved);
  EXPECT_EQ(saved->Home.StatisticsToDate.at(1).AtBats, 8);
  EXPECT_EQ(saved->Home.StatisticsToDate.at(1).HomeRuns, 2);

  ResetSeason(GetSchedule());
  ChangeSettings([](RSeasonSettings& settings) { settings.BoxscoresNotSaved = true; });
  Play(2, boxscore);
  EXPECT_FALSE(LoadBoxscore(GetLeague(), GetBoxscoreFileName(Home, 2, 1)));
}

// The user repairs the file, or brings it back from a copy.
TEST_F(GameResults, WaitWhileAFileIsDamagedAndCountOnce) {
  for (const auto& [file, words] :
       {std::pair("PlyrDef.DAT", "Stats File Error: \nPlayer Defense\n"), {"PLYRAPM.DAT", "Update AIM for : \n"}}) {
    SCOPED_TRACE(file);
    ResetStatistics(GetLeague());
    FNotices.Texts.clear();
    ChangeSettings([](RSeasonSettings& settings) { settings.InjuryRules = TInjuryRules::AllInjuries; });
    SaveDataDisk(FDisk);
    const auto path = GetLeague().GetFolder() / file;
    const auto sound = platform::ReadIfPresent(path);
    platform::GetDisk().Write(path, platform::ToBytes("damaged"));
    FDisk.Close();

    Play(0, MakeBoxscore());
    EXPECT_FALSE(GetHistory(0).Applied);
    ASSERT_EQ(FNotices.Texts.size(), 1u);
    EXPECT_THAT(FNotices.Texts.front(), testing::AllOf(testing::StartsWith(words), testing::HasSubstr(file),
                                                       testing::HasSubstr("Schedule > ")));
    GetResults().AdvanceDay();  // it still waits when its day is over
    SaveDataDisk(FDisk);
    EXPECT_EQ(platform::GetDisk().Read(path), platform::ToBytes("damaged"));

    sound ? platform::GetDisk().Write(path, *sound) : platform::GetDisk().Remove(path);
    FDisk.Close();
    EXPECT_EQ(GetStandings(), (std::vector{0, 0, 0, 0, 0, 0}));
    EXPECT_EQ(GetHistory(0).GetState(), Final);
    GetResults().AdvanceDay();
    GetResults().AdvanceDay();
    EXPECT_EQ(GetStandings(), (std::vector{1, 0, 1, 0, 1, 1}));
    EXPECT_EQ(GetSchedule().GetCurrentDay(), 3);
  }
}

TEST_F(GameResults, ThatComeTwiceCountOnce) {
  Play(0, MakeBoxscore());
  Play(0, MakeBoxscore(5), Called);
  GetResults().ApplyGameResult(Home, 0, 1);
  EXPECT_EQ(GetStandings(), (std::vector{1, 0, 1, 0, 1, 1}));
  EXPECT_EQ(GetHistory(0).GetState(), Final);
  EXPECT_EQ(LoadBoxscore(GetLeague(), GetBoxscoreFileName(Home, 0, 1))->Visitors.Stats.Totals.Runs, 0);
}

TEST_F(GameResults, CountOnlyByTheGamesOwnBoxscore) {
  TDataDisk otherDisk(platform::GetDataFolder(), "Other");
  support::FillWithLeague(otherDisk, 2, 12);
  SaveDataDisk(otherDisk);
  const auto& others = otherDisk.GetOrganizations().front()->GetTeams();
  const TTeam &home = *GetLeague().FindTeam(Home), &third = GetLeague().AddTeam(nullptr, "Gulls", "Port Ellis");
  const TBoxscore foreign[] = {support::MakeBoxscore(third, home), support::MakeBoxscore(*others[1], *others[0])};
  for (const TBoxscore& boxscore : foreign) Play(0, boxscore);
  EXPECT_EQ(GetSchedule().GetGameState(Home, 0, 1), Ready);

  GetSchedule().EditTeamGame(Home, 0)->EditGameHistory(1).Result = {.Status = Final};
  GetSchedule().SetGameState(Home, 0, 1, Final);
  GetResults().AdvanceDay();
  EXPECT_THAT(FNotices.Texts.back(), testing::HasSubstr("There is no such file"));
  for (const TBoxscore& boxscore : foreign) {
    SaveStandardBoxscore(GetLeague(), GetBoxscoreFileName(Home, 0, 1), boxscore);
    GetResults().ApplyGameResult(Home, 0, 1);
  }
  EXPECT_EQ(FNotices.Texts.size(), 5u);
  EXPECT_FALSE(GetHistory(0).Applied);
  EXPECT_THAT(GetStandings(), testing::Each(0));
}

// A friend's disk gets another name here, and there may be a disk that has his name for it.
TEST_F(GameResults, AreStillThoseOfADiskThatWasRenamed) {
  const TBoxscore boxscore = MakeBoxscore();
  const RGameResult result{
      .Status = Final, .Visitors = GetSideResult(boxscore.Visitors), .Home = GetSideResult(boxscore.Home)};
  for (const int day : {0, 2}) GetResults().FinishGame(Home, day, 1, result, boxscore);
  SaveDataDisk(FDisk);
  std::filesystem::rename(FDisk.GetFolder(), platform::GetDataFolder() / "FRIENDS.WDD");
  TDataDisk own(platform::GetDataFolder(), "Test");
  own.CreateOrganization("Of another league");
  SaveDataDisk(own);

  const TDataDisk friends(platform::GetDataFolder(), "Friends");
  TOrganization& league = *friends.GetOrganizations().front();
  TGameResults results(league.GetSchedule(), UsualCutoffs, FRandom, FNotices);
  EXPECT_TRUE(results.RecomputeHighlights());
  EXPECT_EQ(LoadBoxscore(league, GetBoxscoreFileName(Home, 2, 1))->Home.GetTeamName(), "New Harbor Nine 1");

  for (const int day : {0, 2}) league.GetFiles().Write(GetBoxscoreFileName(Home, day, 1), platform::ToBytes("damaged"));
  EXPECT_FALSE(results.RecomputeHighlights());
  EXPECT_EQ(FNotices.Texts.size(), 1u) << "One box for all games.";
}

// An action that was refused is either saved whole by the next save, or has left nothing for it.
TEST_F(GameResults, AreNeverHalfThereWhicheverStepFails) {
  ChangeSettings([](RSeasonSettings& settings) { settings.InjuryRules = TInjuryRules::AllInjuries; });
  Play(0, MakeBoxscore());
  SaveDataDisk(FDisk);
  const auto before = FHome.GetContent();
  const TBoxscore boxscore = MakeBoxscore(3);
  const struct {
    const char* Name;
    std::function<void()> Run;
    bool IsKeptWhenRefused;
  } actions[] = {
      {"a game",
       [&] {
         Play(2, boxscore);
         SaveDataDisk(FDisk);
       },
       true},
      {"reset", [&] { ResetStatistics(GetLeague()); }, false},
      {"deleting the schedule", [&] { DeleteSchedule(GetLeague()); }, false},
  };
  for (const auto& action : actions) {
    // Returns the files after the next save, and whether the action threw.
    const auto run = [&](int step, bool& hasFailed) {
      std::filesystem::remove_all(FDisk.GetFolder());
      for (const auto& [file, content] : before) FHome.Put(file, content);
      FDisk.Close();
      GetSchedule();
      FRandom = platform::TRandom(1);
      bool hasThrown = false;
      {
        const platform::TFailingFiles files(step);
        try {
          action.Run();
        } catch (const platform::EFileError&) {
          hasThrown = true;
        }
        hasFailed = files.HasFailed();
      }
      FRandom = platform::TRandom(1);
      GetResults().ApplyGameResult(Home, 2, 1);
      GetLeague().MarkModified();
      SaveDataDisk(FDisk);
      return std::pair(FHome.GetContent(), hasThrown);
    };
    bool hasFailed = false;
    const auto after = run(INT_MAX, hasFailed).first;
    for (int step = 1; step == 1 || hasFailed; ++step) {
      const auto [files, hasThrown] = run(step, hasFailed);
      ASSERT_TRUE(files == (hasThrown && !action.IsKeptWhenRefused ? before : after)) << action.Name << ' ' << step;
    }
  }
}

TEST_F(GameResults, MarkTheFeatsOfBothSides) {
  using enum THighlight;
  using TChange = void (*)(TBoxscore&);
  const struct {
    const char* Case;
    TChange Change;
    std::vector<THighlight> Home;
  } cases[] = {
      {"a usual game", [](TBoxscore&) {}, {}},
      {"a one-hitter",
       [](TBoxscore& game) {
         EditLine(game.Home, 1).Set(TGameFlag::CompleteGame);
         game.Visitors.Stats.Totals.Hits = 1;
       },
       {OneHitter, CompleteGame, HitsAllowed}},
      {"a cycle",
       [](TBoxscore& game) {
         EditLine(game.Home, 4).Hits = {1, 1, 1, 1};
         EditLine(game.Home, 4).GrandSlams = 1;
       },
       {BatterHits, BatterExtraBaseHits, Cycle, GrandSlam}},
      {"strikeouts of two pitchers",
       [](TBoxscore& game) {
         EditLine(game.Home, 1).StrikeoutsPitched = 9;
         EditLine(game.Home, 10) = {.SlotAtEntry = 9, .Position = TPosition::Pitcher, .StrikeoutsPitched = 3};
         EditLine(game.Home, 10).Set(TGameFlag::Relieved);
         game.Home.Stats.Players[9]->Now.PitchingEntry = 1;
       },
       {Strikeouts}},
      {"twelve innings and a triple play",
       [](TBoxscore& game) {
         game.Innings.resize(12);
         game.Home.Stats.Totals.TriplePlays = 1;
       },
       {Innings, TriplePlay}},
  };
  for (const auto& c : cases) {
    TBoxscore boxscore = MakeBoxscore();
    boxscore.Home.Stats.Totals.Hits = boxscore.Visitors.Stats.Totals.Hits = 8;
    c.Change(boxscore);
    ResetSeason(GetSchedule());
    Play(0, boxscore);
    std::uint32_t expected = 0;
    for (const THighlight highlight : c.Home) expected |= 1u << GetHighlightIndex(highlight);
    EXPECT_EQ(GetHistory(0).Notes->HomeHighlights, expected) << c.Case;
  }

  THighlightCutoffs cutoffs = UsualCutoffs;
  cutoffs[GetHighlightIndex(Innings)] = 12;
  TGameResults(GetSchedule(), cutoffs, FRandom, FNotices).RecomputeHighlights();
  EXPECT_EQ(GetHistory(0).Notes->HomeHighlights, 1u << GetHighlightIndex(TriplePlay));
}

}  // namespace season
