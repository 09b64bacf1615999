#pragma once

#include <optional>
#include <string>
#include <vector>

#include "editor/leagues/Model.h"
#include "platform/Notices.h"

namespace editor {

constexpr int NameLength = 35, CityLength = 25, InitialsLength = 4, PlayerNameLength = 15;

// One text that a naming dialog asks for.
struct RNameBuffer {
  std::string Value;
  int MaxLength = NameLength;
  std::string Label = "&Name";
  std::string Noun = "name";  // in messages
  bool IsInitials = false;    // in capitals, without blanks, and a plural in messages
  bool IsRequired = true;
  std::string MissingText;             // said when a required one is empty; without it the dialog just stays
  std::vector<std::string> Taken;      // by others, in any case
  bool MayOverwrite = false;           // a taken one, after a question
  std::vector<std::string> Protected;  // those of the taken ones that may not be overwritten
};

struct RNameObjectXFer {
  std::string Caption;
  std::string ObjectWord;  // what is named: "organization"
  std::vector<RNameBuffer> Entries;

  // Of a component, whose entries are its name and its initials. A team has its city before them.
  const std::string& GetCity() const { return Entries.at(0).Value; }
  const std::string& GetName() const { return Entries.at(Entries.size() - 2).Value; }
  const std::string& GetInitials() const { return Entries.at(Entries.size() - 1).Value; }
};

// Cleans the texts and tells the user of the first that won't do. None: all are good.
std::optional<std::size_t> FindBadName(RNameObjectXFer& names, platform::TNotices& notices);

// Name and initials, which none of `others` may have. They begin as those of `source`, which may keep them when
// it is only renamed.
RNameObjectXFer FillNameTransfer(std::string caption, std::string objectWord, const std::vector<TBBComponent*>& others,
                                 const TBBComponent* source = nullptr, bool isRenamed = false);

// City, name and initials of a new team, or of one that is renamed.
RNameObjectXFer FillTeamNameTransfer(std::string caption, const TOrganization& organization, const TTeam* renamed);

std::vector<TBBComponent*> ListOrganizations(const TDataDisk& disk);

// The text, or else "2text", "3text" and so on, as its field can hold it.
std::string MakeUniqueName(const std::string& text, bool isInitials, const std::vector<TBBComponent*>& others);

// "Smith '24" has one.
bool HasNameExtension(const TPlayer& player);
std::string AddNameExtension(const TPlayer& player, std::string_view extension);  // his last name with it

// The name of a data disk is that of a folder.
constexpr std::string_view ForbiddenInDiskNames = " \"*,./:<>?\\|";

}  // namespace editor
