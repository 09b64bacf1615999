#include "league/season/transfer/EntryNames.h"

#include <algorithm>
#include <limits>

#include "platform/Text.h"
#include "storage/files/Texts.h"

namespace season {

namespace {

constexpr std::size_t LongestStem = 8, IdDigits = 5;

bool IsWordCharacter(char c) {
  return platform::IsDigit(c) || c == '_' || (platform::ToUpper(c) >= 'A' && platform::ToUpper(c) <= 'Z');
}

bool HasAnyForm(std::string_view name, std::initializer_list<std::string_view> forms) {
  return std::ranges::any_of(forms, [&](std::string_view form) { return HasForm(name, form); });
}

bool IsOrganizationFileName(std::string_view name) {
  const std::string_view stem = name.substr(0, name.find('.')), extension = name.substr(stem.size());
  if (stem.empty() || stem.size() > LongestStem) return false;
  if (HasAnyForm(extension, {".DAT", ".I00"})) return std::ranges::all_of(stem, IsWordCharacter);
  if (HasForm(extension, ".BXS")) return stem.size() > 2 && HasForm(stem, "GM" + std::string(stem.size() - 2, '#'));
  return ParseBoxscoreName(name) ||
         HasAnyForm(name, {ScheduleEntry, "DRAFT.ORG", "WDRAFT.ORG", RosterForm, LineupsForm});
}

}  // namespace

bool HasForm(std::string_view name, std::string_view form) {
  return std::ranges::equal(name, form, [](char c, char wanted) {
    return wanted == '#' ? platform::IsDigit(c) : platform::ToUpper(c) == platform::ToUpper(wanted);
  });
}

bool IsEntryName(TTransferKind kind, TEntryType type, std::string_view name) {
  const bool isFranchise = kind == TTransferKind::Franchise;
  switch (type) {
    case TEntryType::OrganizationFile:
      return isFranchise ? HasForm(name, "T#####BX.###") : IsOrganizationFileName(name);
    case TEntryType::DataDiskFile:
      return !isFranchise && std::ranges::any_of(PlayerFileEntries, [&](auto file) { return HasForm(name, file); });
    case TEntryType::TeamFile: return isFranchise && HasAnyForm(name, {RosterForm, LineupsForm});
    case TEntryType::TeamSettings: return isFranchise && HasForm(name, "T#####XX.ORG");
    case TEntryType::HeaderRecord: break;
  }
  return false;
}

storage::TComponentId GetTeamOfFile(std::string_view name) {
  const int number = storage::ParseInt(name.substr(1, IdDigits)).value_or(0);
  return static_cast<storage::TComponentId>(number <= std::numeric_limits<std::uint16_t>::max() ? number : 0);
}

std::string GetTeamFileName(storage::TComponentId team, std::string_view ending) {
  return 'T' + storage::PadNumber(ToInt(team), IdDigits) + std::string(ending);
}

std::optional<RBoxscoreName> ParseBoxscoreName(std::string_view name) {
  const bool isSecond = HasForm(name, "T#####G2.###");
  if (!isSecond && !HasForm(name, "T#####G1.###")) return std::nullopt;
  return RBoxscoreName{GetTeamOfFile(name), storage::ParseInt(name.substr(name.find('.') + 1)).value_or(0),
                       isSecond ? 2 : 1};
}

bool IsOnlyInBackups(std::string_view name) {
  return HasAnyForm(name, {WaitingGameForm, LeagueNotesEntry});
}

std::string GetWaitingGameEntry(std::string_view leagueBoxscore) {
  return std::string(leagueBoxscore.substr(1, IdDigits)) + std::string(leagueBoxscore.substr(IdDigits + 4)) + ".DAT";
}

std::string GetLeagueBoxscoreOfEntry(std::string_view waitingGame) {
  return 'T' + std::string(waitingGame.substr(0, IdDigits)) + "BX." + std::string(waitingGame.substr(IdDigits, 3));
}

bool HasControlCharacter(std::string_view text) {
  return std::ranges::any_of(text, [](unsigned char c) { return c < ' ' || c == '\x7f'; });
}

bool IsDiskName(std::string_view name) {
  return !name.empty() && name.size() <= LongestStem && !HasControlCharacter(name) &&
         name.find_first_of(ForbiddenInNames) == name.npos;
}

std::filesystem::path GetOrganizationFolder(storage::TOrganizationId id) {
  return "ORG" + storage::PadNumber(ToInt(id), IdDigits);
}

}  // namespace season
