/*
 * Sets an object's own size from its content or from a fixed ratio, and lets a scrolling object
 * ask for its content's height. The two fitters work in FitSelf, which the layout calls before
 * children are arranged, and first look for a group around the object, because a size that the
 * group controls is not theirs to change. Setters only mark the layout; the new size comes with
 * the next pass.
 */
#include "runtime/layout/Fitters.h"

#include "runtime/layout/LayoutGroup.h"
#include "runtime/layout/ScrollArea.h"

namespace pino {

// --- Content size

void ContentSizeFitter::SetWidth(Fit fit) {
    width = fit;
    Object().MarkLayout();
}

void ContentSizeFitter::SetHeight(Fit fit) {
    height = fit;
    Object().MarkLayout();
}

void ContentSizeFitter::FitSelf() {
    const LayoutGroup* group = LayoutGroup::Around(Object());
    // The minimum holds for PREFERRED too, and an unset wish of -1 ends as 0, so the size is never
    // negative.
    const auto chosen = [](Fit fit, const LayoutWish& wish) {
        return std::max({fit == Fit::PREFERRED ? wish.preferred : 0, wish.min, 0.0f});
    };
    Vec2 size = Object().Size();
    if (width != Fit::NONE && !(group && group->ControlsWidth()))
        size.x = chosen(width, WidthWishOf(Object()));
    // Width has to be settled first: wrapped content answers with a height for the new size.x.
    if (height != Fit::NONE && !(group && group->ControlsHeight()))
        size.y = chosen(height, HeightWishOf(Object(), size.x));
    Object().SetSize(size);
}

// --- Aspect ratio

void AspectRatioFitter::SetRatio(float widthByHeight) {
    // The negated comparison also turns away NaN; a ratio of 0 would divide by zero below.
    if (ratio == widthByHeight || !(widthByHeight > 0)) return;
    ratio = widthByHeight;
    Object().MarkLayout();
}

void AspectRatioFitter::SetMode(AspectMode newMode) {
    mode = newMode;
    Object().MarkLayout();
}

LayoutWish AspectRatioFitter::HeightWish(float width) {
    return mode == AspectMode::WIDTH_CONTROLS_HEIGHT ? LayoutWish{width / ratio, width / ratio}
                                                     : LayoutWish();
}

void AspectRatioFitter::FitSelf() {
    const LayoutGroup* group = LayoutGroup::Around(Object());
    if (group && group->ControlsWidth() && group->ControlsHeight()) return;
    Vec2 size = Object().Size();
    if (mode == AspectMode::WIDTH_CONTROLS_HEIGHT) return Object().SetSize({size.x, size.x / ratio});
    if (mode == AspectMode::HEIGHT_CONTROLS_WIDTH) return Object().SetSize({size.y * ratio, size.y});
    const Vec2 area = Object().Parent() ? Object().Parent()->Size() : Vec2();
    // In an area of 400 by 200 with ratio 1, fitting takes the height and gives 200 by 200,
    // enveloping takes the width and gives 400 by 400.
    const bool isAsWide = (area.x > area.y * ratio) == (mode == AspectMode::ENVELOPE_PARENT);
    size = isAsWide ? Vec2{area.x, area.x / ratio} : Vec2{area.y * ratio, area.y};
    RectSettings settings = RectSettings::Stretched();
    // A stretched rectangle counts its size from the parent's, so only the difference is stored.
    settings.sizeDelta = size - area;
    Object().SetRectangle(settings);
}

// --- Scroll room

void ScrollRoom::OnInstantiate() {
    Object().Require<ScrollArea>().onResized.AddListener(this, [this] { Object().MarkLayout(); });
}

LayoutWish ScrollRoom::HeightWish(float width) {
    auto& area = Object().Require<ScrollArea>();
    const SceneObject* content = area.Content();
    if (!content) return {};
    // The frame is what the object has around its view. With 20 units of it, content 500 high asks
    // for 520; the minimum of 0 lets a group shrink that.
    const Vec2 frame = Object().Size() - area.ViewSize();
    return {0, HeightWishOf(*content, width - frame.x).preferred + frame.y};
}

} // namespace pino
