#include "reports/ReportLayout.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace reports {

namespace {

using RBand = TReportLayout::RBand;
using RBox = TReportLayout::RBox;
using TBoxKind = TReportLayout::TBoxKind;

// From the left or right edge of a cell to its text and to an inset rule, in thin lines.
constexpr int TextInset = 3, RuleInset = 5;
constexpr int HeadingTint = 25, StripeTint = 9;  // in percent

// Paper a little darker: under headings, and under every second row.
TColor GetTint(TColor background, int percent) {
  return storage::BlendColor(background, storage::MakeColor(155, 129, 63), percent, 100);
}

TColor GetRowColor(const RRowFormat& row, TColor background, bool isSecond) {
  if (row.BackColor != TColor::None) return row.BackColor;
  if (row.Override) return GetTint(background, HeadingTint);
  return isSecond ? GetTint(background, StripeTint) : TColor::None;
}

class TBandBuilder {
public:
  TBandBuilder(const TReportShell& report, const TTextMeasure& measure)
      : FReport(report), FMeasure(measure), FUnit(measure.GetUnit()), FBlankWidth(GetBlankWidth(measure)) {}

  // All lines are as wide as the widest, and tables share column widths: everything is measured before it is placed.
  std::vector<RBand> Build() {
    const std::vector<TReportLine>& lines = FReport.GetLines();
    FParts.resize(lines.size());
    for (FLine = 0; FLine < lines.size(); ++FLine)
      std::visit([this](const auto& line) { Measure(line); }, lines[FLine]);
    for (FLine = 0; FLine < lines.size(); ++FLine) {
      int width = 0;
      for (const RPart& part : FParts[FLine]) width += GetWidth(part);
      FWidth = std::max(FWidth, width);
    }
    for (FLine = 0; FLine < lines.size(); ++FLine) std::visit([this](const auto& line) { Place(line); }, lines[FLine]);
    return std::move(FBands);
  }

  int GetWidth() const { return FWidth; }

private:
  // What a line consists of from left to right: columns of a table, reports and gaps, or one text.
  struct RPart {
    int Width = 0;
    int SharedWidth = 0;            // the columns' number for it, below 0
    std::vector<RBand> Bands = {};  // a report's
  };

  int GetWidth(const RPart& part) const {
    return part.SharedWidth < 0 ? FSharedWidths.at(part.SharedWidth) : part.Width;
  }

  int GetTextWidth(const TValueCell& cell) const {
    return cell.Text.empty() ? 0 : FMeasure.GetTextWidth(cell.Text, cell.IsBold);
  }

  void Measure(const TTitleLine& title) { FParts[FLine].push_back({GetTextWidth(title.Cell) + 2 * TextInset * FUnit}); }

  void Measure(const TTableLine& table) {
    for (std::size_t i = 0; i < table.GetColumns().size(); ++i) {
      const int letters = table.GetColumns()[i].Width;
      const int room = letters > 0 ? 2 * TextInset * FUnit : 2 * FBlankWidth + 2 * FUnit;
      int width = std::max(letters, 0) * FBlankWidth + 2 * FUnit;
      for (const TTableLine::RRow& row : table.GetRows()) {
        const auto& cell = row.Cells[i];
        if (cell && !cell->Text.empty()) width = std::max(width, GetTextWidth(*cell) + room);
      }
      FParts[FLine].push_back({width, std::min(letters, 0)});
      if (letters < 0) FSharedWidths[letters] = std::max(FSharedWidths[letters], width);
    }
  }

  void Measure(const TReportsLine& line) {
    for (const TReportsLine::RPart& part : line.Parts) {
      if (!part.Report) {
        FParts[FLine].push_back({part.Gap * FBlankWidth});
        continue;
      }
      TBandBuilder builder(*part.Report, FMeasure);
      std::vector<RBand> bands = builder.Build();
      FParts[FLine].push_back({builder.GetWidth(), 0, std::move(bands)});
    }
  }

  RBand& AddBand(int height) {
    const int top = FBands.empty() ? 0 : FBands.back().Top + FBands.back().Height;
    return FBands.emplace_back(RBand{.Line = FLine, .Top = top, .Height = height});
  }

  static void AddGround(RBand& band, const RRect& rect, TColor color) {
    if (color != TColor::None) band.Boxes.push_back({TBoxKind::Ground, rect, color});
  }

  void AddFrame(RBand& band, TColor color) {
    if (color == TColor::None) return;
    const int width = FWidth, height = band.Height;
    band.Boxes.push_back({TBoxKind::Line, {0, 0, FUnit, height}, color});
    band.Boxes.push_back({TBoxKind::Line, {width - FUnit, 0, width, height}, color});
    band.Boxes.push_back({TBoxKind::Line, {0, 0, width, FUnit}, color});
    band.Boxes.push_back({TBoxKind::Line, {0, height - FUnit, width, height}, color});
  }

  void AddCell(RBand& band, const RRect& rect, const TValueCell& cell) {
    if (cell.Text.empty()) return;
    const int inset = TextInset * FUnit;
    const RRect text = {rect.Left + inset, rect.Top + FUnit, rect.Right - inset, rect.Bottom - FUnit};
    band.Boxes.push_back({TBoxKind::Text, text, cell.TextColor, &cell});
    if (cell.Rule != TRule::None) AddRule(band, rect, cell);
  }

  void AddRule(RBand& band, const RRect& rect, const TValueCell& cell) {
    RRect rule = rect;
    const bool isOnTop = cell.Rule == TRule::Top || cell.Rule == TRule::TopInset;
    (isOnTop ? rule.Bottom : rule.Top) = isOnTop ? rect.Top + FUnit : rect.Bottom - FUnit;
    if (cell.Rule == TRule::TopInset || cell.Rule == TRule::BottomInset) {
      if (cell.HAlign != THAlign::Left) rule.Left += RuleInset * FUnit;
      if (cell.HAlign != THAlign::Right) rule.Right -= RuleInset * FUnit;
    }
    band.Boxes.push_back({TBoxKind::Line, rule, cell.RuleColor});
  }

  void Place(const TTitleLine& title) {
    const double lines = title.Cell.Text.empty() ? title.SpacingFactor : std::max(title.SpacingFactor, 1.0);
    RBand& band = AddBand(GetLineHeight(FMeasure, lines));
    const RRect rect = {0, 0, FWidth, band.Height};
    AddGround(band, rect, title.BackColor);
    AddCell(band, rect, title.Cell);
    AddFrame(band, title.FrameColor);
  }

  void Place(const TTableLine& table) {
    bool isSecond = false;
    for (const TTableLine::RRow& row : table.GetRows()) {
      RBand& band = AddBand(GetLineHeight(FMeasure, row.Format.SpacingFactor));
      band.RepeatsOnPages = row.Format.RepeatOnPages;
      AddGround(band, {0, 0, FWidth, band.Height}, GetRowColor(row.Format, FReport.GetBackgroundColor(), isSecond));
      isSecond = !row.Format.Override && !isSecond;
      int left = 0;
      for (std::size_t i = 0; i < row.Cells.size(); ++i) {
        const int right = left + GetWidth(FParts[FLine][i]);
        if (row.Cells[i]) AddCell(band, {left, 0, right, band.Height}, *row.Cells[i]);
        left = right;
      }
      const TRule rule = row.Format.Rule;
      if (row.Format.Override && (rule == TRule::Top || rule == TRule::Bottom))  // as far as its ground
        AddRule(band, {left, 0, FWidth, band.Height}, {.Rule = rule, .RuleColor = row.Format.RuleColor});
    }
  }

  void Place(const TReportsLine&) {
    int height = 0;
    for (const RPart& part : FParts[FLine])
      if (!part.Bands.empty()) height = std::max(height, part.Bands.back().Top + part.Bands.back().Height);
    RBand& band = AddBand(height);
    int left = 0;
    for (const RPart& part : FParts[FLine]) {
      for (const RBand& inner : part.Bands) {
        for (RBox box : inner.Boxes) {
          box.Rect = {box.Rect.Left + left, box.Rect.Top + inner.Top, box.Rect.Right + left,
                      box.Rect.Bottom + inner.Top};
          band.Boxes.push_back(box);
        }
      }
      left += part.Width;
    }
  }

  const TReportShell& FReport;
  const TTextMeasure& FMeasure;
  const int FUnit, FBlankWidth;
  int FWidth = 0;
  std::size_t FLine = 0;                   // the one being worked on
  std::vector<std::vector<RPart>> FParts;  // of each line
  std::map<int, int> FSharedWidths;        // by the columns' negative numbers
  std::vector<RBand> FBands;
};

}  // namespace

int GetLineHeight(const TTextMeasure& measure, double lines) {
  return static_cast<int>(std::nearbyint(measure.GetTextHeight() * lines)) + 2 * measure.GetUnit();
}

int GetBlankWidth(const TTextMeasure& measure) {
  constexpr std::string_view Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
  return (measure.GetTextWidth(Letters, false) / 26 + 1) / 2;
}

TReportLayout::TReportLayout(const TReportShell& report, const TTextMeasure& measure) {
  TBandBuilder builder(report, measure);
  FBands = builder.Build();
  FWidth = builder.GetWidth();
}

void TReportLayout::Paint(TReportCanvas& canvas, int top, int bottom) const {
  auto band = std::ranges::upper_bound(FBands, top, {}, [](const RBand& b) { return b.Top + b.Height; });
  for (; band != FBands.end() && band->Top < bottom; ++band) {
    for (const RBox& box : band->Boxes) {
      const RRect rect = {box.Rect.Left, box.Rect.Top + band->Top, box.Rect.Right, box.Rect.Bottom + band->Top};
      if (box.Kind == TBoxKind::Text) {
        canvas.DrawText(rect, *box.Cell, box.Color);
      } else {
        canvas.Fill(rect, box.Color);
      }
    }
  }
}

}  // namespace reports
