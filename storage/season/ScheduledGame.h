#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "storage/files/Ids.h"
#include "storage/season/GameResult.h"
#include "storage/settings/Rules.h"
#include "storage/teams/Lineup.h"
#include "storage/teams/Manager.h"

namespace storage {

enum class TGameKind : std::uint8_t { MakeUp, Day, Night, DoubleHeader };

// More about a game: 12 bytes.
struct RGameNotes {
  static constexpr std::size_t Size = 12;

  std::int16_t DayLink = -1;                                // see below; -1: none
  std::uint32_t HomeHighlights = 0, VisitorHighlights = 0;  // bit n stands for highlight 201 + n
  bool HighlightsComputed = false;
  std::uint8_t Interruptions = 0;

  // A make-up game has the day of the postponed one. That one has its make-up day, stored as the complement.
  bool IsMakeUpGame() const { return DayLink >= 0; }
  std::optional<int> GetMakeUpDay() const { return DayLink < -1 ? std::optional(~DayLink) : std::nullopt; }

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& notes) {
    codec.I16(0, notes.DayLink);
    codec.U32(2, notes.HomeHighlights);
    codec.U32(6, notes.VisitorHighlights);
    codec.U8(10, notes.HighlightsComputed);
    codec.U8(11, notes.Interruptions);
  }
};

// The history of a scheduled game. It begins when the game first gets a state.
class TGameHistory {
public:
  static constexpr TObjectId Id = TObjectId::GameHistory;

  explicit TGameHistory(TGameKind kind = TGameKind::Day) : Kind(kind) {}

  TGameKind Kind;        // as it was scheduled
  bool Applied = false;  // the season's statistics and standings have it
  std::optional<RGameNotes> Notes;
  std::optional<RGameResult> Result;

  TGameStatus GetState() const { return FState; }
  void SetState(TGameStatus state);  // a game that isn't played or is cancelled has no result

  template <class TStream, class TObject>
  static void Fields(TStream& stream, TObject& history);

private:
  TGameStatus FState = TGameStatus::Ready;
};

// Two teams' game on one day, or their doubleheader. Its games are numbered 1 and 2.
class TGame {
public:
  struct RSide {
    TComponentId Team = TComponentId::None;
    std::int16_t Number = -1;  // of its games in the season, from 0; a doubleheader takes two
    std::array<TRare<TManager>, 2> Managers;
    std::array<TRare<TLineup>, 2> Lineups;
  };

  RSide Home, Visitors;
  TGameKind Kind = TGameKind::Day;
  std::array<TRare<TRules>, 2> Rules;

  bool Has(TComponentId team) const { return Home.Team == team || Visitors.Team == team; }
  bool IsAway(TComponentId team) const { return Visitors.Team == team; }
  RSide& GetSide(TComponentId team) { return IsAway(team) ? Visitors : Home; }
  const RSide& GetSide(TComponentId team) const { return IsAway(team) ? Visitors : Home; }
  const RSide& GetOpponent(TComponentId team) const { return IsAway(team) ? Home : Visitors; }

  // None for a second game that isn't there, NotReady for one that waits for the first.
  TGameStatus GetGameState(int gameOfDay) const;
  void SetGameState(int gameOfDay, TGameStatus state);
  const TGameHistory* GetGameHistory(int gameOfDay) const;
  TGameHistory& EditGameHistory(int gameOfDay);  // begins it when there is none

  TGameKind GetScheduledKind() const;  // before other games were added to it
  void ResetGames();                   // as if nothing had been played
  bool HasRegularGame() const;
  bool HasNoMakeUpGame() const;

  // The stored form: the visitors' side, which holds the home side.
  static constexpr TObjectId Id = TObjectId::AwayGame;
  template <class TStream, class TObject>
  static void Fields(TStream& stream, TObject& game);

private:
  template <class TOwner>
  struct THomeGame;

  bool IsMakeUpGame(int gameOfDay) const;

  std::array<std::optional<TGameHistory>, 2> FHistories;
};

}  // namespace storage
