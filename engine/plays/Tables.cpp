#include "engine/plays/Tables.h"

#include <cerrno>
#include <string>

#include "engine/plays/CardResults.h"
#include "engine/plays/TableRecords.h"
#include "platform/Text.h"
#include "storage/files/Record.h"

namespace engine {

namespace {

constexpr std::size_t InjuryRatings = 4;

platform::TBytes ReadFile(const std::filesystem::path& folder, std::string_view name, std::string_view what) {
  const std::filesystem::path file = folder / name;
  try {
    return platform::GetDisk().Read(file);
  } catch (const platform::EFileError& error) {
    throw ETableFailure(what, file.string(), error.GetKind() == platform::TFileErrorKind::NotFound ? ENOENT : EIO);
  }
}

// A name fills its field or ends with a zero.
std::string_view GetText(std::span<const std::uint8_t, 16> name) {
  return {reinterpret_cast<const char*>(name.data()),
          static_cast<std::size_t>(std::find(name.begin(), name.end(), 0) - name.begin())};
}

std::vector<std::int32_t> ReadElements(const RTableLayout& layout, std::span<const std::uint8_t> body) {
  std::vector<std::int32_t> elements(static_cast<std::size_t>(layout.GetElementCount()));
  const storage::codec::TReader reader(body);
  for (std::size_t i = 0; i < elements.size(); ++i) {
    if (layout.Element == TTableElement::Code) {
      reader.U8(i, elements[i]);
    } else {
      reader.I32(4 * i, elements[i]);
    }
  }
  return elements;
}

// A play's place in the tables that know a swing, a hit and run and a bunt.
int GetPlayColumn(TOffensivePlay play) {
  return play == TOffensivePlay::SwingAway ? 0 : play == TOffensivePlay::HitAndRun ? 1 : 2;
}

int GetLeadClass(int runLead) {
  return 5 - std::clamp(runLead, -5, 5);
}

int GetLateInningClass(int inning) {
  return inning < 5 ? 0 : inning < 8 ? 1 : std::min(inning, 10) - 6;
}

[[noreturn]] void ThrowInvalidCase() {
  throw std::out_of_range("Invalid CASE case.");
}

}  // namespace

ETableFailure::ETableFailure(std::string_view what, std::string_view file, int code)
    : std::runtime_error("Loading Baseball Table (" + std::string(what) + ") failed looking for \"" +
                         std::string(file) + "\".\nError Code = " + std::to_string(code)),
      FCode(code) {}

void TTables::TTexts::Load(const std::filesystem::path& folder, std::string_view name, std::string_view reading) {
  const std::string index = std::string(name) + ".MSX", texts = std::string(name) + ".MSG";
  FIndex = ReadFile(folder, index, index + " Open");
  FTexts = ReadFile(folder, texts, texts + " Open");
  for (int number = 0; number < GetCount(); ++number) {
    const auto entry = storage::ReadRecord<RTextEntry>(std::span(FIndex).subspan(number * RTextEntry::Size));
    if (entry.Length > 0 && std::uint64_t{entry.Offset} + entry.Length > FTexts.size()) {
      throw ETableFailure(reading, (folder / texts).string());
    }
  }
}

int TTables::TTexts::GetCount() const {
  return static_cast<int>(FIndex.size() / RTextEntry::Size);
}

std::string_view TTables::TTexts::Read(int number) const {
  if (number < 0 || number >= GetCount()) return {};
  const auto entry = storage::ReadRecord<RTextEntry>(std::span(FIndex).subspan(number * RTextEntry::Size));
  if (entry.Length == 0) return {};
  return {reinterpret_cast<const char*>(FTexts.data()) + entry.Offset, entry.Length};
}

TTables TTables::LoadAnnouncerTables(const std::filesystem::path& folder, platform::TNotices& notices) {
  TTables tables;
  tables.FBlocks = ReadFile(folder, "B3KTMSG.BLK", "B3KTMSG.BLK");
  tables.FMessages.Load(folder, "B3KTMSG", "MSSG Read");
  tables.LoadTables(folder, "B3KTMSG.TBL", std::span(layout::Tables).first<TableCount - 1>(), notices);
  tables.FPhrases.Load(folder, "B3KTNUM", "NUMS Read");
  tables.LoadTables(folder, "B3KTNUM.TBL", std::span(layout::Tables).last<1>(), notices);
  tables.FInjuryDurations = ReadFile(folder, "IDT.OBJ", "IDT Read");
  if (tables.FInjuryDurations.size() < Dice * InjuryRatings) {
    throw ETableFailure("IDT Read", (folder / "IDT.OBJ").string());
  }
  return tables;
}

void TTables::LoadTables(const std::filesystem::path& folder, std::string_view name,
                         std::span<const RTableLayout> expected, platform::TNotices& notices) {
  const std::string file = (folder / name).string();
  const platform::TBytes bytes = ReadFile(folder, name, std::string(name) + " Reset");
  for (std::span<const std::uint8_t> rest = bytes; !rest.empty();) {
    if (rest.size() < RNamedHeader::Size) throw ETableFailure(std::string(name) + " ReadHDR", file);
    const auto header = storage::ReadRecord<RNamedHeader>(rest);
    const auto size = static_cast<std::size_t>(std::max(header.WholeSize, 0));
    const std::string_view table = GetText(header.Name);
    if (size < RNamedHeader::Size || size > rest.size()) throw ETableFailure(std::string(name) + " ReadHDR", file);
    const auto layout = std::find_if(expected.begin(), expected.end(), [&](const RTableLayout& each) {
      return platform::EqualsInAnyCase(each.Name, table);
    });
    if (layout != expected.end()) {
      if (header.WholeSize != layout->GetFileSize()) {
        throw ETableFailure("LoadTable(Size Mismatch) " + std::string(layout->Name), file);
      }
      FTables[static_cast<std::size_t>(layout->Id)] =
          ReadElements(*layout, rest.subspan(RNamedHeader::Size, size - RNamedHeader::Size));
    } else {
      notices.Notify(platform::TNoticeKind::Warning, "Load Error",
                     "Unrecognized table \"" + std::string(table) + "\".");
    }
    rest = rest.subspan(size);
  }
  for (const RTableLayout& layout : expected) {
    if (GetElements(layout.Id).empty()) throw ETableFailure("LoadTable " + std::string(layout.Name), file);
  }
}

std::optional<RCodeBlock> TTables::LoadCodeBlock(int offset) const {
  if (offset < 0) return std::nullopt;
  const auto start = static_cast<std::size_t>(offset);
  if (start + RNamedHeader::Size <= FBlocks.size()) {
    const std::span<const std::uint8_t> rest = std::span(FBlocks).subspan(start);
    std::int32_t size = 0;
    storage::codec::TReader(rest).I32(0, size);
    if (size >= static_cast<std::int32_t>(RNamedHeader::Size) && static_cast<std::size_t>(size) <= rest.size()) {
      return RCodeBlock{GetText(rest.subspan<4, 16>()),
                        rest.subspan(RNamedHeader::Size, static_cast<std::size_t>(size) - RNamedHeader::Size)};
    }
  }
  throw std::out_of_range("Invalid code position");
}

int TTables::GetInitialBlock(TBaseSituation bases, TOffensivePlay play) const {
  const int column = play == TOffensivePlay::IntentionalWalk ? 0
                     : play == TOffensivePlay::Steal         ? 1
                                                             : 2 + GetPlayColumn(play);
  return Get<TTable::InitialOT>(GetTableSituation(bases), column);
}

int TTables::GetBattingOutcomeBlock(TOffensivePlay play, TBaseSituation bases, int result, TFieldingGrade grade) const {
  return Get<TTable::BOT>(GetPlayColumn(play), GetTableSituation(bases), result, static_cast<int>(grade));
}

int TTables::GetRunningOutcomeBlock(TOffensivePlay play, TBaseSituation bases, int runningResult,
                                    TFieldingGrade grade) const {
  return Get<TTable::ROT>(GetPlayColumn(play), GetTableSituation(bases), runningResult, static_cast<int>(grade));
}

int TTables::GetWildThrowBlock(int base, TBaseSituation bases, int dice) const {
  if (base != 2 && base != 3) ThrowInvalidCase();
  return Get<TTable::WTOT>(GetTableSituation(bases), base, dice);
}

int TTables::GetBeginHalfBlock(int broadcastLevel, storage::TSide batting, int inning) const {
  if (batting == storage::TSide::None) ThrowInvalidCase();
  return Get<TTable::FCBeginHalfOT>(std::clamp(broadcastLevel, 1, 3), ToInt(batting), inning);
}

int TTables::GetUpNextBlock(int runLead, TBaseSituation bases) const {
  return Get<TTable::FCUpNextOT>(GetLeadClass(runLead), GetTableSituation(bases));
}

int TTables::GetStreaksLeaderBlock(int broadcastLevel) const {
  return Get<TTable::FCStreaksLeader>(std::clamp(broadcastLevel, 1, 3));
}

int TTables::GetSituationBlock(TBaseSituation bases, int outs, int runLead, int inning) const {
  return Get<TTable::FCOT>(GetTableSituation(bases), outs, GetLeadClass(runLead), GetLateInningClass(inning));
}

int TTables::GetStepsInBlock(TBaseSituation bases, int runLead, int inning) const {
  return Get<TTable::FCStepsInOT>(GetTableSituation(bases), GetLeadClass(runLead), GetLateInningClass(inning));
}

int TTables::GetScoringInInningBlock(int runLead, int runs) const {
  return Get<TTable::MTScoringInInni>(GetLeadClass(runLead), runs < 0 ? 7 : runs);
}

int TTables::GetScoringBlock(int runLead, int runs) const {
  if (runs < 1 || runs > 4) ThrowInvalidCase();
  return Get<TTable::SCOT>(GetLeadClass(runLead), runs);
}

int TTables::GetEndHalfBlock(storage::TSide batting, int inning) const {
  if (batting == storage::TSide::None) ThrowInvalidCase();
  return Get<TTable::FCEndHalfOT>(ToInt(batting), inning);
}

int TTables::GetPitcherCardResult(TBaseSituation bases, int result, int pitcherGrade) const {
  return Get<TTable::PCT>(GetTableSituation(bases), result == card::GradedOut ? card::LastGradedResult + 1 : result,
                          pitcherGrade);
}

int TTables::GetFielderForResult(TBaseSituation bases, int result) const {
  return Get<TTable::FPF>(GetTableSituation(bases), result);
}

int TTables::GetRunningResult(TBaseSituation bases, int dice, int result) const {
  return Get<TTable::RRT>(GetTableSituation(bases), dice, result);
}

int TTables::GetRunningFielder(TBaseSituation bases, int runningResult) const {
  return Get<TTable::RPF>(GetTableSituation(bases), runningResult);
}

int TTables::GetTenseLevel(TBaseSituation bases, int outs, int runLead, int inning) const {
  return Get<TTable::TenseLevelOT>(GetTableSituation(bases), outs, GetLeadClass(runLead), GetLateInningClass(inning));
}

int TTables::GetInjuryDuration(int injuryRating, platform::TRandom& random) const {
  if (injuryRating < 1) return 0;
  const auto column = std::min(static_cast<std::size_t>(injuryRating), InjuryRatings) - 1;
  return FInjuryDurations[static_cast<std::size_t>(random.Draw(Dice)) * InjuryRatings + column];
}

int TTables::GetFieldingThreshold(int fieldingClass, int fielder, TFieldingGrade grade) {
  struct RLimits {
    int Good = 0, Fair = 0;
  };
  // The nine positions, the infield and the whole defense, each by class.
  static constexpr RLimits thresholds[11][5] = {
      {{10, 24}, {22, 30}},
      {{3, 7}, {6, 12}, {12, 26}, {26, 32}, {29, 34}},
      {{0, 0}, {5, 12}, {16, 27}, {25, 32}, {30, 33}},
      {{8, 14}, {12, 26}, {23, 31}, {27, 33}, {30, 34}},
      {{1, 4}, {7, 20}, {19, 27}, {26, 31}},
      {{3, 8}, {6, 16}, {14, 26}, {25, 29}, {29, 32}},
      {{7, 24}, {17, 32}, {28, 33}},
      {{7, 22}, {15, 30}, {29, 34}},
      {{7, 24}, {17, 32}, {28, 33}},
      {{5, 20}, {12, 27}, {28, 33}},
      {{5, 20}, {12, 27}, {28, 33}},
  };
  if (grade >= TFieldingGrade::Poor) return Dice;
  const RLimits& limits = thresholds[std::clamp(fielder, 1, 11) - 1][std::clamp(fieldingClass, 1, 5) - 1];
  return grade == TFieldingGrade::Good ? limits.Good : limits.Fair;
}

int TTables::GetScoreMessage(int runs, int otherRuns, platform::TRandom& random) const {
  return Get<TTable::MTScoreAnnounce>(runs, otherRuns, random.Draw(4));
}

int TTables::GetBaseSituationMessage(TBaseSituation bases, platform::TRandom& random) const {
  return Get<TTable::MTBaseSituation>(GetTableSituation(bases), random.Draw(12));
}

int TTables::GetOutSituationMessage(int outs, platform::TRandom& random) const {
  return Get<TTable::MTOutSituationA>(outs, random.Draw(12));
}

int TTables::GetDaysPerformanceMessage(int walks, int hits, int atBats, platform::TRandom& random) const {
  return Get<TTable::MTDaysPerforman>(walks, hits, atBats, random.Draw(4));
}

int TTables::GetRunsHitsErrorsMessage(int runs, int hits, int errors, platform::TRandom& random) const {
  return Get<TTable::MTRunsHitsError>(runs, hits, errors, random.Draw(2));
}

int TTables::GetNumberPhraseMessage(int form, int more, int digit, int place) const {
  return Get<TTable::MTaN>(form, more, digit, place);
}

}  // namespace engine
