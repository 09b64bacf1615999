#pragma once

#include <string>
#include <vector>

#include "reports/ReportShell.h"

namespace support {

// A report line by line, without colours and widths: the cells of a row stand between bars, what isn't shown is empty.
inline std::vector<std::string> GetText(const reports::TReportShell& report) {
  std::vector<std::string> text;
  for (const reports::TReportLine& line : report.GetLines()) {
    if (const auto* title = std::get_if<reports::TTitleLine>(&line)) {
      text.push_back(title->Cell.Text);
    } else if (const auto* table = std::get_if<reports::TTableLine>(&line)) {
      for (const auto& row : table->GetRows()) {
        std::string& cells = text.emplace_back();
        for (const auto& cell : row.Cells) cells += (cell ? cell->Text : "") + "|";
      }
    } else {
      for (const auto& part : std::get<reports::TReportsLine>(line).Parts) {
        if (!part.Report) continue;
        const auto inner = GetText(*part.Report);
        text.insert(text.end(), inner.begin(), inner.end());
      }
    }
  }
  return text;
}

}  // namespace support
