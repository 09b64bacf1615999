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

// Asks where to save a file, starting with the proposed name. The result has the kind's extension, whatever the user
// typed. It is an existing file only if he has agreed to replace that.
std::optional<std::filesystem::path> AskWhereToSave(const QString& title, const RFileKind& kind,
                                                    const QString& proposal, int helpTopic, QWidget* parent);

}  // namespace desktop
