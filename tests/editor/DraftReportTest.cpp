#include <gmock/gmock.h>

#include "editor/drafts/ReportDraftPicks.h"
#include "tests/editor/StarterDisks.h"
#include "tests/support/ReportText.h"

namespace editor {
namespace {

using testing::ElementsAre;

constexpr const char* PickHeadings = "Pick #|Team|Player|Pos|Scout|GM|Orig. Team|";

struct DraftPicksReport : testing::Test, TStarterDisks {
  DraftPicksReport() {
    GetTeam(0).SetNames("Ants", "Ash", "");
    GetTeam(1).SetNames("Bees", "Bay", "");
    GetStarter().EditPlayer(Catcher)->SetRecord({.LastName = "Cole", .FirstName = "Cy", .PrimaryPosition = 2});
    Profiles.GetScoutProfiles().Store("Aaron", {});  // both stand before "DEFAULT", and have the number 1
    Profiles.GetGMProfiles().Store("Boss", {});
  }

  std::vector<std::string> Show(const TDraftChoices& choices, const TDraftPicksReport::ROptions& options) {
    std::vector<std::string> lines = support::GetText(TDraftPicksReport(choices, GetLeague(), Profiles, options));
    std::erase(lines, "");
    return lines;
  }

  TProfiles Profiles{platform::GetDataFolder()};
  TComponentId Ants = GetTeam(0).GetId(), Bees = GetTeam(1).GetId();
  TPlayerId Catcher = TPlayerId(1);
};

TEST_F(DraftPicksReport, GroupsPicksByRoundOrByTeam) {
  const TDraftChoices picks = {
      {.Team = Bees, .OriginalTeam = Ants, .Player = Catcher, .Round = 1, .Pick = 1, .Scout = 1, .GM = 2, .Made = true},
      {.Team = Ants, .Round = 1, .Pick = 2, .Made = true},
      {.Team = Bees, .Note = "(Smith John)", .Round = 3, .Pick = 3, .Made = true},
      {.Team = Ants, .Round = 3, .Pick = 4}};
  const char *made = "1|Bay|Cole, Cy|C|Aaron|Boss|Ash|", *passed = "2|Ash|-pass-|||||";
  const char *future = "3|Bay|(Smith John)|||||", *key = "KEY - (Player Name) = Player to be drafted in the future";
  EXPECT_THAT(Show(picks, {.Picking = &GetTeam(0)}),
              ElementsAre("Round - 1", PickHeadings, made, passed, "Round - 2", PickHeadings, "Round - 3", PickHeadings,
                          future, "4|Ash||||||", "The current team drafting is Ash Ants", key));
  EXPECT_THAT(Show(picks, {.IsFullDraft = false, .IsByTeam = true}),
              ElementsAre("Ash Ants", PickHeadings, passed, "Bay Bees", PickHeadings, made, future, key));
}

TEST_F(DraftPicksReport, GroupsWaiversByStage) {
  const TDraftChoices moves = {
      {.Team = Ants, .Player = Catcher, .Round = 1, .Made = true, .Cut = true},
      {.Team = Bees, .Player = Catcher, .Round = 3, .Pick = 1, .Scout = 9, .GM = 1, .Made = true}};
  EXPECT_THAT(Show(moves, {.Kind = TDraftKind::Waiver}),
              ElementsAre("Waiver Cut to Waiver List", " |Team|Player|Pos|", "-cut-|Ash|Cole, Cy|C|",
                          "Waiver Draft from Available Players", "Pick #|Team|Player|Pos|Scout|GM|",
                          "1|Bay|Cole, Cy|C||DEFAULT|"));
}

}  // namespace
}  // namespace editor
