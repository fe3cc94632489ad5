/*
 * Brings a scroll area to rest on whole pages and sizes the row that holds them. Positions run
 * from 0 to 1 over the scroll way, so five pages lie 0.25 apart. A drag's end or SetScreen picks a
 * page, and SnapTo glides there; `currentScreen` changes when the glide begins, not when it
 * arrives.
 */
#include "ui/scrolling/DragSnapper.h"

#include <cmath>

#include "runtime/World.h"
#include "runtime/layout/ScrollArea.h"

namespace pino {

void DragSnapper::OnInstantiate() {
    area = &Object().Require<ScrollArea>();
    area->onBeginDrag.AddListener(this, [this] { OnDragBegan(); });
    area->onEndDrag.AddListener(this, [this] { OnDragEnded(); });
    area->onResized.AddListener(this, &DragSnapper::ShowCurrent);
}

void DragSnapper::OnHidden() {
    // A running glide would keep ShowCurrent from moving anything, so it goes first.
    glide.Cancel();
    ShowCurrent();
}

// --- Where it stands

int DragSnapper::ItemCount() const {
    const SceneObject* content = area->Content();
    return content ? int(content->ChildCount()) : 0;
}

float DragSnapper::Delta() const { return ItemCount() > 1 ? 1.0f / float(ItemCount() - 1) : 0; }

float DragSnapper::Position() const {
    const float range = area->Range().x;
    return range > 0 ? area->Scrolled().x / range : 0;
}

void DragSnapper::MoveTo(float position) { area->SetNormalizedPosition({position, 1}); }

// The pages have another size, or come into view.
void DragSnapper::ShowCurrent() {
    if (!area->IsDragging() && !glide.IsRunning()) MoveTo(Delta() * float(currentScreen));
}

// --- Where it goes

void DragSnapper::OnDragBegan() {
    glide.Cancel();
    startPosition = Position();
}

void DragSnapper::OnDragEnded() {
    if (ItemCount() == 0) return;
    const float position = Position(), delta = Delta();
    const double dragSpeed = (position - startPosition) / area->DragSeconds();
    const int last = ItemCount() - 1;
    int target = delta > 0 ? int(std::nearbyint(position / delta)) : 0;
    // With five pages, a drag from 0.25 to 0.33 in 0.05 seconds has speed 1.6. The nearest page is
    // still 1, but the flick makes it 2.
    if (std::abs(dragSpeed) > flickSpeed) // the last one may have brought it only halfway to the current page
        target = dragSpeed > 0 ? std::max(target, currentScreen + 1) : std::min(target, currentScreen - 1);
    SnapTo(std::clamp(target, 0, last));
}

void DragSnapper::SetScreen(int target, bool atOnce) {
    if (ItemCount() == 0) return;
    target = std::clamp(target, 0, ItemCount() - 1);
    // A jump serves when asked for, or when the object isn't running.
    if (!atOnce && Object().IsRunning()) return SnapTo(target);
    glide.Cancel();
    const bool isOther = std::exchange(currentScreen, target) != target;
    ShowCurrent();
    if (isOther) onScreenChanged.Dispatch(target);
}

void DragSnapper::SnapTo(int target) {
    glide.Cancel();
    // Stops the area's own motion, which would pull against the glide.
    area->SetVelocity({});
    const float start = std::clamp(Position(), 0.0f, 1.0f), end = Delta() * float(target);
    // Without a speed, one page takes 0.2 seconds and two take 0.4.
    const float perSecond = speed > 0 ? speed : Delta() * 5;
    const bool isOther = std::exchange(currentScreen, target) != target;
    // Pulled beyond an end it springs back to that by itself.
    if (start != end)
        glide = Tweens(Object()).Value(start, end, std::abs(end - start) / perSecond, this, &DragSnapper::MoveTo).With(curve);
    if (isOther) onScreenChanged.Dispatch(target);
}

// --- Pages

void PageRow::FitSelf() {
    const SceneObject* view = Object().Parent();
    if (!view) return;
    RectSettings settings = Object().Rectangle();
    settings.anchorMin = {0, 0};
    settings.anchorMax = {0, 1};
    settings.pivot.x = 0;
    settings.anchoredPosition.y = 0;
    // Three pages in a view of 400 with a gap of 20 make 1240. The scroll way is then 840, two
    // steps of 420, so each multiple of Delta meets a page's edge.
    settings.sizeDelta = {(view->Size().x + gap) * float(Object().ChildCount()) - gap, 0};
    Object().SetRectangle(settings);
}

void PageRow::ArrangeChildren() {
    // Undoes the sum of FitSelf: (1240 + 20) / 3 gives steps of 420 and pages of 400.
    const float step = (Object().Size().x + gap) / float(Object().ChildCount());
    float left = 0;
    Object().VisitChildren([&](SceneObject& page) {
        page.SetRectangle({{0, 0}, {0, 1}, {0, 0}, {left, 0}, {step - gap, 0}});
        left += step;
    });
}

} // namespace pino
