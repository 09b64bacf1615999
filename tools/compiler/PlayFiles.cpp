#include "tools/compiler/PlayFiles.h"

#include <algorithm>
#include <iostream>
#include <map>
#include <optional>
#include <set>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/plays/TableRecords.h"
#include "platform/Files.h"
#include "platform/Notices.h"
#include "playbyplay/LanguageVariables.h"
#include "storage/files/Record.h"
#include "tools/compiler/Bytes.h"
#include "tools/compiler/IndexNames.h"
#include "tools/compiler/PlayChecks.h"

namespace compiler {

namespace {

void AppendTable(TBytes& bytes, const TTableCompiler::RTable& table) {
  engine::RNamedHeader header{table.Layout.GetFileSize(), {}};
  std::ranges::copy(table.Layout.Name, header.Name.begin());
  AppendRecord(bytes, header);
  for (const std::int32_t element : table.Elements) {
    AppendNumber(bytes, element, table.Layout.GetElementSize());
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

constexpr std::string_view MessageLock = "messages.lock", PhraseLock = "phrases.lock";

// What the checks find, a line each. The same line may be compiled into many blocks and tried in many situations.
class TErrors {
public:
  void Add(const RPlace& place, std::string_view what, std::optional<int> situation = {}) {
    auto& situations = FErrors[ESourceError(place, what).what()];
    if (situation) situations.insert(*situation);
  }

  void Throw() const {
    if (FErrors.empty()) return;
    std::string text;
    for (const auto& [error, situations] : FErrors) {
      if (!text.empty()) text += '\n';
      text += error;
      if (situations.empty() || situations.size() == std::size(SituationNames)) continue;
      text += " Bases:";
      for (const int situation : situations) {
        text.append(" ").append(SituationNames[static_cast<std::size_t>(situation)]);
      }
    }
    throw std::runtime_error(text);
  }

private:
  std::map<std::string, std::set<int>> FErrors;
};

class TErrorOutput : public platform::TNotices {
public:
  void Notify(platform::TNoticeKind, std::string_view caption, std::string_view text) override {
    std::cerr << caption << ": " << text << '\n';
  }
  bool Ask(std::string_view, std::string_view) override { return false; }
};

}  // namespace

TPlays::TPlays(const TFiles& sources, const std::filesystem::path& locks) {
  for (const std::filesystem::path& file : sources) FSource.Load(file);
  FMessages.LoadLock(locks / MessageLock);
  FPhrases.LoadLock(locks / PhraseLock);
  FTables.Compile();
  FBlocks.Compile();
  FTables.PlaceBlocks(FBlocks.GetOffsets());
  CheckUse();
}

void TPlays::SaveLocks(const std::filesystem::path& folder) const {
  FMessages.SaveLock(folder / MessageLock);
  FPhrases.SaveLock(folder / PhraseLock);
}

void TPlays::CheckUse() const {
  TErrors errors;
  for (const auto& [name, block] : FSource.GetBlocks()) {
    if (!FBlocks.IsUsed(name)) errors.Add(block.Place, "Nothing leads to this block.");
  }
  for (const auto& [name, message] : FSource.GetMessages()) {
    if (!FBlocks.IsSaid(name)) errors.Add(message.Place, "Nothing says this message.");
  }
  errors.Throw();
}

void TPlays::WriteInstallation(const std::filesystem::path& installation) const {
  WriteTables(installation / "Tables");
  WriteSymbols(installation / "Audio");
  Check(installation);
}

void TPlays::WriteTables(const std::filesystem::path& folder) const {
  platform::TFileSystem& disk = platform::GetDisk();
  disk.CreateFolder(folder);
  disk.Write(folder / "B3KTMSG.BLK", FBlocks.GetBytes());
  TBytes messageTables, phraseTables, injuries;
  for (const TTableCompiler::RTable& table : FTables.GetTables()) {
    if (&table == &FTables.GetTables().back()) {
      injuries.assign(table.Elements.begin(), table.Elements.end());
    } else {
      AppendTable(table.Layout.Element == engine::TTableElement::Phrase ? phraseTables : messageTables, table);
    }
  }
  disk.Write(folder / "B3KTMSG.TBL", messageTables);
  disk.Write(folder / "B3KTNUM.TBL", phraseTables);
  disk.Write(folder / "IDT.OBJ", injuries);
  WriteTexts(folder / "B3KTMSG", FMessages);
  WriteTexts(folder / "B3KTNUM", FPhrases);
}

void TPlays::WriteSymbols(const std::filesystem::path& folder) const {
  std::string messages = "[SYMBOL]\r\n", numbers = messages;
  const auto append = [](std::string& file, std::string_view key, int number) {
    file.append(key).append("=").append(std::to_string(number)).append("\r\n");
  };
  for (const std::string_view name : MessageSymbols) {
    const auto found = std::ranges::find(FTables.GetSymbols(), name, &TTableCompiler::RSymbol::Name);
    if (found == FTables.GetSymbols().end()) {
      throw std::runtime_error("No source has the symbol " + std::string(name) + ".");
    }
    append(messages, name, found->Number);
  }
  int variable = FirstVariable;
  for (const auto& each : playbyplay::Variables) append(messages, "_" + std::string(each.Name), variable++);
  for (const auto& each : playbyplay::NumberVariables) append(numbers, "_" + std::string(each.Name), variable++);

  platform::GetDisk().CreateFolder(folder);
  platform::GetDisk().Write(folder / "MSSGS.SYM", TBytes(messages.begin(), messages.end()));
  platform::GetDisk().Write(folder / "NUMS.SYM", TBytes(numbers.begin(), numbers.end()));
}

void TPlays::Check(const std::filesystem::path& installation) const {
  const engine::TTables tables = LoadInstalledTables(installation);
  const std::map<std::int32_t, RPlace> places = FBlocks.GetPlaces();
  TErrors errors;
  for (const RFinding& finding : CheckPlays(tables)) {
    const RPlace& place = finding.Message < 0 ? places.at(finding.Instruction)
                                              : FMessages.GetTexts()[static_cast<std::size_t>(finding.Message)].Place;
    errors.Add(place, finding.What, finding.Situation);
  }
  errors.Throw();
}

engine::TTables LoadInstalledTables(const std::filesystem::path& installation) {
  TErrorOutput notices;
  return engine::TTables::LoadAnnouncerTables(installation / "Tables", notices);
}

}  // namespace compiler
