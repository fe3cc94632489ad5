#pragma once
#include "wiring/BaseView.h"

namespace pino {

// Tells the client what the player does with the device: AppEvent::FOCUS and LOST_FOCUS, and BACK_BUTTON and
// RETURN_BUTTON for keys that nobody on the screen has taken.
class DeviceEvents : public BaseView {
public:
    void UpdateListeners(bool toAdd) override;
    void OnFrame() override;

private:
    void OnFocusChanged(bool hasFocus);
};

} // namespace pino
