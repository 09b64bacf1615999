#include "sound/files/Archive.h"

#include <algorithm>
#include <cctype>
#include <utility>

#include "storage/files/Record.h"

namespace sound {

namespace {

constexpr std::size_t ScriptHeadSize = 16;
constexpr std::int64_t LongestPause = 60'000;  // milliseconds; a longer pause would make the game seem to hang

struct RArchiveHead {
  static constexpr std::size_t Size = 70;
  RWaveFormat Format;
  std::int64_t Count = 0;

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& head) {
    codec.Part(0, head.Format);
    codec.I32(16, head.Count);
  }
};

struct RArchiveEntry {
  static constexpr std::size_t Size = 9;
  int Part = 0;
  std::int64_t At = 0, Length = 0;

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& entry) {
    codec.U8(0, entry.Part);
    codec.I32(1, entry.At);
    codec.I32(5, entry.Length);
  }
};

struct RArchiveText {
  static constexpr std::size_t Size = 6;
  std::int64_t At = 0, Length = 0;

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& text) {
    codec.I32(0, text.At);
    codec.U16(4, text.Length);
  }
};

struct RScriptRecord {
  static constexpr std::size_t Size = 32;
  TScriptKind Kind = TScriptKind::End;
  std::int64_t Length = 0;  // the bytes that follow a clip's record, or the frames of a pause
  std::int64_t Frames = 0;
  std::int64_t VariableBytes = 0;

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& record) {
    codec.U8(0, record.Kind);
    codec.I32(1, record.Length);
    codec.I32(5, record.Frames);
    codec.U16(21, record.VariableBytes);
  }
};

template <class TRecord>
void AppendRecord(platform::TBytes& bytes, const TRecord& record) {
  bytes.resize(bytes.size() + TRecord::Size);
  storage::WriteRecord(record, std::span(bytes).last(TRecord::Size));
}

template <class TRecord>
std::optional<TRecord> FindRecord(std::span<const std::uint8_t> records, int number) {
  if (number < 0 || static_cast<std::size_t>(number) >= records.size() / TRecord::Size) return {};
  return storage::ReadRecord<TRecord>(records.subspan(static_cast<std::size_t>(number) * TRecord::Size));
}

std::filesystem::path AddEnding(const std::filesystem::path& file, std::string_view ending) {
  return GetArchiveBase(file) += ending;
}

}  // namespace

std::vector<RScriptStep> ReadScript(std::span<const std::uint8_t> entry, const RWaveFormat& format) {
  std::vector<RScriptStep> steps;
  for (std::size_t at = ScriptHeadSize; at + RScriptRecord::Size <= entry.size();) {
    const auto record = storage::ReadRecord<RScriptRecord>(entry.subspan(at));
    at += RScriptRecord::Size;
    const auto left = static_cast<std::int64_t>(entry.size() - at);
    if (record.Kind == TScriptKind::Clip && record.Frames >= 0 &&
        format.BytesOfFrames(record.Frames) <= record.Length && record.Length <= left) {
      steps.push_back({record.Kind, record.Frames, at});
      at += static_cast<std::size_t>(record.Length);
    } else if (record.Kind == TScriptKind::Pause && record.Length >= 0 &&
               record.Length <= format.FramesOfMilliseconds(LongestPause)) {
      steps.push_back({record.Kind, record.Length});
    } else if (record.Kind == TScriptKind::Variable) {
      steps.push_back({record.Kind});
      at += static_cast<std::size_t>(record.VariableBytes);
    } else {
      break;
    }
  }
  return steps;
}

TScriptWriter::TScriptWriter() : FBytes(ScriptHeadSize) {}

TScriptWriter& TScriptWriter::AddClip(std::span<const std::int16_t> samples) {
  const platform::TBytes frames = ToFrames(samples);
  AppendRecord(FBytes, RScriptRecord{TScriptKind::Clip, std::ssize(frames), std::ssize(samples)});
  FBytes.insert(FBytes.end(), frames.begin(), frames.end());
  return *this;
}

TScriptWriter& TScriptWriter::AddVariable() {
  AppendRecord(FBytes, RScriptRecord{TScriptKind::Variable});
  return *this;
}

platform::TBytes TScriptWriter::TakeBytes() {
  AppendRecord(FBytes, RScriptRecord{TScriptKind::End});
  return std::move(FBytes);
}

std::filesystem::path GetArchiveBase(const std::filesystem::path& file) {
  const std::string name = file.filename();
  return file.parent_path() / name.substr(0, name.find('.'));
}

TArchiveReader::TArchiveReader(const std::filesystem::path& archive, const std::filesystem::path& texts) {
  const TObjMMIOStream index(AddEnding(archive, ".VAX"));
  const auto head = storage::ReadRecord<RArchiveHead>(index.Read(0, RArchiveHead::Size));
  FFormat = head.Format;
  FFormat.Bits = FFormat.BlockAlign / std::max(FFormat.Channels, 1) * 8;
  if (!FFormat.IsPlayable()) {
    throw platform::EFileError(platform::TFileErrorKind::Damaged, index.GetFile(), "Unsupported WAVE FORMAT.");
  }
  FIndex = index.Read(RArchiveHead::Size, head.Count * std::int64_t{RArchiveEntry::Size});

  const std::filesystem::path folder = index.GetFile().parent_path();
  for (const std::string& name : platform::FindFiles(folder, index.GetFile().stem().string() + ".V??")) {
    const std::string digits = name.substr(name.size() - 2);
    if (!std::ranges::all_of(digits, [](unsigned char c) { return std::isdigit(c); })) continue;
    try {
      FParts.try_emplace(std::stoi(digits), folder / name);
    } catch (const EObjStreamError&) {  // as if it weren't there
    }
  }

  if (texts.empty()) return;
  const TObjMMIOStream textIndex(AddEnding(texts, ".MSX"));
  FTextIndex = textIndex.Read(0, textIndex.GetSize());
  FTexts.emplace(AddEnding(texts, ".MSG"));
}

int TArchiveReader::GetCount() const {
  return static_cast<int>(FIndex.size() / RArchiveEntry::Size);
}

bool TArchiveReader::IsComplete() const {
  for (int number = 0; number < GetCount(); ++number) {
    const auto entry = FindRecord<RArchiveEntry>(FIndex, number);
    const auto part = FParts.find(entry->Part);
    if (entry->Length > 0 && (part == FParts.end() || entry->At + entry->Length > part->second.GetSize())) return false;
  }
  return true;
}

std::optional<platform::TBytes> TArchiveReader::LoadEntry(int number) const try {
  const auto entry = FindRecord<RArchiveEntry>(FIndex, number);
  if (!entry || entry->Length <= 0 || !FParts.contains(entry->Part)) return {};
  return FParts.at(entry->Part).Read(entry->At, entry->Length);
} catch (const EObjStreamError&) {
  return {};
}

std::string TArchiveReader::GetMessageText(int number) const try {
  const auto text = FindRecord<RArchiveText>(FTextIndex, number);
  if (!text) return {};
  const platform::TBytes bytes = FTexts->Read(text->At, text->Length);
  return {bytes.begin(), bytes.end()};
} catch (const EObjStreamError&) {
  return {};
}

int TArchiveWriter::Add(std::span<const std::uint8_t> entry) {
  AppendRecord(FIndex, RArchiveEntry{0, std::ssize(FPart), std::ssize(entry)});
  FPart.insert(FPart.end(), entry.begin(), entry.end());
  return static_cast<int>(FIndex.size() / RArchiveEntry::Size) - 1;
}

void TArchiveWriter::Write(const std::filesystem::path& archive) const {
  platform::TBytes index;
  AppendRecord(index, RArchiveHead{FFormat, static_cast<std::int64_t>(FIndex.size() / RArchiveEntry::Size)});
  index.insert(index.end(), FIndex.begin(), FIndex.end());
  platform::GetDisk().Write(AddEnding(archive, ".V00"), FPart);
  platform::GetDisk().Write(AddEnding(archive, ".VAX"), index);
}

}  // namespace sound
