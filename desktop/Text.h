#pragma once

#include <string>
#include <string_view>

#include <QString>

namespace desktop {

// The rooms without windows keep texts in Windows-1252. Here they become what Qt shows; line ends of any kind become
// its own.
QString ToQString(std::string_view windows);
std::string FromQString(const QString& text);

}  // namespace desktop
