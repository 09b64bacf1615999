#pragma once

#include <algorithm>
#include <string>
#include <string_view>

#include "sound/link/NameIndex.h"

// Where the announcer's speech and the ballpark's sounds come from.
namespace playbyplay {

// The numbers under which a game's production has its sources.
constexpr int MessageSource = 100;  // entry n speaks message n
constexpr int LastNameSource = 200, FirstNameSource = 201, TeamNameSource = 202;
constexpr int NumberSource = 203;  // entry n speaks number phrase n
constexpr int CrowdSource = 400;
constexpr int EffectSource = 500;

constexpr int UnitPauseTime = 333;                     // milliseconds of silence in the message "UnitPause"
constexpr std::string_view SpeechFolder = "Talbrook";  // with the programs

// A file that a key of the settings' section "BASEBALL.AUDIO" may name otherwise.
struct RAudioFile {
  int Source;
  std::string_view Key, UsualName;
};
inline constexpr RAudioFile AudioFiles[] = {
    {MessageSource, "PlayByPlay.Audio", "B3KTMSG.VAX"},
    {FirstNameSource, "PlayerFirstNames.Audio", "Plyrsfnu.VAX"},
    {LastNameSource, "PlayerLastNames.Audio", "Plyrslne.VAX"},
    {TeamNameSource, "TeamNames.Audio", "Teams.VAX"},
    {NumberSource, "Numbers.Audio", "B3KTNUM.VAX"},
    {CrowdSource, "Background.Audio", "Crowd.WAV"},
};

constexpr const RAudioFile& GetAudioFile(int source) {
  return *std::ranges::find(AudioFiles, source, &RAudioFile::Source);
}

constexpr int NoClip = -1;

std::string ToNameKey(std::string_view name);  // as an index has it

// The entry that says the name, or else as many of its first words as are recorded, or else its initial.
int LookUpNameClip(const sound::TVATCollection& index, std::string_view name);

// One that couldn't be read is empty.
struct RNameIndexes {
  sound::TVATCollection Teams, FirstNames, LastNames;
};

}  // namespace playbyplay
