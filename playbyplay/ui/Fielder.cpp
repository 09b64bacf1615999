#include "playbyplay/ui/Fielder.h"

#include <algorithm>

#include <QPainter>

#include "desktop/Colors.h"
#include "desktop/Fonts.h"
#include "desktop/Text.h"
#include "playbyplay/ui/PaletteEntries.h"
#include "playbyplay/ui/ReportOnFieldStatistics.h"
#include "reports/ReportLayout.h"
#include "reports/ui/ReportPainter.h"

namespace playbyplay {

using engine::TGameEvent;
using storage::tFOFieldPosition;
using storage::tFOPositionAlignment;
using storage::TSide;

namespace {

enum class TArrangement { DetailRight, DetailLeft, DetailBelow };

TArrangement GetArrangement(tFOFieldPosition position, bool batsLeft) {
  switch (position) {
    case tFOFieldPosition::foFirstBaseman:
    case tFOFieldPosition::foSecondBaseman:
    case tFOFieldPosition::foThirdBaseRunner:
    case tFOFieldPosition::foAwayManager: return TArrangement::DetailRight;
    case tFOFieldPosition::foThirdBaseman:
    case tFOFieldPosition::foShortStop:
    case tFOFieldPosition::foFirstBaseRunner:
    case tFOFieldPosition::foHomeManager: return TArrangement::DetailLeft;
    case tFOFieldPosition::foBatter: return batsLeft ? TArrangement::DetailRight : TArrangement::DetailLeft;
    default: return TArrangement::DetailBelow;
  }
}

QString Pad(const std::string& text) {
  return ' ' + desktop::ToQString(text) + ' ';
}

// Plates that touch share a line.
int GetSharedLeft(const QRect& plate) {
  return plate.isEmpty() ? 0 : plate.right();
}

int GetOffset(tFOPositionAlignment alignment, int size) {
  if (alignment == tFOPositionAlignment::alignCenter) return size / 2;
  return alignment == tFOPositionAlignment::alignRight ? size : 0;
}

}  // namespace

struct TFielder::RFigures {
  RFigures(TReportOnFieldStatistics report, const QWidget& label)
      : Report(std::move(report)), Layout(Report, reports::TFontMeasure(label.font(), label)) {}

  QSize GetSize() const {
    return {Layout.GetWidth() + 2 * Report.GetMargins().X, Layout.GetHeight() + 2 * Report.GetMargins().Y};
  }

  TReportOnFieldStatistics Report;
  reports::TReportLayout Layout;
};

TFielder::TFielder(const engine::TBaseballEngine& game, tFOFieldPosition position, QWidget* parent)
    : TMovablePanel(parent),
      FGame(game),
      FPosition(position),
      FAlignHorz(tFOPositionAlignment::alignNone),
      FAlignVert(tFOPositionAlignment::alignNone),
      FColors(storage::RFieldLayout().GetPalette(storage::TFieldPalette::Field)) {
  SetFontDescriptor({});
}

TFielder::~TFielder() = default;

void TFielder::SetAnchor(const QPoint& anchor) {
  FAnchor = anchor;
  Align();
}

void TFielder::SetAlignment(tFOPositionAlignment horizontal, tFOPositionAlignment vertical) {
  FAlignHorz = horizontal;
  FAlignVert = vertical;
  Align();
}

void TFielder::SetFontDescriptor(const storage::RFontDescriptor& descriptor) {
  QFont font = desktop::ApplyFontDescriptor(descriptor);
  if (!ShowsFigures()) font.setBold(true);
  setFont(font);
  Layout();
}

void TFielder::SetColors(const storage::TPalette& colors) {
  FColors = colors;
  Layout();
}

QColor TFielder::GetColor(int entry) const {
  return desktop::ToQColor(FColors.at(static_cast<std::size_t>(entry)));
}

void TFielder::Handle(const engine::RGameEvent& event) {
  switch (event.Kind) {
    case TGameEvent::OptionsChanged:
    case TGameEvent::GameReset:
    case TGameEvent::LineupApplied:
    case TGameEvent::HalfInningStarted:
    case TGameEvent::BatterUp:
    case TGameEvent::Pitch:
    case TGameEvent::CommandDone:
    case TGameEvent::DefenseChange:
    case TGameEvent::OffenseChange: UpdateDisplay(); break;
    default: break;
  }
}

void TFielder::UpdateDisplay() {
  RDisplayState state;
  if (!ShowsFigures() || FGame.GetLocalOptions().ShowStats) state = GetDisplayState(FGame, FPosition);
  if (state == FState) return;
  FState = std::move(state);
  Layout();
}

void TFielder::Layout() {
  const QSize size = Measure();
  resize(size);
  Align();
  setVisible(!size.isEmpty());
  update();
}

void TFielder::Align() {
  SetPosition(FAnchor - GetHook());
}

QPoint TFielder::GetHook() const {
  tFOPositionAlignment horizontal = FAlignHorz;
  if (FPosition == tFOFieldPosition::foBatter)
    horizontal = FState.BatsLeft ? tFOPositionAlignment::alignLeft : tFOPositionAlignment::alignRight;
  return {GetOffset(horizontal, width()), GetOffset(FAlignVert, height())};
}

QSize TFielder::Measure() {
  FFigures.reset();
  FPlates = {};
  if (FState.Side == TSide::None) return {0, 0};
  if (ShowsFigures()) {
    FFigures = std::make_unique<RFigures>(
        TReportOnFieldStatistics(FGame, FState.Side, FState.Player, FColors.at(FieldColor::Data)), *this);
    return FFigures->GetSize();
  }
  PlacePlates();
  return FPlates.Name.united(FPlates.Detail).united(FPlates.Action).size();
}

void TFielder::PlacePlates() {
  const int height = fontMetrics().height() + 2;
  const auto measure = [&](const std::string& text) {
    return text.empty() ? QRect() : QRect(0, 0, fontMetrics().horizontalAdvance(Pad(text)) + 2, height);
  };
  auto& [name, detail, action] = FPlates = {measure(FState.Name), measure(FState.Detail), measure(FState.Action)};
  if (FState.HasBall) name.setWidth(name.width() + height);

  switch (GetArrangement(FPosition, FState.BatsLeft)) {
    case TArrangement::DetailRight: detail.moveLeft(name.right()); break;
    case TArrangement::DetailLeft: {  // all end on the right: there a manager's name stays when he gives a sign
      const int right = std::max(GetSharedLeft(detail) + name.width() - 1, action.right());
      name.moveRight(right);
      detail.moveRight(name.left());
      action.moveRight(right);
      break;
    }
    case TArrangement::DetailBelow: {
      const int right = std::max(name.right(), detail.right());
      name.moveRight(right);
      detail.moveRight(right);
      detail.moveTop(name.bottom());
      break;
    }
  }
  action.moveTop(name.bottom());
}

int TFielder::GetNameColor() const {
  if (!FState.IsEligible) return FieldColor::Ineligible;
  const bool isManager = FPosition == tFOFieldPosition::foAwayManager || FPosition == tFOFieldPosition::foHomeManager;
  if (FState.Side == TSide::Visitors) return isManager ? FieldColor::VisitingManager : FieldColor::VisitingPlayer;
  return isManager ? FieldColor::HomeManager : FieldColor::HomePlayer;
}

void TFielder::paintEvent(QPaintEvent*) {
  QPainter painter(this);
  if (FFigures) {
    PaintPlate(painter, rect(), FieldColor::DataBorder, FieldColor::Data, {});
    painter.translate(FFigures->Report.GetMargins().X, FFigures->Report.GetMargins().Y);
    reports::TReportPainter canvas(painter, font());
    FFigures->Layout.Paint(canvas, 0, height());
    return;
  }
  PaintPlate(painter, FPlates.Name, FieldColor::NameBorder, GetNameColor(), FState.Name);
  if (FState.HasBall) PaintBall(painter);
  PaintPlate(painter, FPlates.Detail, FieldColor::DataBorder, FieldColor::Data, FState.Detail);
  PaintPlate(painter, FPlates.Action, FieldColor::StatusBorder, FieldColor::Status, FState.Action);
}

// Texts stand at the right end: the name leaves room for the ball.
void TFielder::PaintPlate(QPainter& painter, const QRect& plate, int border, int background,
                          const std::string& text) const {
  if (plate.isEmpty()) return;
  painter.setPen(GetColor(border));
  painter.setBrush(GetColor(background));
  painter.drawRect(plate.adjusted(0, 0, -1, -1));
  painter.setPen(GetColor(background + 1));
  painter.drawText(plate.adjusted(1, 1, -1, -1), Qt::AlignRight | Qt::AlignVCenter, Pad(text));
}

void TFielder::PaintBall(QPainter& painter) const {
  const int size = FPlates.Name.height();
  painter.save();
  painter.setRenderHint(QPainter::Antialiasing);
  painter.setPen(GetColor(FieldColor::BallBorder));
  painter.setBrush(GetColor(FieldColor::Ball));
  painter.drawEllipse(QRectF(FPlates.Name.topLeft(), QSizeF(size, size)).adjusted(3.5, 3.5, -3.5, -3.5));
  painter.restore();
}

void TFielder::MoveTo(const QRect& place) {
  SetAnchor(place.topLeft() + GetHook());
}

void TFielder::mouseDoubleClickEvent(QMouseEvent* event) {
  if (FState.Player == engine::NoPlayer || ShowsFigures()) return QWidget::mouseDoubleClickEvent(event);
  emit ReportRequested(FState.Side, FState.Player);
}

}  // namespace playbyplay
