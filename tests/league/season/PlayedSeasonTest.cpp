#include <gtest/gtest.h>

#include "engine/managers/DecisionCommands.h"
#include "platform/Checksum.h"
#include "storage/files/ObjectStream.h"
#include "storage/season/BoxscoreFiles.h"
#include "tests/midseason/League.h"
#include "tests/midseason/Season.h"

namespace season {

namespace {

using engine::TDecision;
using platform::TBytes;

class TSilence final : public platform::TNotices {
public:
  void Notify(platform::TNoticeKind, std::string_view, std::string_view) override {}
  bool Ask(std::string_view, std::string_view) override { return true; }
};

// Games of the league's teams in which whoever decides does anything that the rules allow, and hardly ever what a
// manager would do. The rules, too, are those of few leagues.
class TAnythingGoes {
public:
  TBytes Play(unsigned games) {
    TBytes written;
    for (unsigned number = 0; number < games; ++number) {
      SetUpGame(number);
      engine::TManagerDriver driver(FGame, FManagers, FNotices);
      while (FGame.IsInProgress()) {
        if (FRandom.Draw(40) > 0) {
          TryAnything();
        } else {
          driver.Decide(FGame.GetDecidingSide());  // he also fills gaps in a lineup
        }
      }
      storage::TObjWriter stream;
      WriteBoxscore(stream, FGame.CreateBoxscore());
      const TBytes boxscore = stream.TakeBytes();
      written.insert(written.end(), boxscore.begin(), boxscore.end());
    }
    return written;
  }

private:
  void SetUpGame(unsigned number) {
    if (FGame.GetState() == engine::TGameState::GameOver) FGame.ExecuteCommand(engine::TCommand::CancelGame);
    storage::TRules rules;
    rules.DesignatedHitter = number % 2 == 0;
    rules.SeasonSegment = number % 3 == 0 ? storage::TSeasonSegment::Finals : storage::TSeasonSegment::RegularSeason;
    rules.WalkWithBasesFull = rules.SacrificeWithTwoOuts = rules.BuntForHit = rules.InfieldInWithThirdEmpty = true;
    rules.BallparkEffects = true;
    FLeague.GetSchedule().GetOrganization().SetRules(rules);
    FLeague.SetUpGame(FGame, number);
    FGame.SetPark({.Rating = static_cast<int>(number % 5) * 6 - 12, .WindStrength = 3, .WindWeights = {40, 80, 100}});
    FGame.ExecuteCommand(engine::TCommand::PlayGame);
    EXPECT_TRUE(FGame.IsInProgress()) << "Somebody is missing in a lineup of game " << number << ".";
  }

  void TryAnything() {
    const storage::TSide side = FGame.GetDecidingSide();
    const auto code = static_cast<TDecision>(FRandom.Draw(ToInt(TDecision::ThrowHome)) + 1);
    const bool isRare = code == TDecision::IntentionalWalk || (code >= TDecision::Announce && code < TDecision::Stop);
    if (isRare && FRandom.Draw(40) > 0) return;  // the bench has to last for a while
    engine::TExCmmdSequenceController commands(FGame, side, engine::TDecisionType::None);
    const bool isPossible = commands.Add({.Code = code,
                                          .Player = engine::TRosterIndex(FRandom.Draw(25)),
                                          .Slot = FRandom.Draw(10) + 1,
                                          .Position = storage::TPosition(FRandom.Draw(10) + 1),
                                          .Response = FRandom.Draw(engine::PlayOptionCount)});
    if (isPossible) commands.Execute();
  }

  TSilence FNotices;
  midseason::TLeague FLeague{platform::GetDataFolder()};
  engine::TTables FTables = engine::TTables::LoadAnnouncerTables(INSTALLATION "/Tables", FNotices);
  platform::TRandom FRandom{1};
  engine::TBaseballEngineExecutor FGame{FTables, FRandom, FNotices};
  engine::TManagerLibrary FManagers;
};

}  // namespace

// All that thirty days of computer play write, and the boxscores of games in which anything goes, as one number. Dice,
// rules, managers, statistics and injuries are in it, and so are the league and the tables that come along.
TEST(PlayedSeason, IsTheOneThatWasAgreedOn) {
  constexpr std::uint64_t agreed = 11725439272407869361u;
  const midseason::TSeason season(30, storage::TInjuryRules::AllInjuries);
  const storage::TFolderFiles& files = season.GetOrganization().GetFiles();
  TBytes written = TAnythingGoes().Play(300);
  for (const std::string_view pattern : {std::string_view("*.DAT"), storage::StandardBoxscores}) {
    for (const std::string& name : files.Find(pattern)) {
      const TBytes content = files.Peek(name).value();
      written.insert(written.end(), content.begin(), content.end());
    }
  }
  EXPECT_EQ(platform::GetChecksum(written), agreed)
      << "The same seeds play another season: find out why, and if it should be so, put the new number here and the "
         "reason into the commit's message.";
}

}  // namespace season
