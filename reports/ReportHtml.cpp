#include "reports/ReportHtml.h"

#include <array>
#include <cstdio>

#include "platform/Files.h"
#include "platform/Installation.h"

namespace reports {

namespace {

// The title stands above the report, too. A table's first row has its headings, unless it has but one column. Empty
// rows are as high as others: tables beside each other belong together line by line.
constexpr std::string_view Style =
    "<STYLE>\r\n"
    "HEAD, TITLE { display: block; }\r\n"
    "TITLE { color: #1b2b25; font: bold 20px Roboto, Arial, sans-serif; margin: 24px 28px 0; }\r\n"
    "BODY { background: #fffdf7; margin: 16px 24px; width: fit-content; }\r\n"
    "P, TD { color: #1b2b25; font: 15px/18px Roboto, Arial, sans-serif; }\r\n"
    "P { margin: 8px 4px; }\r\n"
    "P[ALIGN=CENTER], TR:first-child > TD:not(:only-child) { font-weight: bold; }\r\n"
    "TABLE { border-collapse: collapse; margin-bottom: 16px; }\r\n"
    "TR { height: 24px; }\r\n"
    "TD { padding: 3px 8px; white-space: nowrap; vertical-align: top; font-variant-numeric: tabular-nums; }\r\n"
    "TR:nth-child(even) { background: #f7f2e6; }\r\n"
    "U { color: #2b6e4c; font-weight: bold; text-underline-offset: 3px; }\r\n"
    "</STYLE>\r\n";

// Names come from other people's files, too. Browsers take the numbers from 128 on as the code page means them; blanks
// in front of a name indent it.
std::string Escape(std::string_view text) {
  std::string html;
  for (const char c : text) {
    const auto code = static_cast<unsigned char>(c);
    if (c == '&' || c == '<' || c == '>' || code >= 128) {
      html += "&#" + std::to_string(code) + ";";
    } else if (c == ' ' && (html.empty() || html.ends_with("&nbsp;"))) {
      html += "&nbsp;";
    } else {
      html += c;
    }
  }
  return html;
}

std::string GetAlignment(const RCell& cell) {
  constexpr std::array Names = {" ALIGN=LEFT", " ALIGN=CENTER", " ALIGN=RIGHT"};
  return Names[static_cast<std::size_t>(cell.HAlign)];
}

std::string GetText(const RCell& cell, bool isUnderlined) {
  return isUnderlined ? "<U>" + Escape(cell.Text) + "</U>" : Escape(cell.Text);
}

std::string WriteLines(const TReportShell& report);

std::string WriteLine(const TTitleLine& title) {
  if (title.Cell.Text.empty()) return "";
  const std::string text = GetText(title.Cell, title.Cell.Rule != TRule::None);
  return "<P" + GetAlignment(title.Cell) + ">" + text + "</P>\r\n";
}

std::string WriteCell(const std::optional<RCell>& cell) {
  if (!cell) return "<TD> </TD>\r\n";
  const bool isUnderlined = cell->Rule == TRule::Bottom || cell->Rule == TRule::BottomInset;
  const bool isBlank = cell->Text.find_first_not_of(' ') == std::string::npos;
  return "<TD" + GetAlignment(*cell) + ">" + (isBlank ? " " : GetText(*cell, isUnderlined)) + "</TD>\r\n";
}

std::string WriteLine(const TTableLine& table) {
  std::string html = "<TABLE CELLSPACING=2 CELLPADDING=2>\r\n";
  for (const TTableLine::RRow& row : table.GetRows()) {
    html += "<TR>\r\n";
    for (const auto& cell : row.Cells) html += WriteCell(cell);
    html += "</TR>\r\n";
  }
  return html + "</TABLE>\r\n";
}

std::string WriteLine(const TReportsLine& line) {
  std::string html = "<TABLE CELLSPACING=2 CELLPADDING=2>\r\n<TR>\r\n";
  for (const TReportsLine::RPart& part : line.Parts) {
    html += part.Report ? "<TD>\r\n<!BODY Embedded>\r\n" + WriteLines(*part.Report) + "<!/BODY Embedded>\r\n</TD>\r\n"
                        : WriteCell({});
  }
  return html + "</TR>\r\n</TABLE>\r\n";
}

std::string WriteLines(const TReportShell& report) {
  std::string html;
  for (const TReportLine& line : report.GetLines())
    html += std::visit([](const auto& l) { return WriteLine(l); }, line);
  return html;
}

}  // namespace

std::string WriteHTML(const TReportShell& report) {
  std::string html = "<HTML>\r\n<HEAD>\r\n<TITLE>" + Escape(report.GetTitle()) + "</TITLE>\r\n";
  return html.append(Style) + "</HEAD>\r\n<BODY>\r\n" + WriteLines(report) + "</BODY>\r\n</HTML>\r\n";
}

void SaveReportAsHTML(const TReportShell& report, const std::filesystem::path& file) {
  const std::string html = WriteHTML(report);
  platform::GetDisk().Write(file, platform::TBytes(html.begin(), html.end()));
}

std::filesystem::path SaveReportAsHTML(const TReportShell& report) {
  const std::filesystem::path folder = platform::GetDataFolder() / "Reports";
  platform::GetDisk().CreateFolder(folder);
  for (unsigned i = 0;; ++i) {
    std::array<char, 20> name;
    std::snprintf(name.data(), name.size(), "RPT%08X.html", i);
    if (platform::GetDisk().Exists(folder / name.data())) continue;
    SaveReportAsHTML(report, folder / name.data());
    return folder / name.data();
  }
}

}  // namespace reports
