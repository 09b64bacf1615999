#pragma once

#include <functional>
#include <vector>

#include "engine/game/Events.h"
#include "playbyplay/Announcer.h"
#include "playbyplay/PlayLine.h"

namespace playbyplay {

// Listens to a game and keeps what the announcer says, line by line, until the next game. What the announcer needs
// outlives this.
class TPlayByPlay final : public engine::TGameObserver {
public:
  explicit TPlayByPlay(const RAnnouncer& announcer) : FAnnouncer(announcer) {}

  void Handle(const engine::RGameEvent& event) override;

  const std::vector<TPlayLine>& GetLines() const { return FLines; }
  const TAnnouncerSymbols& GetSymbols() const { return FAnnouncer.Symbols; }

  // With names, messages are put into speech, too. The last one is kept, also when it made no line.
  void SetNames(const RNameIndexes* names) { FAnnouncer.Names = names; }
  const RAnnouncement& GetAnnouncement() const { return FAnnouncement; }

  std::function<void(const TPlayLine&)> OnNewLine;  // called in the middle of a step of the game

private:
  void Announce(int message);
  void AddPlayLine(TPlayLine line);
  void SetSnapshot(TPlayLine& line) const;
  void StartPlay(TPlayLine::TKind kind);
  void EndPlay();
  void RefreshLastLineScore();

  RAnnouncer FAnnouncer;
  RAnnouncement FAnnouncement;
  std::vector<TPlayLine> FLines;
  TPlayLine::TKind FKind = TPlayLine::TKind::Ordinary;  // of new lines
  bool FIsNewPlay = false;                              // until it has a line
};

}  // namespace playbyplay
