#pragma once

#include <functional>

#include <QWidget>

// What a user does to a program.
namespace hands {

using TDeed = std::function<void()>;

// Finds what the words mean in the window. None: it isn't there, or it is gray. The first word is one of
//
//   menu PATH            "Select>Exit"; in an open menu the item alone
//   click CAPTION [N]    a button or tab; N skips that many with the same caption
//   choose TEXT [N]      the row of a table, or the entry of a drop-down list, that holds the text
//   open TEXT [N]        a double click on that row
//   type LABEL TEXT [N]  in place of what the field holds; an empty label fits every field
//   key KEYS             "Ctrl+F4", to whoever has the focus
//   picture FILE
//   close
TDeed FindDeed(QWidget& window, const QStringList& words);

}  // namespace hands
