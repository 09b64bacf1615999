#include <gmock/gmock.h>

#include "playbyplay/Director.h"
#include "playbyplay/MessageParser.h"
#include "playbyplay/SoundSources.h"
#include "sound/sources/ArchiveSource.h"
#include "storage/teams/Organization.h"
#include "tests/midseason/League.h"
#include "tests/sound/SoundBooth.h"
#include "tests/tools/sounds/SpokenLeague.h"
#include "tools/sounds/SpeechCache.h"

namespace playbyplay {
namespace {

using sound::TScriptKind;

TEST(InstalledSounds, EveryEntryHasTheClipsAndVariablesOfItsTextAndNoClipClicks) {
  const RSpokenLeague league;
  for (const int source : {MessageSource, NumberSource, LastNameSource, FirstNameSource, TeamNameSource}) {
    const sound::TArchiveReader archive(GetInstalledFile(source));
    if (source == MessageSource) {
      ASSERT_EQ(archive.GetCount(), league.Tables.GetMessageCount());
    }
    for (int number = 0; number < archive.GetCount(); ++number) {
      const bool isNoise =
          source == MessageSource && (number == league.Symbols.UnitPause || number == league.Symbols.BattedBall);
      const std::string_view text = isNoise                   ? "a noise"
                                    : source == MessageSource ? league.Tables.ReadAnnouncerMessage(number)
                                    : source == NumberSource  ? league.Tables.ReadNumberPhraseText(number)
                                                              : "a name";
      SCOPED_TRACE(std::to_string(source) + ", " + std::to_string(number) + ": " + std::string(text));
      const std::vector<TMSGComponent> components = ParseMessageText(text).Components;
      const platform::TBytes entry = archive.LoadEntry(number).value();
      const std::vector<sound::RScriptStep> script = sound::ReadScript(entry, archive.GetFormat());
      ASSERT_EQ(script.size(), components.size());
      for (std::size_t i = 0; i < script.size(); ++i) {
        ASSERT_EQ(script[i].Kind, components[i].IsText() ? TScriptKind::Clip : TScriptKind::Variable);
        const auto letters = std::ranges::count_if(components[i].GetText(), isalpha);
        EXPECT_GE(script[i].Frames, letters * sound::Rate / 60) << "Nobody speaks that fast.";
        if (script[i].Frames == 0) continue;
        const auto clip = std::span(entry).subspan(script[i].At, 2 * static_cast<std::size_t>(script[i].Frames));
        EXPECT_EQ(clip[0] | clip[1] | clip.rbegin()[0] | clip.rbegin()[1], 0);
      }
    }
  }
}

TEST(InstalledSounds, EverybodyOfTheStarterLeagueIsFoundByHisWholeName) {
  const RSpokenLeague league;
  const RNameIndexes names = LoadInstalledNames();
  const auto expect = [](const sound::TVATCollection& index, const std::string& name) {
    EXPECT_EQ(index.Search(ToNameKey(name)), LookUpNameClip(index, name)) << name;
  };
  const auto expectPerson = [&](const auto& person) {
    expect(names.FirstNames, person.FirstName);
    expect(names.LastNames, person.LastName);
  };
  const auto disk = midseason::OpenFirstDisk(INSTALLATION);
  for (const auto& player : disk->GetPlayers()) expectPerson(player->GetRecord());
  for (const auto& organization : disk->GetOrganizations()) {
    for (const auto& team : organization->GetTeams()) {
      for (const std::string& name : {team->GetCity(), team->GetName()}) expect(names.Teams, name);
    }
  }
  const storage::TManagerCollection managers = storage::CreateManagerCollection({}, 0);
  EXPECT_FALSE(managers.empty());
  for (const storage::TManager& manager : managers) expectPerson(manager.GetDefinition());
  EXPECT_EQ(LookUpNameClip(names.LastNames, storage::RLocalOptions().LastName), names.LastNames.Search("you"));
}

TEST(InstalledSounds, NoItemOfAHundredGamesLacksItsSoundAndSpeechChangesNoWord) {
  struct TListener final : engine::TGameObserver {
    explicit TListener(RSpokenLeague& league) : League(league) {
      for (const RAudioFile& file : AudioFiles) {
        if (file.Source != CrowdSource) Archives.try_emplace(file.Source, GetInstalledFile(file.Source), "");
      }
    }
    void Handle(const engine::RGameEvent& event) override {
      League.PlayByPlay.Handle(event);
      Writer.Handle(event);
      if (event.Kind != engine::TGameEvent::AnnouncerMessage) return;
      EXPECT_EQ(League.PlayByPlay.GetAnnouncement().Text, Writer.GetAnnouncement().Text);
      ASSERT_EQ(League.PlayByPlay.GetAnnouncement().Speech.Items.size(), 1u);
      Check(League.PlayByPlay.GetAnnouncement().Speech);
    }
    void Check(const sound::TQNSMssgSeqCollection& speech) {
      const std::string& line = Writer.GetAnnouncement().Text;
      for (const sound::TQNSMssgDescriptor& item : speech.Items) {
        const auto entry = std::static_pointer_cast<sound::TVAXMssgBuffer>(Archives.at(item.Source).Acquire(item.Key));
        ASSERT_TRUE(entry) << line;
        EXPECT_EQ(std::ranges::count(entry->GetScript(), TScriptKind::Variable, &sound::RScriptStep::Kind),
                  std::ssize(item.Variables))
            << line;
        for (std::size_t i = 0; i < item.Variables.size(); ++i) {
          const bool marksDecision = i == 0 && Writer.GetAnnouncement().IsDecision;
          EXPECT_TRUE(marksDecision || !item.Variables[i]->Items.empty()) << line;
          Check(*item.Variables[i]);
        }
      }
    }

    RSpokenLeague& League;
    platform::TRandom WordRandom{1};
    TPlayByPlay Writer{{League.Game, League.Symbols, WordRandom, League.Notices}};
    std::map<int, sound::TVAXSource> Archives;
  };

  RSpokenLeague league;
  const RNameIndexes names = LoadInstalledNames();
  league.PlayByPlay.SetNames(&names);
  TListener listener(league);
  for (unsigned game = 0; game < 100 && !HasFailure(); ++game) league.Play(game, listener);
  EXPECT_THAT(league.Notices.Texts, testing::IsEmpty());
}

TEST(InstalledSounds, ATeamWithoutARecordingIsSpokenAsItsSide) {
  RSpokenLeague league;
  league.Play(0, league.PlayByPlay);
  const RNameIndexes none;
  int message = 0;
  while (!league.Tables.ReadAnnouncerMessage(message).starts_with("&TEAM "))
    ASSERT_LT(++message, league.Tables.GetMessageCount());
  const RAnnouncement line =
      BuildAnnouncerText({league.Game, league.Symbols, league.WordRandom, league.Notices, &none}, message);
  const sound::TQNSMssgDescriptor& team = line.Speech.Items.at(0).Variables.at(0)->Items.at(0);
  EXPECT_EQ(team.Source, MessageSource);
  EXPECT_THAT(std::string(league.Tables.ReadAnnouncerMessage(std::get<int>(team.Key))),
              testing::AnyOf("the visitors", "the home team"));
  EXPECT_FALSE(line.Text.starts_with("the")) << "The line has the real name.";
}

TEST(InstalledSounds, TheCrowdMakesEveryChangeAndEveryEffectIsHeard) {
  using namespace sound;
  TRecordingStudio studio;
  RBoothClient game(studio);
  TProductionInterface& production = *game.Production;
  game.SetUp("/nowhere");
  production.AttachSource(Crowd, 1, TSourceKind::WaveGroup, GetInstalledFile(CrowdSource));
  production.AttachSource(Effects, 1, TSourceKind::WaveFolder, INSTALLATION "/Sfx");
  for (const int channel : {Crowd, Effects}) production.PatchChannel(1, AllLetters, channel, AllLetters);

  const storage::TBaseballProfile profile(INSTALLATION, INSTALLATION);
  TSFXCategoryCollection effects(profile, 1);
  std::set<std::string> files;
  for (const char* park : {"FL-DGENR", "FL-DHARB", "FL-NWIND"}) {
    effects.ApplySection(park);
    for (const char* name : EffectNames) {
      for (int time = 0; time < 50; ++time) files.insert(effects.Choose(name).value().Sound);
    }
  }
  EXPECT_TRUE(effects.FindMidi(*effects.Choose(EffectNames[0])));
  for (const std::string& file : files) {
    studio.Heard.clear();
    production.BeginMessage(Effects).AddMessageItem(1, file);
    production.PlayMessage(Effects, {NotifyEnded, 1});
    game.Notices.clear();
    studio.RunUntil([&] { return !game.Notices.empty(); }, 100'000);
    EXPECT_GT(std::ranges::max(studio.Heard), 1000) << file;
  }

  for (int change = 0; change < 36; ++change) {
    for (const int state : {change / 6, change % 6}) {
      EXPECT_EQ(production.ChangeState(Crowd, 300, 1, state, 0, 0), TSoundResult::Ok) << change;
    }
  }
}

TEST(SpeechCache, SpeaksOnlyWhatIsNewOrDamagedAndAlwaysAlike) {
  const platform::TTestFolder folder;
  const std::vector<std::string> texts = {"&0 walks.", "&P walks.", "Yanez"};
  soundmaker::TVoice voice(soundmaker::TPronunciations{}),
      taught(soundmaker::TPronunciations{{"yanez", "y aa1 n y eh0 z"}});
  soundmaker::TSpeechCache cache(voice, folder.GetPath());
  cache.Prepare(texts);
  const auto spoken = folder.GetContent();
  ASSERT_EQ(spoken.size(), 2u) << "Variables sound alike.";
  folder.Put(spoken.begin()->first, spoken.begin()->second.substr(0, 1000));
  cache.Prepare(texts);
  EXPECT_EQ(folder.GetContent(), spoken);

  soundmaker::TSpeechCache other(taught, folder.GetPath());
  EXPECT_TRUE(other.Find(texts[0]));
  EXPECT_FALSE(other.Find(texts[2]));
  other.Prepare(texts);
  EXPECT_NE(other.Find(texts[2]), cache.Find(texts[2]));
  EXPECT_THAT([&] { cache.Prepare({"Out ! !"}); },
              testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr("Out ! !")));
}

}  // namespace
}  // namespace playbyplay
