#include "storage/Schedule.h"

#include <algorithm>
#include <utility>

#include "storage/ObjectStream.h"
#include "storage/Organization.h"

namespace storage {

namespace {

constexpr RCollectionForm LineupListForm = {.Id = TObjectId::LineupList, .Limit = 5, .Delta = 5};

std::size_t ToIndex(int gameOfDay) {
  return gameOfDay == 2 ? 1 : 0;
}

bool IsOpen(TGameStatus state) {
  return state >= TGameStatus::Ready && state <= TGameStatus::InProgress;
}

bool IsPostponed(TGameStatus state) {
  return state == TGameStatus::Tie || state == TGameStatus::RainOut;
}

int CountNumbers(const TGame& game) {
  return game.Kind == TGameKind::DoubleHeader ? 2 : 1;
}

// Names that begin with $ are those of lineups the user hasn't named.
bool HasOwnName(const TLineup& lineup) {
  return !lineup.GetName().empty() && !lineup.GetName().starts_with('$');
}

// The last day up to this one on which all was played.
int GetPlayedDay(const TGame& game, int day) {
  return game.GetGameState(2) == TGameStatus::Ready ? day - 1 : day;
}

bool IsFirstGamePlayed(const TGame* game) {
  return game && IsFinal(game->GetGameState(1));
}

// With the rules' texts left out.
void Rules(TObjReader& stream, std::optional<TRules>& rules) {
  std::optional<RRulesObject> object;
  stream.Object(object);
  if (object) rules = TRules(object->Block);
}
void Rules(TObjWriter& stream, const std::optional<TRules>& rules) {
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
    history.FState = state;
    history.Notes = notes;
    history.Result = result;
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
struct TGame::RHomeSide {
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
  RHomeSide<TObject> home{game};
  stream.Object(home);
}
template void TGame::Fields(TObjReader&, TGame&);
template void TGame::Fields(TObjWriter&, const TGame&);

template <class TStream, class TObject>
void TTeamSchedule::Fields(TStream& stream, TObject& team) {
  stream.U16(team.Team);
  stream.Object(team.Manager);
  stream.Collection(LineupListForm, team.Rotation);
  stream.Collection(LineupListForm, team.AgainstRight);
  stream.Collection(LineupListForm, team.AgainstLeft);
}
template void TTeamSchedule::Fields(TObjReader&, TTeamSchedule&);
template void TTeamSchedule::Fields(TObjWriter&, const TTeamSchedule&);

void TSchedule::SetCurrentDay(int day) {
  FCurrentDay = day;
  SetModified();
}

void TSchedule::SetModified() {
  FOrganization.MarkModified();
  FModified = true;
}

const TSchedule::TDay& TSchedule::GetGames(int day) const {
  static const TDay none;
  return day >= 0 && day < std::ssize(FDays) ? FDays[static_cast<std::size_t>(day)] : none;
}

TGame* TSchedule::FindTeamGame(TComponentId team, int day) const {
  const TDay& games = GetGames(day);
  const auto found = std::ranges::find_if(games, [=](const auto& game) { return game->Has(team); });
  return found == games.end() ? nullptr : found->get();
}

const TGame* TSchedule::GetTeamGame(TComponentId team, int day) const {
  return FindTeamGame(team, day);
}

TGame* TSchedule::EditTeamGame(TComponentId team, int day) {
  TGame* game = FindTeamGame(team, day);
  if (game) SetModified();
  return game;
}

TGameStatus TSchedule::GetGameState(TComponentId team, int day, int gameOfDay) const {
  const TGame* game = FindTeamGame(team, day);
  return game ? game->GetGameState(gameOfDay) : TGameStatus::None;
}

const TGameHistory* TSchedule::GetGameHistory(TComponentId team, int day, int gameOfDay) const {
  const TGame* game = FindTeamGame(team, day);
  return game ? game->GetGameHistory(gameOfDay) : nullptr;
}

const TManager* TSchedule::GetGameManager(TComponentId team, int day, int gameOfDay) const {
  const TGame* game = FindTeamGame(team, day);
  const TTeamSchedule* schedule = FindTeamSchedule(team);
  if (!game || !schedule) return nullptr;
  const auto& own = game->GetSide(team).Managers[ToIndex(gameOfDay)];
  if (own) return &*own;
  return schedule->Manager ? &*schedule->Manager : nullptr;
}

TGameControl TSchedule::GetControlCode(TComponentId team, int day, int gameOfDay) const {
  const TGame* game = FindTeamGame(team, day);
  if (!game || !FindTeamSchedule(game->Home.Team) || !FindTeamSchedule(game->Visitors.Team)) return TGameControl::None;
  const auto playsAlone = [&](const TGame::RSide& side) {
    const TManager* manager = GetGameManager(side.Team, day, gameOfDay);
    return manager && manager->GetMode() == TManagerMode::Auto;
  };
  return playsAlone(game->Home) && playsAlone(game->Visitors) ? TGameControl::Automatic : TGameControl::Manual;
}

int TSchedule::GetLength(TComponentId team) const {
  for (int day = static_cast<int>(FDays.size()); day > 0; --day) {
    if (FindTeamGame(team, day - 1)) return day;
  }
  return 1;
}

int TSchedule::GetFirstUnplayedDay(TComponentId team) const {
  for (int day = 0; day < std::ssize(FDays); ++day) {
    const TGame* game = FindTeamGame(team, day);
    if (game && (game->GetGameState(1) == TGameStatus::Ready || game->GetGameState(2) == TGameStatus::Ready))
      return day;
  }
  return 0;
}

int TSchedule::GetNextPlayDay(TComponentId team, int span) const {
  const int length = GetLength(team);
  int last = -1;
  for (int day = FCurrentDay; day < std::min(FCurrentDay + span, length); ++day) {
    const TGame* game = FindTeamGame(team, day);
    if (IsFirstGamePlayed(game)) last = GetPlayedDay(*game, day);
  }
  // Who has played nearly all of that goes on until a day without a played game.
  constexpr int nearlyAll = 13;
  if (last >= FCurrentDay + nearlyAll) {
    for (int day = last + 1; IsFirstGamePlayed(FindTeamGame(team, day)); ++day) {
      last = GetPlayedDay(*FindTeamGame(team, day), day);
    }
  }
  return last >= 0 ? last + 1 : FCurrentDay;
}

int TSchedule::GetGamesPlayed(TComponentId team) const {
  int played = 0;
  for (int day = 0; day < std::ssize(FDays); ++day) {
    const TGame* game = FindTeamGame(team, day);
    if (!game) continue;
    if (game->GetGameState(1) == TGameStatus::Ready || game->GetGameState(2) == TGameStatus::Ready) break;
    played += CountNumbers(*game);
  }
  return played;
}

int TSchedule::GetSeasonLength() const {
  const auto last = std::find_if(FDays.rbegin(), FDays.rend(), [](const TDay& games) { return !games.empty(); });
  if (FTeams.empty()) return 0;
  return std::max(1, static_cast<int>(FDays.rend() - last));
}

bool TSchedule::HasGames() const {
  return std::ranges::any_of(FDays, [](const TDay& games) { return !games.empty(); });
}

bool TSchedule::HasPostponedGames() const {
  return std::ranges::any_of(FDays, [](const TDay& games) {
    return std::ranges::any_of(games, [](const auto& game) {
      return IsPostponed(game->GetGameState(1)) || IsPostponed(game->GetGameState(2));
    });
  });
}

bool TSchedule::IsCurrentDayComplete() const {
  return std::ranges::none_of(GetGames(FCurrentDay), [](const auto& game) {
    return IsOpen(game->GetGameState(1)) || IsOpen(game->GetGameState(2));
  });
}

int TSchedule::CountRemainingGames() const {
  int count = 0;
  for (int day = FCurrentDay; day < std::ssize(FDays); ++day) {
    for (const auto& game : GetGames(day)) {
      for (int gameOfDay = 1; gameOfDay <= CountNumbers(*game); ++gameOfDay) {
        const TGameHistory* history = game->GetGameHistory(gameOfDay);
        if (IsOpen(game->GetGameState(gameOfDay)) || (history && !history->Applied)) ++count;
      }
    }
  }
  return count;
}

std::vector<TTeam*> TSchedule::GetIdleTeams(int day, const TBBComponent* within) const {
  std::vector<TTeam*> idle;
  for (const auto& team : FOrganization.GetTeams()) {
    const bool mayPlay = FSettings.InterLeague || !within || within->ContainsTeam(team->GetId());
    if (mayPlay && !FindTeamGame(team->GetId(), day)) idle.push_back(team.get());
  }
  return idle;
}

std::vector<TGameListElement> TSchedule::CreateGameList(int day, TStates states, TControls controls) const {
  const auto isIn = [](const auto& set, auto value) { return std::ranges::find(set, value) != set.end(); };
  std::vector<TGameListElement> list;
  for (const auto& game : GetGames(day)) {
    for (const int gameOfDay : {1, 2}) {
      const TGameStatus state = game->GetGameState(gameOfDay);
      if (!isIn(states, state) || !isIn(controls, GetControlCode(game->Home.Team, day, gameOfDay))) continue;
      list.push_back({.HomeTeam = game->Home.Team,
                      .VisitingTeam = game->Visitors.Team,
                      .Day = static_cast<std::int16_t>(day),
                      .Date = GetDate(day),
                      .Kind = game->Kind,
                      .GameOfDay = static_cast<std::int16_t>(gameOfDay),
                      .VisitorsGameNumber = static_cast<std::int16_t>(game->Visitors.Number + gameOfDay - 1),
                      .HomeGameNumber = static_cast<std::int16_t>(game->Home.Number + gameOfDay - 1),
                      .State = state});
    }
  }
  return list;
}

bool TSchedule::PutGame(int day, std::unique_ptr<TGame> game) {
  const TComponentId home = game->Home.Team, visitors = game->Visitors.Team;
  if (day < 0 || home == visitors || FindTeamGame(home, day) || FindTeamGame(visitors, day)) return false;
  if (day >= std::ssize(FDays)) FDays.resize(static_cast<std::size_t>(day) + 1);
  TDay& games = FDays[static_cast<std::size_t>(day)];
  const auto place = std::ranges::partition_point(games, [=](const auto& other) { return other->Home.Team < home; });
  games.insert(place, std::move(game));
  return true;
}

TGame* TSchedule::AddScheduledGame(int day, TComponentId home, TGameKind kind, TComponentId visitors) {
  if (!FOrganization.FindTeam(home) || !FOrganization.FindTeam(visitors)) return nullptr;
  auto game = std::make_unique<TGame>();
  TGame* added = game.get();
  added->Home.Team = home;
  added->Visitors.Team = visitors;
  added->Kind = kind;
  if (!PutGame(day, std::move(game))) return nullptr;
  for (const TComponentId team : {home, visitors}) {
    EditTeamSchedule(team);
    RenumberGames(team);
  }
  FSettings.SeasonLength = static_cast<std::int16_t>(GetSeasonLength());
  return added;
}

void TSchedule::DeleteGame(TComponentId team, int day) {
  const TGame* game = FindTeamGame(team, day);
  if (!game) return;
  ClearMakeUpLink(*game, day);
  const TComponentId home = game->Home.Team, visitors = game->Visitors.Team;
  std::erase_if(FDays[static_cast<std::size_t>(day)], [=](const auto& other) { return other.get() == game; });
  RenumberGames(home);
  RenumberGames(visitors);
  FSettings.SeasonLength = static_cast<std::int16_t>(GetSeasonLength());
  SetModified();
}

// The postponed game no longer points to its make-up game.
void TSchedule::ClearMakeUpLink(const TGame& makeUpGame, int day) {
  for (const int gameOfDay : {1, 2}) {
    const TGameHistory* history = makeUpGame.GetGameHistory(gameOfDay);
    if (!history || !history->Notes || history->Notes->DayLink <= 0) continue;
    TGame* postponed = FindTeamGame(makeUpGame.Home.Team, history->Notes->DayLink);
    for (const int game : {1, 2}) {
      if (!postponed || !postponed->GetGameHistory(game)) continue;
      auto& notes = postponed->EditGameHistory(game).Notes;
      if (!notes || notes->GetMakeUpDay() != day) continue;
      notes->DayLink = -1;
      break;
    }
  }
}

void TSchedule::SetGameState(TComponentId team, int day, int gameOfDay, TGameStatus state) {
  if (TGame* game = EditTeamGame(team, day)) game->SetGameState(gameOfDay, state);
}

void TSchedule::RenumberGames(TComponentId team) {
  int number = 0;
  for (int day = 0; day < std::ssize(FDays); ++day) {
    TGame* game = FindTeamGame(team, day);
    if (!game) continue;
    game->GetSide(team).Number = static_cast<std::int16_t>(number);
    number += CountNumbers(*game);
  }
}

const TTeamSchedule* TSchedule::FindTeamSchedule(TComponentId team) const {
  const auto place = std::ranges::lower_bound(FTeams, team, {}, &TTeamSchedule::Team);
  return place != FTeams.end() && place->Team == team ? &*place : nullptr;
}

TTeamSchedule& TSchedule::EditTeamSchedule(TComponentId team) {
  SetModified();
  const auto place = std::ranges::lower_bound(FTeams, team, {}, &TTeamSchedule::Team);
  if (place != FTeams.end() && place->Team == team) return *place;
  return *FTeams.insert(place, TTeamSchedule{.Team = team});
}

// Lineups that the user has named are those that the team has now.
void TSchedule::RefreshLineups() {
  for (TTeamSchedule& schedule : FTeams) {
    const TTeam* team = FOrganization.FindTeam(schedule.Team);
    if (!team) continue;
    for (TLineupList* list : {&schedule.Rotation, &schedule.AgainstRight, &schedule.AgainstLeft}) {
      for (std::optional<TLineup>& lineup : *list) {
        if (!lineup || !HasOwnName(*lineup)) continue;
        const TLineup* current = team->FindLineup(lineup->GetName());
        lineup = current ? std::optional(*current) : std::nullopt;
      }
    }
  }
}

template <class TStream, class TObject>
void TSchedule::Fields(TStream& stream, TObject& schedule) {
  stream.Record(schedule.FSettings);
  stream.U16(schedule.FCurrentDay);
  stream.Collection({.Id = TObjectId::TeamSchedules, .Limit = 30, .Delta = 10, .Sorted = true}, schedule.FTeams);
  if constexpr (TStream::IsReading) {
    schedule.ReadGames(stream);
  } else {
    schedule.WriteGames(stream);
  }
}
template void TSchedule::Fields(TObjReader&, TSchedule&);
template void TSchedule::Fields(TObjWriter&, const TSchedule&);

void TSchedule::ReadGames(TObjReader& stream) {
  if (std::exchange(FSettings.LegacyDurabilityFlag, false)) {
    FSettings.PitcherDurability = TPitcherDurability::Mid20thCentury;
  }
  std::erase_if(FTeams, [&](const TTeamSchedule& team) { return !FOrganization.FindTeam(team.Team); });
  std::ranges::stable_sort(FTeams, {}, &TTeamSchedule::Team);

  std::size_t count = 0;
  stream.U16(count);
  for (; count > 0; --count) {
    int day = 0;
    stream.U16(day);
    auto game = stream.GetObject<TGame>();
    if (game && FindTeamSchedule(game->Home.Team) && FindTeamSchedule(game->Visitors.Team))
      PutGame(day, std::move(game));
  }
  for (const TTeamSchedule& team : FTeams) RenumberGames(team.Team);
  RefreshLineups();
}

void TSchedule::WriteGames(TObjWriter& stream) const {
  std::vector<std::pair<int, const TGame*>> games;
  for (int day = 0; day < std::ssize(FDays); ++day) {
    for (const auto& game : GetGames(day)) games.emplace_back(day, game.get());
  }
  std::ranges::stable_sort(games, {}, [](const auto& game) { return game.second->Visitors.Team; });
  stream.U16(games.size());
  for (const auto& [day, game] : games) {
    stream.U16(day);
    stream.PutObject(game);
  }
}

}  // namespace storage
