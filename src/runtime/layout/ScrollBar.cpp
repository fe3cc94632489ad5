/*
 * Turns a value from 0 to 1 into a place for the handle on its track, and pointer positions back
 * into such values. A press stores where the handle was gripped, and the drags after it subtract
 * that grip. Every new value goes through ShowValue, which clamps it and places the handle;
 * SetValue also tells the listeners.
 */
#include "runtime/layout/ScrollBar.h"

#include "runtime/World.h"
#include "runtime/layout/Screen.h"

namespace pino {

namespace {

constexpr float shortestHandle = 20; // must be seen and hit in long lists too

float& Along(Vec2& v, bool vertical) {
    return vertical ? v.y : v.x;
}

} // namespace

void ScrollBar::SetVertical(bool vertical) {
    isVertical = vertical;
    PlaceHandle();
}

void ScrollBar::SetValue(float newValue) {
    const float before = value;
    ShowValue(newValue);
    // Compared after clamping: with the value at 1, a drag further on to 1.3 dispatches nothing.
    if (value != before) onValueChanged.Dispatch(value);
}

void ScrollBar::ShowValue(float newValue) {
    newValue = std::clamp(newValue, 0.0f, 1.0f);
    if (value == newValue) return;
    value = newValue;
    PlaceHandle();
}

void ScrollBar::SetSize(float ofTrack) {
    ofTrack = std::clamp(ofTrack, 0.0f, 1.0f);
    if (size == ofTrack) return;
    size = ofTrack;
    PlaceHandle();
}

bool ScrollBar::IsInteractable() const {
    return IsRunning() && isInteractable.value_or(!GetWorld().System<Screen>().IsMobile());
}

// At least 1, because shares are divided by it.
float ScrollBar::Length() const {
    Vec2 track = Object().Size();
    return std::max(Along(track, isVertical), 1.0f);
}

float ScrollBar::HandleShare() const {
    // A size of 0.05 on a track of 200 units gives 0.1, which is 20 units. On a track shorter than
    // that the handle fills it.
    return std::clamp(shortestHandle / Length(), size, 1.0f);
}

float ScrollBar::PointerShare(Vec2 screenPoint) const {
    Vec2 point = Object().ToWorld().Inverse().Point(screenPoint).XY() - Object().LocalRect().Min();
    return Along(point, isVertical) / Length();
}

void ScrollBar::PlaceHandle() {
    SceneObject* handle = Object().FindDeepChild("Handle");
    if (!handle) return;
    const float share = HandleShare(), start = value * (1 - share);
    RectSettings settings = handle->Rectangle();
    Along(settings.anchorMin, isVertical) = start;
    Along(settings.anchorMax, isVertical) = start + share;
    // The anchors alone give the extent along the track; an offset or extra size would add to it.
    Along(settings.anchoredPosition, isVertical) = Along(settings.sizeDelta, isVertical) = 0;
    handle->SetRectangle(settings);
}

void ScrollBar::OnPointerDown(const PointerEvent& event) {
    if (!IsInteractable()) return;
    const float share = HandleShare(), start = value * (1 - share), point = PointerShare(event.position);
    grip = point - start;
    if (grip >= 0 && grip <= share) return;
    // With a share of 0.2 and the value 0.5 the handle spans 0.4 to 0.6. A press at 0.9 gets the
    // grip 0.1, and so the value (0.9 - 0.1) / 0.8 = 1.
    grip = share / 2; // beside it: the handle jumps there
    OnDrag(event);
}

bool ScrollBar::OnBeginDrag(const PointerEvent&) {
    return isDragging = IsInteractable();
}

void ScrollBar::OnDrag(const PointerEvent& event) {
    // A handle that fills the track has nowhere to go, and the division needs room.
    if (const float room = 1 - HandleShare(); room > 0)
        SetValue((PointerShare(event.position) - grip) / room);
}

} // namespace pino
