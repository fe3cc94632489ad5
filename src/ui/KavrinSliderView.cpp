/*
 * Draws the switch from a single number, 0 for left and on, 1 for right and off. The toggle's
 * onShownChanged leads to Show, either at once or through a tween that calls it step by step.
 */
#include "ui/KavrinSliderView.h"

#include "runtime/World.h"
#include "runtime/input/Toggle.h"
#include "runtime/templates/Theme.h"
#include "runtime/text/Text.h"
#include "ui/Labels.h"

namespace pino {

void KavrinSliderView::OnInstantiate() {
    ToggleButtonView::OnInstantiate();
    toggle->onShownChanged.AddListener(this, &KavrinSliderView::OnValueChanged);
    Show(IsOn() ? 0 : 1);
}

void KavrinSliderView::OnValueChanged(bool on) {
    motion.Cancel();
    const float target = on ? 0 : 1;
    if (!Object().IsRunning()) return Show(target);
    // Starts from shown and not from an end, so a switch turned back halfway does not jump.
    motion = Tweens(Object()).Value(shown, target, animationTime, this, &KavrinSliderView::Show).With(animationCurve);
}

void KavrinSliderView::Show(float place) {
    shown = place;
    SceneObject& knob = RequireChild(Object(), "Slider");
    RectSettings settings = knob.Rectangle();
    // The knob spans half the width: place 0 gives the anchors 0 to 0.5, place 1 gives 0.5 to 1.
    settings.anchorMin.x = place / 2;
    settings.anchorMax.x = place / 2 + 0.5f;
    knob.SetRectangle(settings);
    const auto& theme = GetWorld().System<Theme>();
    const Color active = theme.GetColor("on-accent"), inactive = theme.GetColor("quiet");
    RequireChild(Object(), "Text_Left").Require<Text>().SetColor(Lerp(active, inactive, place));
    RequireChild(Object(), "Text_Right").Require<Text>().SetColor(Lerp(inactive, active, place));
}

} // namespace pino
