#include "reports/statistics/leaders/SortChoices.h"

#include <algorithm>

#include "platform/Text.h"
#include "reports/statistics/Catalogue.h"

namespace statistics {

namespace {

class TSortChoiceBuilder {
public:
  using enum TStatId;

  explicit TSortChoiceBuilder(const RSortList& list) : FList(list) {}

  std::vector<RStatChoice> Build() {
    switch (FList.ListKind) {
      case TSortListKind::Summary: LoadStatisticsForSummaryReport02(); break;
      case TSortListKind::GameSummaries: LoadStatisticsForGameSummaryReport16(); break;
      case TSortListKind::Injuries: LoadInjuryStatistics(); break;
      default: LoadStatistics();
    }
    Add(None, "DEFAULT");
    SortByText(FChoices);
    return FChoices;
  }

private:
  void Add(TStatId id, std::string_view text) {
    if (!text.empty()) FChoices.push_back({std::string(text), id});
  }
  void Add(TStatId id) {
    const std::string_view name = GetStatistic(id).LongName;
    Add(id, name.substr(0, name.rfind(',')));
  }
  void AddRange(TStatId first, TStatId last) {
    for (const TStatId id : GetStatistics(first, last)) Add(id);
  }

  void LoadStatistics() {
    const bool isOfTeams = !FList.PlayerReport;
    for (const TStatId id : GetStatistics(aidbG, aidtsrRunsLate)) {
      if (IsOffered(id)) Add(id == aidfDP && isOfTeams ? aidtsrDP : id);  // a team's count once, not for each fielder
    }
    if (isOfTeams && FList.ListKind == TSortListKind::Batting) Add(aidtsrLOBTotal, "Left on Base");
    if (isOfTeams && FList.ListKind == TSortListKind::Fielding) {
      for (const TStatId id : {aidfDER, aidpUER, aidpUERP}) Add(id);
    }
    if (isOfTeams || FList.OfferName) Add(aidIdentity, isOfTeams ? "Team Name" : "Player Name");
  }

  bool IsOffered(TStatId id) const {
    if (FList.ListKind == TSortListKind::Scoring) return id >= aidtsrRunsTotal && id <= aidtsrRunsLate;
    const auto isIn = [id](TStatId first, TStatId last) { return id >= first && id <= last; };
    const RLeaderBoardStat& stat = GetLeaderBoardStat(id);
    if (!stat.IsFor(FList.PlayerReport) || id == aidbLOB || id == aidfTP) return false;
    const bool isShutoutInnings = isIn(aidpSHOICur, aidpSHOILong);
    if (stat.Wording == TWording::LongestShortest && !isShutoutInnings) return false;
    constexpr TStatId ofPlayersOnly[] = {aidbG, aidfOP, aidfIP, aidfGS, aidfOPCK, aidfSCG, aidpG};
    if (!FList.PlayerReport && std::ranges::count(ofPlayersOnly, id) > 0) return false;

    const bool isPitching = stat.Category == TStatCategory::Pitching || id == aidspG || id == aidrpG;
    switch (FList.ListKind) {
      case TSortListKind::Batting:
        return stat.Category == TStatCategory::Batting || stat.Category == TStatCategory::Baserunning;
      case TSortListKind::Pitching: return isPitching;
      case TSortListKind::Relief: return isPitching && id != aidpDEC && id != aidspG && !isIn(aidpDECP, aidpSHOGP);
      default:
        if (isIn(aidfOPCK, aidfOSBA)) return FList.ShowCatcherStats;
        if (id == aidfRNG || id == aidfSCG) return FList.ShowRange;
        return stat.Category == TStatCategory::Fielding;
    }
  }

  void LoadStatisticsForSummaryReport02() {
    constexpr std::pair<TStatId, TStatId> ranges[] = {{aidfPO, aidfE},      {aidfSC, aidfFLD},  {aidbAB, aidbHR},
                                                      {aidbSO, aidbBB},     {aidbAVG, aidbSLG}, {aidruSB, aidruCS},
                                                      {aidruASB, aidruSBP}, {aidpR, aidpBB},    {aidpHB, aidpBK},
                                                      {aidpUER, aidpUERP},  {aidpCG, aidpQS}};
    for (const auto& [first, last] : ranges) AddRange(first, last);
    for (const TStatId id : {aidpIP, aidpH, aidfDER, aidpOBA, aidpS, aidtsrDP, aidtsrTP}) Add(id);
    Add(aidtsrLOBTotal, "Left on Base");
    Add(aidbRpG, "Runs per Game");
    Add(aidpSO, "Strikeouts (Pitching)");
  }

  void LoadStatisticsForGameSummaryReport16() {
    Add(aidgsrGameNumber);
    AddRange(aidgsrRuns, aidgsrInning);
    AddRange(aidgsrGameScore, aidgsrElapsedTime);
    if (FList.OfferName) AddRange(aidgsrOpponent, aidgsrOpponentErrors);
  }

  void LoadInjuryStatistics() {
    AddRange(colInjuryStart, colInjuryLeague);
    Add(aidIdentity, "Player Name");
    Add(aidaSpecialPositionSort, "Position");
    Add(colRoleSort, "Role");
  }

  const RSortList& FList;
  std::vector<RStatChoice> FChoices;
};

}  // namespace

void SortByText(std::vector<RStatChoice>& choices) {
  std::ranges::stable_sort(choices, {}, [](const RStatChoice& choice) { return platform::ToUpper(choice.Text); });
}

std::vector<RStatChoice> GetSortChoices(const RSortList& list) {
  return TSortChoiceBuilder(list).Build();
}

}  // namespace statistics
