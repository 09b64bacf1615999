#include "bench/GivenGame.h"

#include <charconv>
#include <memory>
#include <stdexcept>

#include "storage/teams/Manager.h"

namespace bench {

namespace {

using engine::TSide;

platform::TBytes ReadHex(const TJson& value) {
  if (value.IsNull()) return {};
  const std::string& text = value.GetText();
  platform::TBytes bytes(text.size() / 2);
  for (std::size_t i = 0; i < bytes.size(); ++i) {
    const char* digits = text.data() + 2 * i;
    if (std::from_chars(digits, digits + 2, bytes[i], 16).ptr != digits + 2) {
      throw std::runtime_error("A record holds something else than hex digits.");
    }
  }
  return bytes;
}

template <class TRecord>
TRecord ReadStored(const TJson& value) {
  const platform::TBytes bytes = ReadHex(value);
  if (bytes.empty()) return {};
  if (bytes.size() != TRecord::Size) throw std::runtime_error("A record is longer or shorter than it should be.");
  return storage::ReadRecord<TRecord>(bytes);
}

storage::TPlayer MakePlayer(const TJson& player) {
  auto season = std::make_shared<storage::TSeasonStats>();
  season->Batting = ReadStored<storage::RBattingRecord>(player["nstat"]);
  season->Pitching = ReadStored<storage::RPitchingRecord>(player["pstat"]);
  return {static_cast<storage::TPlayerId>(player["id"].GetInt()), ReadStored<storage::RPlayerRecord>(player["card"]),
          std::move(season)};
}

void Set(bool& option, const TJson& value) {
  if (!value.IsNull()) option = value.GetBool();
}

}  // namespace

TGivenGame::TGivenGame(const TJson& game, const engine::TTables& tables, platform::TRandom& random,
                       platform::TNotices& notices)
    : TBaseballEngineExecutor(tables, random, notices) {
  if (!game["rules"].IsNull()) ReadRules(game["rules"]);
  if (!game["ballpark"].IsNull()) ReadPark(game["ballpark"]);
  const TJson::TList& teams = game["teams"].GetList();
  if (teams.size() != 2) throw std::runtime_error("A game has two teams.");
  ReadTeam(TSide::Visitors, teams[0]);
  ReadTeam(TSide::Home, teams[1]);
}

void TGivenGame::ReadRules(const TJson& given) {
  storage::TRules rules;
  Set(rules.DesignatedHitter, given["dh"]);
  Set(rules.BallparkEffects, given["ballpark_effects"]);
  Set(rules.WalkWithBasesFull, given["walk_with_bases_full"]);
  Set(rules.SacrificeWithTwoOuts, given["sacrifice_with_two_outs"]);
  Set(rules.BuntForHit, given["bunt_for_hit"]);
  Set(rules.InfieldInWithThirdEmpty, given["infield_in_any_time"]);
  if (!given["segment"].IsNull()) {
    rules.SeasonSegment = static_cast<storage::TSeasonSegment>(given["segment"].GetInt());
  }
  SetRules(rules);
}

void TGivenGame::ReadPark(const TJson& given) {
  const auto read = [&](std::string_view key) { return given[key].IsNull() ? 0 : given[key].GetInt(); };
  engine::RPark park;
  Set(park.Domed, given["domed"]);
  park.Rating = read("rating");
  park.WindStrength = read("wind_strength");
  park.WindWeights = {read("wind_in"), read("wind_out"), read("wind_none")};
  SetPark(park);
}

void TGivenGame::ReadTeam(TSide side, const TJson& team) {
  std::vector<storage::TPlayer> players;
  for (const TJson& player : team["players"].GetList()) {
    players.push_back(MakePlayer(player));
    FPower[Index(side)].push_back({player["home_runs"].GetInt(), player["plate_appearances"].GetInt()});
  }
  engine::TLineupCardForGame& card = EditCard(side);
  if (team["manager"].IsNull()) {
    card.SetTeam(nullptr, std::move(players));
  } else {
    const storage::TManager manager("", std::to_string(team["manager"].GetInt()), 0);
    if (!manager.HasDefinition()) throw std::runtime_error("There is no manager " + manager.GetIdText() + ".");
    card.SetTeam(nullptr, std::move(players), &manager);
    card.SetManagerMode(storage::TManagerMode::Auto);
  }
  for (const TJson& place : team["lineup"].GetList()) {
    const TJson::TList& values = place.GetList();
    card.AssignSlot(values.at(0).GetInt(), static_cast<engine::TRosterIndex>(values.at(1).GetInt()),
                    static_cast<engine::TPosition>(values.at(2).GetInt()));
  }
  if (!card.IsComplete()) throw std::runtime_error("A lineup isn't complete.");
}

}  // namespace bench
