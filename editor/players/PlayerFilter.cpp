#include "editor/players/PlayerFilter.h"

namespace editor {

using enum TField;

namespace {

bool Holds(TFilterOperator relation, double difference) {
  switch (relation) {
    case TFilterOperator::Equal: return difference == 0;
    case TFilterOperator::NotEqual: return difference != 0;
    case TFilterOperator::Greater: return difference > 0;
    case TFilterOperator::GreaterOrEqual: return difference >= 0;
    case TFilterOperator::Less: return difference < 0;
    case TFilterOperator::LessOrEqual: break;
  }
  return difference <= 0;
}

bool OnlyStartsAndRelieves(const TPlayerRow& row) {
  constexpr int BothGrades = 1 << storage::group::StartingPitcher | 1 << storage::group::ReliefPitcher;
  return row.GetNumber(YoltALLPOS) == BothGrades;
}

TRowFilter MakeGradeFilter(TFilterOperator relation, const TPlayerRow& sample) {
  return [=](const TPlayerRow& row) {
    const bool byGrade = Holds(relation, row.Compare(Grade, sample));
    const bool byRelief = Holds(relation, row.Compare(YoltRelGrade, sample));
    const bool relieves = row.GetNumber(YoltRelGrade) > 0;
    if (OnlyStartsAndRelieves(sample)) return byRelief || (byGrade && !relieves);
    if (sample.GetNumber(YoltRelGrade) > 0) return byRelief && relieves;
    return byGrade && (!relieves || OnlyStartsAndRelieves(row));
  };
}

}  // namespace

TRowFilter MakeFilter(TField field, TFilterOperator relation, const TPlayerRow& sample) {
  if (field == Grade) return MakeGradeFilter(relation, sample);
  const bool mayBeMissing = field == Age || field == Th || field == HRP || field == TField::Team || field == LG;
  return [=](const TPlayerRow& row) {
    // A missing value is neither more nor less than anything.
    if (mayBeMissing && (row.IsEmpty(field) || sample.IsEmpty(field))) {
      return relation ==
             (row.IsEmpty(field) == sample.IsEmpty(field) ? TFilterOperator::Equal : TFilterOperator::NotEqual);
    }
    if (field == TField::Team) return Holds(relation, storage::CompareNames(row.GetText(field), sample.GetText(field)));
    return Holds(relation, row.Compare(field, sample));
  };
}

}  // namespace editor
