#include "storage/BoxscoreFiles.h"

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <set>

#include "platform/Text.h"
#include "storage/ObjectStream.h"

namespace storage {

namespace {

constexpr RCollectionForm AimRecordsForm = {.Limit = 50, .Delta = 50};

std::string MakeName(const char* form, int team, int number) {
  constexpr int largest = 999;  // three digits
  std::array<char, 32> name{};
  std::snprintf(name.data(), name.size(), form, team, std::clamp(number, 0, largest));
  return name.data();
}

// The number in GM12.BXS; 0 for a name of another form.
int GetUnscheduledNumber(const std::string& file) {
  const std::string number = file.substr(0, file.find('.')).substr(2);
  int value = 0;
  const auto [end, error] = std::from_chars(number.data(), number.data() + number.size(), value);
  return error == std::errc() && end == number.data() + number.size() ? std::max(value, 0) : 0;
}

}  // namespace

std::string TBoxscoreFiles::GetBoxscoreFileName(TComponentId home, int day, int gameOfDay) {
  return MakeName(gameOfDay == 2 ? "T%05dG2.%03d" : "T%05dG1.%03d", ToInt(home), day);
}

std::string TBoxscoreFiles::GetLeagueBoxscoreFileName(TComponentId home, int gameNumber) {
  return MakeName("T%05dBX.%03d", ToInt(home), gameNumber + 1);
}

std::filesystem::path TBoxscoreFiles::GetPath(const std::string& file) const {
  return std::filesystem::path(FOrganization.GetFolder()) / file;
}

std::vector<std::string> TBoxscoreFiles::FindFiles(std::string_view pattern) const {
  std::set<std::string> files;
  for (const std::string& file : platform::FindFiles(FOrganization.GetFolder(), pattern)) {
    files.insert(platform::ToUpper(file));
  }
  for (const auto& [file, content] : FChanges) {
    if (!content) {
      files.erase(file);
    } else if (platform::MatchesPattern(file, pattern)) {
      files.insert(file);
    }
  }
  return {files.begin(), files.end()};
}

std::optional<platform::TBytes> TBoxscoreFiles::Read(const std::string& file) const {
  const auto change = FChanges.find(file);
  return change != FChanges.end() ? change->second : platform::ReadIfPresent(GetPath(file));
}

std::optional<TBoxscore> TBoxscoreFiles::LoadBoxscore(const std::string& file) const {
  const auto bytes = Read(file);
  if (!bytes) return std::nullopt;
  TObjReader stream(*bytes, GetPath(file));
  return ReadBoxscore(stream, FOrganization.GetDataDisk());
}

void TBoxscoreFiles::SaveBoxscore(const std::string& file, const TBoxscore& boxscore) {
  TObjWriter stream;
  WriteBoxscore(stream, boxscore);
  FChanges[file] = stream.TakeBytes();
}

std::optional<TLeagueBoxscore> TBoxscoreFiles::LoadLeagueBoxscore(const std::string& file) const {
  const auto bytes = Read(file);
  if (!bytes) return std::nullopt;
  TObjReader stream(*bytes, GetPath(file));
  TLeagueBoxscore league;
  stream.Record(league.Header);
  stream.Record(league.Result);
  league.Boxscore = ReadBoxscore(stream, FOrganization.GetDataDisk());
  if (stream.GetBytesLeft() > 0) stream.Collection(AimRecordsForm, league.AimRecords);
  return league;
}

void TBoxscoreFiles::SaveLeagueBoxscore(const std::string& file, const TLeagueBoxscore& league) {
  TObjWriter stream;
  stream.Record(league.Header);
  stream.Record(league.Result);
  WriteBoxscore(stream, league.Boxscore);
  if (!league.AimRecords.empty()) stream.Collection(AimRecordsForm, league.AimRecords);
  FChanges[file] = stream.TakeBytes();
}

std::vector<std::string> TBoxscoreFiles::FindUnscheduledFiles() const {
  std::vector<std::string> files = FindFiles("GM*.BXS");
  std::erase_if(files, [](const std::string& file) { return GetUnscheduledNumber(file) == 0; });
  return files;
}

std::vector<TUnscheduledGame> TBoxscoreFiles::GetUnscheduledGames() const {
  std::vector<TUnscheduledGame> games;
  for (const std::string& file : FindUnscheduledFiles()) {
    const auto bytes = Read(file);
    if (bytes && bytes->size() >= RGameReport::Size) games.push_back({file, ReadRecord<RGameReport>(*bytes)});
  }
  std::ranges::stable_sort(games, {}, [](const TUnscheduledGame& game) {
    const RTime& time = game.Report.Result.StartTime;
    return std::tuple(game.Report.Result.StartDate, time.Hour, time.Minute, time.Second, time.Hundredths);
  });
  return games;
}

int TBoxscoreFiles::GetUnscheduledGameCount() const {
  return static_cast<int>(FindUnscheduledFiles().size());
}

std::string TBoxscoreFiles::SaveUnscheduledGame(RGameReport report, const TBoxscore& boxscore) {
  int number = 0;
  for (const std::string& file : FindUnscheduledFiles()) number = std::max(number, GetUnscheduledNumber(file));
  const std::string file = "GM" + std::to_string(number + 1) + ".BXS";
  report.HasBoxscore = true;
  TObjWriter stream;
  stream.Record(report);
  WriteBoxscore(stream, boxscore);
  FChanges[file] = stream.TakeBytes();
  return file;
}

std::optional<TBoxscore> TBoxscoreFiles::LoadUnscheduledGame(const std::string& file) const {
  const auto bytes = Read(file);
  if (!bytes) return std::nullopt;
  TObjReader stream(*bytes, GetPath(file));
  RGameReport report;
  stream.Record(report);
  if (!report.HasBoxscore) return std::nullopt;
  return ReadBoxscore(stream, FOrganization.GetDataDisk());
}

void TBoxscoreFiles::Save(platform::TSave& save) const {
  for (const auto& [file, content] : FChanges) {
    if (content) {
      save.Write(GetPath(file), *content);
    } else {
      save.Remove(GetPath(file));
    }
  }
}

}  // namespace storage
