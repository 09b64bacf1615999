#pragma once

#include <string>
#include <string_view>

#include <QString>

namespace desktop {

// Rooms without windows keep texts in Windows-1252. These functions convert them to Qt's strings and back. Line ends of
// any kind become Qt's.
QString ToQString(std::string_view windows);
std::string FromQString(const QString& text);

}  // namespace desktop
