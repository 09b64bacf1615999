#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "storage/settings/FieldOptions.h"

// The ballparks that a team can have as its home field. A park's files, one by day and one by night, share its code.
namespace league {

using THomeFields = std::vector<storage::TFieldOptions>;

// Each park once, as it is by day, in the order of the names and without its layout. What can't be read is left out.
THomeFields LoadHomeFields(const storage::TBaseballProfile& profile);

std::string GetFieldCode(const storage::TFieldOptions& field);
int FindField(const THomeFields& fields, std::string_view code);  // -1: it isn't installed

void SaveDomed(const storage::TBaseballProfile& profile, const storage::TFieldOptions& field,
               bool isDomed);  // by night, too

}  // namespace league
