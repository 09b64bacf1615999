#pragma once

#include <filesystem>
#include <string>

#include <QGroupBox>
#include <QLineEdit>

#include "league/season/transfer/Container.h"

namespace league {

constexpr int OkAndMail = 10;  // a dialog's result beside Accepted

QString ShowPath(const std::filesystem::path& path);
std::filesystem::path ToPath(const QString& text);

// The first one that exists, otherwise the user's own. A file dialog would open where the program was started.
QString FindUsableFolder(std::initializer_list<std::filesystem::path> folders);

// A field in which these characters can't be typed.
class TFilteredField : public QLineEdit {
public:
  TFilteredField(const QString& text, int maxLength, std::string_view ignored);

protected:
  void keyPressEvent(QKeyEvent* event) override;

private:
  QString FIgnored;
};

// Where a commissioner's or a franchise file goes, and its name, which begins with "C-" or "F-".
class TTransferFileFields final : public QGroupBox {
public:
  // A folder that isn't there gives way to the other one.
  TTransferFileFields(season::TTransferKind kind, const std::filesystem::path& folder,
                      const std::filesystem::path& otherFolder, const std::string& name);

  std::filesystem::path GetFolder() const;
  std::string GetName() const;  // without the extension
  std::filesystem::path GetFile() const;

  bool CheckName();  // false: the user was told what is wrong with it

private:
  void SetFolder(const QString& folder);
  void ChangeFolder();

  season::TTransferKind FKind;
  QLineEdit *FFolder, *FName;
};

}  // namespace league
