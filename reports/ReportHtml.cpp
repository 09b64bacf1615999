#include "reports/ReportHtml.h"

#include <array>
#include <cstdio>
#include <utility>

#include "platform/Files.h"
#include "platform/Installation.h"

namespace reports {

namespace {

// The title stands above the report, too. Empty rows are as high as others: tables beside each other belong together
// line by line.
constexpr std::string_view Style =
    "<STYLE>\r\n"
    "HTML { background: #fffdf7; color: #1b2b25; min-width: fit-content; print-color-adjust: exact; }\r\n"
    "HTML, TD { font: 15px/18px \"Roboto Condensed\", \"Arial Narrow\", Roboto, Arial, sans-serif; word-spacing: "
    "1.5px; }\r\n"
    "HEAD, TITLE { display: block; }\r\n"
    "TITLE { background: #1b342b; color: #fbf6e6; font-size: 20px; font-weight: bold; padding: 16px 24px; }\r\n"
    "BODY { margin: 16px 16px; width: fit-content; height: fit-content; }\r\n"
    "P { margin: 0; padding: 2px 8px; }\r\n"
    "TABLE { border-collapse: collapse; margin-bottom: 12px; }\r\n"
    "TD TABLE { break-inside: avoid; } TD P.band { break-after: avoid; }\r\n"
    "TR { height: 24px; }\r\n"
    "TD { padding: 3px 8px; white-space: nowrap; vertical-align: top; font-variant-numeric: tabular-nums; }\r\n"
    "TR:nth-child(odd):not(:only-child) { background: #f7f2e6; }\r\n"
    "U { text-decoration: none; }\r\n"
    ".blue { color: #1c4f82; } .red { color: #a32b2c; } .green { color: #2b6e4c; } .gray { color: #5b6b63; }\r\n"
    ".bold { font-weight: bold; }\r\n"
    ".heading { background: #e6dec9; }\r\n"
    ".over { border-top: 1px solid #1b2b25; } .under { border-bottom: 1px solid #2b6e4c; }\r\n"
    "P.apart { margin-top: 10px; } P.bold { margin-top: 22px; } P:first-child { margin-top: 0; }\r\n"
    "P.band + P.band:not(.apart) { margin-top: 0; }\r\n"
    ".band { background: #1b342b; color: #fbf6e6; padding: 3px 8px; }\r\n"
    ".band.blue { background: #1c4f82; } .band.red { background: #a32b2c; } .band.green { background: #2b6e4c; }\r\n"
    "</STYLE>\r\n";

// The page is paper: the light colors of a dark report get their dark counterparts.
constexpr std::pair<TColor, const char*> ColorClasses[] = {{Blue, "blue"}, {Sky, "blue"},    {Red, "red"},
                                                           {Coral, "red"}, {Green, "green"}, {Amber, "green"},
                                                           {Gray, "gray"}, {Silver, "gray"}};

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

std::string GetAlignment(const TValueCell& cell) {
  constexpr std::array Names = {" ALIGN=LEFT", " ALIGN=CENTER", " ALIGN=RIGHT"};
  return Names[static_cast<std::size_t>(cell.HAlign)];
}

std::string GetText(const TValueCell& cell, bool isUnderlined) {
  return isUnderlined ? "<U>" + Escape(cell.Text) + "</U>" : Escape(cell.Text);
}

// The CLASS attribute of a line or a cell, by which the style finds it. Most have none.
class TStyleClasses {
public:
  void Add(const char* name, bool applies = true) {
    if (applies) FNames += (FNames.empty() ? "" : " ") + std::string(name);
  }
  // On a colored ground, that color counts instead of the text's.
  void AddLooks(const TValueCell& cell, TColor ground) {
    const bool isBand = ground != TColor::None;
    Add("band", isBand);
    for (const auto& [color, name] : ColorClasses) Add(name, color == (isBand ? ground : cell.TextColor));
    Add("bold", cell.IsBold);
    Add("over", cell.Rule == TRule::Top || cell.Rule == TRule::TopInset);
  }
  std::string GetAttribute() const { return FNames.empty() ? "" : " CLASS=\"" + FNames + "\""; }

private:
  std::string FNames;
};

std::string WriteCell(const std::optional<TValueCell>& cell, const RRowFormat& row = {}) {
  TStyleClasses classes;
  classes.Add("heading", row.Override);
  classes.AddLooks(cell.value_or(TValueCell()), row.BackColor);
  if (!cell) return "<TD" + classes.GetAttribute() + "> </TD>\r\n";
  const bool isUnderlined = cell->Rule == TRule::Bottom || cell->Rule == TRule::BottomInset;
  const bool isBlank = cell->Text.find_first_not_of(' ') == std::string::npos;
  return "<TD" + GetAlignment(*cell) + classes.GetAttribute() + ">" + (isBlank ? " " : GetText(*cell, isUnderlined)) +
         "</TD>\r\n";
}

// Writes the lines of one report, from top to bottom.
class THtmlLines {
public:
  explicit THtmlLines(const TReportShell& report) {
    for (const TReportLine& line : report.GetLines()) std::visit([this](const auto& l) { Write(l); }, line);
  }
  const std::string& GetHtml() const { return FHtml; }

private:
  void Write(const TTitleLine& title) {
    const bool followsGap = std::exchange(FFollowsGap, title.Cell.Text.empty());
    if (title.Cell.Text.empty()) return;
    const bool isUnderlined = title.Cell.Rule != TRule::None;
    TStyleClasses classes;
    classes.Add("apart", followsGap);
    classes.Add("under", isUnderlined);
    classes.AddLooks(title.Cell, title.BackColor);
    FHtml +=
        "<P" + GetAlignment(title.Cell) + classes.GetAttribute() + ">" + GetText(title.Cell, isUnderlined) + "</P>\r\n";
  }

  void Write(const TTableLine& table) {
    FHtml += "<TABLE CELLSPACING=2 CELLPADDING=2>\r\n";
    for (const TTableLine::RRow& row : table.GetRows()) {
      FHtml += "<TR>\r\n";
      for (std::size_t i = 0; i < row.Cells.size(); ++i) {
        FHtml += WriteCell(IsHeadingAbove(table, row, i) ? FHeadings->Cells[i] : row.Cells[i], row.Format);
      }
      FHtml += "</TR>\r\n";
      if (row.Format.RepeatOnPages && !row.Format.Suppress) FHeadings = &row;
    }
    FHtml += "</TABLE>\r\n";
  }

  // In a window a table may leave a heading to the table above it. A browser doesn't put their columns below each
  // other.
  bool IsHeadingAbove(const TTableLine& table, const TTableLine::RRow& row, std::size_t column) const {
    return row.Format.RepeatOnPages && row.Format.Suppress && table.GetColumns()[column].Suppress && FHeadings &&
           FHeadings->Cells.size() == row.Cells.size();
  }

  void Write(const TReportsLine& line) {
    FHtml += "<TABLE CELLSPACING=2 CELLPADDING=2>\r\n<TR>\r\n";
    for (const TReportsLine::RPart& part : line.Parts) {
      FHtml += part.Report ? "<TD>\r\n<!BODY Embedded>\r\n" + THtmlLines(*part.Report).GetHtml() +
                                 "<!/BODY Embedded>\r\n</TD>\r\n"
                           : WriteCell({});
    }
    FHtml += "</TR>\r\n</TABLE>\r\n";
  }

  std::string FHtml;
  bool FFollowsGap = false;
  const TTableLine::RRow* FHeadings = nullptr;  // the last complete ones
};

}  // namespace

std::string WriteHTML(const TReportShell& report) {
  std::string html = "<HTML>\r\n<HEAD>\r\n<TITLE>" + Escape(report.GetTitle()) + "</TITLE>\r\n";
  return html.append(Style) + "</HEAD>\r\n<BODY>\r\n" + THtmlLines(report).GetHtml() + "</BODY>\r\n</HTML>\r\n";
}

void SaveReportAsHTML(const TReportShell& report, const std::filesystem::path& file) {
  const std::string html = WriteHTML(report);
  platform::GetDisk().Write(file, platform::TBytes(html.begin(), html.end()));
}

std::filesystem::path GetUnattendedFolder() {
  return platform::GetDataFolder() / "Reports";
}

std::filesystem::path SaveReportAsHTML(const TReportShell& report) {
  const std::filesystem::path folder = GetUnattendedFolder();
  platform::GetDisk().CreateFolder(folder);
  for (unsigned i = 0;; ++i) {
    std::array<char, 20> name;
    std::snprintf(name.data(), name.size(), "RPT%08X.html", i);
    if (platform::GetDisk().GetEntryKind(folder / name.data()) != platform::TEntryKind::None) continue;
    SaveReportAsHTML(report, folder / name.data());
    return folder / name.data();
  }
}

}  // namespace reports
