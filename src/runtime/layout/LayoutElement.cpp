/*
 * Gathers what an object's components ask for into one wish for each axis, which groups and
 * fitters then read. Components that measure themselves are merged by the largest value, and a
 * LayoutElement overrides the result field by field. A negative value means not set throughout, so
 * 0 is a real wish. Changed settings mark the layout, and the new wishes are read in a later pass.
 */
#include "runtime/layout/LayoutElement.h"

#include "runtime/SceneObject.h"
#include "runtime/layout/CanvasScaler.h"
#include "runtime/layout/Screen.h"

namespace pino {

namespace {

// Merges the enabled components and applies the handwritten wish last, so the order of components
// makes no difference between the two kinds.
template <class Written, class Ask>
LayoutWish Collect(const SceneObject& object, Written written, Ask ask) {
    LayoutWish result, own;
    for (const auto& component : object.Components()) {
        if (!component->IsEnabled() || component->IsRemoved()) continue;
        const LayoutRole& role = component->InLayout();
        if (role.written) {
            own = (role.written->*written)();
        } else if (role.element) {
            const LayoutWish wish = ask(*role.element);
            result = {std::max(result.min, wish.min), std::max(result.preferred, wish.preferred),
                      std::max(result.flexible, wish.flexible)};
        }
    }
    // Replaces rather than merges: a written minimum of 0 lets a text become smaller than it asks
    // for.
    if (own.min >= 0) result.min = own.min;
    if (own.preferred >= 0) result.preferred = own.preferred;
    if (own.flexible >= 0) result.flexible = own.flexible;
    return result;
}

} // namespace

// The first LayoutElement that isn't removed decides, even while it is disabled, though its sizes
// no longer count then.
bool IgnoresLayout(const SceneObject& object) {
    for (const auto& component : object.Components())
        if (const LayoutElement* written = component->InLayout().written)
            if (!component->IsRemoved()) return written->IgnoresLayout();
    return false;
}

LayoutWish WidthWishOf(const SceneObject& object) {
    return Collect(object, &LayoutElement::Width, [](ILayoutElement& e) { return e.WidthWish(); });
}

LayoutWish HeightWishOf(const SceneObject& object, float width) {
    return Collect(object, &LayoutElement::Height,
                   [width](ILayoutElement& e) { return e.HeightWish(width); });
}

void LayoutElement::Set(float& field, float value) {
    // Writing the same value again costs no new layout.
    if (field == value) return;
    field = value;
    Object().MarkLayout();
}

float ThumbHeight(const SceneObject& object) {
    constexpr float thumb = 44; // pixels
    const auto* canvas = object.GetWorld().System<Screen>().IsMobile() ? object.GetInParents<CanvasScaler>() : nullptr;
    // A unit covers Factor() pixels, so at a factor of 2 a thumb needs 22 units. Without a canvas
    // above there is no scale and no demand.
    return canvas ? thumb / canvas->Factor() : 0;
}

LayoutWish LayoutElement::Height() const {
    const float least = isTouch ? ThumbHeight(Object()) : 0;
    // Returns early so that unset fields stay negative; raising them to 0 would override the other
    // components.
    if (least == 0) return height;
    return {std::max(height.min, least), std::max(height.preferred, least), height.flexible};
}

void LayoutElement::SetTouch(bool isTouched) {
    if (std::exchange(isTouch, isTouched) != isTouched) Object().MarkLayout();
}

void LayoutElement::SetMin(Vec2 size) {
    SetMinWidth(size.x);
    SetMinHeight(size.y);
}

void LayoutElement::SetPreferred(Vec2 size) {
    SetPreferredWidth(size.x);
    SetPreferredHeight(size.y);
}

void LayoutElement::SetFlexible(Vec2 shares) {
    SetFlexibleWidth(shares.x);
    SetFlexibleHeight(shares.y);
}

void LayoutElement::SetIgnoresLayout(bool ignores) {
    if (ignoresLayout == ignores) return;
    ignoresLayout = ignores;
    Object().MarkLayout();
}

} // namespace pino
