#include "league/season/results/Highlights.h"

#include "storage/season/Boxscore.h"
#include "storage/season/ScheduledGame.h"

namespace season {

namespace {

using storage::RPlayerGameRecord;
using storage::Sum;

// The mask of one side.
class TSideHighlights {
public:
  TSideHighlights(const storage::TBoxscore& boxscore, storage::TSide side, const THighlightCutoffs& cutoffs)
      : FCutoffs(cutoffs) {
    const storage::TTeamStats& team = boxscore.Of(side).Stats;
    for (const auto& player : team.Players) {
      if (player) AddPlayer(player->Now);
    }
    AddTeam(team.Totals, boxscore.GetInningCount());
    AddHitsAllowed(boxscore.Of(storage::Other(side)).Stats.Totals.Hits);
  }

  std::uint32_t GetMask() const { return FMask; }

private:
  void Mark(THighlight highlight, bool achieved) { FMask |= (achieved ? 1u : 0u) << GetHighlightIndex(highlight); }
  void Compare(THighlight highlight, int figure) { Mark(highlight, figure > FCutoffs[GetHighlightIndex(highlight)]); }

  void AddPlayer(const storage::TPlayerStats::RStint& player) {
    const RPlayerGameRecord& line = player.Record;
    if (player.PitchingEntry >= 0) AddPitcher(line, player.PitchingEntry == 0);
    AddBatter(line);
    Compare(THighlight::FielderErrors, line.Errors);
  }

  void AddPitcher(const RPlayerGameRecord& line, bool started) {
    Mark(THighlight::CompleteGame, started && line.Is(storage::TGameFlag::CompleteGame));
    Mark(THighlight::Shutout, started && line.Is(storage::TGameFlag::Shutout));
    Compare(THighlight::PitcherStrikeouts, line.StrikeoutsPitched);
    FStrikeouts += line.StrikeoutsPitched;
  }

  void AddBatter(const RPlayerGameRecord& line) {
    const auto [singles, doubles, triples, homeRuns] = line.Hits;
    Compare(THighlight::BatterHits, Sum(line.Hits));
    Compare(THighlight::BatterExtraBaseHits, doubles + triples + homeRuns);
    Compare(THighlight::BatterHomeRuns, homeRuns);
    Compare(THighlight::BatterRuns, line.Runs);
    Compare(THighlight::BatterRunsBattedIn, line.RunsBattedIn);
    Compare(THighlight::BatterStolenBases, Sum(line.StolenBases));
    Compare(THighlight::BatterWalks, line.Walks);
    Mark(THighlight::Cycle, singles > 0 && doubles > 0 && triples > 0 && homeRuns > 0);
    Mark(THighlight::GrandSlam, line.GrandSlams > 0);
    FHomeRuns += homeRuns;
  }

  void AddTeam(const storage::RTeamTotals& totals, int innings) {
    Compare(THighlight::Strikeouts, FStrikeouts);
    Compare(THighlight::Hits, totals.Hits);
    Compare(THighlight::HomeRuns, FHomeRuns);
    Compare(THighlight::Runs, totals.Runs);
    Compare(THighlight::LeftOnBase, totals.LeftOnBase);
    Compare(THighlight::Innings, innings);
    Compare(THighlight::Errors, totals.Errors);
    Compare(THighlight::DoublePlays, totals.DoublePlays);
    Mark(THighlight::TriplePlay, totals.TriplePlays > 0);
  }

  void AddHitsAllowed(int hits) {
    Mark(THighlight::HitsAllowed, hits < FCutoffs[GetHighlightIndex(THighlight::HitsAllowed)]);
    const bool isComplete = (FMask >> GetHighlightIndex(THighlight::CompleteGame) & 1) != 0;
    Mark(THighlight::NoHitter, isComplete && hits == 0);
    Mark(THighlight::OneHitter, isComplete && hits == 1);
    Mark(THighlight::TwoHitter, isComplete && hits == 2);
  }

  const THighlightCutoffs& FCutoffs;
  std::uint32_t FMask = 0;
  int FStrikeouts = 0, FHomeRuns = 0;
};

}  // namespace

void ComputeHighlights(const storage::TBoxscore& boxscore, const THighlightCutoffs& cutoffs,
                       storage::RGameNotes& notes) {
  notes.VisitorHighlights = TSideHighlights(boxscore, storage::TSide::Visitors, cutoffs).GetMask();
  notes.HomeHighlights = TSideHighlights(boxscore, storage::TSide::Home, cutoffs).GetMask();
  notes.HighlightsComputed = true;
}

}  // namespace season
