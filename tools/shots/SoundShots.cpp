#include "sound/app/MainWindow.h"
#include "tests/sound/SoundBooth.h"
#include "tools/shots/Shots.h"

namespace {

using namespace sound;

std::unique_ptr<QWidget> MakeSoundWindow(int games) {
  struct RScene {
    RSoundFiles Files;
    storage::TGenericProfile Profile{Files.Top / "Settings.ini"};
    TRecordingStudio Studio;
    std::vector<std::unique_ptr<RBoothClient>> Games;
  };
  const auto scene = std::make_shared<RScene>();
  for (int i = 0; i < games; ++i) {
    RBoothClient& game = *scene->Games.emplace_back(std::make_unique<RBoothClient>(scene->Studio));
    game.SetUp(scene->Files.Path);
    game.Production->ChangeState(Crowd, 0, Table, 0, 30'000, -60);
    game.Play(RSoundFiles::Word);
    scene->Studio.Run(20'000);
    game.Play(RSoundFiles::Loud, {NotifyEnded, 1});
    game.Play("Long.wav");
    scene->Studio.Run(1000);
  }
  auto window = std::make_unique<TQNSMainWindow>(scene->Studio.GetEngine(), scene->Profile);
  KeepWith(*window, scene);
  return window;
}

const TShot SoundEmpty("sound-empty", [] { return MakeSoundWindow(0); });
const TShot SoundPlaying("sound-playing", [] { return MakeSoundWindow(2); });

}  // namespace
