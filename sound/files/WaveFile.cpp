#include "sound/files/WaveFile.h"

#include <algorithm>
#include <cerrno>
#include <limits>
#include <utility>

#include "storage/files/ObjectStream.h"

namespace sound {

namespace {

constexpr std::string_view WaveForm = "WAVE";
constexpr std::string_view FormatChunk = "fmt ", DataChunk = "data", MarkerChunk = "mark", TransitionChunk = "trmx";
constexpr std::size_t ShortestMarker = 41, TransitionSize = 26;
// Bytes that mean nothing to the sound program.
constexpr std::size_t ReservedSize = 20;
constexpr std::size_t BeforeMarkerStart = 6;               // a tag, a kind and flags
constexpr std::size_t AfterMarkerName = 5 + ReservedSize;  // an option and two values

template <std::size_t Count>
void PassUnused(auto& stream) {
  std::array<std::uint8_t, Count> unused{};
  stream.Bytes(unused);
}

template <class TStream>
void MarkerFields(TStream& stream, auto& table) {
  std::size_t count = table.Markers.size();
  stream.U16(count);
  PassUnused<ReservedSize>(stream);
  if constexpr (TStream::IsReading) table.Markers.resize(stream.CheckCount(count, ShortestMarker));
  for (auto& marker : table.Markers) {
    PassUnused<BeforeMarkerStart>(stream);
    stream.I32(marker.Start);
    stream.I32(marker.Length);
    stream.Text(marker.Name);
    PassUnused<AfterMarkerName>(stream);
  }
}

template <class TStream>
void TransitionFields(TStream& stream, auto& table) {
  std::size_t count = table.Transitions.size();
  stream.U16(table.FromStates);
  stream.U16(table.ToStates);
  stream.U16(count);
  PassUnused<ReservedSize>(stream);
  if constexpr (TStream::IsReading) table.Transitions.resize(stream.CheckCount(count, TransitionSize));
  for (auto& transition : table.Transitions) {
    stream.U16(transition.FromState);
    stream.U16(transition.ToState);
    stream.U16(transition.MarkerIndex);
    PassUnused<ReservedSize>(stream);
  }
}

}  // namespace

platform::TBytes RWaveFile::ReadFrames(std::int64_t first, std::int64_t count) const {
  return Stream.Read(DataOffset + Format.BytesOfFrames(first), Format.BytesOfFrames(count));
}

RWaveFile ReadWaveFile(const std::filesystem::path& file, TWithTable withTable) {
  RWaveFile wave{TObjRIFFStream(file, WaveForm)};
  std::int64_t dataSize = 0;
  while (wave.Stream.HasChunk()) {
    const RChunk chunk = wave.Stream.DescendChunk();
    if (chunk.Size == 0) continue;
    if (chunk.Id == DataChunk) {
      wave.DataOffset = chunk.At;
      dataSize = chunk.Size;
    } else if (chunk.Id == FormatChunk && chunk.Size >= static_cast<std::int64_t>(RWaveFormat::Size)) {
      wave.Format = storage::ReadRecord<RWaveFormat>(wave.Stream.Read(chunk.At, RWaveFormat::Size));
    } else if (withTable == TWithTable::Yes && (chunk.Id == MarkerChunk || chunk.Id == TransitionChunk)) {
      const platform::TBytes body = wave.Stream.Read(chunk.At, chunk.Size);
      storage::TObjReader stream(body, file);
      chunk.Id == MarkerChunk ? MarkerFields(stream, wave.Table) : TransitionFields(stream, wave.Table);
    }
  }
  if (!wave.Format.IsPlayable()) {
    throw platform::EFileError(platform::TFileErrorKind::Damaged, file, "Unsupported WAVE FORMAT.");
  }
  wave.FrameCount = wave.Format.FramesOfBytes(dataSize);
  return wave;
}

platform::TBytes MakeWaveFile(const RWaveFormat& format, std::span<const std::uint8_t> frames,
                              const RWaveTable& table) {
  TRiffWriter form(WaveForm);
  storage::TObjWriter head, markers, transitions;
  head.Record(format);
  form.CreateChunk(FormatChunk, head.TakeBytes());
  if (!table.Markers.empty()) {
    MarkerFields(markers, table);
    TransitionFields(transitions, table);
    form.CreateChunk(MarkerChunk, markers.TakeBytes());
    form.CreateChunk(TransitionChunk, transitions.TakeBytes());
  }
  form.CreateChunk(DataChunk, frames);
  return form.TakeBytes();
}

TWaveFileWriter::TWaveFileWriter(std::filesystem::path file, int rate)
    : FFile(std::move(file)), FHead(MakeWaveFile(MakePcmFormat(rate), {})), FStream(FFile, std::ios::binary) {
  Write(FHead);
}

void TWaveFileWriter::Append(std::span<const std::int16_t> samples) {
  const platform::TBytes frames = ToFrames(samples);
  FDataSize += std::ssize(frames);
  Write(frames);
}

// The head gets the sizes of the form and of its last chunk. Beyond what they can tell, players read on to the end.
void TWaveFileWriter::Finish() {
  constexpr std::size_t field = sizeof(std::uint32_t);
  constexpr std::int64_t largest = std::numeric_limits<std::uint32_t>::max();
  const storage::codec::TWriter head(FHead);
  head.U32(field, std::min(FDataSize + static_cast<std::int64_t>(FHead.size() - 2 * field), largest));
  head.U32(FHead.size() - field, std::min(FDataSize, largest));
  FStream.seekp(0);
  Write(FHead);
}

void TWaveFileWriter::Write(std::span<const std::uint8_t> bytes) {
  FStream.write(reinterpret_cast<const char*>(bytes.data()), std::ssize(bytes));
  if (!FStream.flush()) platform::ThrowFileError(FFile, errno);
}

}  // namespace sound
