#include "sound/files/RiffStream.h"

#include <algorithm>
#include <cerrno>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>
#include <utility>

#include "storage/files/Record.h"

namespace sound {

namespace {

constexpr std::size_t IdSize = 4;
constexpr std::string_view FormId = "RIFF";

struct RChunkHead {
  static constexpr std::size_t Size = 8;
  std::string Id;
  std::int64_t Length = 0;

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& head) {
    codec.FixedText(0, IdSize, head.Id);
    codec.U32(4, head.Length);
  }
};
constexpr std::int64_t ChunkHeadSize = RChunkHead::Size, FormHeadSize = ChunkHeadSize + IdSize;

}  // namespace

EObjStreamError::EObjStreamError(const std::filesystem::path& file, std::string_view step, TStreamCode code)
    : EFileError(
          code == TStreamCode::FileNotFound ? platform::TFileErrorKind::NotFound : platform::TFileErrorKind::Damaged,
          file, std::string(step) + std::to_string(static_cast<int>(code))) {}

TObjMMIOStream::TObjMMIOStream(const std::filesystem::path& file)
    : FFile(platform::FindInAnyCase(file)), FHandle(::open(FFile.c_str(), O_RDONLY | O_NONBLOCK | O_CLOEXEC)) {
  const bool isMissing = !FHandle && errno == ENOENT;
  struct stat facts {};
  if (!FHandle || ::fstat(FHandle.Get(), &facts) != 0 || !S_ISREG(facts.st_mode) ||
      static_cast<std::uintmax_t>(facts.st_size) > platform::LargestFile) {
    throw EObjStreamError(FFile,
                          "MMIOOpen Error. Code=", isMissing ? TStreamCode::FileNotFound : TStreamCode::CannotOpen);
  }
  FSize = facts.st_size;
}

platform::TBytes TObjMMIOStream::Read(std::int64_t at, std::int64_t count) const {
  if (at >= 0 && count >= 0 && at + count <= FSize) {
    platform::TBytes bytes(static_cast<std::size_t>(count));
    if (::pread(FHandle.Get(), bytes.data(), bytes.size(), at) == count) return bytes;
  }
  throw EObjStreamError(FFile, "MMIORead Error. Code=", TStreamCode::NothingLeft);
}

TObjRIFFStream::TObjRIFFStream(const std::filesystem::path& file, std::string_view formType) : TObjMMIOStream(file) {
  FEnd = GetSize();
  while (HasChunk()) {
    const RChunk chunk = DescendChunk();
    if (chunk.Id != FormId || chunk.Size < std::int64_t{IdSize}) continue;
    if (!std::ranges::equal(Read(chunk.At, IdSize), formType)) continue;
    FNext = chunk.At + std::int64_t{IdSize};
    FEnd = chunk.At + chunk.Size;
    return;
  }
  throw EObjStreamError(GetFile(), "MMIO Init Error. Code=", TStreamCode::ChunkNotFound);
}

bool TObjRIFFStream::HasChunk() const {
  return FNext + ChunkHeadSize <= FEnd;
}

RChunk TObjRIFFStream::DescendChunk() {
  if (!HasChunk()) throw EObjStreamError(GetFile(), "MMIODescend Error. Code=", TStreamCode::ChunkNotFound);
  const auto head = storage::ReadRecord<RChunkHead>(Read(FNext, ChunkHeadSize));
  const std::int64_t at = FNext + ChunkHeadSize;
  FNext = head.Id.empty() ? FEnd : at + head.Length + head.Length % 2;  // zeros are padding, however many follow
  return {head.Id, at, std::min(head.Length, GetSize() - at)};
}

TRiffWriter::TRiffWriter(std::string_view formType) : FBytes(FormHeadSize) {
  std::copy_n(formType.begin(), IdSize, FBytes.begin() + ChunkHeadSize);
}

void TRiffWriter::CreateChunk(std::string_view id, std::span<const std::uint8_t> body) {
  FBytes.resize(FBytes.size() + RChunkHead::Size);
  storage::WriteRecord(RChunkHead{std::string(id), std::ssize(body)}, std::span(FBytes).last(RChunkHead::Size));
  FBytes.insert(FBytes.end(), body.begin(), body.end());
  if (body.size() % 2 != 0) FBytes.push_back(0);
}

platform::TBytes TRiffWriter::TakeBytes() {
  storage::WriteRecord(RChunkHead{std::string(FormId), std::ssize(FBytes) - ChunkHeadSize}, FBytes);
  return std::move(FBytes);
}

}  // namespace sound
