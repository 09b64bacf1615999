#include "tools/compiler/Texts.h"

#include "platform/Files.h"

namespace compiler {

void TTextNumbers::LoadLock(const std::filesystem::path& file) {
  if (!std::filesystem::exists(file)) return;
  for (const RLine& line : ReadLines(file)) {
    TTokenReader reader(line);
    const auto number = static_cast<std::size_t>(reader.TakeNumber("a message's number"));
    const std::string text = reader.Take(TTokenKind::Text, "its text").Text;
    if (number == 0 || number > MaxNumber) reader.Fail("No message can have this number.");
    if (FTexts.size() <= number) FTexts.resize(number + 1);
    if (!FTexts[number].Text.empty()) reader.Fail("Another message has this number.");
    if (!FNumbers.emplace(text, static_cast<int>(number)).second) reader.Fail("This message has another number, too.");
    FTexts[number] = {text, line.Place};
  }
}

void TTextNumbers::SaveLock(const std::filesystem::path& file) const {
  std::string lock = "# Recorded speech knows these texts by their numbers. Never change one.\n";
  for (std::size_t number = 1; number < FTexts.size(); ++number) {
    if (FTexts[number].Text.empty()) continue;
    lock.append(std::to_string(number)).append(" \"").append(FTexts[number].Text).append("\"\n");
  }
  platform::GetDisk().Write(file, platform::TBytes(lock.begin(), lock.end()));
}

int TTextNumbers::GetNumber(const std::string& text, const RPlace& place) {
  if (text.empty()) return 0;
  const auto [found, isNew] = FNumbers.emplace(text, static_cast<int>(FTexts.size()));
  if (isNew) {
    if (FTexts.size() > MaxNumber) throw ESourceError(place, "There are too many messages.");
    FTexts.push_back({text, place});
  }
  return found->second;
}

}  // namespace compiler
