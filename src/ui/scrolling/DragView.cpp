/*
 * Accepts or declines a drag by its main direction, then turns its movement into steps per axis.
 */
#include "ui/scrolling/DragView.h"

#include <cmath>

namespace pino {

bool DragView::OnBeginDrag(const PointerEvent& event) {
    const Vec2 moved = event.position - event.pressPosition;
    const float across = std::abs(moved.x), along = std::abs(moved.y);
    if ((!horizontal && across > along) || (!vertical && along > across)) return false;
    // Counting starts at the press, so the way before the drag was recognised isn't lost.
    last = event.pressPosition;
    return isDragging = true;
}

void DragView::OnDrag(const PointerEvent& event) {
    if (!isDragging) return;
    onDrag.Dispatch(event);
    if (vertical) Step(event.position.y, last.y, onDragUp, onDragDown);
    if (horizontal) Step(event.position.x, last.x, onDragRight, onDragLeft);
}

void DragView::Step(float now, float& before, Signal<>& onMore, Signal<>& onLess) {
    if (std::abs(now - before) <= threshold) return;
    const bool isMore = now > before;
    // The rest is dropped: at threshold 30, a jump of 95 gives one step, not three.
    before = now;
    (isMore ? onMore : onLess).Dispatch();
}

} // namespace pino
