#include "playbyplay/ui/ScoreboardViewer.h"

#include <algorithm>

#include <QCoreApplication>
#include <QEventLoop>
#include <QKeyEvent>
#include <QPainter>
#include <QWindow>

#include "desktop/Text.h"
#include "engine/plays/Executor.h"
#include "sound/MidiPlayer.h"

namespace playbyplay {

using engine::TGameEvent;
using engine::TRunKind;
using storage::TSide;
using TKind = TPlayLine::TKind;

namespace {

// The entries of its palette.
enum : int { VisitorsText = 2, HomeText, OutcomeText, CommentaryText, FinalBackground, FinalText };

// What the viewer shows while no game has begun. It is no part of the play-by-play.
std::vector<TPlayLine> GetWayToGame(const engine::TBaseballEngine& game) {
  std::vector<TPlayLine> lines(2);
  lines[0].Text = "To begin, choose \"Play Ball\" in the menu, then \"Game\".";
  if (game.HasTeam(TSide::Home)) lines[1].Text = "\"Pre-/Post Game\", \"Select Teams\" changes the teams.";
  return lines;
}

// Sees what the user does with the window while the game keeps it waiting. The window can't be closed then; the request
// comes back when it can. Nobody has to hear the music out for that.
class TWaitWatch final : public QObject {
public:
  explicit TWaitWatch(TScoreboardViewer& viewer) : FViewer(viewer), FWindow(*viewer.window()) {
    if (FWindow.windowHandle()) FWindow.windowHandle()->installEventFilter(this);
  }
  ~TWaitWatch() override {
    if (FWantsToClose) QMetaObject::invokeMethod(&FWindow, &QWidget::close, Qt::QueuedConnection);
  }

  bool IsInterrupted() const { return FIsInterrupted; }

private:
  bool eventFilter(QObject*, QEvent* event) override {
    switch (event->type()) {
      case QEvent::KeyPress:
        FIsInterrupted |= static_cast<QKeyEvent*>(event)->key() == Qt::Key_Space;
        return false;
      case QEvent::MouseButtonRelease:
        FIsInterrupted |= static_cast<QMouseEvent*>(event)->button() == Qt::LeftButton;
        return false;
      case QEvent::Close:
        event->ignore();
        FIsInterrupted = FWantsToClose = true;
        FViewer.StopMusic();
        return true;
      default:
        return false;
    }
  }

  TScoreboardViewer& FViewer;
  QWidget& FWindow;
  bool FIsInterrupted = false, FWantsToClose = false;
};

}  // namespace

TScoreboardViewer::TScoreboardViewer(const engine::TBaseballEngine& game, const std::vector<TPlayLine>& lines,
                                     QWidget* parent)
    : TScoreboardComponent(game, storage::TFieldPalette::Viewer, parent), FLines(lines) {
  ClearView();
  FPause.setSingleShot(true);
  FPause.setTimerType(Qt::PreciseTimer);
  connect(&FPause, &QTimer::timeout, this, [this] {
    if (!IsBusy()) emit Idle();
  });
  FMusicCheck.setInterval(100);
  connect(&FMusicCheck, &QTimer::timeout, this, &TScoreboardViewer::CheckMusic);
}

void TScoreboardViewer::SetAnthem(sound::TMidiPlayer& player, std::filesystem::path file) {
  FMusic = &player;
  FAnthem = std::move(file);
}

void TScoreboardViewer::Handle(const engine::RGameEvent& event) {
  constexpr int NationalAnthem = 0;
  constexpr int PlayBreak = 5;  // between the plays of two computer managers, whom nobody keeps waiting
  const bool isWatchedOnly = GetGame().IsComputerVsComputer();
  switch (event.Kind) {
    case TGameEvent::AnnouncerMessage:
      Announce(event);
      break;
    case TGameEvent::Pause:
      event.Code == 0 ? Pause(event.Value) : PauseMs(event.Value);
      break;
    case TGameEvent::BackgroundSound:
      if (event.Value == NationalAnthem) PlayAnthem();
      break;
    case TGameEvent::BlockStarted:
      if (event.Code != static_cast<int>(TRunKind::Play)) WaitWhileBusy();
      break;
    case TGameEvent::Pitch:
      if (isWatchedOnly) Pause(PlayBreak);
      WaitWhileBusy();
      ClearView();
      break;
    case TGameEvent::EndOfPlay:
      if (isWatchedOnly) Pause(PlayBreak);
      WaitWhileBusy();
      break;
    case TGameEvent::GameOver:
      while (WaitWhileBusy()) {
      }
      ShowNewLine();
      break;
    case TGameEvent::GameReset:
      ClearView();
      break;
    case TGameEvent::OptionsChanged:
      FollowOptions();
      break;
    default:
      break;
  }
}

// The line appears when the one before it has been read or spoken; what a side decides appears at once.
void TScoreboardViewer::Announce(const engine::RGameEvent& event) {
  const bool isCue = event.Code != 0;
  if (FVoice) FVoice->Say(event.Value, isCue ? nullptr : ExpectVoice());
  const bool hasLine = FEndOfLines < FLines.size();
  const bool isDecision = hasLine && FLines.back().IsDecision;
  if (!isCue && !isDecision) WaitWhileBusy();
  if (!hasLine) return;
  ShowNewLine();
  const TSide side = FLines.back().Side;
  const bool isComputers =
      side != TSide::None && GetGame().GetCard(side).GetManagerMode() != storage::TManagerMode::Manual;
  if (isComputers) {
    Pause(4);
  } else if (!FVoice) {
    Pause(1);
  }
}

void TScoreboardViewer::ShowNewLine() {
  FEndOfLines = FLines.size();
  const auto room = static_cast<std::size_t>(std::max(1, GetVisibleLineCount()));
  FFirstLine = std::max(FFirstLine, FEndOfLines - std::min(FEndOfLines, room));
  update();
}

void TScoreboardViewer::ClearView() {
  FFirstLine = FEndOfLines = FLines.size();
  update();
}

void TScoreboardViewer::FollowOptions() {
  const storage::RLocalOptions& options = GetGame().GetLocalOptions();
  if (options.OutcomeText != FShowsText) ClearView();
  FShowsText = options.OutcomeText;
  setVisible(options.OutcomeText || options.Animation);
}

QSize TScoreboardViewer::sizeHint() const {
  return {35 * GetTextWidth("W") + 2 * FrameWidth, 6 * GetRowHeight() + 2 * FrameWidth};
}

void TScoreboardViewer::paintEvent(QPaintEvent* event) {
  TScoreboardComponent::paintEvent(event);
  if (!FShowsText) return;
  QPainter painter(this);
  QRect row(FrameWidth, FrameWidth, width() - 2 * FrameWidth, GetRowHeight());
  const auto paint = [&](const TPlayLine& line) {
    PaintLine(painter, line, row);
    row.translate(0, row.height());
  };
  if (GetGame().GetState() == engine::TGameState::BeforeGame) {
    std::ranges::for_each(GetWayToGame(GetGame()), paint);
  } else {
    for (std::size_t i = FFirstLine; i < FEndOfLines; ++i) paint(FLines[i]);
  }
}

// A line that is too long, for its names, is drawn narrower.
void TScoreboardViewer::PaintLine(QPainter& painter, const TPlayLine& line, const QRect& row) const {
  int color = CommentaryText;
  if (line.Kind == TKind::Final) {
    painter.fillRect(row, GetColor(FinalBackground));
    color = FinalText;
  } else if (line.Kind == TKind::Ordinary || line.Kind == TKind::Play) {
    color = line.Side == TSide::None ? OutcomeText : line.Side == TSide::Visitors ? VisitorsText : HomeText;
  }
  const QString text = desktop::ToQString(line.Text);
  const QRect room = row.adjusted(GetTextWidth(" "), 0, -GetTextWidth(" "), 0);
  const qreal fit = std::min(1.0, static_cast<qreal>(room.width()) / (fontMetrics().horizontalAdvance(text) + 1));
  painter.save();
  painter.setPen(GetColor(color));
  painter.translate(room.topLeft());
  painter.scale(fit, 1);
  painter.drawText(QRectF(0, 0, room.width() / fit, room.height()), Qt::AlignLeft | Qt::AlignVCenter, text);
  painter.restore();
}

// Once a day, before the first game.
void TScoreboardViewer::PlayAnthem() {
  const storage::RSoundOptions& options = GetGame().GetSoundOptions();
  if (!FMusic || !options.Music || GetGame().GetGameIdentity().Number > 1 || window()->isMinimized()) return;
  if (!FMusic->PlayMidi(FAnthem, options.LevelStadium)) return;
  FMusicCheck.start();
  WaitWhileBusy();
}

void TScoreboardViewer::CheckMusic() {
  if (FMusic->IsMusicPlaying()) return;
  FMusic->CloseMidi();
  FMusicCheck.stop();
  if (!IsBusy()) emit Idle();
}

void TScoreboardViewer::StopMusic() {
  if (FMusic) FMusic->StopMidi();
}

// A unit is as long as the user likes; 0 is for those who want no pauses at all.
void TScoreboardViewer::Pause(int units) {
  const int unit = GetGame().GetSpeedOptions().PlaySpeed;
  if (units <= 0 || unit == 0) return;
  if (FVoice) {
    FVoice->Pause(units * 500, ExpectVoice());
  } else {
    StartPause(units * unit);
  }
}

// Long pauses are cut for those who play fast.
void TScoreboardViewer::PauseMs(int milliseconds) {
  const int unit = GetGame().GetSpeedOptions().PlaySpeed;
  if (milliseconds <= 0 || unit == 0) return;
  if (FVoice) {
    FVoice->Pause(milliseconds, ExpectVoice());
  } else {
    const int divisor = milliseconds < 500 || unit > 200 ? 1 : unit > 100 ? 2 : 3;
    StartPause(milliseconds / divisor);
  }
  WaitWhileBusy();
}

// Pauses add up. Nobody reads a window that is minimized.
void TScoreboardViewer::StartPause(int milliseconds) {
  if (!window()->isMinimized()) FPause.start(std::max(0, FPause.remainingTime()) + milliseconds);
}

std::function<void()> TScoreboardViewer::ExpectVoice() {
  ++FUnspoken;
  ++FAhead;
  return [this] {
    --FUnspoken;
    FAhead = std::min(FAhead, FUnspoken);
    if (!IsBusy()) emit Idle();
  };
}

// Even when there is nothing to wait for, the window gets to repaint itself and to hear the user.
bool TScoreboardViewer::WaitWhileBusy() {
  const bool wasBusy = IsBusy();
  bool isInterrupted = false;
  bool isProgramEnding = false;
  {
    TWaitWatch watch(*this);
    if (wasBusy) {
      constexpr int Over = 1;
      QEventLoop loop;
      connect(this, &TScoreboardViewer::Idle, &loop, [&loop] { loop.exit(Over); });
      isProgramEnding = loop.exec() != Over;
    } else {
      QCoreApplication::processEvents();
    }
    isInterrupted = watch.IsInterrupted();
  }
  FPause.stop();
  FAhead = 0;
  if (isInterrupted) emit Interrupted();
  return wasBusy && !isProgramEnding;
}

}  // namespace playbyplay
