#pragma once

#include <optional>
#include <string>
#include <vector>

#include <QTimer>

#include "desktop/LinkWatch.h"
#include "game/GameSetUp.h"
#include "league/season/play/LeagueClient.h"

namespace game {

enum class TLeagueMode { None, Manual, Automatic };

// How the program was told to play.
struct RLeagueStart {
  TLeagueMode Mode = TLeagueMode::None;
  bool IsSpectator = false;

  bool IsBackground() const { return Mode == TLeagueMode::Automatic && !IsSpectator; }
};
RLeagueStart ParseLeagueStart(const std::vector<std::string>& arguments);

// Plays the league program's games: one that the user chooses, or one after the other until there are no more; then the
// program ends. All that it is given outlives it.
class TLeagueGames final : public QObject {
  Q_OBJECT

public:
  TLeagueGames(TGameProgram& program, TGameRunner& runner, TGameSetUp& setUp, TStatisticsSaver& statistics,
               QWidget& window);

  void Begin(const RLeagueStart& start);  // asks for the first game from the event loop

  TLeagueMode GetLeagueMode() const { return FLeagueMode; }
  bool IsBackground() const { return FIsBackground; }  // started minimized; it writes no settings
  bool IsSpectator() const { return FLeagueMode == TLeagueMode::Automatic && FPauses; }
  bool GoesOnUnasked() const;  // after this game the user isn't offered its options
  void TellTrouble();          // if there is something that he hasn't been told
  int GetExitCode() const { return FExitCode; }

  void AdjustCommand(engine::TCommand command, engine::RCommandAnswer& answer) const;

  void PlayOn();                                      // asks for the next game; in manual play the user chooses it
  void SetPausing(bool pauses) { FPauses = pauses; }  // at the start and the end of each game
  void Leave();                                       // a game that isn't over goes back to the schedule
  void StopAndClose();                                // without a question

  void ReportScore();
  bool ReportGameOver();  // whether the league has the game now

private:
  void RequestGame();
  void RequestLeagueGame();
  std::optional<storage::TGameListElement> ChooseGame(const storage::TGameListCollection& list);
  void StartLeagueGame(const storage::TGameListElement& game, const season::RAuthorizedGame& authorized);
  bool CompleteLineups();
  void HandleNoGames(bool isFinal);
  void HandleRefusal(const storage::TGameListElement& game);

  void HVConversationClose(bool isCancelled);
  void Fail(const std::string& text, bool needsUser = false);
  void Settle();

  TGameProgram& FProgram;
  TGameRunner& FRunner;
  TGameSetUp& FSetUp;
  TStatisticsSaver& FStatistics;
  QWidget& FWindow;
  season::TLeagueClient FHVConversation;
  desktop::TLinkWatch FWatch{FHVConversation.GetLink()};
  QTimer FHVRestartTimer;
  QTimer FSettleTimer;  // repeats Settle until no command runs and no dialog is open

  TLeagueMode FLeagueMode = TLeagueMode::None;
  bool FIsBackground = false, FPauses = false;
  bool FRequestInProgress = false;
  bool FIsLeagueGame = false;  // the game in progress came from the league program, even if the link has ended
  platform::TBytes FRefusedClaim;

  bool FMustClose = false;
  std::string FTrouble;  // a failure's message, until Settle shows it
  int FExitCode = 0;
};

}  // namespace game
