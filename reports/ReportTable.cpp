#include "reports/ReportTable.h"

#include "platform/NumberText.h"

namespace reports {

using statistics::RDataValue;
using statistics::TReportEntity;
using statistics::TStatDef;
using statistics::TValueStatus;

std::string GetValueText(const RDataValue& value) {
  constexpr const char* Nonsense = "oops";  // no row should answer so
  switch (value.Status) {
    case TValueStatus::None:
    case TValueStatus::NotAvailable: return "";
    case TValueStatus::Undefined: return std::holds_alternative<double>(value.Value) ? "-" : Nonsense;
    case TValueStatus::Heading: return value.IsText() ? std::string(value.GetText()) : Nonsense;
    case TValueStatus::Partial:
      if (value.IsText()) return Nonsense;
      break;
    case TValueStatus::Valid: break;
  }
  if (const int* number = std::get_if<int>(&value.Value)) return platform::IntToStrWidth(*number);
  if (const double* number = std::get_if<double>(&value.Value))
    return platform::FloatToStrWidth(*number, 1, value.Decimals);
  return std::string(value.GetText());
}

namespace {

TColor GetTextColor(const RDataValue& value, const RRowFormat& row, const RColumnFormat& column) {
  if (value.Status == TValueStatus::Partial) return Gray;
  if (!row.TextColor) return Ink;
  if (row.Override) return *row.TextColor;
  return column.TextColor.value_or(*row.TextColor);
}

TValueCell MakeCell(const RDataValue& value, const RRowFormat& row, const RColumnFormat& column) {
  const bool isHeading = value.Status == TValueStatus::Heading;
  TValueCell cell{.Text = GetValueText(value),
                  .IsBold = isHeading || row.Override,
                  .HAlign = column.HAlign,
                  .TextColor = GetTextColor(value, row, column),
                  .RuleColor = row.RuleColor};
  if (isHeading && !column.Text.empty()) {
    cell.Text = column.Text;
  } else if (isHeading && !row.Text.empty()) {
    cell.Text = row.Text;
  }
  if (row.Override || column.TakesRules) cell.Rule = row.Rule;
  return cell;
}

// There is no cell without a statistic, nor where both row and column suppress it.
std::optional<TValueCell> AskForCell(const TReportEntity& entity, TStatDef def, const RRowFormat& row,
                                     const RColumnFormat& column) {
  if (def.Id == statistics::TStatId::None || (row.Suppress && column.Suppress)) return std::nullopt;
  if (def.Source == statistics::TStatSource::sdsNONE) def.Source = entity.GetSource();
  return MakeCell(entity.GetValue(def), row, column);
}

}  // namespace

void TTableLine::AddColumnFormat(RColumnFormat format) {
  if (format.Width == WidthByPlace) format.Width = -1 - static_cast<int>(FColumnFormats.size());
  FColumnFormats.push_back(std::move(format));
}

void TEntyMajorLine::AddColumn(const TStatDef& def, RColumnFormat format) {
  FStatDefs.push_back(def);
  AddColumnFormat(std::move(format));
}

void TEntyMajorLine::AddRow(const TReportEntity& entity, const RRowFormat& format) {
  RRow& row = FRows.emplace_back(RRow{format, {}});
  for (std::size_t i = 0; i < FColumnFormats.size(); ++i)
    row.Cells.push_back(AskForCell(entity, FStatDefs[i], format, FColumnFormats[i]));
}

void TEntyMajorLine::AddHeadings(double lines) {
  AddRow(statistics::TTitleEntity(false), {.TextColor = Ink,
                                           .Rule = TRule::Bottom,
                                           .RuleColor = Green,
                                           .SpacingFactor = lines,
                                           .Override = true,
                                           .RepeatOnPages = true});
}

void TAttrMajorLine::AddRow(const TStatDef& def, const RRowFormat& format) {
  FStatDefs.push_back(def);
  FRows.push_back({format, {}});
}

void TAttrMajorLine::AddColumn(const TReportEntity& entity, const RColumnFormat& format) {
  AddColumnFormat(format);
  for (std::size_t i = 0; i < FRows.size(); ++i)
    FRows[i].Cells.push_back(AskForCell(entity, FStatDefs[i], FRows[i].Format, format));
}

}  // namespace reports
