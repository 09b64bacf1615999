#include "tools/sounds/Voice.h"

#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <flite/flite.h>
#include <flite/flite_version.h>
#include <memory>
#include <sstream>
#include <stdexcept>
#include <utility>
#include <vector>

#include "playbyplay/MessageParser.h"
#include "sound/files/Archive.h"

extern "C" {
cst_voice* register_cmu_us_rms(const char*);
cst_voice* register_cmu_us_awb(const char*);
cst_voice* register_cmu_us_slt(const char*);
}

namespace soundmaker {

namespace {

using playbyplay::TMSGComponent;

constexpr float Stretch = 0.85f;
constexpr int ClipFade = Rate / 250, SentenceTail = Rate * 3 / 100, Breath = Rate / 4;  // samples

// A variable is spoken as a name. A phrase that isn't a sentence is heard in the middle of a line, so it is spoken in
// one.
constexpr char StandIn[] = "Parker", Before[] = "They all want ", After[] = " to take it back.";

// A message as the voice reads it.
struct RReading {
  explicit RReading(std::string_view text);

  std::vector<TMSGComponent> Components;
  bool IsSentence = false;
  std::string Text;
  std::vector<std::size_t> Places;  // where each component begins, and the last one ends
};

RReading::RReading(std::string_view text) : Components(playbyplay::ParseMessageText(text).Components) {
  IsSentence = !Components.empty() && Components.back().IsText() &&
               std::string_view(".!?").find(Components.back().GetText().back()) != std::string_view::npos;
  if (!IsSentence) Text = Before;
  for (const TMSGComponent& component : Components) {
    Places.push_back(Text.size());
    const bool isSilent = component.VariableName() == "O" || component.VariableName() == "D";
    Text += component.IsText() ? component.GetText() : isSilent ? "" : StandIn;
  }
  Places.push_back(Text.size());
  if (!IsSentence) Text += After;
  std::ranges::replace(Text, '-', ' ');
}

// When the text between two blanks is heard, in samples.
struct RSpokenToken {
  int Start = -1, LastPhone = 0, End = 0;
};

int ToSample(float seconds) {
  return static_cast<int>(seconds * Rate);
}

std::vector<RSpokenToken> FindTokens(cst_utterance* speech) {
  std::vector<RSpokenToken> tokens;
  for (cst_item* token = relation_head(utt_relation(speech, "Token")); token; token = item_next(token)) {
    RSpokenToken times;
    for (cst_item* word = item_daughter(token); word; word = item_next(word)) {
      for (cst_item* syllable = item_daughter(item_as(word, "SylStructure")); syllable;
           syllable = item_next(syllable)) {
        for (cst_item* phone = item_daughter(syllable); phone; phone = item_next(phone)) {
          times.LastPhone = ToSample(ffeature_float(phone, "R:Segment.p.end"));
          times.End = ToSample(item_feat_float(phone, "end"));
          if (times.Start < 0) times.Start = times.LastPhone;
        }
      }
    }
    if (times.Start < 0) throw std::runtime_error("It has signs that stand alone.");
    tokens.push_back(times);
  }
  return tokens;
}

// A blank belongs to the token after it.
std::size_t GetTokenAt(const std::string& text, std::size_t place) {
  std::size_t ended = 0;
  for (std::size_t i = 1; i <= place; ++i) ended += text[i] == ' ' && text[i - 1] != ' ';
  return ended;
}

void FadeEnds(sound::TSamples& clip) {
  const std::size_t fade = std::min<std::size_t>(ClipFade, (clip.size() + 1) / 2);
  for (std::size_t i = 0; i < fade; ++i) {
    for (std::int16_t* sample : {&clip[i], &clip[clip.size() - 1 - i]}) {
      *sample = static_cast<std::int16_t>(*sample * static_cast<int>(i) / ClipFade);
    }
  }
}

sound::TSamples CutClip(const RReading& reading, std::size_t index, const std::vector<RSpokenToken>& tokens,
                        const cst_wave& wave) {
  const auto at = [&](std::size_t place) { return tokens.at(GetTokenAt(reading.Text, place)); };
  const std::string_view part = reading.Components[index].GetText();
  const std::size_t from = reading.Places[index], to = reading.Places[index + 1];
  const bool isLast = index + 1 == reading.Components.size();
  const bool followsName = from > 0 && reading.Text[from - 1] != ' ';
  const int start = !followsName ? at(from).Start : part.starts_with("'s") ? at(from - 1).LastPhone : at(from - 1).End;
  const int end = isLast ? at(to - 1).End + (reading.IsSentence ? SentenceTail : 0) : at(to).Start;

  sound::TSamples clip(wave.samples + start, wave.samples + std::clamp(end, start, wave.num_samples));
  if (std::ranges::none_of(part, [](unsigned char c) { return std::isalnum(c); })) std::ranges::fill(clip, 0);
  FadeEnds(clip);
  if (isLast && reading.IsSentence) clip.resize(clip.size() + Breath);  // a pause at a script's end would be dropped
  return clip;
}

cst_voice* GetFliteVoice(TSpectator who) {
  static const int ready [[maybe_unused]] = flite_init();
  return (who == TSpectator::Man    ? register_cmu_us_rms
          : who == TSpectator::Scot ? register_cmu_us_awb
                                    : register_cmu_us_slt)(nullptr);
}

void Teach(cst_voice* voice, const TPronunciations& pronunciations) {
  flite_feat_set_float(voice->features, "duration_stretch", Stretch);
  cst_lexicon* lexicon = val_lexicon(feat_val(voice->features, "lexicon"));
  for (const auto& [word, phones] : pronunciations) {
    lexicon->lex_addenda = cons_val(cst_lex_make_entry(lexicon, (word + " : " + phones).c_str()), lexicon->lex_addenda);
  }
}

}  // namespace

platform::TBytes TVoice::Speak(std::string_view text) {
  const RReading reading(text);
  sound::TScriptWriter script;
  if (reading.Components.empty()) return script.TakeBytes();

  cst_voice* voice = GetFliteVoice(TSpectator::Man);
  if (!std::exchange(FHasLearned, true)) Teach(voice, FPronunciations);
  std::srand(1);  // the voice's hiss is drawn from it
  const std::unique_ptr<cst_utterance, void (*)(cst_utterance*)> speech(flite_synth_text(reading.Text.c_str(), voice),
                                                                        delete_utterance);
  if (!speech) throw std::runtime_error("The voice can't say it.");
  const std::vector<RSpokenToken> tokens = FindTokens(speech.get());
  if (tokens.size() != GetTokenAt(reading.Text, reading.Text.size() - 1) + 1) {
    throw std::runtime_error("The voice counts its words differently.");
  }
  for (std::size_t i = 0; i < reading.Components.size(); ++i) {
    reading.Components[i].IsText() ? script.AddClip(CutClip(reading, i, tokens, *utt_wave(speech.get())))
                                   : script.AddVariable();
  }
  return script.TakeBytes();
}

std::string TVoice::Describe(std::string_view text) const {
  const RReading reading(text);
  std::ostringstream description;
  description << VOICE_CODE " " FLITE_PROJECT_VERSION "\n" << reading.Text << '\n';
  for (std::size_t i = 0; i < reading.Components.size(); ++i) {
    description << (reading.Components[i].IsText() ? 'T' : 'V') << reading.Places[i];
  }
  std::string word;
  for (const unsigned char letter : reading.Text + ' ') {
    if (std::isalpha(letter)) {
      word += static_cast<char>(std::tolower(letter));
    } else if (const auto found = FPronunciations.find(std::exchange(word, {})); found != FPronunciations.end()) {
      description << '\n' << found->second;
    }
  }
  return description.str();
}

sound::TSamples SayAsSpectator(TSpectator who, const char* text) {
  std::srand(1);
  const std::unique_ptr<cst_wave, void (*)(cst_wave*)> wave(flite_text_to_wave(text, GetFliteVoice(who)), delete_wave);
  return {wave->samples, wave->samples + wave->num_samples};
}

}  // namespace soundmaker
