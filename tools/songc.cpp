#include <iostream>

#include "tools/music/Song.h"

int main(int count, char** arguments) {
  if (count != 3) {
    std::cerr << "songc SONG FILE   makes a MIDI file from the text of a song\n";
    return 2;
  }
  try {
    platform::GetDisk().Write(arguments[2], music::MakeMidiFile(music::ReadSong(arguments[1])));
    return 0;
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
