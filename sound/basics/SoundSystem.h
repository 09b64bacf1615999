#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <span>
#include <string>

namespace sound {

// Where mixed sound goes. No operation waits, not even the destructor, because the sound server may be slow or hang.
class TWaveOutput {
public:
  virtual ~TWaveOutput() = default;

  virtual void Write(std::span<const std::int16_t> samples) = 0;  // queues them all
  virtual std::int64_t GetPosition() const = 0;                   // the number of samples played so far
  virtual std::string GetErrorText() const = 0;                   // empty until it has failed
  virtual void SetPaused(bool isPaused) = 0;
};

// One MIDI file that plays until it is over or this is destroyed. No operation waits.
class TMidiOutput {
public:
  enum class TState { Opening, Playing, Done, Failed };

  virtual ~TMidiOutput() = default;

  virtual TState GetState() const = 0;
  virtual void SetPaused(bool isPaused) = 0;
};

// The clock and the outputs that an engine is given. The base class has the steady clock and no outputs: an engine
// plays silently with it, in real time.
class TSoundSystem {
public:
  virtual ~TSoundSystem() = default;

  virtual std::int64_t ClockNow() const;  // milliseconds

  // Both give null when there is no such output.
  virtual std::unique_ptr<TWaveOutput> OpenWaveOutput(int /*rate*/) { return nullptr; }
  virtual std::unique_ptr<TMidiOutput> OpenMidiOutput(const std::filesystem::path&) { return nullptr; }

  virtual void ReportError(const std::string& caption, const std::string& text);  // by default to the error output
};

}  // namespace sound
