#pragma once

#include <array>
#include <optional>

#include "tools/league/Club.h"

namespace starter {

// One game of the season before the first: simple, but everything that happens is in somebody's statistics and in his
// opponents'. The game program's own engine can't play it: it needs the cards that are made from these statistics.
class TSeasonGame {
public:
  struct RTeam {
    RBattingOrder Order;
    RPerson* Pitcher = nullptr;
    std::vector<RPerson*> Bench;    // in good health
    std::vector<RPerson*> Bullpen;  // those who may pitch today, the best first
  };

  TSeasonGame(RTeam visitors, RTeam home, int day, TChance& chance);
  void Play();

private:
  struct RRunner {
    RPerson* Player;
    RPerson* Pitcher;  // who let him on base
    bool Earned;
  };
  struct RSide : RTeam {
    std::array<RPerson*, 10> Fielders{};  // by position
    std::size_t NextBatter = 0;
    int Runs = 0;
    std::vector<RPerson*> Pitchers;                                             // who have pitched
    int BattersFaced = 0, MostBatters = 0, PitchersOuts = 0, PitchersRuns = 0;  // of the present one
    int LeadAtEntry = 0, StartersOuts = 0;
    bool HasHitForPitcher = false, HasFinisher = false;
  };

  void PlayHalfInning(RSide& offense, RSide& defense);
  bool IsOver() const;
  void EnterPitcher(RSide& side, RPerson& pitcher);
  void ChangePitcher(RSide& defense);
  void HitForPitcher(RSide& offense);
  void Bat(RSide& offense);
  std::optional<TEvent> DrawEvent(const RPerson& batter, const RPerson& pitcher);  // none: an out in play
  bool Bunt(RPerson& batter);
  void TryToSteal();
  void LoseThePitch();
  void PutInPlay(RPerson& batter);
  void GroundBall(RPerson& batter, TPosition fielder);
  void FlyBall(RPerson& batter, TPosition fielder);
  void TakeBase(RPerson& batter);
  void Hit(RPerson& batter, int bases);
  void AdvanceAll(RPerson* batter);
  void Score(const RRunner& runner, RPerson* batter);
  void MakeOut(TPosition fielder);
  void Assist(TPosition fielder);
  void Misplay(TPosition fielder, RPerson& batter);
  bool IsFaster(const RRunner& runner, double usual);
  void Finish();

  TChance& FChance;
  int FDay;
  RSide FVisitors, FHome;
  int FInning = 1;
  RSide* FOffense = nullptr;
  RSide* FDefense = nullptr;
  int FOuts = 0, FErrors = 0;
  std::array<std::optional<RRunner>, 4> FBases;  // 1 to 3
  RPerson* FWinner = nullptr;
  RPerson* FLoser = nullptr;
};

}  // namespace starter
