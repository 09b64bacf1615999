#include "playbyplay/ui/ScoreboardLineup.h"

#include <algorithm>

#include <QMouseEvent>
#include <QPainter>

#include "desktop/Fonts.h"
#include "desktop/Text.h"
#include "engine/game/Engine.h"
#include "playbyplay/ui/PaletteEntries.h"
#include "reports/statistics/PositionText.h"
#include "storage/teams/Organization.h"

namespace playbyplay {

using engine::TGameEvent;
using storage::TPosition;
using storage::TSide;

constexpr int RowCount = 1 + engine::TLineupCard::SlotCount;  // the banner and the slots

TScoreboardLineup::TScoreboardLineup(const engine::TBaseballEngine& game, TSide side, QWidget* parent)
    : TScoreboardComponent(game, storage::TFieldPalette::Lineups, parent), FSide(side) {}

void TScoreboardLineup::Handle(const engine::RGameEvent& event) {
  switch (event.Kind) {
    case TGameEvent::OptionsChanged: setVisible(GetGame().GetLocalOptions().ShowSBLineups); break;
    case TGameEvent::TeamChanged:
    case TGameEvent::GameReset:
    case TGameEvent::LineupSlotChanged:
    case TGameEvent::HalfInningStarted:
    case TGameEvent::BatterUp:
    case TGameEvent::BatterDone: update(); break;
    default: break;
  }
}

QString TScoreboardLineup::GetBanner() const {
  const storage::TTeam* team = GetGame().GetLineupCard(FSide).GetTeam();
  if (team) return desktop::ToQString(team->GetCity());
  return FSide == TSide::Visitors ? tr("Visitor") : tr("Home");
}

QSize TScoreboardLineup::sizeHint() const {
  const int banner = fontMetrics().horizontalAdvance(GetBanner()) + 2 * FrameWidth + GetTextWidth("  ");
  return minimumSizeHint().expandedTo({banner, 0});
}

// Wide enough for everybody who may come in.
QSize TScoreboardLineup::minimumSizeHint() const {
  const engine::TLineupCard& card = GetGame().GetLineupCard(FSide);
  const int blanks = GetTextWidth("  ");
  int width = card.HasPlayers() ? 0 : 2 * FrameWidth + 21 * blanks + 4;
  for (int i = 0; i < card.GetPlayerCount(); ++i) {
    if (const storage::TPlayer* player = card.GetPlayer(static_cast<storage::TRosterIndex>(i))) {
      const int name = fontMetrics().horizontalAdvance(desktop::ToQString(player->GetRecord().LastName));
      width = std::max(width, name + 2 * FrameWidth + 6 * blanks + 4);
    }
  }
  return {width, RowCount * GetRowHeight() + 2 + 2 * FrameWidth};
}

// Before the first batter comes up the game still has the last one of the inning before.
int TScoreboardLineup::GetSlotAtBat() const {
  const engine::TBaseballEngine& game = GetGame();
  const bool isBatting = game.IsInProgress() && game.GetHalf().Batters > 0 && game.GetBattingSide() == FSide;
  return isBatting ? game.GetBattingSlot(FSide) : 0;
}

int TScoreboardLineup::GetFirstUpSlot() const {
  const engine::TBaseballEngine& game = GetGame();
  const bool hasBatted = game.GetInning() > 1 || (game.GetInning() == 1 && game.GetBattingSide() == TSide::Home);
  return hasBatted && game.GetFieldingSide() == FSide ? game.GetNextBattingSlot(FSide) : 0;
}

// The banner stands in the place of slot 0.
QRect TScoreboardLineup::GetRow(int slot) const {
  const int row = GetRowHeight();
  const int top = std::max(FrameWidth, (height() - RowCount * row - 2) / 2);
  return {FrameWidth, top + slot * row, width() - 2 * FrameWidth, row};
}

void TScoreboardLineup::paintEvent(QPaintEvent* event) {
  TScoreboardComponent::paintEvent(event);
  QPainter painter(this);
  const bool isHome = FSide == TSide::Home;
  const QRect banner = GetRow(0).adjusted(1, 1, -1, -1);
  painter.fillRect(banner, GetColor(isHome ? LineupsColor::HomeBanner : LineupsColor::VisitorsBanner));
  painter.setPen(GetColor(isHome ? LineupsColor::HomeBannerText : LineupsColor::VisitorsBannerText));
  desktop::PaintToFit(painter, banner, Qt::AlignHCenter, GetBanner());
  for (int slot = 1; slot <= GetGame().GetLineupCard(FSide).GetSlotsInUse(); ++slot) PaintSlot(painter, slot);
}

// Position, mark and name.
void TScoreboardLineup::PaintSlot(QPainter& painter, int slot) const {
  const engine::TLineupCard& card = GetGame().GetLineupCard(FSide);
  const storage::TPlayer* player = card.GetPlayer(card.GetSlotPlayer(slot));
  if (!player) return;
  const int sideColor = FSide == TSide::Home ? LineupsColor::HomeText : LineupsColor::VisitorsText;
  const int color = slot == GetSlotAtBat() ? LineupsColor::AtBatText : sideColor;
  const int blanks = GetTextWidth("  ");
  QRect rest = GetRow(slot).adjusted(2, 0, -2, 0);
  const auto paint = [&](int width, int textColor, Qt::Alignment alignment, const QString& text) {
    painter.setPen(GetColor(textColor));
    painter.drawText(QRect(rest.topLeft(), QSize(width, rest.height())), static_cast<int>(alignment | Qt::AlignVCenter),
                     text);
    rest.setLeft(rest.left() + width);
  };
  const TPosition position = card.GetSlotPosition(slot);
  if (position == TPosition::None) {
    paint(4 * blanks, LineupsColor::NoPositionMark, Qt::AlignLeft, "*");
  } else {
    const std::string text = statistics::GetPositionText(ToInt(position), statistics::TPositionForm::Short);
    paint(4 * blanks, color, Qt::AlignLeft, desktop::ToQString(text));
  }
  paint(blanks, LineupsColor::FirstUpMark, Qt::AlignRight, slot == GetFirstUpSlot() ? "*" : "");
  rest.setLeft(rest.left() + 1);
  paint(rest.width(), color, Qt::AlignLeft, desktop::ToQString(player->GetRecord().LastName));
}

void TScoreboardLineup::mouseDoubleClickEvent(QMouseEvent* event) {
  const engine::TLineupCard& card = GetGame().GetLineupCard(FSide);
  for (int slot = 1; slot <= card.GetSlotsInUse(); ++slot) {
    const storage::TRosterIndex player = card.GetSlotPlayer(slot);
    if (player != engine::NoPlayer && GetRow(slot).contains(event->pos())) emit ReportRequested(FSide, player);
  }
}

}  // namespace playbyplay
