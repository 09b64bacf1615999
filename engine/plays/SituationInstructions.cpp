#include <cstdlib>

#include "engine/plays/Executor.h"
#include "engine/plays/Queries.h"

// The path through a block, and tests of the game's situation.

namespace engine {

bool TBaseballEngineExecutor::RunSituationInstruction(TOpcode opcode) {
  constexpr int tense = 50;  // the level from which a moment is
  const auto lead = [&] { return GetRunLead(FBattingSide); };
  const auto isLateForHome = [&] { return FInning >= RegularInnings && FBattingSide == TSide::Home; };
  switch (opcode) {
    // Flow.
    case TOpcode::Skip: FCode.Skip(FCode.Branch()); break;
    case TOpcode::Far:
      FCode.Byte();
      FCode.Jump(FCode.Long());
      break;
    case TOpcode::GoTo: LoadCodeBlock(FCode.Long()); break;
    case TOpcode::Call: {
      const int block = FCode.Long();
      PushCall();
      LoadCodeBlock(block);
      break;
    }
    case TOpcode::Return:
      if (!PopCall()) FStopped = true;
      break;
    case TOpcode::Stop: Stop(); break;
    case TOpcode::Choose: {
      const int cases = FCode.Byte();
      FCode.Choose(FRandom.Draw(cases), cases - 1);
      break;
    }
    case TOpcode::Chance: {
      const int threshold = FCode.Word();
      Test(FRandom.Draw(FCode.Word()) < threshold);
      break;
    }
    case TOpcode::Bases: FCode.Choose(GetTableSituation(GetBaseSituation()), BaseSituationCount - 1); break;
    case TOpcode::Setting: {
      const int setting = FPlay.DecisionSettings.at(FCode.Byte());
      const int cases = FCode.Byte();
      FCode.Choose(setting - 1, cases - 1);
      break;
    }
    case TOpcode::WindStrength: FCode.Choose(FPark.WindStrength <= 3 ? FPark.WindStrength : 0, 3); break;
    case TOpcode::Wind:
      FCode.Choose(FPark.Wind == RPark::TWind::In ? 1 : FPark.Wind == RPark::TWind::Out ? 2 : 0, 2);
      break;
    case TOpcode::AnnouncersTeam: {
      const TSide team = FSoundOptions.AnnouncersTeam;
      FCode.Choose(team == TSide::Home ? 1 : team == TSide::Visitors ? 2 : 0, 2);
      break;
    }

    // The situation.
    case TOpcode::Outs: Test(FOuts == FCode.Byte()); break;
    case TOpcode::Balls: Test(FBalls == FCode.Byte()); break;
    case TOpcode::Strikes: Test(FStrikes == FCode.Byte()); break;
    case TOpcode::Situation: Test(GetTableSituation(GetBaseSituation()) == FCode.Byte()); break;
    case TOpcode::Scoring: Test(FBases[2].IsOccupied() || FBases[3].IsOccupied()); break;
    case TOpcode::InfieldIn: Test(!FInfieldBack); break;
    case TOpcode::Stretch: Test(FStretch); break;
    case TOpcode::Held: Test(FHoldRunner); break;
    case TOpcode::TopHalf: Test(FBattingSide == TSide::Visitors); break;
    case TOpcode::Inning: Test(CompareWord(FInning)); break;
    case TOpcode::HalfStart: Test(FHalf.Starting); break;
    case TOpcode::Domed: Test(FPark.Domed); break;
    case TOpcode::Playoffs: Test(FRules.SeasonSegment >= storage::TSeasonSegment::QuarterFinals); break;

    // The score.
    case TOpcode::Lead: {
      const int low = FCode.Long();
      const int high = FCode.Long();
      Test(low <= lead() && lead() <= high);
      break;
    }
    case TOpcode::Margin: {
      const int margin = FCode.Byte();
      FCode.Byte();
      Test(std::abs(lead()) >= margin);
      break;
    }
    case TOpcode::NoRuns: Test(GetRuns(TSide::Visitors) == 0 && GetRuns(TSide::Home) == 0); break;
    case TOpcode::Runs: {
      const TSide side = ReadSide();
      Test(CompareLong(GetRuns(side)));
      break;
    }
    case TOpcode::InningRuns: Test(CompareLong(EditInning(FBattingSide).Runs)); break;
    case TOpcode::InningHits: Test(CompareByte(EditInning(FBattingSide).Hits)); break;
    case TOpcode::InningErrors: Test(CompareByte(EditInning(FFieldingSide).Errors)); break;
    case TOpcode::LeftOnBase: Test(CompareByte(EditInning(FBattingSide).LeftOnBase)); break;
    case TOpcode::Batters: Test(CompareByte(FHalf.Batters)); break;
    case TOpcode::LastChance: Test(FOuts == 2 && FInning >= RegularInnings && lead() < 0); break;
    case TOpcode::WalkOffRun: {
      const int others = FCode.Byte();
      Test(isLateForHome() && lead() + others + 1 > 0);
      break;
    }
    case TOpcode::WinningRun: {
      const int base = ReadBase();
      Test(FBases[base].IsOccupied() && isLateForHome() && lead() + CountRunnersAhead(base) == 0);
      break;
    }
    case TOpcode::TyingRun: {
      const int base = ReadBase();
      Test(FBases[base].IsOccupied() && lead() + CountRunnersAhead(base) == 0);
      break;
    }
    case TOpcode::TieOnBase: {
      const int base = ReadBase();
      Test(FBases[base].IsOccupied() && lead() + CountRunnersAhead(base) + 1 == 0);
      break;
    }
    case TOpcode::TieAtPlate: Test(lead() < 0 && lead() + CountRunnersAhead(HomePlate) + 1 >= 0); break;
    case TOpcode::WinAtPlate:
      Test(isLateForHome() && lead() < 0 && lead() + CountRunnersAhead(HomePlate) + 1 > 0);
      break;
    case TOpcode::Tense: Test(FTables.GetTenseLevel(FPABaseSituation, FOuts, lead(), FInning) >= tense); break;
    case TOpcode::LongGame: Test(FLongOrLopsided); break;
    case TOpcode::TwinKilling: Test(FHalf.DoublePlayFielders > 0); break;

    // What has happened.
    case TOpcode::Result: {
      for (int unread = 0; unread < 3; ++unread) FCode.Byte();
      Test(GetPlayResultCode() == static_cast<TPlayResult>(FCode.Byte()));
      break;
    }
    case TOpcode::LastPlay: Test(FHalf.LastPlayCode == static_cast<TPlayResult>(FCode.Byte())); break;
    case TOpcode::Erred: Test(FPlay.Errors > 0); break;
    case TOpcode::Warned: Test(FWarnings > 0); break;
    case TOpcode::ParkOn: Test(FRules.BallparkEffects); break;
    case TOpcode::ParkChanged: Test(FBallparkChangedResult); break;
    case TOpcode::ParkRating: Test(CompareLong(FPark.Rating)); break;
    case TOpcode::WindEffect: Test(CompareLong(FPark.PlayRating - FPark.Rating)); break;
    default: return false;
  }
  return true;
}

}  // namespace engine
