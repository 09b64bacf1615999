#include "bench/GivenGame.h"

#include <charconv>
#include <memory>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "storage/teams/Manager.h"

namespace bench {

namespace {

using engine::TSide;

// Null when the object doesn't have it.
const TJson& GetMember(const TJson& object, std::string_view key) {
  static const TJson null;
  const auto found = object.find(key);
  return found == object.end() ? null : *found;
}

platform::TBytes ReadHex(const TJson& value) {
  if (value.is_null()) return {};
  const std::string& text = value.get_ref<const std::string&>();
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
  season->Batting = ReadStored<storage::RBattingRecord>(GetMember(player, "nstat"));
  season->Pitching = ReadStored<storage::RPitchingRecord>(GetMember(player, "pstat"));
  return {static_cast<storage::TPlayerId>(player.at("id").get<int>()),
          ReadStored<storage::RPlayerRecord>(GetMember(player, "card")), std::move(season)};
}

void Set(bool& option, const TJson& value) {
  if (!value.is_null()) option = value.is_number() ? value.get<int>() != 0 : value.get<bool>();
}

}  // namespace

TGivenGame::TGivenGame(const platform::TBytes& description, const engine::TTables& tables, platform::TRandom& random,
                       platform::TNotices& notices)
    : TBaseballEngineExecutor(tables, random, notices) {
  const TJson game = TJson::parse(description);
  if (!GetMember(game, "rules").is_null()) ReadRules(GetMember(game, "rules"));
  if (!GetMember(game, "ballpark").is_null()) ReadPark(GetMember(game, "ballpark"));
  const TJson::array_t& teams = game.at("teams").get_ref<const TJson::array_t&>();
  if (teams.size() != 2) throw std::runtime_error("A game has two teams.");
  ReadTeam(TSide::Visitors, teams[0]);
  ReadTeam(TSide::Home, teams[1]);
}

void TGivenGame::ReadRules(const TJson& given) {
  storage::TRules rules;
  Set(rules.DesignatedHitter, GetMember(given, "dh"));
  Set(rules.BallparkEffects, GetMember(given, "ballpark_effects"));
  Set(rules.WalkWithBasesFull, GetMember(given, "walk_with_bases_full"));
  Set(rules.SacrificeWithTwoOuts, GetMember(given, "sacrifice_with_two_outs"));
  Set(rules.BuntForHit, GetMember(given, "bunt_for_hit"));
  Set(rules.InfieldInWithThirdEmpty, GetMember(given, "infield_in_any_time"));
  if (!GetMember(given, "segment").is_null()) {
    rules.SeasonSegment = static_cast<storage::TSeasonSegment>(given.at("segment").get<int>());
  }
  SetRules(rules);
}

void TGivenGame::ReadPark(const TJson& given) {
  const auto read = [&](std::string_view key) {
    return GetMember(given, key).is_null() ? 0 : GetMember(given, key).get<int>();
  };
  engine::RPark park;
  Set(park.Domed, GetMember(given, "domed"));
  park.Rating = read("rating");
  park.WindStrength = read("wind_strength");
  park.WindWeights = {read("wind_in"), read("wind_out"), read("wind_none")};
  SetPark(park);
}

void TGivenGame::ReadTeam(TSide side, const TJson& team) {
  std::vector<storage::TPlayer> players;
  for (const TJson& player : team.at("players").get_ref<const TJson::array_t&>()) {
    players.push_back(MakePlayer(player));
    FPower[Index(side)].push_back({player.at("home_runs").get<int>(), player.at("plate_appearances").get<int>()});
  }
  engine::TLineupCardForGame& card = EditLineupCard(side);
  if (GetMember(team, "manager").is_null()) {
    card.SetTeam(nullptr, std::move(players));
  } else {
    const storage::TManager manager("", std::to_string(team.at("manager").get<int>()), 0);
    if (!manager.HasDefinition()) throw std::runtime_error("There is no manager " + manager.GetIdText() + ".");
    card.SetTeam(nullptr, std::move(players), &manager);
    card.SetManagerMode(storage::TManagerMode::Auto);
  }
  for (const TJson& place : team.at("lineup").get_ref<const TJson::array_t&>()) {
    const TJson::array_t& values = place.get_ref<const TJson::array_t&>();
    card.AssignSlot(values.at(0).get<int>(), static_cast<engine::TRosterIndex>(values.at(1).get<int>()),
                    static_cast<engine::TPosition>(values.at(2).get<int>()));
  }
  if (!card.IsComplete()) throw std::runtime_error("A lineup isn't complete.");
}

}  // namespace bench
