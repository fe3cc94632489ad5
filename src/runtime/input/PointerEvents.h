#pragma once
#include "base/Ref.h"
#include "runtime/Geometry.h"
#include "runtime/input/InputDevice.h"

namespace pino {

class SceneObject;

enum class PointerButton { LEFT, RIGHT, MIDDLE };

// What the pointer did, in screen pixels from the lower left. A finger is a left button without hovering.
struct PointerEvent {
    Vec2 position, pressPosition;
    Vec2 delta; // since the event before; in the first one of a drag since the press
    PointerButton button = PointerButton::LEFT;
    bool isTouch = false;
    int clickCount = 0;       // 2 for a double click
    Vec2 wheel;               // notches, up and right positive
    Ref<SceneObject> hit;     // the topmost object under the pointer
    Ref<SceneObject> pressed; // the one under it when the button went down
    bool isDragging = false;
};

// Components that want pointer events implement these. An event goes to the topmost object hit, and from
// there up the tree to the first object that handles its kind: to all its components that do. Hidden and
// disabled ones hear nothing, except the end of what they heard begin.
struct IPointerDown {
    virtual void OnPointerDown(const PointerEvent&) = 0;
};
struct IPointerUp { // to whoever got the press
    virtual void OnPointerUp(const PointerEvent&) = 0;
};
struct IPointerClick { // pressed and released on it, no drag
    virtual void OnPointerClick(const PointerEvent&) = 0;
};
struct IPointerEnter { // to every object on the way up
    virtual void OnPointerEnter(const PointerEvent&) = 0;
};
struct IPointerExit {
    virtual void OnPointerExit(const PointerEvent&) = 0;
};
struct IPointerWheel {
    virtual void OnPointerWheel(const PointerEvent&) = 0;
};

// Around what closes up when something of it is taken, such as a hand of cards: tells by itself what a quick second press means,
// and which part was meant when they slide below the finger.
struct IPressJudge {};

// The cursor over a component and what lies on it.
struct IPointerCursor {
    virtual Cursor PointerCursor() const = 0;
};

// A press of the left button that moved further than a few pixels becomes a drag when somebody wants it; then
// there is no click. A handler that does not want this drag (a list that scrolls the other way) hands it on
// by answering false, and the next object up the tree is asked. Who began it keeps it. A finger that sweeps across
// an element clicks nothing, even if nobody wants the drag.
struct IDragHandler {
    virtual bool OnBeginDrag(const PointerEvent&) = 0;
    virtual void OnDrag(const PointerEvent&) = 0;
    virtual void OnEndDrag(const PointerEvent&) = 0;
};
struct IDropHandler {
    virtual void OnDrop(const PointerEvent&) = 0;
};

} // namespace pino
