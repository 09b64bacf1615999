#pragma once

// What the colors of a ballpark's palettes stand for. The ballpark's file has them in this order.
namespace playbyplay {

// The palettes of the scoreboard begin with these two.
namespace PanelColor {
enum : int { Border, Background, FirstOwn };
}  // namespace PanelColor

namespace ScoresColor {
enum : int {
  Visitors = PanelColor::FirstOwn,
  Home,
  FixedText,
  VariableText,
  GameNumber,
  ScoreKeeper,
  ClockBackground,
  ClockText
};
}  // namespace ScoresColor

namespace ViewerColor {
enum : int { VisitorsText = PanelColor::FirstOwn, HomeText, OutcomeText, CommentaryText, FinalBackground, FinalText };
}  // namespace ViewerColor

namespace LineupsColor {
enum : int {
  VisitorsBanner = PanelColor::FirstOwn,
  VisitorsBannerText,
  VisitorsText,
  HomeBanner,
  HomeBannerText,
  HomeText,
  AtBatText,
  FirstUpMark,
  NoPositionMark
};
}  // namespace LineupsColor

// Each plate's background is followed by the color of its text.
namespace FieldColor {
enum : int {
  NameBorder,
  VisitingPlayer,
  VisitingPlayerText,
  VisitingManager,
  VisitingManagerText,
  HomePlayer,
  HomePlayerText,
  HomeManager,
  HomeManagerText,
  Ineligible,
  IneligibleText,
  DataBorder,
  Data,
  DataText,
  StatusBorder,
  Status,
  StatusText,
  BallBorder,
  Ball
};
}  // namespace FieldColor

}  // namespace playbyplay
