#include "tools/league/LeagueMaker.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <set>
#include <string>

#include "storage/Organization.h"
#include "tools/league/CardMaker.h"
#include "tools/league/LeagueSource.h"

namespace starter {

namespace {

using storage::TPosition;

constexpr TPosition Battery = TPosition::Catcher;
constexpr std::uint32_t Seed = 1871;

class TLeagueMaker {
public:
  TLeagueMaker(storage::TDataDisk& disk, const std::filesystem::path& texts)
      : FDisk(disk), FOrigins(LoadNames(texts / "names.txt")) {
    const RLeagueSource league = LoadLeague(texts / "teams.txt");
    storage::TOrganization& organization = disk.CreateOrganization(league.Name, league.Abbreviation);
    for (const RConferenceSource& conference : league.Conferences) {
      const auto& newConference = organization.AddConference(conference.Name, conference.Abbreviation);
      for (const RDivisionSource& division : conference.Divisions) {
        const auto& newDivision = organization.AddDivision(&newConference, division.Name, division.Abbreviation);
        for (const RTeamSource& team : division.Teams) {
          storage::TTeam& newTeam = organization.AddTeam(&newDivision, team.Name, team.City, team.Abbreviation);
          newTeam.SetBallparkCode(team.Ballpark);
          FillTeam(newTeam);
        }
      }
    }
  }

private:
  storage::RPlayerRecord NameSomebody() {
    storage::RPlayerRecord player;
    do {
      int share = FChance.Draw(100);
      const auto origin = std::ranges::find_if(FOrigins, [&](const ROrigin& o) { return (share -= o.Share) < 0; });
      player.FirstName = FChance.Pick(origin->FirstNames);
      player.LastName = FChance.Pick(origin->LastNames);
    } while (!FNames.insert(player.LastName + player.FirstName).second);
    player.Age = static_cast<std::uint8_t>(FChance.DrawAround(28, 4));
    return player;
  }

  const storage::TPlayer* AddBatter(TPosition position, int appearances) {
    storage::RPlayerRecord player = NameSomebody();
    player.PrimaryPosition = static_cast<std::uint8_t>(std::min(ToInt(position), 7));
    player.FieldingRatings.at(player.PrimaryPosition - 1u) =
        std::array<std::uint8_t, 8>{0, 0, 7, 4, 7, 5, 8, 2}.at(player.PrimaryPosition);
    player.Arm = static_cast<std::uint8_t>(FChance.DrawAround(30, 4));
    player.ThrowingRating = static_cast<std::int8_t>(position == Battery);
    player.Bats = FChance.Happens(0.35) ? storage::THand::Left : storage::THand::Right;
    player.Speed = static_cast<std::uint8_t>(FChance.DrawAround(10, 3));
    player.PlatoonRating = 2;
    player.StealAllowance = static_cast<std::uint8_t>(FChance.Draw(8));
    player.StealSuccess = static_cast<std::uint8_t>(FChance.DrawAround(26, 3));
    auto season = InventBatting(appearances, 1);
    MakeCardResults(player, season->Batting, FChance);
    return FDisk.AddPlayer(player, std::move(season));
  }

  const storage::TPlayer* AddPitcher(bool starts, int place) {
    storage::RPlayerRecord player = NameSomebody();
    player.PrimaryPosition = 1;
    player.FieldingRatings[0] = static_cast<std::uint8_t>(1 + FChance.Draw(2));
    player.Arm = 20;
    player.Throws = FChance.Happens(0.3) ? storage::THand::Left : storage::THand::Right;
    player.Bats = player.Throws;
    player.Speed = 7;
    player.StealAllowance = 8;
    const auto grade = static_cast<std::uint8_t>(FChance.DrawAround(12 - place, 2));
    if (starts) {
      player.StartingGrade = grade;
      player.StartingDurability = static_cast<std::uint8_t>(1 + FChance.Draw(4));
    } else {
      player.ReliefGrade = grade;
      player.ReliefDurability = static_cast<std::uint8_t>(1 + FChance.Draw(3));
    }
    auto season = InventBatting(starts ? 70 : 10, 0.5);
    MakeCardResults(player, season->Batting, FChance);
    const int outs = starts ? 600 : 240;
    const auto per = [&](double part) { return static_cast<std::uint16_t>(outs * part); };
    season->Pitching = {.Outs = per(1),
                        .Hits = per(0.34),
                        .Runs = per(0.165),
                        .EarnedRuns = per(0.15),
                        .Walks = per(0.12),
                        .Strikeouts = per(0.22)};
    season->Pitching.GamesStarted = starts ? 32 : 0;
    season->Pitching.Games = starts ? 32 : 50;
    return FDisk.AddPlayer(player, std::move(season));
  }

  std::shared_ptr<storage::TSeasonStats> InventBatting(int appearances, double level) {
    auto season = std::make_shared<storage::TSeasonStats>();
    storage::RBattingRecord& batting = season->Batting;
    const auto count = [&](double mean, double spread) {
      return static_cast<std::uint16_t>(std::lround(appearances * std::max(0.0, FChance.DrawAround(mean, spread))));
    };
    batting.Walks = count(0.085 * level, 0.022);
    batting.Strikeouts = count(0.165 / level, 0.045);
    batting.HitByPitch = static_cast<std::uint8_t>(count(0.008, 0.003));
    batting.HomeRuns = static_cast<std::uint8_t>(count(0.026 * level * level, 0.011 * level));
    batting.Doubles = static_cast<std::uint8_t>(count(0.044 * level, 0.008));
    batting.Triples = static_cast<std::uint8_t>(count(0.005 * level, 0.002));
    batting.Hits =
        static_cast<std::uint16_t>(batting.HomeRuns + batting.Doubles + batting.Triples + count(0.158 * level, 0.015));
    batting.AtBats = static_cast<std::uint16_t>(appearances - batting.Walks - batting.HitByPitch);
    batting.Games = static_cast<std::uint16_t>(std::min(162, appearances / 4 + 1));
    return season;
  }

  void FillTeam(storage::TTeam& team) {
    std::vector<storage::TPlayerId> regulars, starters;
    const auto enter = [&team](const storage::TPlayer* player) {
      team.AddPlayer(player->GetId());
      return player->GetId();
    };
    for (int position = 2; position <= 10; ++position) {
      regulars.push_back(enter(AddBatter(position == 10 ? TPosition::FirstBase : TPosition(position), 600)));
    }
    for (const int position : {2, 4, 6, 7, 8}) enter(AddBatter(TPosition(position), 200));
    for (int place = 0; place < 5; ++place) starters.push_back(enter(AddPitcher(true, place)));
    for (int place = 0; place < 6; ++place) enter(AddPitcher(false, place));

    std::vector<storage::TLineup> lineups;
    for (const storage::TPlayerId starter : starters) {
      storage::TLineup lineup("Starter " + std::to_string(lineups.size() + 1));
      for (int slot = 1; slot <= 9; ++slot) {
        lineup.SetSlot(slot, regulars[static_cast<std::size_t>(slot - 1)], TPosition(slot + 1));
      }
      lineup.SetSlot(10, starter, TPosition::Pitcher);
      lineups.push_back(std::move(lineup));
    }
    team.SetLineups(std::move(lineups));
  }

  storage::TDataDisk& FDisk;
  std::vector<ROrigin> FOrigins;
  std::set<std::string> FNames;
  TChance FChance{Seed};
};

}  // namespace

void MakeLeague(storage::TDataDisk& disk, const std::filesystem::path& texts) {
  TLeagueMaker(disk, texts);
}

}  // namespace starter
