#include "editor/players/PlayerTable.h"

#include <algorithm>
#include <numeric>

#include "editor/players/ColumnSorts.h"

namespace editor {

using enum TField;

std::optional<int> TPlayerTable::IndexOfPlayer(const TPlayer& player) const {
  for (int row = 0; row < GetRowCount(); ++row) {
    if (&GetRow(row).GetPlayer() == &player) return row;
  }
  return std::nullopt;
}

std::vector<const TPlayer*> TPlayerTable::CollectVisiblePlayers() const {
  std::vector<const TPlayer*> players;
  for (const std::size_t place : FVisible) players.push_back(&FRows[place].GetPlayer());
  return players;
}

void TCDSPlayerList::Fill(const TTeam* team) {
  FRows.clear();
  FVisible.clear();
  if (!team) return;
  std::vector<const TPlayer*> roster;
  try {
    roster = team->GetRosterPlayers();
  } catch (const platform::EFileError& error) {
    GetDiskOf(*team).GetFailures().Keep(error);
  }

  // The players of a farm rest and get hurt in the season of the main organization.
  const TOrganization& organization = team->GetOrganization();
  const TOrganization& season = organization.IsFarm() ? *organization.GetPartner() : organization;
  FHasAIM = IsAIMActive(season);
  FTeamName = GetFullName(*team);
  storage::TPlayerGeneralSort byGroup({storage::TPlayerSortKey::RatingInGroup, storage::TPlayerSortKey::Name});
  for (const TPlayer* player : roster) {
    if (player) byGroup.Insert(*player);
  }
  TPlayerRowMaker maker(organization, season);
  for (const TPlayer* player : byGroup.GetPlayers()) {
    const bool isPitcher = player->IsPitcher();
    if (FKind != TKind::Farm && isPitcher != (FKind == TKind::Pitchers)) continue;
    TPlayerRow& row = FRows.emplace_back(maker.MakeRow(*player));
    row.Set(GS, row.GetNumber(GS), row.GetNumber(GS) > 0);
  }

  if (FKind == TKind::Pitchers) {
    const TRowOrder order = GetColumnSort(Grade, false).First;
    std::ranges::sort(FRows, [&order](const TPlayerRow& a, const TPlayerRow& b) { return ComesFirst(order, a, b); });
  }
  FVisible.resize(FRows.size());
  std::iota(FVisible.begin(), FVisible.end(), 0);
}

std::vector<RPlayerColumn> TCDSPlayerList::GetColumns() const {
  std::vector<RPlayerColumn> columns = {
      {Players, FKind == TKind::Farm ? "FARM TEAM - " + FTeamName : "Players - " + std::to_string(GetRowCount())}};
  const auto add = [&columns](std::initializer_list<TField> fields) {
    for (const TField field : fields) columns.push_back({field, std::string(GetTitle(field))});
  };
  if (FKind != TKind::Pitchers) add({POS, D, B, Sp, Th});
  if (FKind != TKind::Batters) add({T, Grade});
  if (FKind == TKind::Batters) columns.push_back({ARM, "Arm"});
  if (FKind == TKind::Pitchers) columns.insert(columns.end(), {{CTL, "Ctrl"}, {HRP, "HR"}, {GS, "GS"}});
  if (FKind == TKind::Farm) add({CTL});
  if (FHasAIM && FKind != TKind::Pitchers) add({PR, SF});
  if (FHasAIM && FKind != TKind::Batters) add({MRR, RF, MBF});
  return columns;
}

}  // namespace editor
