#pragma once

#include <string>

#include "reports/ReportColors.h"

namespace reports {

enum class THAlign { Left, Center, Right };
enum class TVAlign { Center, Bottom };

// A thin line along an edge of a cell. The inset ones leave a gap to the next column's.
enum class TRule { None, Top, TopInset, Bottom, BottomInset };

// A text and how it looks: one crossing of a table, or a line of its own.
struct TValueCell {
  std::string Text;  // in the code page of the files
  bool IsBold = false;
  THAlign HAlign = THAlign::Left;
  TVAlign VAlign = TVAlign::Bottom;
  TColor TextColor = Ink;
  TRule Rule = TRule::None;
  TColor RuleColor = Ink;
};

}  // namespace reports
