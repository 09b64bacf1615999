#pragma once

#include <functional>
#include <string>
#include <vector>

#include "playbyplay/Announcer.h"
#include "playbyplay/AnnouncerSymbols.h"
#include "tests/engine/PlayedGame.h"

namespace playbyplay {

using TGetMessage = std::function<int(engine::TTable table, int element)>;

// Tables with these texts: message n is text n. What `getMessage` answers says which of them the tables of messages
// name.
inline engine::TTables MakeSpokenTables(const std::vector<std::string>& texts, const TGetMessage& getMessage = {}) {
  engine::TTableFiles files = engine::MakeTableFiles("", [&](const engine::RTableLayout& layout, int element) {
    if (layout.Element == engine::TTableElement::Block) return -1;
    return layout.Element == engine::TTableElement::Message && getMessage ? getMessage(layout.Id, element) : 0;
  });
  std::string& all = files["B3KTMSG.MSG"];
  for (const std::string& text : texts) {
    files["B3KTMSG.MSX"] += engine::ToText(
        engine::RTextEntry{static_cast<std::uint32_t>(all.size()), static_cast<std::uint16_t>(text.size())});
    all += text;
  }
  engine::TTestNotices notices;
  return engine::LoadTables(files, notices);
}

inline TAnnouncerSymbols LoadInstalledSymbols() {
  engine::TTestNotices notices;
  return LoadAnnouncerSymbols(INSTALLATION "/Audio", notices);
}

}  // namespace playbyplay
