#pragma once

#include <map>
#include <string>
#include <vector>

#include "stats/reports/ReportCatalogue.h"

namespace support {

// A report's tables as a reader sees them.
struct RTable {
  using TRow = std::map<std::string, std::string>;  // by heading

  std::vector<std::string> Above, Headings;  // the texts since the table before it
  std::vector<std::vector<std::string>> Rows;
  std::string Below;

  TRow GetRow(std::size_t row) const {
    TRow cells;
    for (std::size_t i = 0; i < Headings.size(); ++i) cells[Headings[i]] = Rows[row][i];
    return cells;
  }
};

inline std::string Trimmed(const std::string& text) {
  const std::size_t first = text.find_first_not_of(' ');
  return first == std::string::npos ? "" : text.substr(first, text.find_last_not_of(' ') + 1 - first);
}

inline std::vector<RTable> GetTables(const reports::TReportShell& report) {
  std::vector<RTable> tables;
  std::vector<std::string> texts;
  for (const reports::TReportLine& line : report.GetLines()) {
    if (const auto* title = std::get_if<reports::TTitleLine>(&line)) {
      if (!title->Cell.Text.empty()) texts.push_back(Trimmed(title->Cell.Text));
    } else if (const auto* source = std::get_if<reports::TTableLine>(&line)) {
      RTable& table = tables.emplace_back(RTable{std::move(texts)});
      texts.clear();
      for (const auto& row : source->GetRows()) {
        auto& cells = table.Headings.empty() ? table.Headings : table.Rows.emplace_back();
        for (const auto& cell : row.Cells) cells.push_back(cell ? Trimmed(cell->Text) : "");
      }
    } else {
      for (const auto& part : std::get<reports::TReportsLine>(line).Parts) {
        if (part.Report) tables.push_back(GetTables(*part.Report).front());
      }
    }
  }
  if (!texts.empty() && !tables.empty()) tables.back().Below = texts.back();
  return tables;
}

// Each standard report with each of its parts, and a board of each type.
inline std::vector<stats::RReportRequest> GetAllRequests() {
  using stats::TReportKind;
  std::vector<stats::RReportRequest> requests;
  for (int number = 1; number <= static_cast<int>(TReportKind::StreakLeaders); ++number) {
    const auto kind = static_cast<TReportKind>(number);
    const int parts = kind == TReportKind::PlayerFielding ? 9 : kind == TReportKind::PlayerBatting ? 2 : 1;
    for (int part = 1; part <= parts; ++part)
      requests.push_back({kind, part, {.Teams = kind == TReportKind::TeamLeaderBoard}});
  }
  return requests;
}

}  // namespace support
