#pragma once

#include "desktop/DlgBBCommon.h"
#include "frame/Preferences.h"

namespace frame {

// "Set Options": fonts, the backdrop, and how windows open.
class TdlgDraftPref final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  explicit TdlgDraftPref(const tMDIPreferences& preferences, QWidget* parent = nullptr);

  const tMDIPreferences& GetPreferences() const { return FPreferences; }
  void SetBackdrop(const QString& file);  // refuses what is no bitmap
  void accept() override;

private:
  void AddFont(QFormLayout& group, const QString& caption, storage::RFontDescriptor& font);
  void AddBackdrop(QFormLayout& group);
  void AddModes();
  void ChooseBackdrop();
  void ShowBackdrop();

  tMDIPreferences FPreferences;
  QLabel* FBackdrop;
  QRadioButton* FBestFit = nullptr;
};

}  // namespace frame
