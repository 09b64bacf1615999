#pragma once

#include <span>

#include <QString>

#include "league/app/window/CommandState.h"

namespace league {

struct TCommandContext;

// A command with its item and key.
struct RCommandRow {
  const char* Menu;               // null: it has no item
  const char* Caption = nullptr;  // null: a line between the items
  TCommand Command = TCommand::None;
  void (*Act)(TCommandContext&) = nullptr;
  const char* Key = "";
  QString (*GetCaption)(const TCommandContext&) = nullptr;  // asked only while the command is valid
};

std::span<const RCommandRow> GetCommandRows();

constexpr int MainWindowTopic = 49206;

}  // namespace league
