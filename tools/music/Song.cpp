#include "tools/music/Song.h"

#include <algorithm>
#include <string>
#include <string_view>

#include "tools/compiler/Tokens.h"

namespace music {

namespace {

using compiler::TTokenKind;
using compiler::TTokenReader;

int TakeNumber(TTokenReader& reader, std::string_view expected, int least, int most) {
  const int number = reader.TakeNumber(expected);
  if (number < least || number > most) {
    reader.Fail("A " + std::string(expected) + " is " + std::to_string(least) + " to " + std::to_string(most) + ".");
  }
  return number;
}

// Its letter, "s" for a sharp or "f" for a flat one, and the octave: fs4.
int TakeKey(TTokenReader& reader) {
  constexpr int octave = 12;
  constexpr std::string_view scale = "c d ef g a b";  // a blank for each black key
  const std::string name = reader.TakeWord("note");
  const std::size_t step = scale.find(name.front());
  const bool isSharp = name.size() == 3 && name[1] == 's', isFlat = name.size() == 3 && name[1] == 'f';
  if (step == scale.npos || name.back() < '0' || name.back() > '8' || !(name.size() == 2 || isSharp || isFlat)) {
    reader.Fail(name + " is no note.");
  }
  return (name.back() - '0' + 1) * octave + static_cast<int>(step) + isSharp - isFlat;
}

int GetLength(const RVoice& voice) {
  int length = 0;
  for (const RChord& chord : voice.Chords) length += chord.Length;
  return length;
}

// Reads a song line by line.
class TSongReader {
public:
  void Read(TTokenReader& reader) {
    if (reader.Accept("bar")) {
      FBar = TakeNumber(reader, "length", 1, 64);
      if (reader.Accept("upbeat")) FUpbeat = TakeNumber(reader, "length", 1, FBar);
    } else if (reader.Accept("tempo")) {
      const int beats = TakeNumber(reader, "tempo", 20, 300);
      const int start = reader.Accept("at") ? FUpbeat + (TakeNumber(reader, "bar", 1, 1000) - 1) * FBar : 0;
      if (!FSong.Tempos.empty() && start <= FSong.Tempos.back().Start) reader.Fail("An earlier tempo comes first.");
      FSong.Tempos.push_back({start, beats});
    } else if (reader.Accept("voice")) {
      if (FSong.Voices.size() == MostVoices) reader.Fail("There are too many voices.");
      const int instrument = TakeNumber(reader, "instrument", 1, 128);
      FSong.Voices.push_back({instrument, TakeNumber(reader, "loudness", 1, 127), {}});
      FPlace = 0;
      FNextBar = FUpbeat ? FUpbeat : FBar;
    } else {
      while (!reader.IsAtEnd()) ReadNotes(reader);
    }
    reader.ExpectEnd();
  }

  const RSong& GetSong() const { return FSong; }

private:
  static constexpr std::size_t MostVoices = 9;  // the tenth channel has the drums

  void ReadNotes(TTokenReader& reader) {
    if (FSong.Voices.empty()) reader.FailExpecting("voice");
    if (reader.Accept("|")) {
      if (FPlace != FNextBar) {
        reader.Fail("A bar ends at " + std::to_string(FPlace) + " instead of " + std::to_string(FNextBar) + ".");
      }
      FNextBar += FBar;
    } else if (reader.Peek().Kind == TTokenKind::Number) {
      FLength = TakeNumber(reader, "length", 1, 64);
    } else {
      RChord chord{FLength, {}};
      if (!reader.Accept("rest")) {
        do chord.Keys.push_back(TakeKey(reader));
        while (reader.Accept("+"));
      }
      FPlace += FLength;
      FSong.Voices.back().Chords.push_back(std::move(chord));
    }
  }

  RSong FSong;
  int FBar = 16, FUpbeat = 0;
  int FLength = 4;               // of the notes that follow
  int FPlace = 0, FNextBar = 0;  // in the present voice
};

class TTrack {
public:
  void Wait(int sixteenths) { FWait += sixteenths; }

  void Add(std::initializer_list<int> event) {
    AppendLength(FWait * TicksOfSixteenth);
    FWait = 0;
    for (const int byte : event) FBytes.push_back(static_cast<std::uint8_t>(byte));
  }

  platform::TBytes Finish() {
    Add({0xFF, 0x2F, 0});
    return std::move(FBytes);
  }

  static constexpr int TicksOfSixteenth = 24;

private:
  // Seven bits a byte, the highest first; all but the last one are marked.
  void AppendLength(int ticks) {
    for (int shift = 21; shift > 0; shift -= 7) {
      if (ticks >> shift) FBytes.push_back(static_cast<std::uint8_t>(0x80 | (ticks >> shift & 0x7F)));
    }
    FBytes.push_back(ticks & 0x7F);
  }

  platform::TBytes FBytes;
  int FWait = 0;
};

platform::TBytes MakeTempoTrack(const std::vector<RTempo>& tempos) {
  constexpr int minute = 60'000'000;
  TTrack track;
  int place = 0;
  for (const RTempo& tempo : tempos) {
    track.Wait(tempo.Start - place);
    place = tempo.Start;
    const int quarter = minute / tempo.Beats;
    track.Add({0xFF, 0x51, 3, quarter >> 16, quarter >> 8 & 0xFF, quarter & 0xFF});
  }
  return track.Finish();
}

platform::TBytes MakeTrack(const RVoice& voice, int channel) {
  TTrack track;
  track.Add({0xC0 | channel, voice.Instrument - 1});
  for (const RChord& chord : voice.Chords) {
    for (const int key : chord.Keys) track.Add({0x90 | channel, key, voice.Loudness});
    track.Wait(chord.Length);
    for (const int key : chord.Keys) track.Add({0x80 | channel, key, 0});
  }
  return track.Finish();
}

// A number of MIDI files: the highest byte first.
void AppendNumber(platform::TBytes& bytes, std::size_t value, int size) {
  for (int i = size - 1; i >= 0; --i) bytes.push_back(static_cast<std::uint8_t>(value >> (8 * i)));
}

void AppendChunk(platform::TBytes& bytes, std::string_view kind, const platform::TBytes& content) {
  bytes.insert(bytes.end(), kind.begin(), kind.end());
  AppendNumber(bytes, content.size(), 4);
  bytes.insert(bytes.end(), content.begin(), content.end());
}

}  // namespace

RSong ReadSong(const std::filesystem::path& file) {
  TSongReader reader;
  for (const compiler::RLine& line : compiler::ReadLines(file)) {
    TTokenReader tokens(line);
    reader.Read(tokens);
  }
  const std::vector<RVoice>& voices = reader.GetSong().Voices;
  const auto endsWithFirst = [&](const RVoice& voice) { return GetLength(voice) == GetLength(voices.front()); };
  if (!std::ranges::all_of(voices, endsWithFirst)) {
    throw std::runtime_error(file.string() + ": The voices don't end together.");
  }
  return reader.GetSong();
}

platform::TBytes MakeMidiFile(const RSong& song) {
  constexpr int tracksAtOnce = 1;
  platform::TBytes header;
  AppendNumber(header, tracksAtOnce, 2);
  AppendNumber(header, song.Voices.size() + 1, 2);
  AppendNumber(header, 4 * TTrack::TicksOfSixteenth, 2);
  platform::TBytes bytes;
  AppendChunk(bytes, "MThd", header);
  AppendChunk(bytes, "MTrk", MakeTempoTrack(song.Tempos));
  for (std::size_t i = 0; i < song.Voices.size(); ++i) {
    AppendChunk(bytes, "MTrk", MakeTrack(song.Voices[i], static_cast<int>(i)));
  }
  return bytes;
}

}  // namespace music
