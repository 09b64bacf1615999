#pragma once

namespace sound {

enum class TMediaState { Closed, Idle, Playing };
enum class TDeviceError { None = 0, OutputFailed = 30508 };

// What the status display knows of a device's output.
struct RMediaStatus {
  TMediaState State = TMediaState::Closed;
  TDeviceError Error = TDeviceError::None;
};

constexpr int OutputPatience = 5000;  // milliseconds: an output that makes no progress for so long has failed

}  // namespace sound
