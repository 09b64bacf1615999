#pragma once

#include <filesystem>
#include <optional>

#include <QString>

class QWidget;

namespace desktop {

struct RFileKind {
  QString Name;       // "HTML files"
  QString Extension;  // "html"
};

// Where the user wants to save a file, beginning with the proposed one. The name has the kind's extension, whatever he
// typed, and another file of that name is only taken after he has agreed.
std::optional<std::filesystem::path> AskWhereToSave(const QString& title, const RFileKind& kind,
                                                    const QString& proposal, int helpTopic, QWidget* parent);

}  // namespace desktop
