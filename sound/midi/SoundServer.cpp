#include "sound/midi/SoundServer.h"

#include <memory>
#include <pulse/pulseaudio.h>
#include <string>

namespace sound {

bool HasSoundOutput() {
  const std::unique_ptr<pa_mainloop, decltype(&pa_mainloop_free)> loop(pa_mainloop_new(), pa_mainloop_free);
  const std::unique_ptr<pa_context, decltype(&pa_context_unref)> server(
      pa_context_new(pa_mainloop_get_api(loop.get()), "QNSWin32"), pa_context_unref);
  if (pa_context_connect(server.get(), nullptr, PA_CONTEXT_NOFLAGS, nullptr) < 0) return false;

  std::string output;
  const auto takeName = [](pa_context*, const pa_server_info* info, void* name) {
    if (info && info->default_sink_name) *static_cast<std::string*>(name) = info->default_sink_name;
  };
  pa_operation* question = nullptr;
  while (PA_CONTEXT_IS_GOOD(pa_context_get_state(server.get()))) {
    if (!question && pa_context_get_state(server.get()) == PA_CONTEXT_READY) {
      question = pa_context_get_server_info(server.get(), takeName, &output);
    }
    if (question && pa_operation_get_state(question) != PA_OPERATION_RUNNING) break;
    if (pa_mainloop_iterate(loop.get(), true, nullptr) < 0) break;
  }
  if (question) pa_operation_unref(question);
  pa_context_disconnect(server.get());
  constexpr char standIn[] = "auto_null";  // what a server has while there is no real output
  return !output.empty() && output != standIn;
}

}  // namespace sound
