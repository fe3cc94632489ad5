#pragma once
#include <optional>

#include "base/Signal.h"
#include "runtime/Component.h"
#include "runtime/input/PointerEvents.h"

namespace pino {

// A handle on a track, the child "Handle". In a scroll area it shows and sets the position; alone it picks a value.
class ScrollBar : public Component, public IPointerDown, public IDragHandler {
public:
    bool IsVertical() const { return isVertical; }
    void SetVertical(bool vertical);
    // From the left or from the bottom, 0 to 1.
    float Value() const { return value; }
    void SetValue(float newValue);
    void ShowValue(float newValue); // tells nobody
    float Size() const { return size; }
    void SetSize(float ofTrack); // 0 to 1
    // Whether the handle can be dragged. On phones it only shows the position unless told otherwise.
    void SetInteractable(bool interactable) { isInteractable = interactable; }
    bool IsInteractable() const;
    bool IsDragging() const { return isDragging; }

    Signal<float> onValueChanged;

    void OnPointerDown(const PointerEvent& event) override;
    bool OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent&) override { isDragging = false; }
    void OnInstantiate() override { PlaceHandle(); }
    void OnRectChanged() override { PlaceHandle(); }
    void OnHidden() override { isDragging = false; }

private:
    float Length() const;
    float HandleShare() const;
    float PointerShare(Vec2 screenPoint) const; // where on the track, 0 to 1
    void PlaceHandle();

    float value = 0, size = 0.2f;
    float grip = 0; // from the handle's start to the pointer, in shares of the track
    bool isVertical = true, isDragging = false;
    std::optional<bool> isInteractable;
};

} // namespace pino
