#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "desktop/DlgBBCommon.h"

namespace storage {
class TBaseballProfile;
}  // namespace storage

namespace game {

// The people and projects that the program thanks: the lines of the file Credits.Txt in the programs' folder.
class TDlgCreditsForm final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  TDlgCreditsForm(const storage::TBaseballProfile& settings, const QString& product, QWidget* parent = nullptr);
};

// The lines to be shown. Empty ones aren't; a lone dot stands for one.
std::vector<std::string> SplitCredits(std::string_view text);

}  // namespace game
