#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "engine/plays/TableRecords.h"
#include "engine/plays/Tables.h"
#include "storage/files/Record.h"
#include "tests/platform/TestFolder.h"

namespace engine {

// The files of an installation's tables, by name, as a test makes them up.
using TTableFiles = std::map<std::string, std::string>;

template <class TRecord>
std::string ToText(const TRecord& record) {
  std::string text(TRecord::Size, '\0');
  storage::WriteRecord(record, std::span(reinterpret_cast<std::uint8_t*>(text.data()), text.size()));
  return text;
}

// A table or a block of instructions.
inline std::string WithHeader(std::string_view name, std::string_view body) {
  RNamedHeader header{static_cast<std::int32_t>(RNamedHeader::Size + body.size())};
  std::copy(name.begin(), name.end(), header.Name.begin());
  return ToText(header).append(body);
}

using TGetElement = std::function<int(const RTableLayout&, int element)>;

inline std::string MakeTable(const RTableLayout& layout, const TGetElement& getElement) {
  std::string body;
  for (int i = 0; i < layout.GetElementCount(); ++i) {
    const int value = getElement(layout, i);
    for (int byte = 0; byte < layout.GetElementSize(); ++byte) body += static_cast<char>(value >> (8 * byte));
  }
  return WithHeader(layout.Name, body);
}

// All tables, with the given blocks and no texts.
inline TTableFiles MakeTableFiles(std::string_view blocks, const TGetElement& getElement) {
  TTableFiles files = {{"B3KTMSG.BLK", std::string(blocks)}, {"IDT.OBJ", std::string(144, '\1')}};
  for (const char* name : {"B3KTMSG.MSG", "B3KTMSG.MSX", "B3KTNUM.MSG", "B3KTNUM.MSX"}) files[name];
  for (const RTableLayout& layout : layout::Tables) {
    files[layout.Id == TTable::MTaN ? "B3KTNUM.TBL" : "B3KTMSG.TBL"] += MakeTable(layout, getElement);
  }
  return files;
}

inline TTables LoadTables(const TTableFiles& files, platform::TNotices& notices) {
  const platform::TTestFolder folder("/dev/shm");
  for (const auto& [name, content] : files) folder.Put(name, content);
  return TTables::LoadAnnouncerTables(folder.GetPath(), notices);
}

}  // namespace engine
