#pragma once

#include <string>
#include <string_view>

namespace platform {

enum class TNoticeKind { Information, Warning, Error };

// Rooms without windows use this to tell the user something. Programs show it, tests collect it, unattended play writes
// errors to the error output.
class TNotices {
public:
  virtual ~TNotices() = default;
  virtual void Notify(TNoticeKind kind, std::string_view caption, std::string_view text) = 0;
  virtual bool Ask(std::string_view caption, std::string_view question) = 0;  // yes or no

  // For questions whose Yes destroys the user's work for good: pressing Return must not mean Yes.
  virtual bool AskBeforeLoss(std::string_view caption, std::string_view question) { return Ask(caption, question); }
};

}  // namespace platform
