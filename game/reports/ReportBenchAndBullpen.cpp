#include "game/reports/ReportBenchAndBullpen.h"

#include <algorithm>
#include <memory>
#include <span>

#include "game/reports/VerbalRatings.h"
#include "reports/statistics/PositionText.h"
#include "reports/statistics/ReportAttrSort.h"
#include "storage/teams/Organization.h"

namespace game {

using enum statistics::TStatId;
using engine::TRosterIndex;
using engine::TSide;
using reports::GetTeamColor;
using reports::MakeBanner;
using reports::TEntyMajorLine;
using reports::THAlign;
using reports::TReportShell;
using statistics::TReportAttrSort;
using statistics::TStatId;
using statistics::TStatSource;
using enum TBenchReport;

namespace {

struct RColumn {
  TStatId Id;
  int Width = 0;
  THAlign HAlign = THAlign::Left;
};
constexpr auto Right = THAlign::Right;

// With injury management a list shows how rested a man is, otherwise how much he has played.
constexpr RColumn RestedPitchers[] = {
    {aidIdentity, 30},        {colRole, 19},       {colFatigue, 11},   {aidaThrows},  {aidaBothPitGrades, 8, Right},
    {aidaReliefIndicator, 1}, {aidpER9, 8, Right}, {aidpIP, 9, Right}, {colBlank, 2}, {aidaStrikeouts, 9},
    {aidaControl, 9}};
constexpr RColumn Pitchers[] = {{aidIdentity, 35},
                                {aidpG, 6, Right},
                                {aidspG, 6, Right},
                                {aidpS, 6, Right},
                                {colBlank, 6},
                                {aidaThrows},
                                {aidaBothPitGrades, 8, Right},
                                {aidaReliefIndicator, 1},
                                {aidpER9, 8, Right},
                                {aidpIP, 9, Right},
                                {colBlank, 2},
                                {aidaStrikeouts, 9},
                                {aidaControl, 9}};
constexpr RColumn RestedFielders[] = {{aidIdentity, 28},   {colFatigue, 10},       {aidaPrimePosandRating},
                                      {aidaArm, 11},       {aidaSecPosandRatings}, {aidaBats, 0, Right},
                                      {aidbAVG, 7, Right}, {aidbSLG, 7, Right},    {colBlank, 1},
                                      {aidaFullSteal, 7},  {aidaSpeed, 9}};
constexpr RColumn Fielders[] = {{aidIdentity, 30},       {aidfG, 6, Right},   {colBlank, 2},
                                {aidaPrimePosandRating}, {aidaArm, 11},       {aidaSecPosandRatings},
                                {aidaBats, 0, Right},    {aidbAVG, 7, Right}, {aidbSLG, 7, Right},
                                {colBlank, 1},           {aidaFullSteal, 7},  {aidaSpeed, 9}};
constexpr RColumn RestedBatters[] = {{aidIdentity, 30},    {colFatigue, 14},    {aidaBats},
                                     {aidaFullPlatoon},    {aidbAVG, 7, Right}, {aidbOBP, 8, Right},
                                     {aidbSLG, 8, Right},  {colBlank, 1},       {aidaHitandRun, 8},
                                     {aidaGIDPAbility, 7}, {aidaSpeed, 9},      {aidaPrimePosition}};
constexpr RColumn Batters[] = {{aidIdentity, 30},     {aidbG, 6, Right},   {aidbAB, 7, Right},   {aidaBats, 5, Right},
                               {aidaFullPlatoon},     {aidbAVG, 7, Right}, {aidbOBP, 7, Right},  {aidbSLG, 7, Right},
                               {colBlank, 1},         {aidaHitandRun, 8},  {aidaGIDPAbility, 8}, {aidaSpeed, 9},
                               {aidaPrimePosition, 8}};
constexpr RColumn RestedRunners[] = {{aidIdentity, 30},   {colFatigue, 12},    {aidaFullSteal, 8},     {aidruSBP, 9},
                                     {aidaSpeed, 8},      {colBlank, 6},       {aidaPrimePosition, 8}, {aidaBats},
                                     {aidbAVG, 8, Right}, {aidbOBP, 8, Right}, {aidbSLG, 8, Right}};
constexpr RColumn Runners[] = {{aidIdentity, 30}, {aidruASB, 8, Right}, {colBlank, 4},       {aidaFullSteal, 8},
                               {aidruSBP, 9},     {aidaSpeed, 8},       {colBlank, 6},       {aidaPrimePosition, 8},
                               {aidaBats},        {aidbAVG, 8, Right},  {aidbOBP, 8, Right}, {aidbSLG, 8, Right}};

struct RKind {
  bool IsForFieldingSide;  // whose men are listed
  bool ShowsOpponents;     // in the box above
  const char *BoxCaption, *Caption, *Title;
  std::span<const RColumn> Columns, RestedColumns;
  std::vector<TReportAttrSort::RKey> Order;
};

RKind Describe(TBenchReport kind) {
  const auto by = [](TStatId id, bool descending) {
    return TReportAttrSort::RKey{{TStatSource::sdsDD, id}, descending};
  };
  const std::vector<TReportAttrSort::RKey> pitchers = {by(colRoleSort, false), by(aidaPitGradeSort, true),
                                                       by(aidIdentity, false)};
  switch (kind) {
    case DefensiveBullpen:
      return {true, true, "OPPONENTS DUE UP", "AVAILABLE PITCHERS", " - Bullpen", Pitchers, RestedPitchers, pitchers};
    case OffensiveBullpen:
      return {false, true, "OPPONENTS DUE UP", "AVAILABLE PITCHERS", " - Bullpen", Pitchers, RestedPitchers, pitchers};
    case DefensiveBench:
      return {
          true,
          false,
          "UNFILLED POSITIONS",
          "AVAILABLE PLAYERS",
          " - Bench",
          Fielders,
          RestedFielders,
          {by(aidaSpecialPositionSort, false), by(aidaPrimeRating, true), by(aidaIFArms, true), by(aidaOFArms, true)}};
    case OffensiveBatters:
      return {false,
              false,
              "BATTERS DUE UP",
              "AVAILABLE BATTERS",
              " - Bench (Batting)",
              Batters,
              RestedBatters,
              {by(aidbAVG, true), by(aidbSLG, true), by(aidIdentity, false)}};
    case OffensiveRunners:
      return {false,
              false,
              "RUNNERS ON BASE",
              "AVAILABLE RUNNERS",
              " - Bench (Running)",
              Runners,
              RestedRunners,
              {by(aidaStealAllowanceSort, false), by(aidaStealSuccess, true), by(aidaVerbalSpeedSort, true)}};
  }
  throw std::range_error("Invalid Report Sub-type");
}

// Anybody may be a pinch runner.
bool IsWanted(TBenchReport kind, const storage::TPlayer& player) {
  const bool isPitcher = player.IsPitcher();
  if (kind == OffensiveRunners) return true;
  return isPitcher == (kind == DefensiveBullpen || kind == OffensiveBullpen);
}

bool IsAvailable(const engine::TPlayerGameStatus& status) {
  using enum storage::TCondition;
  if (status.Role != engine::TRole::Bench) return false;
  if (!status.Condition) return true;
  switch (status.Condition->Condition) {
    case Rested:
    case Ready:
    case Itchy:
    case Available: return true;
    default: return false;
  }
}

class TBenchBuilder {
public:
  TBenchBuilder(TReportShell& report, const engine::TBaseballEngine& game, TBenchReport kind)
      : FReport(report),
        FGame(game),
        FKind(kind),
        FText(Describe(kind)),
        FSide(FText.IsForFieldingSide ? game.GetFieldingSide() : game.GetBattingSide()),
        FBoxSide(FText.ShowsOpponents ? Other(FSide) : FSide),
        FCard(game.GetLineupCard(FSide)) {}

  void Build() {
    const storage::TTeam* team = FCard.GetTeam();
    FReport.SetTitle((team ? team->GetFullName() : "") + FText.Title);
    reports::TReportsLine top;
    top.AddReport(MakeBox());
    top.AddGap(4);
    top.AddReport(MakeSituation());
    FReport.Add(std::move(top));
    FReport.AddGap(1.25);
    FReport.Add(MakeBanner(FText.Caption, GetTeamColor(FSide)));
    AddPlayers();
  }

private:
  TReportShell MakeBox() const {
    TReportShell box;
    box.Add(MakeBanner(FText.BoxCaption, GetTeamColor(FBoxSide)));
    if (FKind == DefensiveBench) {
      AddUnfilledPositions(box);
    } else if (FKind == OffensiveRunners) {
      AddRunners(box);
    } else {
      AddBatters(box);
    }
    return box;
  }

  void AddUnfilledPositions(TReportShell& box) const {
    constexpr int rows = 5;
    const engine::TPositionSet missing = FCard.GetMissing().Positions;
    reports::TAttrMajorLine table;
    for (int position = 1; position <= engine::TLineupCard::SlotCount; ++position) {
      if (!missing[static_cast<std::size_t>(position)]) continue;
      table.AddRow({.Id = aidaPositionRatingText, .Param = statistics::GetRatingParam(position)},
                   {.TextColor = GetTeamColor(FBoxSide)});
    }
    while (table.GetRows().size() < rows) table.AddRow({.Id = colBlank});
    table.AddColumn(statistics::TTitleEntity(false), {.HAlign = THAlign::Center, .Width = 43});
    box.Add(std::move(table));
  }

  void AddBatters(TReportShell& box) const {
    constexpr int dueUp = 4;
    const auto& card = FGame.GetLineupCard(FBoxSide);
    const int first = FKind == OffensiveBullpen ? 1 : 0;  // they bat in the next half inning
    TEntyMajorLine table;
    table.AddColumn({.Id = colBattingOrder}, {.Text = "No.", .HAlign = THAlign::Center, .TextColor = reports::Ink});
    table.AddColumn({.Id = aidaBats}, {.Text = "Bats"});
    table.AddColumn({.Id = aidIdentity}, {.Text = "Player", .Width = 30});
    table.AddHeadings();
    for (int i = first; i < first + dueUp; ++i) {
      const TRosterIndex batter = FGame.GetUpcomingBatter(FBoxSide, i);
      const statistics::TReportEntityStatsPlayer row(
          {.Player = card.GetPlayer(batter), .GameStats = card.GetPlayerStats(batter)},
          {.Source = TStatSource::sdsGM, .OwnRatingsOnly = true}, statistics::TRowName::LastInitial);
      table.AddRow(row, {.TextColor = GetTeamColor(FBoxSide)});
    }
    box.Add(std::move(table));
  }

  void AddRunners(TReportShell& box) const {
    TEntyMajorLine table;
    table.AddColumn({.Id = colBase}, {.Text = "Base", .TextColor = reports::Ink});
    table.AddColumn({.Id = aidaSpeed}, {.Text = "Speed"});
    table.AddColumn({.Id = aidIdentity}, {.Text = "Player", .Width = 26});
    table.AddHeadings();
    for (const int base : {1, 2, 3}) {
      const TReportEntityStatsPlayerVerbal row({.Player = FCard.GetPlayer(FGame.GetBase(base).Runner)},
                                               {.Source = TStatSource::sdsGM, .Position = base, .OwnRatingsOnly = true},
                                               statistics::TRowName::LastInitial);
      table.AddRow(row, {.TextColor = GetTeamColor(FBoxSide)});
    }
    box.Add(std::move(table));
  }

  TReportShell MakeSituation() const {
    TReportShell box;
    box.Add(MakeBanner("GAME SITUATION", reports::Board));
    reports::TAttrMajorLine table;
    for (const TStatId id : {colInning, colOuts, colRunners, colScore, colPitcher}) table.AddRow({.Id = id});
    table.AddColumn(TReportEntitySituation(FGame, FSide), {.HAlign = THAlign::Center, .Width = 65});
    box.Add(std::move(table));
    return box;
  }

  auto FindPlayers() const {
    std::vector<std::unique_ptr<TReportEntityStatsPlayerVerbal>> rows;
    for (int i = 0; i < FCard.GetPlayerCount(); ++i) {
      const auto index = static_cast<TRosterIndex>(i);
      const storage::TPlayer* player = FCard.GetPlayer(index);
      if (!player || !IsWanted(FKind, *player) || !IsAvailable(*FCard.GetStatus(index))) continue;
      rows.push_back(std::make_unique<TReportEntityStatsPlayerVerbal>(
          statistics::TReportEntityStatsPlayer::RSources{
              .Player = player, .SeasonStats = player->GetSeasonStats(), .PlayerStatus = FCard.GetStatus(index)},
          statistics::TReportEntityStatistical::ROptions{.Source = TStatSource::sdsDD,
                                                         .Position = player->GetPrimaryPosition()},
          statistics::TRowName::LastInitial));
    }
    TReportAttrSort(FText.Order).Sort(rows);
    return rows;
  }

  void AddPlayers() {
    const auto rows = FindPlayers();
    if (rows.empty()) {
      FReport.Add(reports::TTitleLine{
          .Cell = {.Text = "No Players Available", .HAlign = THAlign::Center, .VAlign = reports::TVAlign::Center},
          .SpacingFactor = 3});
      return;
    }
    TEntyMajorLine table;
    for (const RColumn& column : FCard.HasStatuses() ? FText.RestedColumns : FText.Columns) {
      const char* heading = column.Id == aidIdentity ? "Player" : column.Id == aidaSpeed ? "Speed" : "";
      table.AddColumn({.Id = column.Id}, {.Text = heading, .HAlign = column.HAlign, .Width = column.Width});
    }
    table.AddHeadings();
    for (const auto& row : rows) table.AddRow(*row, {.TextColor = GetTeamColor(FSide)});
    FReport.Add(std::move(table));
  }

  TReportShell& FReport;
  const engine::TBaseballEngine& FGame;
  const TBenchReport FKind;
  const RKind FText;
  const TSide FSide, FBoxSide;
  const engine::TLineupCardForGame& FCard;
};

}  // namespace

TReportBenchAndBullpen::TReportBenchAndBullpen(const engine::TBaseballEngine& game, TBenchReport kind)
    : TReportShell("", {.X = 15, .Y = 15}) {
  TBenchBuilder(*this, game, kind).Build();
}

}  // namespace game
