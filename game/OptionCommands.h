#pragma once

#include <QWidget>

#include "game/GameProgram.h"

// The items of the Options menu: each shows its dialog over the window, gives the game what the user chose, and writes
// it to the settings.
namespace game {

void EditSoundOptions(TGameProgram& program, QWidget& window);
void EditDisplayOptions(TGameProgram& program, QWidget& window);
void EditPersonalInformation(TGameProgram& program, QWidget& window);
void EditPrinterFont(TGameProgram& program, QWidget& window);
void EditSeriesOptions(TGameProgram& program, QWidget& window);
void EditSpeedOptions(TGameProgram& program, QWidget& window);
bool EditDefaultRules(TGameProgram& program, QWidget& window);  // false: nothing has changed

}  // namespace game
