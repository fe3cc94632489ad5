#pragma once
#include "runtime/Component.h"
#include "runtime/motion/Tweens.h"

namespace pino {

// The track of a `toggle`, on which the knob slides.
class SwitchView : public Component {
public:
    void OnInstantiate() override;
    void OnShown() override;

private:
    void OnValueChanged(bool on);
    void Show(float place); // 0 off, 1 on

    float shown = 0;
    double shownSince = 0;
    Tween motion;
};

} // namespace pino
