/*
 * Draws a toggle's state from one number that sets both the fill's alpha and the knob's position.
 * Changes slide, except while the object is not running or in the very frame it was shown.
 */
#include "ui/SwitchView.h"

#include "runtime/World.h"
#include "runtime/draw/Graphic.h"
#include "runtime/input/Toggle.h"
#include "ui/Labels.h"

namespace pino {

void SwitchView::OnInstantiate() {
    // Needs a Toggle above it in the scene.
    auto& toggle = *Object().GetInParents<Toggle>();
    toggle.onShownChanged.AddListener(this, &SwitchView::OnValueChanged);
    Show(toggle.IsOn() ? 1 : 0);
}

void SwitchView::OnShown() { shownSince = GetWorld().GetClock().FrameTime(); }

void SwitchView::OnValueChanged(bool on) {
    motion.Cancel();
    const float target = on ? 1 : 0;
    const bool isNew = GetWorld().GetClock().FrameTime() == shownSince; // its page fills itself in
    if (!Object().IsRunning() || isNew) return Show(target);
    motion = Tweens(Object()).Value(shown, target, 0.12, this, &SwitchView::Show).With(Ease::OUT_CUBIC);
}

void SwitchView::Show(float place) {
    shown = place;
    RequireChild(Object(), "Fill").Require<Graphic>().SetAlpha(place);
    SceneObject& knob = RequireChild(Object(), "Knob");
    RectSettings settings = knob.Rectangle();
    // Anchor and pivot move together, which keeps the knob inside the track whatever its width: 2
    // from the left edge at 0, centred at 0.5, 2 from the right edge at 1.
    settings.anchorMin.x = settings.anchorMax.x = settings.pivot.x = place;
    settings.anchoredPosition.x = 2 - 4 * place;
    knob.SetRectangle(settings);
}

} // namespace pino
