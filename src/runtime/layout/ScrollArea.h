#pragma once
#include <optional>

#include "base/Signal.h"
#include "runtime/Component.h"
#include "runtime/input/PointerEvents.h"

namespace pino {

class ScrollBar;

enum class ScrollMovement { ELASTIC, CLAMPED };

// Moves its content within a view: by drags, the wheel, its scroll bars or code. The content is the object
// "Content" somewhere below, unless set; its parent is the view. Scroll bars on direct children join by
// themselves. A drag that goes where the area doesn't scroll is left to the handlers above.
class ScrollArea : public Component, public IDragHandler, public IPointerWheel {
public:
    SceneObject* Content();
    void SetContent(SceneObject& newContent);

    bool IsHorizontal() const { return isHorizontal; }
    bool IsVertical() const { return isVertical; }
    void SetHorizontal(bool horizontal);
    void SetVertical(bool vertical);
    void SetMovement(ScrollMovement kind) { movement = kind; } // elastic on phones, clamped on the desktop
    void SetDeceleration(float rate) { deceleration = rate; }  // what is left of the speed after a second
    void SetWheelStep(float units) { wheelStep = units; }
    bool IgnoresWheel() const { return !isVertical && wheelStep == 0; } // pages beside one another

    // How far the content is scrolled from its upper left corner, and how far it can be, in its units.
    Vec2 Scrolled();
    void SetScrolled(Vec2 units);
    // After SetScrolled: what stood there at `former` stands here now, so a drag goes on with it, and nobody has scrolled.
    void GoOnFrom(Vec2 former);
    Vec2 Range();
    Vec2 ViewSize();
    // From the lower left (0, 0) to the upper right (1, 1). What fits counts as being at its upper left.
    Vec2 NormalizedPosition();
    void SetNormalizedPosition(Vec2 position);
    // Of the content, in units per second, right and up positive.
    Vec2 Velocity() const { return velocity; }
    void SetVelocity(Vec2 unitsPerSecond) { velocity = unitsPerSecond; }
    bool IsDragging() const { return isDragging; }
    double DragSeconds() const; // how long the drag has lasted: a frame at least, for a quick one may begin and end in it
    bool IsScrolling() const { return isScrolling; }

    Signal<> onScrolled, onResized;  // the view or the content has another size
    Signal<bool> onScrollingChanged; // it began to move, or came to rest
    Signal<const PointerEvent&> onBeginDrag, onEndDrag;

    bool OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnPointerWheel(const PointerEvent& event) override;
    void OnInstantiate() override;
    void OnFrame() override;
    void OnRectChanged() override;
    void OnHidden() override;

private:
    void Anchor();
    void MoveTo(Vec2 scrolled);
    bool Glide(float& scrolled, float range, float& speed, float seconds);
    Vec2 ToView(Vec2 screenPoint);
    void FollowSpeed();
    void UpdateBars();
    void OnBarMoved();

    Ref<SceneObject> content;
    Ref<ScrollBar> horizontalBar, verticalBar;
    bool isHorizontal = false, isVertical = true, isDragging = false, isScrolling = false;
    std::optional<ScrollMovement> movement;
    float deceleration = 0.2f, wheelStep = 100;
    Vec2 velocity, dragPointer, dragScrolled, lastScrolled;
    double dragTime = 0, speedTime = 0; // when the drag began, and its speed was last followed
};

// Scrolls what the object lies in, if anything, until it is in sight: as little as needed, with a bit of what is around
// it, so that the next row of a long list is there, too.
void ScrollInto(const SceneObject& object);

} // namespace pino
