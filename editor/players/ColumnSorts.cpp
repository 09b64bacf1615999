#include "editor/players/ColumnSorts.h"

#include <algorithm>

namespace editor {

using enum TField;

namespace {

using TKey = storage::TPlayerSortKey;

RSortField Down(TField field) {
  return {field, true};
}

// The highest in all these fields first, then the lowest.
RColumnSort HighestFirst(std::vector<TField> fields, TKey key = TKey::None, std::optional<TField> needs = {}) {
  RColumnSort sort{fields.front(), {}, {}, key, needs};
  for (const TField field : fields) {
    sort.First.push_back(Down(field));
    sort.Second.push_back({field});
  }
  return sort;
}

const RColumnSort ColumnSorts[] = {
    {Players, {{Players}}, {Down(Players)}, TKey::Name},
    {POS, {{POS}, Down(ZeroPitD), Down(YoltPGOnly)}, {Down(POS), Down(ZeroPitD), Down(YoltPGOnly)}},
    {D, {Down(D), Down(Players)}, {Down(D)}, TKey::RatingInGroup},
    {Th, {Down(Th), {POS}, Down(D)}, {{Th}, {POS}, Down(D)}, TKey::RatingInGroup, Th},
    {Grade, {{BoP}, Down(Grade), Down(CTL)}, {Down(BoP), Down(Grade), {CTL}}, TKey::EarnedRunAverage, Grade},
    {CTL, {Down(CTL), {BoP}, Down(Grade)}, {{CTL}, {BoP}, Down(Grade)}, TKey::EarnedRunAverage, Grade},
    HighestFirst({AVG, OBP, SLG, ISO}, TKey::BattingAverage),
    HighestFirst({OBP, AVG, SLG, ISO}, TKey::OnBasePercentage),
    HighestFirst({SLG, AVG, OBP, ISO}, TKey::SluggingAverage),
    HighestFirst({OPS, AVG, OBP, ISO}),
    HighestFirst({ISO, AVG, OBP, SLG}),
    HighestFirst({RCpG, RC}, TKey::RunsCreatedPerGame),
    HighestFirst({RC, RCpG}, TKey::RunsCreated),
    {ERA, {{ERA}, Down(IP)}, {Down(ERA), Down(IP)}, TKey::EarnedRunAverage, Grade},
    {BB9, {{BB9}, {IP}}, {Down(BB9), Down(IP)}, TKey::WalksPerNine, Grade},
    HighestFirst({SO9, IP}, TKey::StrikeoutsPerNine, Grade),
    HighestFirst({GS, IP}, TKey::GamesStarted, Grade),
    HighestFirst({HRP}, TKey::GamesStarted, Grade),
    {IP, {Down(IP), {ERA}}, {{IP}, {ERA}}, TKey::OutsPitched, IP},
    {STA, {{STA}, {STS}}, {Down(STA), {STS}}},
    {STS, {Down(STS), {STA}}, {{STS}, {STA}}},
    HighestFirst({PR, SF}),
    HighestFirst({SF, PR}),
    HighestFirst({MRR, RF, MBF}),
    HighestFirst({RF, MRR, MBF}),
    HighestFirst({MBF, MRR, RF}),
    {TField::Team,
     {{TField::Team}, {POS}, Down(ZeroPitD), Down(YoltPGOnly)},
     {{TField::Team}, Down(POS), Down(ZeroPitD), Down(YoltPGOnly)},
     TKey::Team},
    {Rating, {Down(Rating)}, {Down(Rating)}, TKey::Value},
};

}  // namespace

bool ComesFirst(const TRowOrder& order, const TPlayerRow& a, const TPlayerRow& b) {
  for (const auto [field, isDescending] : order) {
    if (const int difference = a.Compare(field, b)) return (difference > 0) == isDescending;
  }
  const int byName = a.Compare(Players, b);
  return byName != 0 ? byName < 0 : a.GetPlayer().GetId() < b.GetPlayer().GetId();
}

RColumnSort GetColumnSort(TField column, bool byRating) {
  if (column == POS && byRating) return {POS, {{POS}, Down(Rating)}, {Down(POS), Down(Rating)}};
  const auto* found = std::ranges::find(ColumnSorts, column, &RColumnSort::Column);
  return found != std::end(ColumnSorts) ? *found : HighestFirst({column});
}

}  // namespace editor
