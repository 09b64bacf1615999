#include "playbyplay/PlayByPlay.h"

#include <utility>

#include "engine/plays/Executor.h"
#include "engine/plays/Queries.h"
#include "platform/Text.h"
#include "playbyplay/AnnouncerSymbols.h"

namespace playbyplay {

using engine::TGameEvent;
using engine::TPlayerIdentity;
using engine::TRunKind;
using storage::TSide;
using TKind = TPlayLine::TKind;

void TPlayByPlay::Handle(const engine::RGameEvent& event) {
  switch (event.Kind) {
    case TGameEvent::AnnouncerMessage: Announce(event.Message); break;
    case TGameEvent::GameReset:
      FLines.clear();
      FKind = TKind::Ordinary;
      FIsNewPlay = false;
      break;
    case TGameEvent::Pitch: StartPlay(TKind::Play); break;
    case TGameEvent::BlockStarted:
      if (event.Run != TRunKind::Play)
        StartPlay(event.Run == TRunKind::LineupChange ? TKind::Substitution : TKind::Talk);
      break;
    case TGameEvent::BlockEnded:  // a play ends with its own event
      if (event.Run != TRunKind::Play && event.Run != TRunKind::AllIntroductions) EndPlay();
      break;
    case TGameEvent::EndOfPlay: EndPlay(); break;
    case TGameEvent::GameOver:
      FIsNewPlay = true;
      AddPlayLine(
          {.Kind = TKind::Final,
           .Text = FAnnouncer.Game.GetGameStatus() == storage::TGameStatus::Cancelled ? "   CANCELLED" : "   FINAL"});
      EndPlay();
      break;
    default: break;
  }
}

void TPlayByPlay::Announce(int message) {
  const TSide side = FKind == TKind::Substitution ? FAnnouncer.Game.GetLastLineupChange().Side : TSide::None;
  FAnnouncement = BuildAnnouncerText(FAnnouncer, message, side);
  std::string text = FAnnouncement.Text;
  if (text.empty() && message != FAnnouncer.Symbols.BlankLine) return;
  if (FIsNewPlay && !text.empty()) text[0] = platform::ToUpper(text[0]);
  AddPlayLine({FKind, FAnnouncement.Side, FAnnouncement.IsDecision, std::move(text)});
}

// Decisions of computer managers may be left out, but a play always has its first line.
void TPlayByPlay::AddPlayLine(TPlayLine line) {
  const engine::TBaseballEngine& game = FAnnouncer.Game;
  if (line.Kind == TKind::Play && line.IsDecision && !FIsNewPlay && game.GetLocalOptions().NoAutoDecisions &&
      game.GetLineupCard(line.Side).GetManagerMode() == storage::TManagerMode::Auto) {
    return;
  }
  if (std::exchange(FIsNewPlay, false)) SetSnapshot(line);
  FLines.push_back(std::move(line));
  if (OnNewLine) OnNewLine(FLines.back());
}

// While a game is played it also names the pitcher and the batter.
void TPlayByPlay::SetSnapshot(TPlayLine& line) const {
  const engine::TBaseballEngine& game = FAnnouncer.Game;
  line.HasSnapshot = true;
  line.Inning = game.GetInning();
  line.BattingSide = game.GetBattingSide();
  line.VisitorsRuns = game.GetRuns(TSide::Visitors);
  line.HomeRuns = game.GetRuns(TSide::Home);
  line.Outs = game.GetOuts();
  line.BaseSituation = game.GetBaseSituation();
  if (!game.IsInProgress()) return;
  const auto getId = [&](TSide side, TPlayerIdentity identity) {
    const storage::TRosterIndex player = FindPlayerByIdentity(game, side, identity);
    return player == engine::NoPlayer ? storage::TPlayerId::None : game.GetLineupCard(side).GetPlayer(player)->GetId();
  };
  line.Pitcher = getId(game.GetFieldingSide(), TPlayerIdentity::Pitcher);
  line.Batter = getId(game.GetBattingSide(), TPlayerIdentity::Batter);
}

void TPlayByPlay::StartPlay(TKind kind) {
  FIsNewPlay = true;
  FKind = kind;
}

void TPlayByPlay::EndPlay() {
  FIsNewPlay = false;
  FKind = TKind::Ordinary;
  RefreshLastLineScore();
}

void TPlayByPlay::RefreshLastLineScore() {
  if (FLines.empty()) return;
  FLines.back().HasScore = true;
  FLines.back().VisitorsRuns = FAnnouncer.Game.GetRuns(TSide::Visitors);
  FLines.back().HomeRuns = FAnnouncer.Game.GetRuns(TSide::Home);
}

}  // namespace playbyplay
