#include "reports/statistics/PositionText.h"

namespace statistics {

namespace {

struct RPositionTexts {
  const char* Short;
  const char* Name;
  const char* Player;
  const char* Players;
  const char* Preposition;
};

constexpr RPositionTexts Texts[] = {
    {"NONE", "None", "Non-position player", "Non-position players", ""},
    {"P", "Pitcher", "Pitcher", "Pitchers", "at "},
    {"C", "Catcher", "Catcher", "Catchers", "at "},
    {"1B", "First Base", "First Baseman", "First Basemen", "at "},
    {"2B", "Second Base", "Second Baseman", "Second Basemen", "at "},
    {"3B", "Third Base", "Third Baseman", "Third Basemen", "at "},
    {"SS", "Shortstop", "Shortstop", "Shortstops", "at "},
    {"LF", "Left Field", "Left Fielder", "Left Fielders", "in "},
    {"CF", "Center Field", "Center Fielder", "Center Fielders", "in "},
    {"RF", "Right Field", "Right Fielder", "Right Fielders", "in "},
    {"DH", "Designated Hitter", "Designated Hitter", "Designated Hitters", "at "},
    {"OF", "Outfield", "Outfielder", "Outfielders", "in the "},
    {"UNK", "Multiple Positions", "Multi-position player", "Multi-position players", "in "},
};
constexpr RPositionTexts NoPosition = {"PLYR", "Player", "Player", "Players", ""};
constexpr RPositionTexts NoSuchPosition = {"", "", "", "", ""};

const RPositionTexts& GetTexts(int position) {
  if (position < 0) return NoPosition;
  return position <= SeveralPositions ? Texts[position] : NoSuchPosition;
}

}  // namespace

std::string GetPositionText(int position, TPositionForm form, RPositionTextOptions options) {
  const RPositionTexts& texts = GetTexts(position);
  std::string text = options.WithPreposition ? texts.Preposition : "";
  switch (form) {
    case TPositionForm::Short:
      text += texts.Short;
      break;
    case TPositionForm::Name:
      text += texts.Name;
      break;
    case TPositionForm::Player:
      text += texts.Player;
      break;
    case TPositionForm::Players:
      text += texts.Players;
      break;
  }
  return options.WithTotal ? text + " Total" : text;
}

std::string GetCardPositionText(int position, TPositionForm form) {
  return GetPositionText(position == 7 ? Outfield : position, form);
}

std::string GetPositionMenuCaption(int position) {
  if (position < 1 || position > 10) return "";
  if (position == 10) return "&0 DH";
  return "&" + std::to_string(position) + " " + Texts[position].Name;
}

}  // namespace statistics
