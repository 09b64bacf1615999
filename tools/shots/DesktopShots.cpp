#include <stdexcept>

#include "desktop/DlgBBCommon.h"
#include "desktop/HelpWindow.h"
#include "desktop/ManagerChooser.h"
#include "tools/shots/Shots.h"

namespace {

// One of each kind of field.
class TSampleDialog final : public desktop::TDlgBBCommonForm {
public:
  TSampleDialog() {
    setWindowTitle("Sample");
    SetHead("A Dialog With All Kinds of Fields", {"Harbor City Thunderbirds", "Regular Season"});
    AddGroup("Game Rules");
    AddCheckBox("Allow Infield IN with 3rd Base Empty", FIsOn);
    AddRadioButtons<int>({{"Amateur - 20 sec.", 20}, {"Semi-Pro - 15 sec.", 15}}, FSeconds);
    AddGroup("Local Manager");
    AddLineEdit("Last Name", FName, 15);
    AddSpinBox("Number of Games", FGames, 1, 99);
    GetBody()->addWidget(new desktop::TManagerChooser);
    AddResetButton();
    AddDefaultButton();
    AddCancelButton();
  }

private:
  bool FIsOn = true;
  int FSeconds = 15, FGames = 7;
  std::string FName = "Wwwwwwwwwwwwwww";
};

const TShot Dialog("dialog", [] { return std::make_unique<TSampleDialog>(); });

const TShot Help("help", [] {
  auto window = std::make_unique<desktop::THelpWindow>();
  window->ShowIndex();
  return window;
});

}  // namespace
