#pragma once

#include <algorithm>
#include <map>
#include <string>

#include "reports/ReportDevice.h"
#include "reports/ReportShell.h"

namespace reports {

// A row that answers with what it is given.
class TSampleEntity final : public statistics::TReportEntity {
public:
  using TValues = std::map<statistics::TStatId, statistics::RDataValue>;
  explicit TSampleEntity(TValues values) : FValues(std::move(values)) {}

  statistics::RDataValue GetValue(const statistics::TStatDef& def) const override {
    const auto value = FValues.find(def.Id);
    return value == FValues.end() ? statistics::RDataValue() : value->second;
  }

private:
  TValues FValues;
};

// A device with made-up letters, 10 wide and 20 high, that notes what is drawn on it.
class TSampleDevice final : public TTextMeasure, public TReportCanvas {
public:
  struct RText {
    RRect Rect;
    std::string Text;
    TColor Color;
  };

  int GetTextHeight() const override { return 20; }
  int GetTextWidth(std::string_view text, bool) const override { return 10 * static_cast<int>(text.size()); }
  int GetUnit() const override { return 1; }

  void Fill(const RRect&, TColor) override {}
  void DrawText(const RRect& rect, const TValueCell& cell, TColor color) override {
    Texts.push_back({rect, cell.Text, color});
  }

  const RText* Find(std::string_view text) const {
    const auto found = std::ranges::find(Texts, text, &RText::Text);
    return found == Texts.end() ? nullptr : &*found;
  }

  std::vector<RText> Texts;
};

// Names and hits of that many players, below a heading.
inline TEntyMajorLine MakeRoster(int players) {
  using enum statistics::TStatId;
  TEntyMajorLine table;
  table.AddColumn({.Id = aidIdentity}, {.Text = "Name", .Width = -1});
  table.AddColumn({.Id = aidbH}, {.HAlign = THAlign::Right, .Width = 6});
  table.AddRow(statistics::TTitleEntity(false), {.TextColor = Ink, .Override = true, .RepeatOnPages = true});
  for (int i = 1; i <= players; ++i) {
    table.AddRow(TSampleEntity({{aidIdentity, statistics::RDataValue("Player " + std::to_string(i))},
                                {aidbH, statistics::Whole(i)}}),
                 {.TextColor = Ink});
  }
  return table;
}

}  // namespace reports
