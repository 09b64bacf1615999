#include "league/app/setup/HomeFields.h"

#include <algorithm>

#include "platform/Files.h"
#include "platform/Text.h"
#include "storage/settings/Profile.h"

namespace league {

namespace {

constexpr std::size_t VariantPlace = 3, CodePlace = 4, CodeLength = 4;  // in "FL-DHARB"

std::vector<std::string> FindParks(const storage::TBaseballProfile& profile, const std::string& pattern) {
  std::vector<std::string> parks = platform::FindFiles(profile.GetDataFolder() / "BallParks", pattern + ".INI");
  for (std::string& park : parks) park.erase(park.rfind('.'));
  return parks;
}

}  // namespace

THomeFields LoadHomeFields(const storage::TBaseballProfile& profile) {
  std::vector<std::string> parks = FindParks(profile, "FL-*");
  std::erase_if(parks, [](const std::string& park) { return park.size() <= CodePlace; });
  std::ranges::stable_partition(parks,
                                [](const std::string& park) { return platform::ToUpper(park)[VariantPlace] == 'D'; });
  THomeFields fields;
  for (const std::string& park : parks) {
    try {
      if (FindField(fields, park.substr(CodePlace, CodeLength)) < 0) fields.emplace_back(profile, park, false);
    } catch (const platform::EFileError&) {
      continue;
    }
  }
  std::ranges::stable_sort(fields, {}, [](const auto& field) { return platform::ToUpper(field.GetName()); });
  return fields;
}

std::string GetFieldCode(const storage::TFieldOptions& field) {
  return platform::ToUpper(field.GetParkName().substr(CodePlace, CodeLength));
}

int FindField(const THomeFields& fields, std::string_view code) {
  const auto found = std::ranges::find(fields, platform::ToUpper(code), GetFieldCode);
  return found == fields.end() ? -1 : static_cast<int>(found - fields.begin());
}

void SaveDomed(const storage::TBaseballProfile& profile, const storage::TFieldOptions& field, bool isDomed) {
  std::vector<std::string> variants = FindParks(profile, "FL-N" + field.GetParkName().substr(CodePlace));
  variants.push_back(field.GetParkName());
  for (const std::string& variant : variants) {
    storage::TFieldOptions park(profile, variant, false);
    park.SetDomed(isDomed);
    if (park.Modified()) park.Save();
  }
}

}  // namespace league
