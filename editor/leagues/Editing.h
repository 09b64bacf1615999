#pragma once

#include <optional>
#include <string>
#include <vector>

#include "editor/leagues/Changes.h"
#include "platform/Notices.h"

namespace editor {

// The questions that editing commands put to the user, besides yes or no.
class TEditorUser : public platform::TNotices {
public:
  // Cancel counts as No, which has the keyboard.
  virtual bool AskOrCancel(std::string_view caption, std::string_view question) = 0;

  // What to append to the names of copied players: empty for nothing, none to give up the copy.
  virtual std::optional<std::string> AskNameExtension(const std::string& proposal) = 0;

  // Where a division or a team is to go; none: nowhere.
  virtual TBBComponent* ChooseTarget(const std::string& caption, const std::vector<TBBComponent*>& targets) = 0;

  void Refuse(std::string_view caption, std::string_view text) { Notify(platform::TNoticeKind::Error, caption, text); }
};

// What every command works with: whom to ask, and whom to tell.
struct REditing {
  TEditorUser& User;
  const TChanges& Changes;
};

}  // namespace editor
