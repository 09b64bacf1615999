#include "reports/statistics/PositionText.h"

namespace statistics {

namespace {

struct RPositionTexts {
  const char* Short;
  const char* Name;
  const char* Player;
  const char* Players;
};

constexpr RPositionTexts Texts[] = {
    {"NONE", "None", "Non-position player", "Non-position players"},
    {"P", "Pitcher", "Pitcher", "Pitchers"},
    {"C", "Catcher", "Catcher", "Catchers"},
    {"1B", "First Base", "First Baseman", "First Basemen"},
    {"2B", "Second Base", "Second Baseman", "Second Basemen"},
    {"3B", "Third Base", "Third Baseman", "Third Basemen"},
    {"SS", "Shortstop", "Shortstop", "Shortstops"},
    {"LF", "Left Field", "Left Fielder", "Left Fielders"},
    {"CF", "Center Field", "Center Fielder", "Center Fielders"},
    {"RF", "Right Field", "Right Fielder", "Right Fielders"},
    {"DH", "Designated Hitter", "Designated Hitter", "Designated Hitters"},
    {"OF", "Outfield", "Outfielder", "Outfielders"},
    {"UNK", "Multiple Positions", "Multi-position player", "Multi-position players"},
};
constexpr RPositionTexts NoPosition = {"PLYR", "Player", "Player", "Players"};
constexpr RPositionTexts NoSuchPosition = {"", "", "", ""};

const RPositionTexts& GetTexts(int position) {
  if (position < 0) return NoPosition;
  return position <= SeveralPositions ? Texts[position] : NoSuchPosition;
}

}  // namespace

std::string GetPositionText(int position, TPositionForm form) {
  const RPositionTexts& texts = GetTexts(position);
  switch (form) {
    case TPositionForm::Short: return texts.Short;
    case TPositionForm::Player: return texts.Player;
    case TPositionForm::Players: return texts.Players;
    default: return texts.Name;
  }
}

std::string GetCardPositionText(int position, TPositionForm form) {
  return GetPositionText(position == CardOutfield ? Outfield : position, form);
}

std::string GetPositionMenuCaption(int position) {
  if (!IsInLineup(position)) return "";
  if (position == ToInt(storage::TPosition::DesignatedHitter)) return "&0 DH";
  return "&" + std::to_string(position) + " " + Texts[position].Name;
}

}  // namespace statistics
