#include "tools/compiler/PlayFiles.h"

#include <algorithm>
#include <span>
#include <string>
#include <string_view>

#include "engine/TableRecords.h"
#include "platform/Files.h"
#include "playbyplay/LanguageVariables.h"
#include "storage/Record.h"
#include "tools/compiler/TableCompiler.h"

namespace compiler {

namespace {

using platform::TBytes;

template <class TRecord>
void AppendRecord(TBytes& bytes, const TRecord& record) {
  bytes.resize(bytes.size() + TRecord::Size);
  storage::WriteRecord(record, std::span(bytes).last(TRecord::Size));
}

void AppendTable(TBytes& bytes, const TTableCompiler::RTable& table) {
  engine::RNamedHeader header{table.Layout.GetFileSize(), {}};
  std::ranges::copy(table.Layout.Name, header.Name.begin());
  AppendRecord(bytes, header);
  for (const std::int32_t element : table.Elements) {
    for (int i = 0; i < table.Layout.GetElementSize(); ++i) {
      bytes.push_back(static_cast<std::uint8_t>(element >> (8 * i)));
    }
  }
}

void WriteTexts(const std::filesystem::path& name, const TTextNumbers& numbers) {
  TBytes index, texts;
  for (const TTextNumbers::RText& text : numbers.GetTexts()) {
    AppendRecord(index, engine::RTextEntry{static_cast<std::uint32_t>(texts.size()),
                                           static_cast<std::uint16_t>(text.Text.size())});
    texts.insert(texts.end(), text.Text.begin(), text.Text.end());
  }
  platform::GetDisk().Write(std::filesystem::path(name).replace_extension(".MSX"), index);
  platform::GetDisk().Write(std::filesystem::path(name).replace_extension(".MSG"), texts);
}

// Messages that the programs use themselves. The other symbols are language variables, which only need numbers that
// differ.
constexpr std::string_view MessageSymbols[] = {"BlankLine", "UnitPause", "BattedBall", "AHalf", "AndAHalf"};
constexpr int FirstVariable = 20001;

void WriteSymbols(const std::filesystem::path& folder, const std::vector<TTableCompiler::RSymbol>& symbols) {
  int next = FirstVariable;
  const auto write = [&](std::string_view name, const std::string& content) {
    platform::GetDisk().Write(folder / name, TBytes(content.begin(), content.end()));
  };
  const auto append = [](std::string& file, std::string_view key, int number) {
    file.append(key).append("=").append(std::to_string(number)).append("\r\n");
  };
  std::string messages = "[SYMBOL]\r\n", numbers = messages;
  for (const std::string_view name : MessageSymbols) {
    const auto found = std::ranges::find(symbols, name, &TTableCompiler::RSymbol::Name);
    if (found == symbols.end()) throw std::runtime_error("The symbol " + std::string(name) + " is missing.");
    append(messages, name, found->Number);
  }
  for (const auto& variable : playbyplay::Variables) append(messages, "_" + std::string(variable.Name), next++);
  for (const std::string_view name : playbyplay::NumberVariables) append(numbers, "_" + std::string(name), next++);
  write("MSSGS.SYM", messages);
  write("NUMS.SYM", numbers);
}

}  // namespace

RPlayPlaces CompilePlays(const std::vector<std::filesystem::path>& sources, const std::filesystem::path& lock,
                         const std::filesystem::path& installation) {
  TPlaySource source;
  for (const std::filesystem::path& file : sources) source.Load(file);
  TTextNumbers messages, phrases;
  if (std::filesystem::exists(lock)) messages.LoadLock(lock);
  TBlocks blocks(source, messages);
  TTableCompiler tables(source, blocks, messages, phrases);
  tables.Compile();
  blocks.Compile();
  tables.PlaceBlocks(blocks.GetOffsets());

  const std::filesystem::path folder = installation / "Tables", audio = installation / "Audio";
  platform::TFileSystem& disk = platform::GetDisk();
  disk.CreateFolder(folder);
  disk.CreateFolder(audio);
  disk.Write(folder / "B3KTMSG.BLK", blocks.GetBytes());
  TBytes messageTables, phraseTables, injuries;
  for (const TTableCompiler::RTable& table : tables.GetTables()) {
    if (&table == &tables.GetTables().back()) {
      injuries.assign(table.Elements.begin(), table.Elements.end());
    } else {
      AppendTable(table.Layout.Element == engine::TTableElement::Phrase ? phraseTables : messageTables, table);
    }
  }
  disk.Write(folder / "B3KTMSG.TBL", messageTables);
  disk.Write(folder / "B3KTNUM.TBL", phraseTables);
  disk.Write(folder / "IDT.OBJ", injuries);
  WriteTexts(folder / "B3KTMSG", messages);
  WriteTexts(folder / "B3KTNUM", phrases);
  WriteSymbols(audio, tables.GetSymbols());

  RPlayPlaces places{blocks.GetPlaces(), {}};
  for (const TTextNumbers::RText& text : messages.GetTexts()) places.Messages.push_back(text.Place);
  return places;
}

}  // namespace compiler
