#include "tools/sounds/Speech.h"

#include <algorithm>
#include <map>
#include <sstream>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/plays/Tables.h"
#include "playbyplay/AnnouncerSymbols.h"
#include "playbyplay/SoundSources.h"
#include "sound/files/Archive.h"
#include "tools/compiler/Tokens.h"
#include "tools/league/LeagueSource.h"
#include "tools/sounds/Noises.h"
#include "tools/sounds/SpeechCache.h"

namespace soundmaker {

namespace {

using TNames = std::map<std::string, std::string>;  // what is said, by its key in an index

class TStrictNotices final : public platform::TNotices {
public:
  void Notify(platform::TNoticeKind, std::string_view, std::string_view text) override {
    throw std::runtime_error(std::string(text));
  }
  bool Ask(std::string_view, std::string_view) override { return false; }
};

// A line is a word and its phones.
TPronunciations ReadPronunciations(const std::filesystem::path& file) {
  const std::string known =
      " aa ae ah ao aw ax ay b ch d dh eh er ey f g hh ih iy jh k l m n ng ow oy p r s sh t th uh uw v w y z zh ";
  TPronunciations pronunciations;
  for (const compiler::RLine& line : compiler::ReadLines(file)) {
    compiler::TTokenReader reader(line);
    std::string& phones = pronunciations[playbyplay::ToNameKey(reader.TakeWord("word"))];
    while (!reader.IsAtEnd()) {
      const std::string phone = reader.TakeWord("phone");
      const std::string plain = phone.substr(0, phone.find('1'));
      if (known.find(" " + plain + " ") == std::string::npos) reader.Fail(phone + " is no phone.");
      phones += phone + (plain == phone && std::string_view("aeiou").find(phone[0]) != std::string::npos ? "0 " : " ");
    }
  }
  return pronunciations;
}

void AddName(TNames& names, const std::string& name) {
  if (!name.empty()) names.try_emplace(playbyplay::ToNameKey(name), name);
}

// For a name that nobody has recorded, and for a user who hasn't entered his.
TNames MakeStandIns() {
  TNames names = {{"you", "you"}};
  std::istringstream letters(
      "ay bee see dee ee eff gee aitch eye jay kay el em en oh pea cue are ess tea you vee "
      "double-you ex why zee");
  for (char letter = 'a'; letter <= 'z'; ++letter) letters >> names[{letter, '.'}];
  return names;
}

void AddPeople(const std::filesystem::path& data, TNames& first, TNames& last) {
  for (const starter::ROrigin& origin : starter::LoadNames(data / "league" / "names.txt")) {
    for (const std::string& name : origin.FirstNames) AddName(first, name);
    for (const std::string& name : origin.LastNames) AddName(last, name);
  }
  for (const starter::RStar& star : starter::LoadStars(data / "league" / "stars.txt")) {
    AddName(first, star.FirstName);
    AddName(last, star.LastName);
  }
  for (const std::string& file : platform::FindFiles(data / "managers", "*.mgr")) {
    for (const compiler::RLine& line : compiler::ReadLines(data / "managers" / file)) {
      compiler::TTokenReader reader(line);
      if (!reader.Accept("manager")) continue;
      reader.TakeNumber("the manager's number");
      for (TNames* names : {&first, &last}) AddName(*names, reader.Take(compiler::TTokenKind::Text, "his name").Text);
    }
  }
}

TNames ListTeams(const std::filesystem::path& data) {
  TNames names;
  for (const char* file : {"teams.txt", "farm.txt"}) {
    for (const starter::RConferenceSource& conference : starter::LoadLeague(data / "league" / file).Conferences) {
      for (const starter::RDivisionSource& division : conference.Divisions) {
        for (const starter::RTeamSource& team : division.Teams) {
          AddName(names, team.City);
          AddName(names, team.Name);
        }
      }
    }
  }
  return names;
}

// An archive to be: the text of each entry, and the entries that are no speech.
struct RRecording {
  int Source;
  std::vector<std::string> Texts;
  std::map<int, sound::TSamples> Noises;
  sound::TVATCollection Index;
};

RRecording PlanNames(int source, const TNames& names) {
  RRecording recording{source};
  for (const auto& [key, name] : names) {
    recording.Index.Insert(key, static_cast<int>(recording.Texts.size()));
    recording.Texts.push_back(name);
  }
  return recording;
}

std::vector<RRecording> PlanRecordings(const std::filesystem::path& data, const std::filesystem::path& installation) {
  TStrictNotices notices;
  const auto tables = engine::TTables::LoadAnnouncerTables(installation / "Tables", notices);
  const auto symbols = playbyplay::LoadAnnouncerSymbols(installation / "Audio", notices);
  RRecording messages{playbyplay::MessageSource}, phrases{playbyplay::NumberSource};
  for (int i = 0; i < tables.GetMessageCount(); ++i) messages.Texts.emplace_back(tables.ReadAnnouncerMessage(i));
  messages.Noises[symbols.UnitPause] = sound::TSamples(playbyplay::UnitPauseTime * Rate / 1000);
  messages.Noises[symbols.BattedBall] = ToSamples(MakeBat());
  const int lastPhrase = std::ranges::max(tables.GetElements(engine::TTable::MTaN));
  for (int i = 0; i <= lastPhrase; ++i) phrases.Texts.emplace_back(tables.ReadNumberPhraseText(i));

  TNames first = MakeStandIns(), last = first;
  AddPeople(data, first, last);
  return {messages, phrases, PlanNames(playbyplay::LastNameSource, last), PlanNames(playbyplay::FirstNameSource, first),
          PlanNames(playbyplay::TeamNameSource, ListTeams(data))};
}

}  // namespace

void MakeSpeech(const std::filesystem::path& data, const std::filesystem::path& installation) {
  const std::vector<RRecording> recordings = PlanRecordings(data, installation);
  std::vector<std::string> texts;
  for (const RRecording& recording : recordings)
    texts.insert(texts.end(), recording.Texts.begin(), recording.Texts.end());
  TVoice voice(ReadPronunciations(data / "sounds" / "pronunciations.txt"));
  TSpeechCache cache(voice, TSpeechCache::FindFolder(installation.parent_path() / "speech"));
  cache.Prepare(texts);

  platform::GetDisk().CreateFolder(installation / playbyplay::SpeechFolder);
  for (const RRecording& recording : recordings) {
    sound::TArchiveWriter archive(Rate);
    for (int number = 0; const std::string& text : recording.Texts) {
      const auto noise = recording.Noises.find(number++);
      archive.Add(noise == recording.Noises.end() ? cache.Find(text).value()
                                                  : sound::TScriptWriter().AddClip(noise->second).TakeBytes());
    }
    std::filesystem::path file =
        installation / playbyplay::SpeechFolder / playbyplay::GetAudioFile(recording.Source).UsualName;
    archive.Write(file);
    if (!recording.Index.GetEntries().empty())
      platform::GetDisk().Write(file.replace_extension(".VAT"), recording.Index.Store());
  }
}

}  // namespace soundmaker
