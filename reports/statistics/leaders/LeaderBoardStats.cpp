#include "reports/statistics/leaders/LeaderBoardStats.h"

#include <algorithm>

namespace statistics {

namespace leaderboards {

using enum TStatId;
using enum TWording;
using enum TAppliesTo;
using enum TTieOrder;
using TStatCategory::Batting, TStatCategory::Baserunning, TStatCategory::Fielding, TStatCategory::Pitching,
    TStatCategory::Starting, TStatCategory::Relief, TStatCategory::Team;

// Statistics that follow each other and are treated alike, by ascending number.
constexpr struct RRun {
  TStatId First, Last;
  RLeaderBoardStat Stat;
} Runs[] = {
    {aidbG, aidbG, {Batting, MostFewest, Both, aidbPA, Same}},
    {aidbGS, aidbGS, {Batting, MostFewest, Players, aidbPA, Same}},
    {aidbAB, aidbB1, {Batting, MostFewest, Both, aidbPA, Opposite}},
    {aidbPA, aidbPA, {Batting, MostFewest, Both, aidbG, Opposite}},
    {aidbTB, aidbAFOE, {Batting, MostFewest, Both, aidbPA, Opposite}},
    {aidbRCs, aidbRCs, {Batting, MostFewest, Neither, aidbPA, Opposite}},
    {aidbRCt, aidbOM, {Batting, MostFewest, Both, aidbPA, Opposite}},
    {aidbLOB, aidbMHG, {Batting, MostFewest, Players, aidbPA, Opposite}},
    {aidbHitCur, aidb0SOLong, {Batting, LongestShortest, Players, aidbPA, Opposite}},
    {aidbAVG, aidbRCpG, {Batting, HighestLowest, Both, aidbPA, Descending}},
    {aidbRCON, aidbRCON, {Batting, MostFewest, Both, aidbPA, Descending}},
    {aidbRpG, aidbPwSp, {Batting, HighestLowest, Both, aidbPA, Descending}},
    {aidbOpG, aidbOpG, {Batting, HighestLowest, Neither, aidbPA, Descending}},
    {aidbSOPA, aidbSOPA, {Batting, HighestLowest, Both, aidbPA, Descending}},
    {aidbPAHR, aidbPASO, {Batting, HighestLowest, Players, aidbPA, Descending}},
    {aidbBunt, aidbBunt, {Batting, HighestLowest, Neither, aidbPA, Descending}},
    {colHomeRunsPerAppearance, colHomeRunsPerAppearance, {Batting, HighestLowest, Both, aidbPA, Descending}},
    {aidruSB, aidruCS, {Baserunning, MostFewest, Both, aidruASB, Opposite}},
    {aidruSBCur, aidruSBLong, {Baserunning, LongestShortest, Players, aidruASB, Opposite}},
    {aidruASB, aidruASB, {Baserunning, MostFewest, Both, aidbG, Opposite}},
    {aidruSBP, aidruSBP, {Baserunning, HighestLowest, Both, aidruASB, Descending}},
    {aidfOP, aidfIP, {Fielding, MostFewest, Both, aidfG, Opposite}},
    {aidf0ECur, aidfELong, {Fielding, LongestShortest, Players, aidfIP, Opposite}},
    {aidfG, aidfG, {Fielding, MostFewest, Players, aidfIP, Same}},
    {aidfGS, aidfGS, {Fielding, MostFewest, Both, aidfIP, Same}},
    {aidfPO, aidfOCS, {Fielding, MostFewest, Both, aidfIP, Opposite}},
    {aidfOSBP, aidfOSBP, {Fielding, HighestLowest, Both, aidfOSB, Descending}},
    {aidfOSBA, aidfTC9, {Fielding, HighestLowest, Both, aidfIP, Descending}},
    {aidfDER, aidfDER, {Team, HighestLowest, Teams, aidfIP, Descending}},
    {aidpW, aidpW, {Pitching, MostFewest, Both, aidpL, Opposite}},
    {aidpL, aidpL, {Pitching, MostFewest, Both, aidpW, Opposite}},
    {aidpWiLo, aidpWiLo, {Pitching, BestWorst, Neither, aidpPCT, Same}},
    {aidpOP, aidpIP, {Pitching, MostFewest, Both, aidpG, Opposite}},
    {aidpG, aidpG, {Pitching, MostFewest, Both, aidpIP, Same}},
    {aidpH, aidpOSB, {Pitching, MostFewest, Both, aidpIP, Opposite}},
    {aidpOCS, aidpOCS, {Pitching, MostFewest, Neither, aidpIP, Opposite}},
    {aidpB1, aidpBR, {Pitching, MostFewest, Both, aidpIP, Opposite}},
    {aidpDEC, aidpDEC, {Pitching, MostFewest, Players, aidpIP, Opposite}},
    {aidpUER, aidpUER, {Pitching, MostFewest, Both, aidpIP, Opposite}},
    {aidpER9, aidpER9, {Pitching, HighestLowest, Both, aidpIP, Descending}},
    {aidpERPT, aidpERPT, {Pitching, MostLeast, Neither, aidpIP, Opposite}},
    {aidpERP, aidpERP, {Pitching, HighestLowest, Both, aidpER, Descending}},
    {aidpUERP, aidpUERP, {Pitching, HighestLowest, Both, aidpUER, Descending}},
    {aidpBF9, aidpOBA, {Pitching, HighestLowest, Both, aidpIP, Descending}},
    {aidpDECP, aidpDECP, {Pitching, HighestLowest, Players, aidpDEC, Descending}},
    {aidpPCT, aidpPCT, {Pitching, HighestLowest, Both, aidpDEC, Descending}},
    {aidpCG, aidpQS, {Pitching, MostFewest, Both, aidspG, Opposite}},
    {aidpSUP, aidpSUP, {Pitching, MostLeast, Both, aidspIP, Opposite}},
    {aidpSUP9, aidpSUP9, {Pitching, MostLeast, Both, aidspIP, Opposite}},
    {aidpCGP, aidpCGP, {Pitching, HighestLowest, Both, aidpCG, Descending}},
    {aidpWCur, aidpSHOILong, {Pitching, LongestShortest, Players, aidspG, Opposite}},
    {aidpSHOGP, aidpSHOGP, {Pitching, HighestLowest, Both, aidpSHOGP, Descending}},
    {aidpS, aidpS, {Pitching, MostFewest, Both, aidpSOPP, Descending}},
    {aidpGF, aidpRWS, {Pitching, MostFewest, Both, aidrpG, Opposite}},
    {aidpGFP, aidpGFP, {Pitching, HighestLowest, Both, aidpGF, Descending}},
    {aidpIRSP, aidpIRSP, {Pitching, HighestLowest, Both, aidpIR, Descending}},
    {aidpSCur, aidpSLong, {Pitching, LongestShortest, Players, aidpSOP, Opposite}},
    {aidpSOPP, aidpSOPP, {Pitching, HighestLowest, Both, aidpSOP, Descending}},
    {aidpSHOOCur, aidpSHOOLong, {Pitching, MostFewest, Both, aidpIP, Opposite}},
    {aidspW, aidspW, {Starting, MostFewest, Both, aidspL, Opposite}},
    {aidspL, aidspL, {Starting, MostFewest, Both, aidspW, Opposite}},
    {aidspWiLo, aidspWiLo, {Starting, BestWorst, Neither, aidspPCT, Same}},
    {aidspOP, aidspIP, {Starting, MostFewest, Both, aidspG, Opposite}},
    {aidspG, aidspG, {Starting, MostFewest, Players, aidspIP, Same}},
    {aidspH, aidspOSB, {Starting, MostFewest, Both, aidspIP, Opposite}},
    {aidspOCS, aidspOCS, {Starting, MostFewest, Neither, aidspIP, Opposite}},
    {aidspB1, aidspUER, {Starting, MostFewest, Both, aidspIP, Opposite}},
    {aidspER9, aidspER9, {Starting, HighestLowest, Both, aidspIP, Descending}},
    {aidspERPT, aidspERPT, {Starting, MostLeast, Neither, aidspIP, Opposite}},
    {aidspERP, aidspERP, {Starting, HighestLowest, Both, aidpER, Descending}},
    {aidspUERP, aidspUERP, {Starting, HighestLowest, Both, aidpUER, Descending}},
    {aidspBF9, aidspOBA, {Starting, HighestLowest, Both, aidspIP, Descending}},
    {aidspDECP, aidspPCT, {Starting, HighestLowest, Both, aidspDEC, Descending}},
    {aidrpW, aidrpW, {Relief, MostFewest, Both, aidrpL, Opposite}},
    {aidrpL, aidrpL, {Relief, MostFewest, Both, aidrpW, Opposite}},
    {aidrpWiLo, aidrpWiLo, {Relief, BestWorst, Neither, aidrpPCT, Same}},
    {aidrpOP, aidrpIP, {Relief, MostFewest, Both, aidrpG, Opposite}},
    {aidrpG, aidrpG, {Relief, MostFewest, Both, aidrpIP, Same}},
    {aidrpH, aidrpOSB, {Relief, MostFewest, Both, aidrpIP, Opposite}},
    {aidrpOCS, aidrpOCS, {Relief, MostFewest, Neither, aidrpIP, Opposite}},
    {aidrpB1, aidrpUER, {Relief, MostFewest, Both, aidrpIP, Opposite}},
    {aidrpER9, aidrpER9, {Relief, HighestLowest, Both, aidrpIP, Descending}},
    {aidrpERPT, aidrpERPT, {Relief, MostLeast, Neither, aidrpIP, Opposite}},
    {aidrpERP, aidrpERP, {Relief, HighestLowest, Both, aidpER, Descending}},
    {aidrpUERP, aidrpUERP, {Relief, HighestLowest, Both, aidpUER, Descending}},
    {aidrpBF9, aidrpOBA, {Relief, HighestLowest, Both, aidrpIP, Descending}},
    {aidrpDECP, aidrpPCT, {Relief, HighestLowest, Both, aidrpDEC, Descending}},
    {aidtsrG, aidtsrG, {Team, MostFewest, Neither, aidtsrG, Opposite}},
    {aidtsrDP, aidtsrOFAssists, {Team, MostFewest, Teams, aidtsrG, Opposite}},
    {aidtsrOSBA, aidtsrOSBA, {Team, HighestLowest, Both, aidtsrG, Descending}},
    {aidtsrLOBTotal, aidtsrLOBpG, {Team, MostFewest, Teams, aidtsrG, Opposite}},
    {aidtsrLOBByInning, aidtsrRunsCreated, {Team, MostFewest, Neither, aidtsrG, Opposite}},
    {aidtsrRunsEarly, aidtsrRunsLate, {Team, MostFewest, Teams, aidtsrG, Opposite}},
    {aidtsrRunsRequiredPerWin, aidtsrRunsRequiredPerWin, {Team, MostFewest, Neither, aidtsrG, Opposite}},
    {aidtsrCurBatSHO, aidtsrLongQS, {Team, LongestShortest, Both, aidtsrG, Opposite}},
    {aidstnWildCardMagicNumber, aidstnLongNoError, {Team, LongestShortest, Both, aidstnGamesPlayed, Opposite}},
    {aidstnTeamShutouts, aidstnWildcardHalfGamesBehind, {Team, MostFewest, Both, aidstnGamesPlayed, Opposite}},
};

}  // namespace leaderboards

const RLeaderBoardStat& GetLeaderBoardStat(TStatId id) {
  static constexpr RLeaderBoardStat none;
  const auto* run = std::ranges::lower_bound(leaderboards::Runs, id, {}, &leaderboards::RRun::Last);
  return run != std::end(leaderboards::Runs) && run->First <= id ? run->Stat : none;
}

std::vector<TStatId> GetStatistics(TStatId first, TStatId last) {
  std::vector<TStatId> ids;
  for (int number = ToInt(first); number <= ToInt(last); ++number) ids.push_back(static_cast<TStatId>(number));
  return ids;
}

std::string_view LeaderWord(TWording wording, bool highest) {
  constexpr std::pair<std::string_view, std::string_view> words[] = {{"most ", "fewest "},
                                                                     {"most ", "least "},
                                                                     {"highest ", "lowest "},
                                                                     {"best ", "worst "},
                                                                     {"longest ", "shortest "}};
  const auto& [top, bottom] = words[static_cast<int>(wording)];
  return highest ? top : bottom;
}

std::vector<TReportAttrSort::RKey> GetSortKeys(RSortOrder order) {
  const RLeaderBoardStat& stat = GetLeaderBoardStat(order.Statistic);
  std::vector<TReportAttrSort::RKey> keys = {{{TStatSource::sdsQD, order.Statistic}, order.Descending}};
  if (stat.TieBreak != TStatId::None) {
    const bool isSame = stat.TieOrder == TTieOrder::Same;
    keys.push_back(
        {{TStatSource::sdsQD, stat.TieBreak}, stat.TieOrder == TTieOrder::Descending || isSame == order.Descending});
  }
  keys.push_back({{TStatSource::sdsQD, TStatId::aidIdentity}});
  return keys;
}

}  // namespace statistics
