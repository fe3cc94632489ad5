#pragma once
#include "runtime/Component.h"
#include "runtime/input/PointerEvents.h"

namespace pino {

class Text;

// Opens the links in the Text on the same object, and shows which one the pointer is on.
class OpenLinks : public Component, public IPointerDown, public IPointerClick, public IPointerCursor {
public:
    bool changesColor = true;
    bool IsLinkHighlighted() const { return highlighted >= 0; }

    void OnInstantiate() override;
    void OnLateFrame() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent& event) override;
    Cursor PointerCursor() const override { return IsLinkHighlighted() ? Cursor::HAND : Cursor::ARROW; }

private:
    int LinkAt(Vec2 screenPoint) const;
    void Open(const PointerEvent& event);

    Text* text = nullptr;
    int highlighted = -1;
};

} // namespace pino
