#pragma once

#include <cstdint>
#include <string>

#include "engine/game/Bases.h"
#include "storage/files/Ids.h"

namespace playbyplay {

// A line of play-by-play.
struct TPlayLine {
  enum class TKind : std::uint8_t {
    Ordinary,
    Talk,          // between plays
    Substitution,  // announced
    Play,          // after the pitch
    Final
  };

  TKind Kind = TKind::Ordinary;
  storage::TSide Side = storage::TSide::None;  // that it belongs to
  bool IsDecision = false;                     // of that side: nobody waits for it
  std::string Text;

  // The first line of a play shows the game as it stood then.
  bool HasSnapshot = false;
  int Inning = 0;
  storage::TSide BattingSide = storage::TSide::None;
  int Outs = 0;
  engine::TBaseSituation BaseSituation = engine::TBaseSituation::Empty;
  storage::TPlayerId Pitcher = storage::TPlayerId::None;  // none where no game is played
  storage::TPlayerId Batter = storage::TPlayerId::None;

  // With the snapshot; once the play is over its last line has the new score.
  bool HasScore = false;
  int VisitorsRuns = 0, HomeRuns = 0;
};

}  // namespace playbyplay
