#pragma once

namespace desktop {

// Loads a module from the programs' folder (yolt_module in cmake/Rooms.cmake), and returns the result of its function
// GetYoltModule. None, and a warning on the error output, when it can't be loaded. It is never unloaded.
void* LoadModule(const char* file);

}  // namespace desktop

extern "C" void* GetYoltModule();  // each module defines it
