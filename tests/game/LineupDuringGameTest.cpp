#include <gmock/gmock.h>

#include <QLabel>

#include "desktop/ManagerChooser.h"
#include "game/dialogs/DlgLineupDuringGame.h"
#include "tests/dialogs/SelectPlayer.h"
#include "tests/engine/TestGame.h"
#include "tests/support/Answers.h"

namespace game {
namespace {

using support::FindAction;
using support::GetBoard;
using support::GetOrder;
using support::TAnswers;

using engine::Batter;
using engine::Pitcher;
using engine::Substitute;
using storage::TPosition;
using storage::TSide;
using testing::StartsWith;

// The designated hitter leads off for the visitors. He may be replaced: the starting pitcher is gone.
class TGame final : public engine::TTestEngine {
public:
  TGame() {
    engine::TLineupCard& card = EditLineupCard(TSide::Visitors);
    card.AssignSlot(9, Batter(0), TPosition::Catcher);
    card.AssignSlot(1, Batter(8), TPosition::DesignatedHitter);
    ExecuteCommand(engine::TCommand::PlayGame);
    AssignSlotInGame(TSide::Home, 10, Pitcher(1), TPosition::Pitcher);
  }
};

void Select(QWidget& dialog, int slot, storage::TRosterIndex player) {
  GetBoard<dialogs::TBattingOrderListBox>(dialog).SelectLine(slot - 1);
  SelectPlayer(GetBoard<dialogs::TRosterPlayersListBox>(dialog), player);
}

TEST(LineupDuringGame, PinchHittersTakeTheBattersPlace) {
  TGame game;
  const engine::TLineupCardForGame& card = game.GetLineupCard(TSide::Visitors);
  TDlgLineupDuringGameOffensiveForm dialog(card, {});
  dialog.show();
  auto& order = GetBoard<dialogs::TBattingOrderListBox>(dialog);
  auto& players = GetBoard<dialogs::TRosterPlayersListBox>(dialog);
  Select(dialog, 2, Substitute(0));
  EXPECT_FALSE(order.CanDrop(players, 1)) << "Nobody is on base there.";
  ASSERT_TRUE(order.CanDrop(players, 0));
  order.OnDrop(players, 0);
  EXPECT_THAT(GetOrder(dialog.GetResultCard()), StartsWith("9@10 1@3 "));
  EXPECT_THAT(GetOrder(card), StartsWith("8@10 1@3 ")) << "The game changed before OK.";
  EXPECT_FALSE(order.CanDrop(players, 0));
  EXPECT_THAT(dialog.findChild<QLabel*>("hint")->text().toStdString(), testing::Not(testing::HasSubstr("Drag")));

  dialog.accept();
  EXPECT_EQ(dialog.result(), QDialog::Accepted);
  game.ApplyLineupCard(dialog.GetResultCard(), TSide::Visitors);
  EXPECT_EQ(game.GetBase(0).Runner, Substitute(0));
}

TEST(LineupDuringGame, APitcherWhoBatsEndsTheDesignatedHitter) {
  TGame game;
  TDlgLineupDuringGameOffensiveForm dialog(game.GetLineupCard(TSide::Visitors), {});
  dialog.show();
  FindAction(dialog, "Pinch Hit Pitcher for DH")->trigger();
  EXPECT_THAT(GetOrder(dialog.GetResultCard()), StartsWith("15@1 1@3 "));
  {
    const TAnswers no({Qt::Key_Escape});
    dialog.accept();
    EXPECT_TRUE(dialog.isVisible());
    EXPECT_THAT(no.GetText().toStdString(), StartsWith("Do you wish the DH rule to be invalidated\nfor this team"));
  }
  const TAnswers yes({Qt::Key_Return});
  dialog.accept();
  EXPECT_FALSE(dialog.isVisible());
}

TEST(LineupDuringGame, FieldersAreReplacedAtTheirPosition) {
  TGame game;
  TDlgLineupDuringGameDefensiveForm dialog(game.GetLineupCard(TSide::Home), {});
  dialog.show();
  Select(dialog, 3, Substitute(0));
  {
    const TAnswers thirdBase({Qt::Key_5});
    FindAction(dialog, "Announce")->trigger();
  }
  EXPECT_THAT(GetOrder(dialog.GetResultCard()), StartsWith("0@2 1@3 9@5 3@0 "));
  {
    const TAnswers box({Qt::Key_Return});
    dialog.accept();
    EXPECT_THAT(box.GetText().toStdString(), testing::HasSubstr("Missing defense : 2B"));
  }
  const TAnswers openPosition({Qt::Key_Return});
  FindAction(dialog, "Move")->trigger();  // the man without a position is selected
  dialog.accept();
  EXPECT_EQ(dialog.result(), QDialog::Accepted);
}

TEST(LineupDuringGame, TheHintTellsWhyAPlayerHasToStay) {
  const auto getHint = [](const QWidget& dialog) { return dialog.findChild<QLabel*>("hint")->text().toStdString(); };
  TGame game;
  const engine::TLineupCard& home = game.GetLineupCard(TSide::Home);
  EXPECT_THAT(getHint(TDlgLineupDuringGameDefensiveForm(home, {})), testing::HasSubstr("before he has faced a batter"));
  EXPECT_THAT(getHint(TDlgLineupDuringGameOffensiveForm(game.GetLineupCard(TSide::Visitors), {})), StartsWith("Drag"));
}

std::string GetHint(const QWidget& dialog) {
  return dialog.findChild<QLabel*>("hint")->text().toStdString();
}

// The home team's designated hitter bats ninth.
TEST(LineupDuringGame, HintsLeadToALineupWithoutDesignatedHitterHoweverItBegins) {
  TGame game;
  game.AssignSlotInGame(TSide::Visitors, 10, Pitcher(1), TPosition::Pitcher);  // so he may leave
  const engine::TLineupCard& home = game.GetLineupCard(TSide::Home);
  {
    TDlgLineupDuringGameDefensiveForm dialog(home, {});
    dialog.show();
    Select(dialog, 9, engine::NoPlayer);
    {
      const TAnswers secondBase({Qt::Key_4});
      FindAction(dialog, "Move")->trigger();
    }
    EXPECT_THAT(GetHint(dialog), testing::HasSubstr("so the pitcher has to bat"));
    EXPECT_THAT(GetHint(dialog), testing::HasSubstr("Ctrl+P"));
    FindAction(dialog, "Move Pitcher")->trigger();
    EXPECT_TRUE(dialog.GetResultCard().IsComplete()) << GetOrder(dialog.GetResultCard()) << GetHint(dialog);
  }
  TDlgLineupDuringGameDefensiveForm dialog(home, {});
  dialog.show();
  Select(dialog, 4, engine::NoPlayer);
  FindAction(dialog, "Move Pitcher")->trigger();
  EXPECT_THAT(GetHint(dialog), testing::HasSubstr("Select the designated hitter's slot and press Ctrl+M"));
  EXPECT_FALSE(dialog.GetResultCard()
                   .GetDialogCommandState(engine::LineupCommand::Announce, engine::PitchersSlot, Pitcher(2))
                   .Enabled)
      << "Nobody bats for a new pitcher either.";
  Select(dialog, 9, engine::NoPlayer);
  const TAnswers thirdBase({Qt::Key_5});
  FindAction(dialog, "Move")->trigger();
  EXPECT_TRUE(dialog.GetResultCard().IsComplete()) << GetOrder(dialog.GetResultCard()) << GetHint(dialog);

  game.ApplyLineupCard(dialog.GetResultCard(), TSide::Home);
  const auto getEntry = [&](storage::TRosterIndex player) {
    return game.GetLineupCard(TSide::Home).GetPlayerStats(player)->Now.BattingEntry;
  };
  EXPECT_GT(getEntry(Pitcher(1)), getEntry(Batter(3))) << "He stands below the man whose place he took.";
}

TEST(LineupDuringGame, SomeModesOnlyShowTheLineup) {
  TGame game;
  for (const auto mode : {TDuringGameMode::ChangeManager, TDuringGameMode::Display}) {
    TDlgLineupDuringGameDefensiveForm dialog(game.GetLineupCard(TSide::Home), {}, mode);
    Select(dialog, 3, Substitute(0));
    EXPECT_FALSE(FindAction(dialog, "Announce")->isEnabled());
    EXPECT_FALSE(FindAction(dialog, "Move")->isEnabled());
    EXPECT_FALSE(
        GetBoard<dialogs::TBattingOrderListBox>(dialog).CanDrop(GetBoard<dialogs::TRosterPlayersListBox>(dialog), 2));
    EXPECT_EQ(dialog.findChild<desktop::TManagerChooser*>()->isEnabled(), mode == TDuringGameMode::ChangeManager);
  }
}

}  // namespace
}  // namespace game
