#include "storage/season/ScheduledGame.h"

#include "storage/files/ObjectStream.h"

namespace storage {

namespace {

std::size_t ToIndex(int gameOfDay) {
  return gameOfDay == 2 ? 1 : 0;
}

// With the rules' texts left out.
void Rules(TObjReader& stream, TRare<TRules>& rules) {
  std::optional<RRulesObject> object;
  stream.Object(object);
  if (object) rules = TRules(object->Block);
}
void Rules(TObjWriter& stream, const TRare<TRules>& rules) {
  stream.Object(rules ? std::optional(RRulesObject{rules->GetBlock()}) : std::nullopt);
}

template <class TStream, class TSide>
void Side(TStream& stream, TSide& side) {
  stream.I16(side.Number);
  for (std::size_t i = 0; i < side.Managers.size(); ++i) {
    stream.Object(side.Managers[i]);
    stream.Object(side.Lineups[i]);
  }
}

template <class TStream, class TRecord>
void OptionalRecord(TStream& stream, std::optional<TRecord>& record) {
  bool isThere = record.has_value();
  stream.U8(isThere);
  if (!isThere) return;
  if constexpr (TStream::IsReading) record.emplace();
  stream.Record(*record);
}

}  // namespace

void TGameHistory::SetState(TGameStatus state) {
  FState = state == TGameStatus::Cancelled ? TGameStatus::Ready : state;
  if (FState < TGameStatus::InProgress) Result.reset();
  if (IsFinal(FState) && Result) Result->BattingSide = TSide::None;
}

template <class TStream, class TObject>
void TGameHistory::Fields(TStream& stream, TObject& history) {
  // A game that was in progress when the program ended is scheduled again.
  const bool isInProgress = history.FState == TGameStatus::InProgress;
  TGameStatus state = isInProgress ? TGameStatus::Ready : history.FState;
  auto notes = history.Notes;
  auto result = isInProgress ? std::nullopt : history.Result;
  std::uint8_t more = 0;
  stream.U8(history.Kind);
  stream.U8(state);
  stream.U8(history.Applied);
  OptionalRecord(stream, notes);
  OptionalRecord(stream, result);
  stream.U8(more);
  if constexpr (TStream::IsReading) {
    if (more != 0) stream.Refuse("Can't convert stream.");
    constexpr int mostInterruptions = 100;
    if (notes && notes->Interruptions > mostInterruptions) {
      notes->DayLink = -1;
      notes->HighlightsComputed = false;
      notes->Interruptions = 0;
    }
    const bool isOpen = state == TGameStatus::InProgress || state == TGameStatus::Cancelled;  // older files have these
    history.FState = isOpen ? TGameStatus::Ready : state;
    history.Notes = notes;
    history.Result = isOpen ? std::nullopt : result;
  }
}
template void TGameHistory::Fields(TObjReader&, TGameHistory&);
template void TGameHistory::Fields(TObjWriter&, const TGameHistory&);

TGameStatus TGame::GetGameState(int gameOfDay) const {
  const bool isSecond = gameOfDay == 2;
  if (gameOfDay < 1 || gameOfDay > 2 || (isSecond && Kind != TGameKind::DoubleHeader)) return TGameStatus::None;
  if (isSecond && !IsFinal(GetGameState(1))) return TGameStatus::NotReady;
  const TGameHistory* history = GetGameHistory(gameOfDay);
  return history ? history->GetState() : TGameStatus::Ready;
}

void TGame::SetGameState(int gameOfDay, TGameStatus state) {
  EditGameHistory(gameOfDay).SetState(state);
  const bool endsTheDay = IsPostponed(state) || state == TGameStatus::Called;
  if (gameOfDay == 1 && Kind == TGameKind::DoubleHeader && endsTheDay) SetGameState(2, TGameStatus::RainOut);
}

const TGameHistory* TGame::GetGameHistory(int gameOfDay) const {
  const auto& history = FHistories[ToIndex(gameOfDay)];
  return history ? &*history : nullptr;
}

TGameHistory& TGame::EditGameHistory(int gameOfDay) {
  auto& history = FHistories[ToIndex(gameOfDay)];
  if (!history) history.emplace(GetScheduledKind());
  return *history;
}

TGameKind TGame::GetScheduledKind() const {
  for (const auto& history : FHistories) {
    if (history) return history->Kind;
  }
  return Kind;
}

void TGame::ResetGames() {
  Kind = GetScheduledKind();
  for (auto& history : FHistories) history.reset();
}

bool TGame::IsMakeUpGame(int gameOfDay) const {
  const TGameHistory* history = GetGameHistory(gameOfDay);
  return history && history->Notes && history->Notes->IsMakeUpGame();
}

bool TGame::HasRegularGame() const {
  return !IsMakeUpGame(1) || (Kind == TGameKind::DoubleHeader && !IsMakeUpGame(2));
}

bool TGame::HasNoMakeUpGame() const {
  return !IsMakeUpGame(1) && (Kind != TGameKind::DoubleHeader || !IsMakeUpGame(2));
}

template <class TOwner>
struct TGame::THomeGame {
  static constexpr TObjectId Id = TObjectId::HomeGame;

  TOwner& Game;

  template <class TStream, class TObject>
  static void Fields(TStream& stream, TObject& home) {
    TOwner& game = home.Game;
    Side(stream, game.Home);
    stream.U16(game.Home.Team);
    stream.U16(game.Visitors.Team);
    stream.U8(game.Kind);
    for (std::size_t i = 0; i < game.Rules.size(); ++i) {
      storage::Rules(stream, game.Rules[i]);
      stream.Object(game.FHistories[i]);
    }
  }
};

template <class TStream, class TObject>
void TGame::Fields(TStream& stream, TObject& game) {
  Side(stream, game.Visitors);
  THomeGame<TObject> home{game};
  stream.Object(home);
}
template void TGame::Fields(TObjReader&, TGame&);
template void TGame::Fields(TObjWriter&, const TGame&);

}  // namespace storage
