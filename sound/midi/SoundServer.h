#pragma once

namespace sound {

// Whether there is a sound server with an output that somebody can hear. It waits for the server's answer, which a
// server that hangs never gives.
bool HasSoundOutput();

}  // namespace sound
