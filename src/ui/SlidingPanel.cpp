/*
 * Slides a panel by tweening shown between 0, away, and 1, in place. Asking for the state it
 * already has or is heading for does nothing, and turning back starts from where it is.
 */
#include "ui/SlidingPanel.h"

#include "runtime/SceneObject.h"

namespace pino {

void SlidingPanel::OnInstantiate() {
    SetShown(0);
    Object().SetActive(false);
}

void SlidingPanel::Show(double seconds, Curve curve) { Slide(true, seconds, std::move(curve)); }
void SlidingPanel::Hide(double seconds) { Slide(false, seconds, Ease::IN_CUBIC); }

void SlidingPanel::Slide(bool toShow, double seconds, Curve curve) {
    if (isVisible == toShow) return;
    isVisible = toShow;
    motion.Cancel();
    Object().SetActive(true);
    motion = Tweens(Object()).Value(shown, toShow ? 1 : 0, seconds, this, &SlidingPanel::SetShown).With(std::move(curve));
    // Stays active until it is away.
    if (!toShow) motion.Then(this, [this] { Object().SetActive(isVisible); });
}

void SlidingPanel::SetShown(float part) {
    shown = part;
    RectSettings place = Object().Rectangle();
    const Vec2 shift = hiddenBy * (1 - part);
    // Takes the last shift out before adding the new one. With 150 to hide by, part 0 applies 150
    // and part 0.4 replaces that with 90.
    place.anchoredPosition = place.anchoredPosition - applied + shift;
    applied = shift;
    Object().SetRectangle(place);
}

} // namespace pino
