#pragma once

#include <string>
#include <string_view>

namespace platform {

enum class TNoticeKind { Information, Warning, Error };

// Where rooms without windows say what the user should know. Programs show it, tests collect it, unattended play writes
// errors to the error output.
class TNotices {
public:
  virtual ~TNotices() = default;
  virtual void Notify(TNoticeKind kind, std::string_view caption, std::string_view text) = 0;
  virtual bool Ask(std::string_view caption, std::string_view question) = 0;  // yes or no

  // When Yes destroys what the user has made, and nothing brings it back: a mere Return must not say it.
  virtual bool AskBeforeLoss(std::string_view caption, std::string_view question) { return Ask(caption, question); }
};

}  // namespace platform
