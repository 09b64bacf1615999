#pragma once

#include <climits>

#include "engine/managers/ManagerDriver.h"
#include "engine/plays/Executor.h"
#include "playbyplay/AnnouncerSymbols.h"
#include "playbyplay/PlayByPlay.h"
#include "tests/midseason/League.h"
#include "tests/support/TestLeague.h"

namespace midseason {

// The starter league in the middle of its season, in an installation of its own: what reports and windows need to have
// something to show. Computer managers play the games; the season has those of the first days.
class TSeason final : private platform::TNotices, private engine::TGameObserver {
public:
  explicit TSeason(int days, storage::TInjuryRules injuryRules = storage::TInjuryRules::None);

  storage::TOrganization& GetOrganization() const { return FLeague.GetSchedule().GetOrganization(); }
  const engine::TBaseballEngineExecutor& GetGame() const { return FGame; }
  const std::vector<playbyplay::TPlayLine>& GetLines() const { return FPlayByPlay.GetLines(); }

  // The next game begins, or goes on for that many plate appearances.
  void PlayOn(int batters = INT_MAX);
  // Adds the game to the season's statistics and standings, as the league program does.
  void AddGameToSeason();

private:
  void Notify(platform::TNoticeKind kind, std::string_view caption, std::string_view text) override;
  bool Ask(std::string_view, std::string_view) override { return true; }
  void Handle(const engine::RGameEvent& event) override;
  void SetUpGame();
  void AddResult();

  support::TTestHome FHome;
  TLeague FLeague;
  engine::TTables FTables;
  playbyplay::TAnnouncerSymbols FSymbols;
  platform::TRandom FRandom{1}, FAnnouncersRandom{1};
  engine::TBaseballEngineExecutor FGame;
  engine::TManagerLibrary FManagers;
  playbyplay::TPlayByPlay FPlayByPlay;
  unsigned FNextGame = 0;
  int FBatters = 0;
};

}  // namespace midseason
