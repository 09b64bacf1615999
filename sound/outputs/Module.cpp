#include "desktop/LoadModule.h"
#include "sound/app/Outputs.h"
#include "sound/outputs/SpeakerOutput.h"
#include "sound/outputs/SynthesizerOutput.h"

namespace sound {

namespace {

class TLoadedOutputs final : public TOutputs {
  std::unique_ptr<TWaveOutput> OpenWaveOutput(int rate) override { return std::make_unique<TSpeakerOutput>(rate); }

  std::unique_ptr<TMidiOutput> OpenMidiOutput(const std::filesystem::path& file) override {
    return std::make_unique<TSynthesizerOutput>(file);
  }
};

}  // namespace

}  // namespace sound

void* GetYoltModule() {
  static sound::TLoadedOutputs outputs;
  return static_cast<sound::TOutputs*>(&outputs);
}
