#pragma once

#include <cstdint>
#include <filesystem>
#include <span>
#include <string>
#include <string_view>

#include "platform/Files.h"
#include "platform/Handle.h"

namespace sound {

enum class TStreamCode { NothingLeft = 0, FileNotFound = 257, CannotOpen = 259, ChunkNotFound = 265 };

// Its text names the step that failed, and ends in the code.
class EObjStreamError : public platform::EFileError {
public:
  EObjStreamError(const std::filesystem::path& file, std::string_view step, TStreamCode code);
};

// A sound file that is read in parts. It is found in any letter case, and has to be a regular file: a pipe would make
// the reader wait. A failure throws an EObjStreamError.
class TObjMMIOStream {
public:
  explicit TObjMMIOStream(const std::filesystem::path& file);

  const std::filesystem::path& GetFile() const { return FFile; }
  std::int64_t GetSize() const { return FSize; }
  platform::TBytes Read(std::int64_t at, std::int64_t count) const;  // checks the range before it allocates

private:
  std::filesystem::path FFile;
  platform::THandle FHandle;
  std::int64_t FSize = 0;
};

struct RChunk {
  std::string Id;
  std::int64_t At = 0, Size = 0;  // of its body; no more than the file holds
};

// Finds the first RIFF form of the given type in a file, and gives the chunks in it, one after the other.
class TObjRIFFStream : public TObjMMIOStream {
public:
  TObjRIFFStream(const std::filesystem::path& file, std::string_view formType);

  bool HasChunk() const;
  RChunk DescendChunk();  // after the last one it throws, with the code ChunkNotFound

private:
  std::int64_t FNext = 0, FEnd = 0;
};

// Puts a RIFF form together.
class TRiffWriter {
public:
  explicit TRiffWriter(std::string_view formType);

  void CreateChunk(std::string_view id, std::span<const std::uint8_t> body);
  platform::TBytes TakeBytes();

private:
  platform::TBytes FBytes;
};

}  // namespace sound
