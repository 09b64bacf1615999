#pragma once

#include <filesystem>
#include <vector>

#include <QTimer>

#include "playbyplay/AnnouncerVoice.h"
#include "playbyplay/PlayLine.h"
#include "playbyplay/ui/ScoreboardComponent.h"

namespace sound {
class TMidiPlayer;
}  // namespace sound

namespace playbyplay {

// Shows the play-by-play of the present play, and gives the user the time to read it: while the game tells of an event,
// the viewer may keep it waiting. The window stays alive meanwhile. Whoever hands events on must not let the user give
// the game another command then: it is in the middle of a step.
//
// The lines are those of a TPlayByPlay, which hears each event first. Lines and game outlive the viewer.
class TScoreboardViewer final : public TScoreboardComponent {
  Q_OBJECT

public:
  TScoreboardViewer(const engine::TBaseballEngine& game, const std::vector<TPlayLine>& lines,
                    QWidget* parent = nullptr);

  // With a voice the game keeps time with it, without one with pauses in the speed that the user has chosen.
  void SetVoice(TAnnouncerVoice* voice) { FVoice = voice; }

  // What is played before a game. The player outlives the viewer.
  void SetAnthem(sound::TMidiPlayer& player, std::filesystem::path file);
  bool IsMusicPlaying() const { return FMusicCheck.isActive(); }
  void StopMusic();

  void Handle(const engine::RGameEvent& event) override;

  QSize sizeHint() const override;

signals:
  // The user pressed the space bar, clicked or wanted to close the window during a wait, which is over now. A request
  // to close follows when the game lets go of the window.
  void Interrupted();

  void Idle();  // nothing keeps the game waiting any longer

protected:
  void paintEvent(QPaintEvent* event) override;

private:
  void Announce(const engine::RGameEvent& event);
  void ShowNewLine();
  void ClearView();
  void FollowOptions();
  int GetVisibleLineCount() const { return (height() - 2 * FrameWidth) / GetRowHeight(); }
  void PaintLine(QPainter& painter, const TPlayLine& line, const QRect& row) const;

  void PlayAnthem();
  void CheckMusic();
  void Pause(int units);
  void PauseMs(int milliseconds);
  void StartPause(int milliseconds);
  std::function<void()> ExpectVoice();
  bool IsBusy() const { return FPause.isActive() || IsMusicPlaying() || FUnspoken > FAhead; }
  bool WaitWhileBusy();  // whether it was

  const std::vector<TPlayLine>& FLines;
  std::size_t FFirstLine = 0, FEndOfLines = 0;  // of those that are shown
  bool FShowsText = true;

  QTimer FPause;
  sound::TMidiPlayer* FMusic = nullptr;
  std::filesystem::path FAnthem;
  QTimer FMusicCheck;  // runs while music plays
  TAnnouncerVoice* FVoice = nullptr;
  int FUnspoken = 0;  // what the announcer was given and hasn't finished
  int FAhead = 0;     // of that, what the next wait lets pass: he speaks while the game prepares the next line
};

}  // namespace playbyplay
