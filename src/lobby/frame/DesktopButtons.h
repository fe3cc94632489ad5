#pragma once
#include "wiring/BaseView.h"

namespace pino {

// Switches between the window and the whole screen. "Image_Icon" and "Image_Icon_On" show which one it is.
class FullscreenButtonView : public BaseView {
public:
    void OnInstantiate() override;
    void OnShown() override;
    void OnHidden() override;

private:
    void OnClicked();
    void ShowState();
};

// The version of the program. Leads to what is new in it.
class VersionButtonView : public Component {
public:
    void OnInstantiate() override;
};

} // namespace pino
