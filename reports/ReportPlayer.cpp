#include "reports/ReportPlayer.h"

#include <span>

#include "platform/Text.h"
#include "reports/statistics/PositionText.h"
#include "reports/statistics/entities/ReportEntityStatsPlayer.h"
#include "storage/season/OrgStats.h"
#include "storage/teams/DataDisk.h"
#include "storage/teams/Organization.h"

namespace reports {

using enum statistics::TStatId;
using statistics::TReportEntityStatsPlayer;
using statistics::TStatDef;
using statistics::TStatId;
using statistics::TStatSource;

namespace {

struct RRating {
  TStatDef Def;
  const char* Label = "";  // empty: the statistic's own name
};

constexpr RRating PitchingRatings[] = {
    {{.Id = colSource}, "Pitching"},
    {{.Id = aidaBothPitGrades}, "Grade"},
    {{.Id = aidaBothDurabilities}, "Durability"},
    {{.Id = aidaStrikeouts}, "Strikeout"},
    {{.Id = aidaControl}, "Control"},
    {{.Id = aidaHomeRuns}, "Home Run"},
    {{.Id = aidaMoveToFirst}, "Move To First"},
    {{.Id = aidaWildPitch}, "Wild Pitch"},
    {{.Id = aidaHitsBatsmen}, "Hit Batsmen"},
    {{.Id = aidaBalk}, "Balk"},
};
constexpr RRating OffenseRatings[] = {
    {{.Id = colSource}, "Offense"},
    {{.Id = aidaBats}, "Bats"},
    {{.Id = aidaThrows}, "Throws"},
    {{.Id = aidaType}, "Type"},
    {{.Id = aidaPlatoon}, "Platoon"},
    {{.Id = aidaHitandRun}, "Hit and Run"},
    {{.Id = aidaSpeed}, "Speed"},
    {{.Id = aidaStealAllowance}, "Steal Allowance"},
    {{.Id = aidaStealSuccess}, "Steal Success"},
    {{.Id = aidaInjury}, "Injury"},
};
constexpr RRating DefenseRatings[] = {
    {{.Id = colSource}, "Defense"},
    {{.Id = aidaPositionRatingText, .Param = 1}},
    {{.Id = aidaCatcherFldandThr}},
    {{.Id = aidaPositionRatingText, .Param = 3}},
    {{.Id = aidaPositionRatingText, .Param = 4}},
    {{.Id = aidaPositionRatingText, .Param = 5}},
    {{.Id = aidaPositionRatingText, .Param = 6}},
    {{.Id = aidaPositionRatingText, .Param = 7}},
    {{.Id = aidaArm}},
    {{.Id = aidaPassedBall}, "Passed Ball"},
};

// A star beside the ratings that he has as a reliever, and beside his primary position.
constexpr TStatDef ReliefMarks[] = {{.Id = colBlank}, {.Id = aidaReliefIndicator}, {.Id = aidaReliefIndicator}};
constexpr TStatDef PositionMarks[] = {
    {.Id = colBlank},
    {.Id = aidaPrimePositionFlag, .Param = 1},
    {.Id = aidaPrimePositionFlag, .Param = 2},
    {.Id = aidaPrimePositionFlag, .Param = 3},
    {.Id = aidaPrimePositionFlag, .Param = 4},
    {.Id = aidaPrimePositionFlag, .Param = 5},
    {.Id = aidaPrimePositionFlag, .Param = 6},
    {.Id = aidaPrimePositionFlag, .Param = 7},
};

constexpr TStatId Pitching[] = {aidpER9, aidpW,  aidpL,  aidpPCT, aidpS,  aidpG,   aidspG, aidpCG, aidpIP, aidpH,
                                aidpR,   aidpER, aidpHR, aidpSO,  aidpBB, aidpIBB, aidpHB, aidpWP, aidpBK};
constexpr TStatId Batting[] = {aidbG,   aidbPA, aidbAB, aidbH,   aidbB2,  aidbB3, aidbHR, aidbTB,  aidbR,
                               aidbRBI, aidbSO, aidbBB, aidbIBB, aidbHBP, aidbSH, aidbSF, aidbGIDP};
constexpr TStatId BattingRates[] = {aidbAVG, aidbOBP,  aidbSLG,  aidbPRO, aidbISO, aidbSECA, aidbTA,
                                    aidbRCt, aidbRCpG, aidruASB, aidruSB, aidruCS, aidruSBP};
constexpr TStatId Fielding[] = {aidfG, aidfTC, aidfSC, aidfPO, aidfA, aidfE, aidfDP, aidfFLD, aidfTCG, aidfPB};
constexpr TStatId FieldingAt[] = {aidfG, aidfTC, aidfSC, aidfPO, aidfA, aidfE, aidfFLD, aidfTCG};

std::string MakeTitle(const TReportPlayer::RSubject& subject) {
  if (!subject.Player || !subject.Component) return "Player Report";
  const storage::RPlayerRecord& card = subject.Player->GetRecord();
  const std::string disk = subject.Component->GetOrganization().GetDataDisk().GetNameOrNone();
  const std::string age = card.HasOrigin && card.Age > 0 ? " - Age " + std::to_string(card.Age) : "";
  return platform::ToUpper(subject.Player->GetName(storage::TNameFormat::FirstLast)) + "  (" + disk + ")" + age;
}

class TPlayerBuilder {
public:
  TPlayerBuilder(TReportShell& report, const TReportPlayer::RSubject& subject)
      : FReport(report), FSubject(subject), FRatings({.Player = subject.Player}, {.Source = TStatSource::sdsYolt}) {}

  void Build() {
    if (FSubject.GameStats && IsModified()) AddModifiedNote();
    AddRatings();

    const auto season = GetSeason({.Batting = true,
                                   .Positions = storage::RStatsRequest::AllPositions,
                                   .Pitching = storage::TPitchingRole::All,
                                   .SeparateRelief = true});
    const storage::TSeasonStats* card = FSubject.Player->GetSeasonStats();
    if ((card && card->Pitching.Games > 0) || (season && season->Pitching))
      AddStatistics("Pitching", Red, Pitching, season);
    if ((card && card->Batting.Games > 0) || (season && season->Batting)) {
      AddStatistics("Batting", Blue, Batting, season);
      AddStatistics("Batting", Blue, BattingRates, season);
    }
    if ((card && card->Batting.FieldingGames > 0) || (season && season->Fielding)) {
      AddStatistics("Total Defense", Green, Fielding, season);
      AddPositions(card);
    }
  }

private:
  using TSeason = std::shared_ptr<const storage::TOrgPlayerStats>;

  TSeason GetSeason(const storage::RStatsRequest& request) const {
    if (!FSubject.Component) return nullptr;
    return std::make_shared<storage::TOrgPlayerStats>(FSubject.Player->GetId(), *FSubject.Component, request);
  }

  // His condition or the game has changed the card that he has on the data disk.
  bool IsModified() const {
    if (!FSubject.Component) return false;
    const auto* player = FSubject.Component->GetOrganization().GetDataDisk().GetPlayerById(FSubject.Player->GetId());
    return player && player->GetRecord() != FSubject.Player->GetRecord();
  }

  void AddModifiedNote() {
    FReport.Add(TTitleLine{.Cell = {.Text = " Yolt Ratings have been modified for or during game ",
                                    .HAlign = THAlign::Center,
                                    .VAlign = TVAlign::Center},
                           .SpacingFactor = 1.25,
                           .FrameColor = Ink});
    FReport.AddGap(0.5);
  }

  void AddRatings() {
    TReportsLine line;
    const bool isPitcher = FSubject.Player->GetPitchingGrades() != storage::TPitchingGrades::None;
    if (isPitcher) {
      line.AddReport(MakeRatings(PitchingRatings, Red));
      line.AddReport(MakeMarks(ReliefMarks));
      line.AddGap(4);
    }
    line.AddReport(MakeRatings(OffenseRatings, Blue));
    line.AddGap(isPitcher ? 5 : 4);
    line.AddReport(MakeRatings(DefenseRatings, Green));
    line.AddReport(MakeMarks(PositionMarks));
    FReport.Add(std::move(line));
  }

  TReportShell MakeRatings(std::span<const RRating> ratings, TColor color) const {
    TAttrMajorLine table;
    for (const RRating& rating : ratings) {
      const bool isHeading = &rating == &ratings.front();
      table.AddRow(rating.Def,
                   isHeading ? GetHeading(Board, rating.Label) : RRowFormat{.Text = rating.Label, .TextColor = color});
    }
    table.AddColumn(statistics::TTitleEntity(true), {.TextColor = Ink, .Width = 20});
    table.AddColumn(FRatings, {.HAlign = THAlign::Right, .Width = 8});
    return MakeReport(std::move(table));
  }

  TReportShell MakeMarks(std::span<const TStatDef> marks) const {
    TAttrMajorLine table;
    for (const TStatDef& mark : marks)
      table.AddRow(mark, &mark == &marks.front() ? GetHeading(Board) : RRowFormat{.TextColor = Ink});
    while (table.GetRows().size() < std::size(DefenseRatings)) table.AddRow({.Id = colBlank});
    table.AddColumn(FRatings, {.HAlign = THAlign::Center, .Width = 1});
    return MakeReport(std::move(table));
  }

  static TReportShell MakeReport(TAttrMajorLine table) {
    TReportShell report;
    report.Add(std::move(table));
    return report;
  }

  static RRowFormat GetHeading(TColor color, const char* label = "") {
    return {.Text = label, .TextColor = Chalk, .BackColor = color, .Override = true};
  }

  // The season of his card, the league's, and the game: as far as there are any.
  void AddStatistics(const char* label, TColor color, std::span<const TStatId> statistics, const TSeason& season,
                     int position = 0) {
    TEntyMajorLine table;
    table.AddColumn({.Id = colSource, .Param = position}, {.Text = label, .TextColor = Ink, .Width = WidthByPlace});
    for (const TStatId id : statistics) table.AddColumn({.Id = id, .Param = position}, {.HAlign = THAlign::Right});
    table.AddRow(statistics::TTitleEntity(false), GetHeading(color));
    const auto addRow = [&](TStatSource source) {
      const TReportEntityStatsPlayer row({.Player = FSubject.Player,
                                          .Component = FSubject.Component,
                                          .SeasonStats = FSubject.Player->GetSeasonStats(),
                                          .LeagueStats = season,
                                          .GameStats = FSubject.GameStats},
                                         {.Source = source, .OwnRatingsOnly = position == 0});
      table.AddRow(row, {.TextColor = color});
    };
    addRow(TStatSource::sdsDD);
    if (season) addRow(TStatSource::sdsQD);
    if (FSubject.GameStats && position == 0) addRow(TStatSource::sdsGM);
    FReport.AddGap(0.5);
    FReport.Add(std::move(table));
  }

  void AddPositions(const storage::TSeasonStats* card) {
    using statistics::CardOutfield;
    for (int position = ToInt(storage::TPosition::Pitcher); position <= CardOutfield; ++position) {
      const int inLeague = position == CardOutfield ? statistics::Outfield : position;
      const auto season = GetSeason({.Positions = statistics::GetPositionBits(inLeague)});
      const bool onCard = card && card->Extra.Positions[static_cast<std::size_t>(position - 1)].Games > 0;
      if (!onCard && !(season && season->Fielding)) continue;
      const std::string name = statistics::GetCardPositionText(position, statistics::TPositionForm::Name);
      AddStatistics(name.c_str(), Green, FieldingAt, season, position);
    }
    FReport.AddGap(0.5);
  }

  TReportShell& FReport;
  const TReportPlayer::RSubject& FSubject;
  const TReportEntityStatsPlayer FRatings;
};

}  // namespace

TReportPlayer::TReportPlayer(const RSubject& subject) : TReportShell(MakeTitle(subject)) {
  if (subject.Player) TPlayerBuilder(*this, subject).Build();
}

}  // namespace reports
