#include "desktop/WindowPlace.h"

#include <algorithm>

#include <QGuiApplication>
#include <QScreen>

namespace desktop {

void PlaceWindow(QWidget& window, const storage::TGenericProfile& profile, std::string_view section, QSize usual) {
  constexpr QSize Frame(0, 32);  // about as much as it will be
  constexpr QSize Least(200, 100);
  const auto read = [&](const char* key, int absent) { return profile.ReadInteger(section, key, absent); };
  const QRect last(read("OrgX", 0), read("OrgY", 0), read("Width", 0), read("Height", 0));
  const QScreen* screen = last.isEmpty() ? nullptr : QGuiApplication::screenAt(last.center());
  const QRect room = (screen ? screen : window.screen())->availableGeometry();
  const QSize most = room.size() - Frame;
  if (usual.isEmpty()) usual = most;
  const QSize size =
      QSize(read("Width", usual.width()), read("Height", usual.height())).expandedTo(Least).boundedTo(most);
  const QSize left = most - size;
  window.resize(size);
  window.move(std::clamp(read("OrgX", room.left()), room.left(), room.left() + left.width()),
              std::clamp(read("OrgY", room.top()), room.top(), room.top() + left.height()));
}

void SaveWindowPlace(const QWidget& window, storage::TGenericProfile& profile, std::string_view section) {
  if (window.isMaximized()) return;
  profile.WriteInteger(section, "OrgX", window.x());
  profile.WriteInteger(section, "OrgY", window.y());
  profile.WriteInteger(section, "Width", window.width());
  profile.WriteInteger(section, "Height", window.height());
}

}  // namespace desktop
