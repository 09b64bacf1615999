#pragma once

#include "engine/managers/ManagerDriver.h"
#include "engine/plays/Executor.h"
#include "playbyplay/AnnouncerSymbols.h"
#include "playbyplay/PlayByPlay.h"
#include "playbyplay/SoundSources.h"
#include "tests/engine/TestGame.h"
#include "tests/midseason/League.h"
#include "tests/support/TestLeague.h"

namespace playbyplay {

inline std::filesystem::path GetInstalledFile(int source) {
  return std::filesystem::path(INSTALLATION) / SpeechFolder / GetAudioFile(source).UsualName;
}

inline RNameIndexes LoadInstalledNames() {
  const auto load = [](int source) {
    return sound::TVATCollection::Load(GetInstalledFile(source).replace_extension(".VAT"));
  };
  return {load(TeamNameSource), load(FirstNameSource), load(LastNameSource)};
}

// The starter league's games between computer managers, with an announcer who has much to say.
struct RSpokenLeague {
  RSpokenLeague() {
    std::filesystem::create_directory_symlink(INSTALLATION "/Managers", platform::GetDataFolder() / "Managers");
    Game.SetSoundOptions({.Voice = true, .Music = true, .BroadcastLevel = 3});
    Game.SetBattedBallMessage(Symbols.BattedBall);
  }

  void Play(unsigned number, engine::TGameObserver& observer) {
    Game.SetObserver(&observer);
    if (Game.GetState() == engine::TGameState::GameOver) Game.ExecuteCommand(engine::TCommand::CancelGame);
    if (!League) League.emplace(INSTALLATION);
    League->SetUpGame(Game, number);
    Game.ExecuteCommand(engine::TCommand::PlayGame);
    engine::TManagerDriver(Game, Managers, Notices).PlayOn();
    Game.SetObserver(nullptr);
  }

  support::TTestHome Home;
  engine::TTestNotices Notices;
  engine::TTables Tables = engine::TTables::LoadAnnouncerTables(INSTALLATION "/Tables", Notices);
  TAnnouncerSymbols Symbols = LoadAnnouncerSymbols(INSTALLATION "/Audio", Notices);
  std::optional<midseason::TLeague> League;
  platform::TRandom Random{1}, WordRandom{1};
  engine::TBaseballEngineExecutor Game{Tables, Random, Notices};
  engine::TManagerLibrary Managers;
  TPlayByPlay PlayByPlay{{Game, Symbols, WordRandom, Notices}};
};

}  // namespace playbyplay
