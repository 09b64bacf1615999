#pragma once

#include <optional>

#include "game/dialogs/OptionsForm.h"
#include "storage/settings/Options.h"

namespace game {

class TDlgPersonalInformationForm final : public TOptionsForm<storage::RPersonalOptions> {
  Q_OBJECT

public:
  explicit TDlgPersonalInformationForm(const storage::RPersonalOptions& options, QWidget* parent = nullptr);

  void accept() override;  // not with a date that doesn't exist

private:
  static constexpr int HelpTopic = 49134;

  std::optional<storage::RDate> GetBirthday() const;
  void Refuse(const char* quote);
  void CheckOnLeaving(const QWidget* from, const QWidget* to);

  const storage::RDate FProposal = storage::GetToday();  // shown in place of no birthday, and not saved
  QLineEdit* FBirthday;
};

}  // namespace game
