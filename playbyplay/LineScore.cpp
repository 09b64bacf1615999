#include "playbyplay/LineScore.h"

#include "engine/game/Engine.h"

namespace playbyplay {

using engine::TGameEvent;
using engine::TGameStatus;
using engine::TPlayCaption;
using storage::TSide;

namespace {

const char* GetResult(TGameStatus status) {
  switch (status) {
    case TGameStatus::Final: return "Final";
    case TGameStatus::Tie: return "Tie";
    case TGameStatus::Called: return "Called";
    case TGameStatus::Forfeit:
    case TGameStatus::EarlyForfeit: return "Forfeit";
    case TGameStatus::RainOut: return "Rain Out";
    case TGameStatus::Cancelled: return "Cancelled";
    default: return "";
  }
}

std::string GetNote(const engine::RGameEvent& event) {
  switch (event.Caption) {
    case TPlayCaption::Sacrifice: return "SAC";
    case TPlayCaption::FieldersChoice: return "FC";
    case TPlayCaption::Balk: return "BK";
    case TPlayCaption::WildPitch: return "WP";
    case TPlayCaption::PassedBall: return "PB";
    case TPlayCaption::Error: return "E " + std::to_string(ToInt(event.Position));
    default: return "";
  }
}

}  // namespace

void TLineScore::Handle(const engine::RGameEvent& event) {
  switch (event.Kind) {
    case TGameEvent::GameReset:
      Clear();
      FIsGameOver = false;
      break;
    case TGameEvent::GameStarted:
      FIsGameOver = false;  // the next of a series
      break;
    case TGameEvent::Pitch: Clear(); break;
    case TGameEvent::PlayCaption: FollowCaption(event); break;
    case TGameEvent::EndOfPlay: FIsCaptionUp = true; break;
    default: break;
  }
}

void TLineScore::FollowCaption(const engine::RGameEvent& event) {
  switch (event.Caption) {
    case TPlayCaption::Clear: return Clear();
    case TPlayCaption::Paused:
      FCaption = "Paused";
      FIsCaptionUp = true;
      return;
    case TPlayCaption::GameOver:
      FCaption = GetResult(event.Status);
      FIsCaptionUp = FIsGameOver = true;
      return;
    default: {
      const std::string note = GetNote(event);
      if (!note.empty()) FCaption += (FCaption.empty() ? "" : " ") + note;
    }
  }
}

void TLineScore::Clear() {
  FCaption.clear();
  FIsCaptionUp = false;
}

std::optional<int> TLineScore::GetRuns(TSide side, int inning) const {
  const auto& innings = FGame.GetInnings();
  if (inning < 1 || inning > static_cast<int>(innings.size())) return std::nullopt;
  const int runs = innings[static_cast<std::size_t>(inning - 1)].Of(side).Runs;
  if (runs > 0 || inning < FGame.GetInning()) return runs;
  const bool isBottom = FGame.GetBattingSide() == TSide::Home;
  const bool isDone = side == TSide::Visitors ? isBottom || FIsGameOver : isBottom && FIsGameOver;
  return isDone ? std::optional(runs) : std::nullopt;
}

}  // namespace playbyplay
