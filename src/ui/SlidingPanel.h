#pragma once
#include "runtime/Component.h"
#include "runtime/Geometry.h"
#include "runtime/motion/Tweens.h"

namespace pino {

// A panel that slides into its place in the template, and away again. Whatever else moves it stands on a parent.
class SlidingPanel : public Component {
public:
    Vec2 hiddenBy{0, 150}; // how far from its place it waits

    bool IsVisible() const { return isVisible; }
    void Show(double seconds, Curve curve = Ease::OUT_CUBIC);
    void Hide(double seconds);
    void OnInstantiate() override;

private:
    void Slide(bool toShow, double seconds, Curve curve);
    void SetShown(float part);
    bool isVisible = false;
    float shown = 0; // 0 to 1
    Vec2 applied;    // the shift that is part of the place now
    Tween motion;
};

} // namespace pino
