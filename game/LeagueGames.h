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
  TLeagueGames(TGameProgram& program, TGameRunner& runner, TGameSetUp& setUp, QWidget& window);

  void Begin(const RLeagueStart& start);  // asks for the first game from the event loop

  TLeagueMode GetMode() const { return FMode; }
  bool IsBackground() const { return FIsBackground; }  // it was started so, and leaves the settings alone
  bool IsSpectator() const { return FMode == TLeagueMode::Automatic && FPauses; }
  bool GoesOnUnasked() const;  // after this game the user isn't offered its options
  int GetExitCode() const { return FExitCode; }

  void AdjustCommand(engine::TCommand command, engine::RCommandState& state) const;

  void PlayOn();                                      // the next game, or the user's choice of one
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

  void HandleEnd(bool isCancelled);
  void Fail(const std::string& text, bool needsUser = false);
  void Settle();

  TGameProgram& FProgram;
  TGameRunner& FRunner;
  TGameSetUp& FSetUp;
  QWidget& FWindow;
  season::TLeagueClient FClient;
  desktop::TLinkWatch FWatch{FClient.GetLink()};
  QTimer FRequestTimer;
  QTimer FSettleTimer;  // runs until nothing keeps league play from ending

  TLeagueMode FMode = TLeagueMode::None;
  bool FIsBackground = false, FPauses = false;
  bool FIsRequesting = false;
  bool FIsLeagueGame = false;  // the one in progress, even when the league program has let go of it
  platform::TBytes FRefusedClaim;

  bool FMustClose = false;
  std::string FTrouble;  // still to be shown
  int FExitCode = 0;
};

}  // namespace game
