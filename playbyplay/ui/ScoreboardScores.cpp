#include "playbyplay/ui/ScoreboardScores.h"

#include <algorithm>

#include <QPainter>
#include <QPolygon>
#include <QTime>

#include "desktop/Text.h"
#include "engine/game/Engine.h"
#include "playbyplay/ui/PaletteEntries.h"
#include "storage/teams/Organization.h"

namespace playbyplay {

using storage::TSide;

namespace {

constexpr const char* StatusSample = "E 9  E 9  E 9 ";
constexpr const char* ClockSample = " 00:00 PM";
constexpr const char* GaugeSample = "  0000";

constexpr auto Left = Qt::AlignLeft | Qt::AlignVCenter, Right = Qt::AlignRight | Qt::AlignVCenter;

}  // namespace

// From left to right: the teams, as many innings as there is room for, and the totals.
struct TScoreboardScores::RLayout {
  int Digit = 0, Row = 0;  // the width of one and the height of the other
  int Top = 0;
  int Left = 0, TeamWidth = 0;
  int InningsLeft = 0, Innings = 0, FirstInning = 1;
  int TotalsLeft = 0, TotalWidth = 0;

  int GetRight() const { return TotalsLeft + 3 * TotalWidth; }
  int GetRule() const { return Top + Row; }
  int GetStatusTop() const { return Top + 3 * Row + 3; }
  int GetTop(TSide side) const { return Top + (side == TSide::Visitors ? 1 : 2) * Row + 3; }
};

TScoreboardScores::TScoreboardScores(const engine::TBaseballEngine& game, QWidget* parent)
    : TScoreboardComponent(game, storage::TFieldPalette::Scores, parent), FLineScore(game) {
  connect(&FSeconds, &QTimer::timeout, this, &TScoreboardScores::Blink);
  FSeconds.start(1000);
}

void TScoreboardScores::Handle(const engine::RGameEvent& event) {
  FLineScore.Handle(event);
  FIsCaptionLit = true;
  update();
}

void TScoreboardScores::Blink() {
  FIsCaptionLit = !FIsCaptionLit;
  update();  // the clock, too
}

QString TScoreboardScores::GetTeamName(TSide side) const {
  const storage::TTeam* team = GetGame().GetLineupCard(side).GetTeam();
  if (!team) return side == TSide::Visitors ? tr("Visitor") : tr("Home");
  const std::string name = team->GetName();
  return desktop::ToQString(name.empty() ? team->GetCity() : name);
}

int TScoreboardScores::GetNamesWidth() const {
  const auto getWidth = [this](TSide side) { return fontMetrics().horizontalAdvance(GetTeamName(side)); };
  return std::max(getWidth(TSide::Visitors), getWidth(TSide::Home)) + GetTextWidth("  ");
}

QSize TScoreboardScores::sizeHint() const {
  const int digit = GetTextWidth("0");
  const int width = std::max(GetNamesWidth(), GetTextWidth(StatusSample)) +
                    std::max(GetTextWidth("INN 00 BALL 0 STRIKE 0 OUT 0"), 30 * digit) +
                    std::max(GetTextWidth(ClockSample) + GetTextWidth(GaugeSample), 12 * digit);
  return {width + 2 * FrameWidth + 4, 4 * GetRowHeight() + 5 + 2 * FrameWidth};
}

// A narrow board leaves out the innings first, then the teams, the totals last.
TScoreboardScores::RLayout TScoreboardScores::GetLayout() const {
  RLayout layout{.Digit = GetTextWidth("0"), .Row = GetRowHeight()};
  const int room = width() - 2 * FrameWidth - 4;
  int used = 0;
  if (12 * layout.Digit < room) {
    layout.TotalWidth = 4 * layout.Digit;
    used = 3 * layout.TotalWidth;
    const int teamWidth = std::max(GetTextWidth("Game 000 "), GetNamesWidth());
    if (used + teamWidth < room) {
      layout.TeamWidth = teamWidth;
      layout.Innings = (room - used - teamWidth) / (3 * layout.Digit);
      used += teamWidth + layout.Innings * 3 * layout.Digit;
    }
  }
  layout.FirstInning = std::max(1, GetGame().GetInning() - layout.Innings + 1);
  layout.Top = std::max(FrameWidth, (height() - 4 * layout.Row - 2) / 2);
  layout.Left = std::max(FrameWidth, (width() - used) / 2);
  layout.InningsLeft = layout.Left + layout.TeamWidth;
  layout.TotalsLeft = layout.InningsLeft + layout.Innings * 3 * layout.Digit;
  return layout;
}

int TScoreboardScores::GetFirstInning() const {
  return GetLayout().FirstInning;
}

void TScoreboardScores::paintEvent(QPaintEvent* event) {
  TScoreboardComponent::paintEvent(event);
  QPainter painter(this);
  const RLayout layout = GetLayout();
  if (layout.TeamWidth > 0) PaintTeams(painter, layout);
  if (layout.TotalWidth > 0) {
    painter.setPen(GetColor(ScoresColor::FixedText));
    painter.drawLine(layout.InningsLeft, layout.GetRule(), layout.GetRight() - 1, layout.GetRule());
    PaintInnings(painter, layout);
    PaintTotals(painter, layout);
  }
  PaintStatus(painter, layout);
}

void TScoreboardScores::PaintTeams(QPainter& painter, const RLayout& layout) const {
  const auto paint = [&](int top, int color, const QString& text) {
    painter.setPen(GetColor(color));
    painter.drawText(QRect(layout.Left, top, layout.TeamWidth, layout.Row), Left, text);
  };
  if (GetGame().GetState() != engine::TGameState::BeforeGame && GetGame().IsSeries())
    paint(layout.Top, ScoresColor::GameNumber, tr("Game %1").arg(GetGame().GetSeriesGamesPlayed()));
  paint(layout.GetTop(TSide::Visitors), ScoresColor::Visitors, GetTeamName(TSide::Visitors));
  paint(layout.GetTop(TSide::Home), ScoresColor::Home, GetTeamName(TSide::Home));
}

void TScoreboardScores::PaintInnings(QPainter& painter, const RLayout& layout) const {
  for (int column = 0; column < layout.Innings; ++column) {
    const int inning = layout.FirstInning + column;
    const auto paint = [&](int top, int color, int number) {
      const int width = 3 * layout.Digit;
      painter.setPen(GetColor(color));
      painter.drawText(QRect(layout.InningsLeft + column * width, top, width, layout.Row), Right,
                       QString::number(number));
    };
    paint(layout.Top, ScoresColor::FixedText, inning);
    for (const TSide side : {TSide::Visitors, TSide::Home}) {
      if (const auto runs = FLineScore.GetRuns(side, inning))
        paint(layout.GetTop(side), ScoresColor::VariableText, *runs);
    }
  }
}

void TScoreboardScores::PaintTotals(QPainter& painter, const RLayout& layout) const {
  const auto paint = [&](int column, int top, const QString& text) {
    painter.drawText(QRect(layout.TotalsLeft + column * layout.TotalWidth, top, layout.TotalWidth, layout.Row), Right,
                     text);
  };
  painter.setPen(GetColor(ScoresColor::FixedText));
  for (int column = 0; column < 3; ++column) paint(column, layout.Top, QString("RHE"[column]));
  painter.setPen(GetColor(ScoresColor::VariableText));
  for (const TSide side : {TSide::Visitors, TSide::Home}) {
    const storage::RTeamTotals& totals = GetGame().GetLineupCard(side).GetTeamStats().Totals;
    const int top = layout.GetTop(side);
    paint(0, top, QString::number(totals.Runs));
    paint(1, top, QString::number(totals.Hits));
    paint(2, top, QString::number(totals.Errors));
  }
}

void TScoreboardScores::PaintStatus(QPainter& painter, const RLayout& layout) const {
  const int top = layout.GetStatusTop();
  int left = layout.Left;
  const auto paint = [&](int width, int color, Qt::Alignment alignment, const QString& text) {
    painter.setPen(GetColor(color));
    painter.drawText(QRect(left, top, width, layout.Row), static_cast<int>(alignment), text);
    left += width;
  };
  const int captionWidth = GetTextWidth(StatusSample);
  paint(captionWidth, ScoresColor::ScoreKeeper, Left,
        FIsCaptionLit ? desktop::ToQString(FLineScore.GetCaption()) : QString());

  const engine::TBaseballEngine& game = GetGame();
  left = std::max(left, layout.InningsLeft);
  const struct {
    const char* Label;
    int Digits, Value;
  } counts[] = {{"INN ", 2, game.GetInning()},
                {" BALL ", 1, game.GetBalls()},
                {" STRIKE ", 1, game.GetStrikes()},
                {" OUT ", 1, game.GetOuts()}};
  for (const auto& [label, digits, value] : counts) {
    paint(GetTextWidth(label), ScoresColor::FixedText, Right, label);
    paint(digits * layout.Digit, ScoresColor::VariableText, Right, QString::number(value));
  }

  const int gaugeWidth = GetTextWidth(GaugeSample), clockWidth = GetTextWidth(ClockSample);
  const QRect gauge(layout.GetRight() - gaugeWidth, top, gaugeWidth, layout.Row);
  const QRect clock(gauge.left() - clockWidth, top, clockWidth, layout.Row);
  if (left < clock.left()) {
    painter.fillRect(clock.adjusted(1, 1, -1, -1), GetColor(ScoresColor::ClockBackground));
    painter.setPen(GetColor(ScoresColor::ClockText));
    painter.drawText(clock, Right, QTime::currentTime().toString("h:mmap") + " ");
  }
  if (game.IsGaugeShown()) PaintGauge(painter, gauge);
}

// A pennant in the wind: it stands out to the right and rises when the wind blows out, it sinks when it blows in.
void TScoreboardScores::PaintGauge(QPainter& painter, const QRect& area) const {
  const int digit = GetTextWidth("0"), row = area.height();
  const int wind = GetGame().GetGaugeValue();
  QPoint tip(area.left() + digit, area.top() + row / 2);
  QColor color(242, 194, 87);
  if (wind > 0) {
    tip = {area.right() + 1 - (4 - wind) * digit, area.top() + row / 5 + 1};
    color = QColor(108, 181, 120);
  } else if (wind < 0) {
    tip = {area.right() + 1 - (wind + 4) * digit, area.top() + row - row / 5 - 1};
    color = QColor(226, 91, 78);
  }
  painter.save();
  painter.setRenderHint(QPainter::Antialiasing);
  painter.setPen(Qt::NoPen);
  painter.setBrush(color);
  painter.drawPolygon(QPolygon({{area.left(), area.top() + 1}, {area.left(), area.bottom()}, tip}));
  painter.restore();
}

}  // namespace playbyplay
