#pragma once

namespace desktop {

// Loads a module that lies beside the programs (yolt_module in cmake/Rooms.cmake), and gives what its function
// GetYoltModule gives. None, and a warning on the error output, when it can't be loaded. It is never unloaded.
void* LoadModule(const char* file);

}  // namespace desktop

extern "C" void* GetYoltModule();  // each module defines it
