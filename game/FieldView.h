#pragma once

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include <QPixmap>
#include <QWidget>

#include "game/Ballparks.h"
#include "playbyplay/ui/Fielder.h"
#include "playbyplay/ui/ScoreboardLineup.h"
#include "playbyplay/ui/ScoreboardScores.h"
#include "playbyplay/ui/ScoreboardViewer.h"
#include "playbyplay/ui/SpeedBarBeginPlay.h"
#include "playbyplay/ui/SpeedBarDecisions.h"
#include "storage/settings/FieldOptions.h"

namespace game {

enum class TDecisionPanel { None, BeginPlay, Defense, Offense };

// What a click on the view can mean.
enum class TFieldPart { Field, Scores, Viewer, Lineups, Fielder, Statistics, DecisionPanel };

// The ballpark, and on it the scoreboard, the labels and the buttons. Their places are points of the field's picture,
// which fills the view: in a window of another size everything is still where it belongs. Game and lines outlive it.
class TFieldView final : public QWidget, public engine::TGameObserver {
  Q_OBJECT

public:
  TFieldView(const engine::TBaseballEngine& game, const std::vector<playbyplay::TPlayLine>& lines,
             const playbyplay::TQueryCommand& query, const RBallpark& ballpark);

  playbyplay::TScoreboardViewer& GetViewer() { return FViewer; }
  const storage::TFieldOptions& GetFieldOptions() const { return FFieldOptions; }

  void PrepareBallpark();  // call it as soon as the view has its size: the picture is read on another thread
  // Throws when its picture can't be read; the old one stays then.
  void ApplyBallpark(storage::TFieldOptions field);
  void SetFont(storage::TFieldFont kind, const storage::RFontDescriptor& font);
  storage::RFontDescriptor GetShownFont(storage::TFieldFont kind) const;  // the park's, or smaller
  void SetColors(storage::TFieldPalette kind, const storage::TPalette& colors);
  void SaveBallpark() { FFieldOptions.Save(); }
  void SetDecisionPanelMode(TDecisionPanel mode);

  TFieldPart GetPartAt(const QPoint& globalPosition) const;
  std::optional<storage::tFOFieldPosition> GetLabelAt(const QPoint& globalPosition) const;

  void Handle(const engine::RGameEvent& event) override;
  void CatchUp();  // shows the game as it stands, after the window was minimized

  // Asleep, it paints nothing, loads no picture and keeps no game waiting.
  void SetAsleep(bool isAsleep);
  bool IsAsleep() const { return FIsAsleep; }

signals:
  void CommandChosen(engine::TCommand command);
  void Interrupted();  // the user pressed Space or clicked while the viewer kept the game waiting
  void ReportRequested(storage::TSide side, storage::TRosterIndex player);

protected:
  void paintEvent(QPaintEvent* event) override;
  void resizeEvent(QResizeEvent* event) override;

private:
  QPoint FieldToClient(const storage::RFieldPoint& point) const;
  storage::RFieldPoint ClientToField(const QPoint& point) const;

  QWidget* GetPanelAt(const QPoint& globalPosition) const;  // none: the field itself
  void ChangeLayout(const std::function<void(storage::RFieldLayout&)>& change);
  void ShowBallpark(const RBallpark& ballpark);
  void ReadPicture();  // for the present size, unless that is there; the painting waits for it
  void ApplyFonts();
  void ApplyColors();
  void Relayout();
  void LayoutScoreboard();
  void GroupScoreboard(const QSize& scores, const QSize& viewer);
  void FloatScoreboard();
  void PlaceFielder(playbyplay::TFielder& label);
  void PlaceDecisionPanel();
  QRect GetScoreboardGroupRect() const;

  void DropPanel(const QRect& place);
  void DropFielder(const playbyplay::TFielder& label);
  void DropDecisionPanel(const QPoint& corner);

  const engine::TBaseballEngine& FGame;
  storage::TFieldOptions FFieldOptions;
  bool FIsAsleep = false;
  TBitmapFile FFieldBitmap;
  TPendingPicture FFieldPicture;  // a pixel for each of the view's on the screen

  playbyplay::TScoreboardScores FScoresPanel;
  playbyplay::TScoreboardLineup FVisitorsLineupPanel, FHomeLineupPanel;
  playbyplay::TScoreboardViewer FViewer;
  std::array<playbyplay::TScoreboardComponent*, 4> FScoreboard;
  std::vector<std::unique_ptr<playbyplay::TFielder>> FFielders;  // by field position
  playbyplay::TSpeedBarBeginPlay FBeginPlayBar;
  playbyplay::TSpeedBarDecisions FDefenseDecisionBar, FOffenseDecisionBar;
};

}  // namespace game
