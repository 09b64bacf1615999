#include <gtest/gtest.h>
#include <set>

#include "league/season/results/AfterGame.h"
#include "storage/season/Schedule.h"
#include "tests/support/TestGame.h"
#include "tests/support/TestLeague.h"

namespace season {

using namespace storage;
using support::EditLine;

class AfterGame : public testing::Test {
protected:
  AfterGame() : FDisk(platform::GetDataFolder(), "Test") {
    support::FillWithLeague(FDisk, 2, 12);
    const auto& teams = GetLeague().GetTeams();
    FBoxscore = support::MakeBoxscore(*teams[0], *teams[1]);
    for (auto& status : FBoxscore.Visitors.Statuses) status->Condition.emplace().Condition = TCondition::Rested;
    SetInjuries(TInjuryRules::AllInjuries);
  }

  TOrganization& GetLeague() { return *FDisk.GetOrganizations().front(); }
  void SetInjuries(TInjuryRules rules, TSeasonSegment segment = TSeasonSegment::RegularSeason, bool reduced = false) {
    RSeasonSettings settings;
    settings.InjuryRules = rules;
    settings.SeasonSegment = segment;
    settings.ReducedInjuries = reduced;
    GetLeague().GetSchedule().SetSeasonSettings(settings);
  }

  // Of a visitor, by his place on the roster.
  RConditionRecord& EditCondition(std::size_t place) { return *FBoxscore.Visitors.Statuses[place - 1]->Condition; }
  RAfterGame Update(std::uint32_t seed = 1) {
    platform::TRandom random(seed);
    return UpdateAfterGame(GetLeague().GetSchedule(), FBoxscore, 40, random);
  }

  support::TTestHome FHome;
  TDataDisk FDisk;
  TBoxscore FBoxscore;
};

TEST_F(AfterGame, PitchersTireByTheBattersTheyFaced) {
  EditCondition(1).Pitcher.WorkingReadiness = 25;
  EditLine(FBoxscore.Visitors, 1).BattersFaced = 30;
  EditLine(FBoxscore.Visitors, 1).OutsPitched = 36;
  const TPlayerAPMStatus record = Update().Records.front();
  EXPECT_EQ(record.Readiness, -5);
  EXPECT_EQ(record.FatiguePoints.back(), 4);
  EXPECT_EQ(record.LastPitchingRole, storage::TPitchingGrades::Starting);
  EXPECT_EQ(record.LastGameDay, 40);
}

TEST_F(AfterGame, WhoSitsOutRests) {
  EditCondition(10).Condition = TCondition::Itchy;
  TAPMManager& records = *GetLeague().GetSchedule().GetAPMManager();
  for (int game = 0; game < 3; ++game) {
    for (const TPlayerAPMStatus& record : Update().Records) records.SaveStatus(record);
  }
  const auto get = [&](std::size_t place) {
    return records.GetPlayerStatus(*FBoxscore.Visitors.Players[place - 1], TAimRecordKind::Current);
  };
  EXPECT_EQ(get(10).RestMarks, (std::array<std::uint8_t, 8>{0, 0, 0, 0, 0, 2, 2, 2}));
  EXPECT_EQ(get(10).ConsecutiveGames, 0);
  EXPECT_EQ(get(2).ConsecutiveGames, 3);
  EXPECT_EQ(get(2).ConsecutiveMissed, 0);
}

TEST_F(AfterGame, AnInjuryOfTheGameKeepsHimOut) {
  FBoxscore.Visitors.Statuses[3]->Role = TRole::Injured;
  FBoxscore.Visitors.Statuses[3]->Value = 6;
  const RAfterGame after = Update();
  ASSERT_EQ(after.Injuries.size(), 1u);
  EXPECT_EQ(after.Injuries[0].Player, FBoxscore.Visitors.Players[3]->GetId());
  EXPECT_EQ(after.Injuries[0].FirstDay, 40);
  EXPECT_EQ(after.Injuries[0].Length, 6);
  EXPECT_EQ(after.Injuries[0].Source, tYTDInjuredPlayer::TSource::Reported);
  EXPECT_EQ(after.Records[3].RestrictionEnd, 47);
  SetInjuries(TInjuryRules::FatigueOnly);
  EXPECT_TRUE(Update().Injuries.empty());
}

TEST_F(AfterGame, WhoPlaysTiredRisksAnInjury) {
  using enum TSeasonSegment;
  const struct {
    TSeasonSegment Segment;
    bool Reduced;
    int Longest;
  } cases[] = {{RegularSeason, false, 40}, {Preseason, false, 10}, {RegularSeason, true, 10}, {Finals, true, 6}};
  for (const auto& c : cases) {
    SetInjuries(TInjuryRules::AllInjuries, c.Segment, c.Reduced);
    EditCondition(2).Condition = TCondition::Tired;
    TAPMManager& records = *GetLeague().GetSchedule().GetAPMManager();
    TPlayerAPMStatus before = records.GetPlayerStatus(*FBoxscore.Visitors.Players[1], TAimRecordKind::Current);
    before.FatiguePoints = {0, 0, 4, 4, 4, 4, 4, 4};
    records.SaveStatus(before);
    int injuries = 0;
    std::set<int> lengths;
    for (std::uint32_t seed = 0; seed < 5000; ++seed) {
      const RAfterGame after = Update(seed * 7919);
      for (const tYTDInjuredPlayer& injury : after.Injuries) {
        EXPECT_EQ(injury.Source, tYTDInjuredPlayer::TSource::Game);
        lengths.insert(injury.Length);
        ++injuries;
      }
    }
    EXPECT_NEAR(injuries, 4000, 150) << "Eight of ten";
    EXPECT_EQ(*lengths.begin(), 1);
    EXPECT_EQ(*lengths.rbegin(), c.Longest);
  }
}

}  // namespace season
