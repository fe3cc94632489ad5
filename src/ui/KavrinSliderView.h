#pragma once
#include "runtime/Component.h"
#include "runtime/motion/Tweens.h"
#include "ui/ButtonViews.h"

namespace pino {

// A switch between two words: the element `either`. The knob "Slider" lies over the left one while it is on.
class KavrinSliderView : public ToggleButtonView {
public:
    float animationTime = 0.15f;
    Curve animationCurve = Ease::OUT_CUBIC;

    void OnInstantiate() override;

private:
    void OnValueChanged(bool on);
    void Show(float place);

    float shown = 0; // 0: left, 1: right
    Tween motion;
};

} // namespace pino
