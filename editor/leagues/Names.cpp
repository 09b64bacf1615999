#include "editor/leagues/Names.h"

#include <algorithm>

#include "platform/Text.h"
#include "storage/files/Texts.h"

namespace editor {

namespace {

bool IsAmong(const std::vector<std::string>& names, std::string_view text) {
  return std::ranges::any_of(names, [text](const std::string& name) { return platform::EqualsInAnyCase(name, text); });
}

std::vector<std::string> GetNamesOf(const std::vector<TBBComponent*>& components, bool isInitials,
                                    const TBBComponent* except = nullptr) {
  std::vector<std::string> names;
  for (const TBBComponent* component : components) {
    if (component != except) names.push_back(isInitials ? component->GetAbbreviation() : component->GetName());
  }
  return names;
}

RNameBuffer MakeInitials(const std::vector<TBBComponent*>& others, const TBBComponent* renamed) {
  return {.MaxLength = InitialsLength,
          .Label = "&Initials",
          .Noun = "initials",
          .IsInitials = true,
          .Taken = GetNamesOf(others, true, renamed)};
}

void Clean(RNameBuffer& entry) {
  entry.Value = storage::CollapseSpaces(entry.Value);
  if (entry.IsInitials) {
    std::erase(entry.Value, ' ');
    entry.Value = platform::ToUpper(entry.Value);
  }
  entry.Value = entry.Value.substr(0, static_cast<std::size_t>(entry.MaxLength));
}

bool IsAccepted(const RNameBuffer& entry, const std::string& objectWord, platform::TNotices& notices) {
  const auto refuse = [&notices](const std::string& text) {
    if (!text.empty()) notices.Notify(platform::TNoticeKind::Warning, "Error!", text);
    return false;
  };
  if (entry.Value.empty()) return !entry.IsRequired || refuse(entry.MissingText);
  if (!IsAmong(entry.Taken, entry.Value)) return true;
  if (!entry.MayOverwrite) {
    const std::string what = objectWord + " " + entry.Noun;
    return refuse(entry.IsInitials ? "Unique " + what + " are required." : "A unique " + what + " is required.");
  }
  const std::string named =
      platform::ToUpper(objectWord.substr(0, 1)) + objectWord.substr(1) + " \"" + entry.Value + '"';
  if (IsAmong(entry.Protected, entry.Value)) return refuse(named + " CANNOT be overwritten.");
  return notices.AskBeforeLoss("Confirm Overwrite", named + " already exists. Do you wish to overwrite it?");
}

}  // namespace

std::optional<std::size_t> FindBadName(RNameObjectXFer& names, platform::TNotices& notices) {
  for (std::size_t i = 0; i < names.Entries.size(); ++i) {
    Clean(names.Entries[i]);
    if (!IsAccepted(names.Entries[i], names.ObjectWord, notices)) return i;
  }
  return std::nullopt;
}

RNameObjectXFer FillNameTransfer(std::string caption, std::string objectWord, const std::vector<TBBComponent*>& others,
                                 const TBBComponent* source, bool isRenamed) {
  const TBBComponent* renamed = isRenamed ? source : nullptr;
  RNameBuffer name{.Taken = GetNamesOf(others, false, renamed)}, initials = MakeInitials(others, renamed);
  if (source) {
    name.Value = source->GetName();
    initials.Value = source->GetAbbreviation();
  }
  return {std::move(caption), std::move(objectWord), {std::move(name), std::move(initials)}};
}

RNameObjectXFer FillTeamNameTransfer(std::string caption, const TOrganization& organization, const TTeam* renamed) {
  RNameBuffer city{.MaxLength = CityLength, .Label = "Ci&ty", .Noun = "city", .MissingText = "City name is required"};
  RNameBuffer name{.IsRequired = false};
  RNameBuffer initials = MakeInitials(organization.CreateComponentList(TComponentKind::Team), renamed);
  initials.MissingText = "Initials are required";
  if (renamed) {
    city.Value = renamed->GetRecord().SecondName;
    name.Value = renamed->GetRecord().Name;
    initials.Value = renamed->GetAbbreviation();
  }
  return {std::move(caption), "team", {std::move(city), std::move(name), std::move(initials)}};
}

std::vector<TBBComponent*> ListOrganizations(const TDataDisk& disk) {
  std::vector<TBBComponent*> organizations;
  for (const auto& organization : disk.GetOrganizations()) organizations.push_back(organization.get());
  return organizations;
}

std::string MakeUniqueName(const std::string& text, bool isInitials, const std::vector<TBBComponent*>& others) {
  const std::vector<std::string> taken = GetNamesOf(others, isInitials);
  const std::size_t length = isInitials ? InitialsLength : NameLength;
  std::string name = text.substr(0, length);
  for (int number = 2; IsAmong(taken, name); ++number) name = (std::to_string(number) + text).substr(0, length);
  return name;
}

bool HasNameExtension(const TPlayer& player) {
  const std::string& name = player.GetRecord().LastName;
  const std::size_t mark = name.rfind(" '");
  return mark != std::string::npos && name.size() >= 4 && (name.size() == mark + 3 || name.size() == mark + 4);
}

std::string AddNameExtension(const TPlayer& player, std::string_view extension) {
  std::string name = player.GetRecord().LastName;
  if (extension.empty() || HasNameExtension(player)) return name;
  return name.append(" '").append(extension).substr(0, PlayerNameLength);
}

}  // namespace editor
