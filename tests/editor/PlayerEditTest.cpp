#include <gmock/gmock.h>

#include "editor/players/PlayerEdit.h"
#include "editor/players/RecordedNames.h"
#include "editor/players/SeasonChecks.h"
#include "storage/season/InjuryFile.h"
#include "storage/season/Schedule.h"
#include "tests/editor/StarterDisks.h"

namespace editor {
namespace {

using enum TRating;

void Choose(TPlayerEdit& edit, TRating rating, std::string_view text) {
  const auto& items = GetRatingList(rating).Items;
  edit.Choose(rating, static_cast<int>(std::ranges::find(items, text, &RRatingList::RItem::Text) - items.begin()));
}

const TPlayer Outfielder(TPlayerId(1), {.LastName = "Odd",
                                        .FirstName = "Al",
                                        .Arm = 30,
                                        .PrimaryPosition = 7,
                                        .FieldingRatings = {0, 0, 0, 0, 0, 0, 2},
                                        .Speed = 0,
                                        .StealSuccess = 20,
                                        .Age = 12});

TEST(PlayerEdit, StarterPlayersPassAllChecksAndAreSavedByteForByte) {
  TStarterDisks disks;
  const auto before = disks.Home.GetContent();
  for (const auto& player : disks.GetStarter().GetPlayers()) {
    TPlayerEdit edit(*player);
    for (int number = 0; number <= static_cast<int>(Balk); ++number) {
      if (const auto item = edit.GetChoice(TRating(number))) edit.Choose(TRating(number), *item);
    }
    edit.IsSeasonEdited = true;
    ASSERT_FALSE(edit.FindObjection()) << GetFullName(*player);
    ASSERT_EQ(CheckBatting(edit.Season) + CheckPitching(edit.Season) + CheckFielding(edit.Season), "")
        << GetFullName(*player);
    edit.Store(TChanges(), disks.GetLeague());
  }
  ASSERT_TRUE(disks.GetStarter().IsModified());
  storage::SaveDataDisk(disks.GetStarter());
  EXPECT_TRUE(disks.Home.GetContent() == before);
}

TEST(PlayerEdit, AStoredRatingThatNoListOffersStaysUntilOneIsChosen) {
  TPlayerEdit edit(Outfielder);
  EXPECT_EQ(edit.GetChoice(Speed), std::nullopt);
  Choose(edit, Age, "15");
  EXPECT_EQ(edit.MakeRecord().Speed, 0);
  EXPECT_EQ(edit.MakeRecord().Age, 15);
}

TEST(PlayerEdit, RatingsFollowThoseThatTheyDependOn) {
  TPlayerEdit edit(Outfielder);
  Choose(edit, StealAllowance, "N");
  EXPECT_EQ(std::pair(edit.GetChoice(StealSuccess), edit.IsEnabled(StealSuccess)), std::pair(std::optional(0), false));
  Choose(edit, StealAllowance, "R");
  EXPECT_EQ(edit.MakeRecord().StealSuccess, 20);
  Choose(edit, StealAllowance, "N");
  Choose(edit, Catcher, "7");
  Choose(edit, RelieverGrade, "9");
  Choose(edit, Strikeout, "X");
  Choose(edit, Homerun, "G");
  storage::RPlayerRecord card = edit.MakeRecord();
  EXPECT_EQ(std::tuple(card.StealSuccess, card.PassedBallRating, card.ThrowingRating, card.ReliefDurability,
                       card.PitchingCodes),
            std::tuple(0, 3, -4, 3, 0x44));

  for (const TRating rating : {RelieverGrade, Catcher, Outfield}) Choose(edit, rating, "");
  EXPECT_TRUE(edit.IsEnabled(RelieverGrade));
  Choose(edit, PrimaryPos, "P");
  EXPECT_EQ(edit.FindObjection()->Text, "Player needs defensive rating at Primary Position!");
  card = edit.MakeRecord();
  EXPECT_EQ(std::tuple(card.Arm, card.ThrowingRating, card.ReliefDurability, card.PitchingCodes),
            std::tuple(20, 0, 0, 0));
  edit.Card.FirstName = "  ";
  EXPECT_EQ(edit.FindObjection()->Text, "Player name cannot be blank");
}

TEST(PlayerEdit, ABatterMadeAPitcherHasAPitchersConditionInEveryOrganization) {
  TStarterDisks disks;
  const auto& organizations = disks.GetStarter().GetOrganizations();
  ASSERT_GT(organizations.size(), 1u);
  const TPlayer& player = *std::ranges::find_if(disks.GetStarter().GetPlayers(), [](const auto& candidate) {
                             return !candidate->IsPitcher();
                           })->get();
  const auto getCondition = [&](const auto& organization) {
    return organization->GetSchedule().GetAPMManager()->GetPlayerStatus(player, storage::TAimRecordKind::Current);
  };
  for (const auto& organization : organizations) {
    storage::RSeasonSettings settings = organization->GetSchedule().GetSeasonSettings();
    settings.InjuryRules = storage::TInjuryRules::FatigueOnly;
    organization->GetSchedule().SetSeasonSettings(settings);
    organization->GetSchedule().GetAPMManager()->AddPlayerStatus(player);
  }

  TPlayerEdit edit(player);
  Choose(edit, StarterGrade, "9");
  Choose(edit, Pitcher, "1");
  Choose(edit, PrimaryPos, "P");
  edit.Store(TChanges(), disks.GetLeague());
  ASSERT_TRUE(player.IsPitcher());
  for (const auto& organization : organizations) {
    const auto expected = APMInitRecord(player, organization->GetSchedule().GetSeasonSettings());
    EXPECT_EQ(getCondition(organization).UsageRole, expected.UsageRole);
    EXPECT_EQ(getCondition(organization).Allowance, expected.Allowance);
  }
}

TEST(PlayerEdit, ASeasonTypedForAPlayerWithoutOneIsKept) {
  TStarterDisks disks;
  TPlayerEdit edit(*disks.GetOwn().AddPlayer(Outfielder.GetRecord()));
  edit.Season.Pitching.Outs = 32;
  edit.IsSeasonEdited = true;
  edit.Store(TChanges(), disks.GetOwn().CreateOrganization("Mine"));
  storage::SaveDataDisk(disks.GetOwn());
  disks.Restart();
  EXPECT_EQ(disks.GetOwn().GetPlayers()[0]->GetSeasonStats()->Pitching.Outs, 32);
}

TEST(SeasonChecks, DrawTheLineWhereFiguresStopFitting) {
  storage::TSeasonStats season{.Batting = {.AtBats = 100, .Hits = 80, .Strikeouts = 20},
                               .Pitching = {.Outs = 32, .Strikeouts = 32}};
  season.Extra.Positions[5].Errors = 200;
  season.Extra.Positions[3].Errors = 55;
  EXPECT_EQ(CheckBatting(season) + CheckPitching(season) + CheckFielding(season), "");
  ++season.Batting.Strikeouts;
  ++season.Pitching.Strikeouts;
  ++season.Extra.Positions[3].Errors;
  EXPECT_THAT(CheckBatting(season), testing::HasSubstr("Hits & Strikeouts"));
  EXPECT_THAT(CheckPitching(season), testing::HasSubstr("Innings Pitched"));
  EXPECT_THAT(CheckFielding(season), testing::HasSubstr("Total Errors"));
}

TEST(RecordedNames, AreShownAsPeopleWriteThem) {
  EXPECT_EQ(ShowRecordedName("jean-luc"), "Jean-Luc");
  EXPECT_EQ(ShowRecordedName("isle of st. mary"), "Isle of St. Mary");
  EXPECT_EQ(ShowRecordedLastName("mccarthy"), "McCARTHY");
  EXPECT_EQ(ShowRecordedLastName("de la cruz"), "de la CRUZ");
  EXPECT_EQ(ShowRecordedLastName("macy"), "MACY");
  EXPECT_EQ(FindRecordedName({"abe", "carl", "cy", "ed"}, "C"), 1);
  EXPECT_EQ(FindRecordedName({"abe", "carl", "cy", "ed"}, "dan"), 2);
}

}  // namespace
}  // namespace editor
