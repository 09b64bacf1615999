#include <iostream>
#include <string_view>

#include "tools/sounds/Ballpark.h"
#include "tools/sounds/Speech.h"

int main(int count, char** arguments) try {
  const std::string_view what = count > 1 ? arguments[1] : "";
  if (what == "speech" && count == 4) {
    soundmaker::MakeSpeech(arguments[2], arguments[3]);
  } else if (what == "ballpark" && count == 5) {
    soundmaker::MakeBallparkSounds(arguments[2], arguments[4], arguments[3]);
  } else {
    std::cerr << "soundc speech DATA INSTALLATION                records the announcer\n"
                 "soundc ballpark DATA INSTALLATION SOUNDFONT    makes crowd, effects and organ music\n";
    return 2;
  }
  return 0;
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
