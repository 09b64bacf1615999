#include "editor/drafts/ReportDraftPicks.h"

#include <algorithm>
#include <span>

#include "editor/drafts/DraftRules.h"
#include "platform/Text.h"
#include "reports/statistics/entities/ReportEntityStatsPlayer.h"

namespace editor {
namespace {

using TChoices = std::span<const tDraftChoice>;

// Adds the tables of one report, each under its title. Their columns stand below each other.
class TPickTables {
public:
  TPickTables(reports::TReportShell& report, const TOrganization& organization, const TProfiles& profiles)
      : FReport(report), FOrganization(organization), FProfiles(profiles) {}

  // A round without picks stands there, too, unless it comes last.
  void AddRounds(TChoices choices) {
    for (int round = 1; !choices.empty(); ++round) {
      const TChoices picks = TakeWhile(choices, [round](const tDraftChoice& next) { return next.Round <= round; });
      AddTable("Round - " + std::to_string(round), picks, AllColumns);
    }
  }

  void AddTeams(TChoices choices) {
    while (!choices.empty()) {
      const TComponentId id = choices.front().Team;
      const TChoices picks = TakeWhile(choices, [id](const tDraftChoice& next) { return next.Team == id; });
      const TTeam* team = FOrganization.FindTeam(id);
      AddTable(team ? GetFullName(*team) : "Void", picks, AllColumns);
    }
  }

  void AddStages(TChoices choices) {
    while (!choices.empty()) {
      const int stage = choices.front().Round;
      const TChoices moves = TakeWhile(choices, [stage](const tDraftChoice& next) { return next.Round == stage; });
      if (stage == GetStage(TWaiverType::CutOnly)) {
        AddTable("Waiver Cut to Waiver List", moves, CutColumns);
      } else {
        const bool isFromList = stage == GetStage(TWaiverType::FromWaiverList);
        AddTable(isFromList ? "Waiver Draft from Waiver List" : "Waiver Draft from Available Players", moves,
                 WaiverColumns);
      }
    }
  }

private:
  static constexpr int CutColumns = 4, WaiverColumns = 6, AllColumns = 7;

  template <class TBelongs>
  static TChoices TakeWhile(TChoices& choices, TBelongs belongs) {
    const TChoices taken(choices.begin(), std::ranges::find_if_not(choices, belongs));
    choices = choices.subspan(taken.size());
    return taken;
  }

  void AddTable(std::string title, TChoices choices, int columnCount) {
    using enum statistics::TStatId;
    using enum statistics::TStatSource;
    const std::pair<statistics::TStatDef, const char*> columns[AllColumns] = {
        {{sdsNONE, colRank}, columnCount == CutColumns ? " " : "Pick #"},
        {{sdsNONE, colTeamCity}, "Team"},
        {{sdsDD, aidIdentity}, "Player"},
        {{sdsYolt, aidaPrimePosition}, "Pos"},
        {{sdsNONE, colScoutName}, "Scout"},
        {{sdsNONE, colGeneralManager}, "GM"},
        {{sdsNONE, colOriginalTeam}, "Orig. Team"}};
    reports::TEntyMajorLine table;
    for (int column = 0; column < columnCount; ++column) {
      table.AddColumn(columns[column].first, {.Text = columns[column].second, .Width = reports::WidthByPlace});
    }
    table.AddHeadings();
    for (const tDraftChoice& choice : choices) table.AddRow(MakeRow(choice), {.TextColor = reports::Ink});

    if (!FReport.GetLines().empty()) FReport.AddGap(0.5);
    reports::TTitleLine banner = reports::MakeBanner(std::move(title), reports::Blue);
    banner.PageBreak = reports::TPageBreak::Group;
    FReport.Add(std::move(banner));
    FReport.Add(std::move(table));
  }

  statistics::TReportEntityStatsPlayer MakeRow(const tDraftChoice& choice) const {
    const TPlayer* player = FOrganization.GetDataDisk().GetPlayerById(choice.Player);
    const TTeam *team = FOrganization.FindTeam(choice.Team), *original = FOrganization.FindTeam(choice.OriginalTeam);
    statistics::TReportEntityStatsPlayer row({.Player = player, .Component = team}, {},
                                             statistics::TRowName::LastFirst);
    row.RankNumber = choice.Pick;
    row.Draft = {.SubstituteName = choice.Note, .PassFlag = choice.Made, .VoidFlag = !team, .CutFlag = choice.Cut};
    if (original) row.Draft.OriginalTeam = original->GetCity();
    if (player && !choice.Cut) {
      if (const tUserScout* scout = FProfiles.GetScoutProfiles().Find(choice.Scout)) row.Draft.Scout = scout->Name;
      const tUserGM* manager = choice.GM > 0 ? FProfiles.GetGMProfiles().Find(choice.GM - 1) : nullptr;
      if (manager) row.Draft.GeneralManager = manager->Name;
    }
    return row;
  }

  reports::TReportShell& FReport;
  const TOrganization& FOrganization;
  const TProfiles& FProfiles;
};

}  // namespace

TDraftPicksReport::TDraftPicksReport(TDraftChoices choices, const TOrganization& organization,
                                     const TProfiles& profiles, const ROptions& options) {
  const bool isWaiver = options.Kind == TDraftKind::Waiver;
  SetTitle(organization.GetDataDisk().GetName() + " - " + platform::ToUpper(organization.GetName()) +
           (isWaiver ? " Waiver Draft Report" : " Draft Report"));
  if (!options.IsFullDraft) std::erase_if(choices, [](const tDraftChoice& choice) { return !choice.Made; });

  TPickTables tables(*this, organization, profiles);
  if (isWaiver) {
    tables.AddStages(choices);
  } else {
    std::ranges::stable_sort(choices, {}, &tDraftChoice::Pick);
    if (options.IsByTeam) std::ranges::stable_sort(choices, {}, &tDraftChoice::Team);
    options.IsByTeam ? tables.AddTeams(choices) : tables.AddRounds(choices);
  }
  if (choices.empty()) Add(reports::MakeLine("No player has been drafted yet.", reports::Ink));

  if (options.Picking) {
    const std::string words = isWaiver ? "The current waiver team is " : "The current team drafting is ";
    AddGap(0.5);
    Add(reports::MakeLine(words + GetFullName(*options.Picking), reports::Blue));
  }
  if (std::ranges::any_of(choices, [](const tDraftChoice& choice) { return !choice.Note.empty(); })) {
    AddGap(0.5);
    Add(reports::MakeLine("KEY - (Player Name) = Player to be drafted in the future", reports::Ink));
  }
}

}  // namespace editor
