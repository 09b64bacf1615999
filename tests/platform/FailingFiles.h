#pragma once

#include "platform/Files.h"

namespace platform {

// While it lives, all files are reached through it. It lets the real disk do each step, after a look at it.
class TWatchedFiles : public TFileSystem {
public:
  using TPath = std::filesystem::path;

  TWatchedFiles() { ReplaceDisk(this); }
  ~TWatchedFiles() override { ReplaceDisk(nullptr); }

  bool Exists(const TPath& path) override { return Step(path).Exists(path); }
  TEntryKind GetEntryKind(const TPath& path) override { return Step(path).GetEntryKind(path); }
  void CheckWritable(const TPath& path) override { Step(path).CheckWritable(path); }
  TBytes Read(const TPath& file) override { return Step(file).Read(file); }
  void Write(const TPath& file, std::span<const std::uint8_t> bytes) override { Step(file).Write(file, bytes); }
  void Create(const TPath& file, std::span<const std::uint8_t> bytes) override { Step(file).Create(file, bytes); }
  void Sync(const TPath& path) override { Step(path).Sync(path); }
  void Rename(const TPath& from, const TPath& to) override { Step(to).Rename(from, to); }
  void Remove(const TPath& file) override { Step(file).Remove(file); }
  void CreateFolder(const TPath& folder) override { Step(folder).CreateFolder(folder); }

protected:
  virtual void BeforeStep(const TPath& path) = 0;

  TFileSystem& FDisk = GetDisk();

private:
  TFileSystem& Step(const TPath& path) {
    BeforeStep(path);
    return FDisk;
  }
};

// The given step fails, the first is 1: that one alone, or all from it on.
class TFailingFiles : public TWatchedFiles {
public:
  enum class THow { Once, FromThenOn };

  explicit TFailingFiles(int step, THow how = THow::Once) : FStep(step), FHow(how) {}
  bool HasFailed() const { return FStep <= 0; }

  void Create(const TPath& file, std::span<const std::uint8_t> bytes) override {
    if (FStep == 1) FDisk.Create(file, bytes.first(bytes.size() / 2));  // a full disk takes what it can
    TWatchedFiles::Create(file, bytes);
  }

private:
  void BeforeStep(const TPath& path) override {
    if (--FStep == 0 || (FStep < 0 && FHow == THow::FromThenOn)) {
      throw EFileError(TFileErrorKind::Full, path, "No space left on device");
    }
  }

  int FStep;
  THow FHow;
};

}  // namespace platform
