#pragma once

namespace desktop {

// The windows are made for 1024 x 768 pixels and more. On a smaller screen boards and labels shrink with it.
double GetScreenScale();  // 1 on all others
int ScaleToScreen(int pixels);

}  // namespace desktop
