#pragma once

#include "tests/editor/app/SampleEditor.h"
#include "tools/shots/Shots.h"

namespace editor {

// The main window, with the windows that `open` opens.
inline TShot::TCreate InEditor(std::function<void(TStarterDisks&, TPelsoniForm&)> open) {
  return [open] {
    const auto disks = std::make_shared<TStarterDisks>();
    const auto printer = std::make_shared<reports::TReportPrinter>();
    auto window = std::make_unique<TPelsoniForm>(disks->Settings, *disks->Disks, *printer);
    KeepWith(*window, disks, printer);
    window->show();
    TSampleEditor::Settle();
    open(*disks, *window);
    return window;
  };
}

inline TShot::TCreate OnDisks(std::function<QWidget*(TStarterDisks&)> create) {
  return [create] {
    const auto disks = std::make_shared<TStarterDisks>();
    std::unique_ptr<QWidget> dialog(create(*disks));
    KeepWith(*dialog, disks);
    return dialog;
  };
}

}  // namespace editor
