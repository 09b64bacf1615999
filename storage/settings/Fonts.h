#pragma once

#include <string>
#include <string_view>

namespace storage {

// A font as settings hold it: "Arial",10,700,Italic.
struct RFontDescriptor {
  std::string Name;
  int Size = 0;    // in points
  int Weight = 0;  // 300 light, 400 normal, 500 medium, 700 bold
  bool Italic = false, Underline = false, StrikeOut = false;

  bool IsBold() const { return Weight > 400; }
  bool operator==(const RFontDescriptor&) const = default;
};

std::string FontDescriptorToStr(const RFontDescriptor& font);
RFontDescriptor StrToFontDescriptor(std::string_view text);

std::string ShowFontDescriptor(const RFontDescriptor& font);  // for people: Arial 10p Bold Italic

}  // namespace storage
