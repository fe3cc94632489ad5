#pragma once
#include "wiring/BaseView.h"

namespace pino {

// Switches between the window and the whole screen. "Image_Icon" and "Image_Icon_On" show which one it is.
class FullscreenButton : public BaseView {
public:
    void OnInstantiate() override;
    void OnShown() override;
    void OnHidden() override;

private:
    void Switch();
    void ShowState();
};

} // namespace pino
