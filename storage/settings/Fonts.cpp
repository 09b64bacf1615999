#include "storage/settings/Fonts.h"

#include <array>

#include "storage/files/Texts.h"

namespace storage {

namespace {

constexpr std::array<std::string_view, 3> Styles = {"Italic", "Underline", "StrikeOut"};

}  // namespace

std::string FontDescriptorToStr(const RFontDescriptor& font) {
  std::string text = '"' + font.Name + "\"," + std::to_string(font.Size) + ',' + std::to_string(font.Weight);
  if (font.Italic) text += ",Italic";
  if (font.Underline) text += ",Underline";
  if (font.StrikeOut) text += ",StrikeOut";
  return text;
}

RFontDescriptor StrToFontDescriptor(std::string_view text) {
  RFontDescriptor font;
  int done = 0;  // the last field that had what belongs there
  for (const RToken& token : ScanTokens(text, Styles)) {
    const TTokenKind expected = token.Field == 1   ? TTokenKind::Quoted
                                : token.Field <= 3 ? TTokenKind::Number
                                                   : TTokenKind::Word;
    if (token.Field == done || token.Kind != expected) continue;
    done = token.Field;
    if (token.Field == 1) {
      font.Name = token.Text;
    } else if (token.Field == 2) {
      const int size = ParseInt(token.Text).value_or(0);
      if (size >= 1 && size <= 255) font.Size = size;
    } else if (token.Field == 3) {
      const int weight = ParseInt(token.Text).value_or(0);
      if (weight >= 0 && weight <= 999) font.Weight = weight;
    } else {
      (token.Text == Styles[0] ? font.Italic : token.Text == Styles[1] ? font.Underline : font.StrikeOut) = true;
    }
  }
  return font;
}

std::string ShowFontDescriptor(const RFontDescriptor& font) {
  std::string text = font.Name + ' ' + std::to_string(font.Size) + "p ";
  if (font.Weight > 0 && font.Weight < 400) text += "Light ";
  if (font.IsBold()) text += font.Weight < 600 ? "Medium " : "Bold ";
  if (font.Italic) text += "Italic ";
  if (font.Underline) text += "Underline ";
  if (font.StrikeOut) text += "StrikeOut ";
  return text;
}

}  // namespace storage
