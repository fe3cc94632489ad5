/*
 * Opens and closes an area by a scale from 0 to 1 that multiplies the height it wishes for.
 * SetOpen tweens the scale, and a change of it marks the layout, which then needs HeightWish
 * again. DropDownView ties a toggle to such an area and scrolls along while it unfolds.
 */
#include "ui/FoldOut.h"

#include "runtime/World.h"
#include "runtime/input/Toggle.h"
#include "runtime/layout/ScrollArea.h"

namespace pino {

namespace {

constexpr double foldingTime = 0.2;

} // namespace

SceneObject* FoldOutView::Content() const {
    const auto children = Object().Children();
    return children.empty() ? nullptr : children.front();
}

void FoldOutView::SetOpen(bool open) {
    if (!Object().IsRunning()) return SetOpenAtOnce(open);
    isOpen = open;
    motion.Cancel();
    // Starts from the present scale, so turning back halfway does not jump.
    motion = Tweens(Object()).Value(normalizedScale, open ? 1 : 0, foldingTime, this, &FoldOutView::SetNormalizedScale).With(Ease::OUT_CUBIC);
}

void FoldOutView::SetOpenAtOnce(bool open) {
    isOpen = open;
    motion.Cancel();
    SetNormalizedScale(open ? 1 : 0);
}

void FoldOutView::SetNormalizedScale(float scale) {
    normalizedScale = scale;
    if (SceneObject* content = Content()) content->SetActive(scale > 0); // nothing in it can be reached by keys
    Object().MarkLayout();
}

LayoutWish FoldOutView::WidthWish() { return Content() ? WidthWishOf(*Content()) : LayoutWish(); }

LayoutWish FoldOutView::HeightWish(float width) {
    if (!Content() || normalizedScale <= 0) return {0, 0};
    const LayoutWish wish = HeightWishOf(*Content(), width);
    // Content 200 high at a scale of 0.25 wishes for 50.
    const float height = std::max({wish.min, wish.preferred, 0.0f}) * normalizedScale;
    return {height, height};
}

void FoldOutView::ArrangeChildren() {
    SceneObject* content = Content();
    if (!content) return;
    const LayoutWish wish = HeightWishOf(*content, Object().Size().x);
    // The content keeps its full height whatever the scale, so folding does not squeeze it.
    content->SetRectangle({{0, 1}, {1, 1}, {0.5f, 1}, {}, {0, std::max({wish.min, wish.preferred, 0.0f})}});
}

void DropDownView::OnInstantiate() {
    auto* toggle = Object().GetInChildren<Toggle>();
    auto* foldOut = Object().GetInChildren<FoldOutView>();
    if (!toggle || !foldOut) return;
    // Before the listener is added, and without motion: the area starts as the toggle stands.
    foldOut->SetOpenAtOnce(toggle->IsOn());
    toggle->onValueChanged.AddListener(foldOut, &FoldOutView::SetOpen);
    toggle->onClick.AddListener(this, &DropDownView::Follow);
}

void DropDownView::Follow() { Tweens(Object()).Value(0, 1, foldingTime, this, &DropDownView::KeepInSight); }

void DropDownView::KeepInSight(float) {
    // The height changes during the motion, so it is laid out before scrolling to it.
    GetWorld().System<LayoutSystem>().LayOutNow(Object());
    ScrollInto(Object());
}

} // namespace pino
