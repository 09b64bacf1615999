#include "game/FieldView.h"

#include <algorithm>
#include <utility>

#include <QPaintEvent>
#include <QPainter>

#include "desktop/ScreenScale.h"
#include "engine/game/Engine.h"

namespace game {

using playbyplay::TFielder;
using storage::RFieldLayout;
using storage::RFieldPoint;
using storage::TFieldFont;
using storage::TFieldPalette;
using storage::tFOFieldPosition;
using storage::tFOScoreboardMode;
using storage::TScoreboardPlace;
using storage::TSide;

namespace {

constexpr int FigureCount = std::tuple_size_v<decltype(RFieldLayout::Figures)>;

QSize GetShownSize(const QWidget& panel) {
  return panel.isHidden() ? QSize(0, 0) : panel.sizeHint();
}

RFieldPoint& At(RFieldLayout& layout, TScoreboardPlace place) {
  return layout.ScoreboardPlaces[static_cast<std::size_t>(place)];
}

const RFieldPoint& At(const RFieldLayout& layout, TScoreboardPlace place) {
  return layout.ScoreboardPlaces[static_cast<std::size_t>(place)];
}

}  // namespace

TFieldView::TFieldView(const engine::TBaseballEngine& game, const std::vector<playbyplay::TPlayLine>& lines,
                       const playbyplay::TQueryCommand& query, const RBallpark& ballpark)
    : FGame(game),
      FFieldOptions(ballpark.Options),
      FFieldBitmap(ballpark.Picture),
      FScoresPanel(game, this),
      FVisitorsLineupPanel(game, TSide::Visitors, this),
      FHomeLineupPanel(game, TSide::Home, this),
      FViewer(game, lines, this),
      FScoreboard{&FScoresPanel, &FVisitorsLineupPanel, &FHomeLineupPanel, &FViewer},
      FBeginPlayBar(query, this),
      FDefenseDecisionBar(game, playbyplay::TSpeedBarDecisions::TKind::Defense, query, this),
      FOffenseDecisionBar(game, playbyplay::TSpeedBarDecisions::TKind::Offense, query, this) {
  setAttribute(Qt::WA_OpaquePaintEvent);
  for (playbyplay::TScoreboardComponent* panel : FScoreboard) {
    panel->OnGetGroupRect = [this] { return GetScoreboardGroupRect(); };
    connect(panel, &playbyplay::TMovablePanel::EndMove, this, &TFieldView::DropPanel);
  }
  for (int i = 0; i < FigureCount; ++i) {
    auto& label = *FFielders.emplace_back(std::make_unique<TFielder>(game, static_cast<tFOFieldPosition>(i), this));
    connect(&label, &TFielder::EndMove, this, [this, &label] { DropFielder(label); });
    connect(&label, &TFielder::ReportRequested, this, &TFieldView::ReportRequested);
  }
  for (playbyplay::TScoreboardLineup* panel : {&FVisitorsLineupPanel, &FHomeLineupPanel})
    connect(panel, &playbyplay::TScoreboardLineup::ReportRequested, this, &TFieldView::ReportRequested);
  connect(&FViewer, &playbyplay::TScoreboardViewer::Interrupted, this, &TFieldView::Interrupted);
  connect(&FBeginPlayBar, &playbyplay::TSpeedBarBeginPlay::CommandChosen, this, &TFieldView::CommandChosen);
  connect(&FBeginPlayBar, &playbyplay::TMovablePanel::EndMove, this,
          [this] { DropDecisionPanel(FBeginPlayBar.pos()); });
  for (playbyplay::TSpeedBarDecisions* bar : {&FDefenseDecisionBar, &FOffenseDecisionBar})
    connect(bar, &playbyplay::TSpeedBarDecisions::CommandChosen, this, &TFieldView::CommandChosen);
  for (QWidget* bar : std::initializer_list<QWidget*>{&FBeginPlayBar, &FDefenseDecisionBar, &FOffenseDecisionBar})
    bar->raise();
  FBeginPlayBar.hide();
}

// The scoreboard first: while the viewer keeps the game waiting, labels and buttons still show what was before. Nobody
// sees them while the window is minimized.
void TFieldView::Handle(const engine::RGameEvent& event) {
  if (FIsAsleep) return FScoresPanel.Handle(event);  // it keeps the scorer's notes
  for (playbyplay::TScoreboardComponent* panel : FScoreboard) panel->Handle(event);
  if (event.Kind > engine::TGameEvent::BackgroundSound && window()->isMinimized()) return;
  for (const auto& label : FFielders) label->Handle(event);
  FBeginPlayBar.Handle(event);
  FDefenseDecisionBar.Handle(event);
  FOffenseDecisionBar.Handle(event);
  if (event.Kind == engine::TGameEvent::OptionsChanged || event.Kind == engine::TGameEvent::TeamChanged) Relayout();
  if (event.Kind == engine::TGameEvent::GameStarted || event.Kind == engine::TGameEvent::TeamChanged) FViewer.update();
}

void TFieldView::CatchUp() {
  Relayout();
  for (const auto& label : FFielders) label->UpdateDisplay();
  update();
}

void TFieldView::SetAsleep(bool isAsleep) {
  if (std::exchange(FIsAsleep, isAsleep) == isAsleep) return;
  setUpdatesEnabled(!isAsleep);
  if (isAsleep) return;
  FViewer.Handle({engine::TGameEvent::GameReset});  // its lines are gone
  Handle({engine::TGameEvent::OptionsChanged});
  try {
    ApplyBallpark(FFieldOptions);
  } catch (const std::exception&) {  // the park that came meanwhile has a damaged picture: the former one stays
    ShowBallpark({FFieldOptions, FFieldBitmap});
  }
}

QWidget* TFieldView::GetPanelAt(const QPoint& globalPosition) const {
  QWidget* panel = childAt(mapFromGlobal(globalPosition));
  while (panel && panel->parentWidget() != this) panel = panel->parentWidget();
  return panel;
}

std::optional<tFOFieldPosition> TFieldView::GetLabelAt(const QPoint& globalPosition) const {
  const auto* label = qobject_cast<const TFielder*>(GetPanelAt(globalPosition));
  return label ? std::optional(label->GetFieldPosition()) : std::nullopt;
}

TFieldPart TFieldView::GetPartAt(const QPoint& globalPosition) const {
  const QWidget* part = GetPanelAt(globalPosition);
  if (part == &FScoresPanel) return TFieldPart::Scores;
  if (part == &FViewer) return TFieldPart::Viewer;
  if (part == &FVisitorsLineupPanel || part == &FHomeLineupPanel) return TFieldPart::Lineups;
  if (part == &FBeginPlayBar) return TFieldPart::DecisionPanel;
  const auto label = GetLabelAt(globalPosition);
  if (!label) return TFieldPart::Field;
  return *label >= tFOFieldPosition::foAwayStats ? TFieldPart::Statistics : TFieldPart::Fielder;
}

void TFieldView::ApplyBallpark(storage::TFieldOptions field) {
  if (FIsAsleep) {
    FFieldOptions = std::move(field);
    return;
  }
  ShowBallpark(LoadBallparkPicture(std::move(field)));
}

void TFieldView::ShowBallpark(const RBallpark& ballpark) {
  FFieldOptions = ballpark.Options;
  FFieldBitmap = ballpark.Picture;
  PrepareBallpark();
}

void TFieldView::PrepareBallpark() {
  FFieldPicture = {};
  ReadPicture();
  FViewer.SetField(FFieldOptions.GetParkName());
  ApplyFonts();
  ApplyColors();
  Relayout();
  update();
}

void TFieldView::ReadPicture() {
  const QSize pixels = size() * devicePixelRatio();
  if (FFieldPicture.GetSize() != pixels) FFieldPicture = FFieldBitmap.Read(pixels);
}

// On a small screen the labels would lie on each other in the usual size.
storage::RFontDescriptor TFieldView::GetShownFont(TFieldFont kind) const {
  storage::RFontDescriptor font = FFieldOptions.GetLayout().GetFont(kind);
  font.Size = desktop::ScaleToScreen(font.Size);
  return font;
}

void TFieldView::ApplyFonts() {
  FScoresPanel.SetFontDescriptor(GetShownFont(TFieldFont::Scores));
  FVisitorsLineupPanel.SetFontDescriptor(GetShownFont(TFieldFont::Lineups));
  FHomeLineupPanel.SetFontDescriptor(GetShownFont(TFieldFont::Lineups));
  FViewer.SetFontDescriptor(GetShownFont(TFieldFont::Viewer));
  for (const auto& label : FFielders) {
    const bool isStatistics = label->GetFieldPosition() >= tFOFieldPosition::foAwayStats;
    label->SetFontDescriptor(GetShownFont(isStatistics ? TFieldFont::FieldStats : TFieldFont::Field));
  }
}

void TFieldView::ApplyColors() {
  const RFieldLayout& layout = FFieldOptions.GetLayout();
  FScoresPanel.SetColors(layout.GetPalette(TFieldPalette::Scores));
  FVisitorsLineupPanel.SetColors(layout.GetPalette(TFieldPalette::Lineups));
  FHomeLineupPanel.SetColors(layout.GetPalette(TFieldPalette::Lineups));
  FViewer.SetColors(layout.GetPalette(TFieldPalette::Viewer));
  for (const auto& label : FFielders) label->SetColors(layout.GetPalette(TFieldPalette::Field));
}

// Without the buttons the viewer names the keys that answer a play. When that is hidden, too, only the buttons can tell
// why the game waits.
void TFieldView::SetDecisionPanelMode(TDecisionPanel mode) {
  const bool isOn = FGame.GetLocalOptions().ShowButtons, hasAnswers = isOn || FViewer.isHidden();
  FBeginPlayBar.setVisible(isOn && mode == TDecisionPanel::BeginPlay);
  FDefenseDecisionBar.setVisible(hasAnswers && mode == TDecisionPanel::Defense);
  FOffenseDecisionBar.setVisible(hasAnswers && mode == TDecisionPanel::Offense);
}

QPoint TFieldView::FieldToClient(const RFieldPoint& point) const {
  return {width() * point.X / std::max(1, FFieldBitmap.GetSize().width()),
          height() * point.Y / std::max(1, FFieldBitmap.GetSize().height())};
}

RFieldPoint TFieldView::ClientToField(const QPoint& point) const {
  return {FFieldBitmap.GetSize().width() * point.x() / std::max(1, width()),
          FFieldBitmap.GetSize().height() * point.y() / std::max(1, height())};
}

void TFieldView::Relayout() {
  LayoutScoreboard();
  for (const auto& label : FFielders) PlaceFielder(*label);
  PlaceDecisionPanel();
}

void TFieldView::LayoutScoreboard() {
  const tFOScoreboardMode mode = FFieldOptions.GetLayout().ScoreboardMode;
  const QSize scores = FScoresPanel.sizeHint();
  QSize viewer = GetShownSize(FViewer);
  if (mode == tFOScoreboardMode::fosbGrouped && !FViewer.isHidden()) {
    viewer.setWidth(scores.width());
    const int lineups = std::max(GetShownSize(FVisitorsLineupPanel).height(), GetShownSize(FHomeLineupPanel).height());
    if (lineups > 0) viewer.setHeight(std::min(viewer.height(), lineups - scores.height()));
  }
  FScoresPanel.resize(scores);
  FVisitorsLineupPanel.resize(FVisitorsLineupPanel.sizeHint());
  FHomeLineupPanel.resize(FHomeLineupPanel.sizeHint());
  FViewer.resize(viewer);
  mode == tFOScoreboardMode::fosbGrouped ? GroupScoreboard(scores, viewer) : FloatScoreboard();
  for (playbyplay::TScoreboardComponent* panel : FScoreboard) panel->SetSBMode(mode);
}

// Both lineups beside the line score, the viewer below that. Their point is the middle of the line score's lower edge.
void TFieldView::GroupScoreboard(const QSize& scores, const QSize& viewer) {
  const auto fit = [&](playbyplay::TScoreboardLineup& panel) {  // three long names are wider than a small screen
    const QSize wanted = GetShownSize(panel);
    if (wanted.isEmpty()) return wanted;
    const int room = (width() - scores.width()) / 2;
    panel.resize(std::clamp(room, panel.minimumSizeHint().width(), wanted.width()), wanted.height());
    return panel.size();
  };
  const QSize visitors = fit(FVisitorsLineupPanel), home = fit(FHomeLineupPanel);
  const QSize group(visitors.width() + scores.width() + home.width(),
                    std::max({visitors.height(), home.height(), scores.height() + viewer.height()}));
  const QPoint anchor = FieldToClient(At(FFieldOptions.GetLayout(), TScoreboardPlace::Grouped));
  const QPoint corner = playbyplay::KeepInside(anchor - QPoint(group.width() / 2, scores.height()), group, size());
  FVisitorsLineupPanel.move(corner);
  FScoresPanel.move(corner + QPoint(visitors.width(), 0));
  FHomeLineupPanel.move(corner + QPoint(visitors.width() + scores.width(), 0));
  FViewer.move(corner + QPoint(visitors.width(), scores.height()));
}

// The visitors' lineup hangs on its right corner.
void TFieldView::FloatScoreboard() {
  const auto place = [this](playbyplay::TMovablePanel& panel, TScoreboardPlace where, int offset = 0) {
    panel.SetPosition(FieldToClient(At(FFieldOptions.GetLayout(), where)) - QPoint(offset, 0));
  };
  place(FScoresPanel, TScoreboardPlace::Scores);
  place(FVisitorsLineupPanel, TScoreboardPlace::AwayLineup, FVisitorsLineupPanel.width());
  place(FHomeLineupPanel, TScoreboardPlace::HomeLineup);
  place(FViewer, TScoreboardPlace::Viewer);
}

void TFieldView::PlaceFielder(TFielder& label) {
  const storage::RFigurePlace& place = FFieldOptions.GetLayout().GetFigure(label.GetFieldPosition());
  label.SetAlignment(place.Horizontal, place.Vertical);
  label.SetAnchor(FieldToClient(place.Point));
}

void TFieldView::PlaceDecisionPanel() {
  const auto place = FFieldOptions.GetLayout().DecisionPanel;
  FBeginPlayBar.resize(FBeginPlayBar.sizeHint());
  FBeginPlayBar.SetPosition(place ? FieldToClient(*place) : QPoint(width(), height()));  // it stays inside
  for (playbyplay::TSpeedBarDecisions* bar : {&FDefenseDecisionBar, &FOffenseDecisionBar}) {
    bar->resize(bar->sizeHint());
    bar->move(FBeginPlayBar.pos());
  }
}

QRect TFieldView::GetScoreboardGroupRect() const {
  QRect group;
  for (const playbyplay::TScoreboardComponent* panel : FScoreboard) {
    if (!panel->isHidden()) group = group.united(panel->geometry());
  }
  return group;
}

void TFieldView::ChangeLayout(const std::function<void(RFieldLayout&)>& change) {
  RFieldLayout layout = FFieldOptions.GetLayout();
  change(layout);
  FFieldOptions.SetLayout(layout);
  Relayout();
}

void TFieldView::SetFont(TFieldFont kind, const storage::RFontDescriptor& font) {
  ChangeLayout([&](RFieldLayout& layout) { layout.Fonts[static_cast<std::size_t>(kind)] = font; });
  ApplyFonts();
  Relayout();
}

void TFieldView::SetColors(TFieldPalette kind, const storage::TPalette& colors) {
  ChangeLayout([&](RFieldLayout& layout) { layout.Palettes[static_cast<std::size_t>(kind)] = colors; });
  ApplyColors();
}

void TFieldView::DropPanel(const QRect& place) {
  ChangeLayout([&](RFieldLayout& layout) {
    if (layout.ScoreboardMode == tFOScoreboardMode::fosbGrouped) {
      const QPoint anchor((place.left() + place.right() + 1) / 2, place.top() + FScoresPanel.height());
      At(layout, TScoreboardPlace::Grouped) = ClientToField(anchor);
    } else {
      const QPoint right(FVisitorsLineupPanel.width(), 0);
      At(layout, TScoreboardPlace::Scores) = ClientToField(FScoresPanel.pos());
      At(layout, TScoreboardPlace::AwayLineup) = ClientToField(FVisitorsLineupPanel.pos() + right);
      At(layout, TScoreboardPlace::HomeLineup) = ClientToField(FHomeLineupPanel.pos());
      At(layout, TScoreboardPlace::Viewer) = ClientToField(FViewer.pos());
    }
  });
}

void TFieldView::DropFielder(const TFielder& label) {
  ChangeLayout([&](RFieldLayout& layout) {
    layout.Figures[static_cast<std::size_t>(label.GetFieldPosition())].Point = ClientToField(label.GetAnchor());
  });
}

void TFieldView::DropDecisionPanel(const QPoint& corner) {
  ChangeLayout([&](RFieldLayout& layout) { layout.DecisionPanel = ClientToField(corner); });
}

void TFieldView::paintEvent(QPaintEvent*) {
  ReadPicture();
  QPainter(this).drawImage(rect(), FFieldPicture.GetImage());  // clipped to what must be painted
}

void TFieldView::resizeEvent(QResizeEvent*) {
  Relayout();
}

}  // namespace game
