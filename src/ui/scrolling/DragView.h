#pragma once
#include "base/Signal.h"
#include "runtime/Component.h"
#include "runtime/input/PointerEvents.h"

namespace pino {

// Turns a drag into steps: a signal for every `threshold` pixels. Drags along an axis that it does not handle are
// left to whoever is above, such as the pages that are swiped.
class DragView : public Component, public IDragHandler {
public:
    bool vertical = true, horizontal = true;
    int threshold = 30;

    Signal<const PointerEvent&> onDrag;
    Signal<> onDragUp, onDragDown, onDragLeft, onDragRight; // at most one for each axis and movement

    bool IsDragging() const { return isDragging; }

    bool OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent&) override { isDragging = false; }
    void OnHidden() override { isDragging = false; }

private:
    void Step(float now, float& before, Signal<>& onMore, Signal<>& onLess);

    bool isDragging = false;
    Vec2 last; // where the last step was, or the press
};

} // namespace pino
