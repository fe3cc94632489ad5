#pragma once
#include "runtime/Component.h"
#include "runtime/Geometry.h"

namespace pino {

// What an object asks of the group around it, along one axis. Negative: no wish.
struct LayoutWish {
    float min = -1;       // never less
    float preferred = -1; // if there is room
    float flexible = -1;  // its share of what remains
};

// Components that know how much room they need implement this: a text, a picture, a group. Whenever an answer
// may have changed, they call Object().MarkLayout(); the scene is laid out before it is drawn.
class ILayoutElement {
public:
    virtual LayoutWish WidthWish() = 0;
    // At this width, which is known by then: a text answers with the height of its wrapped lines.
    virtual LayoutWish HeightWish(float width) = 0;

protected:
    ~ILayoutElement() = default;
};

// Wishes written by hand. Each one that is set replaces what the other components of the object ask for.
class LayoutElement : public Component {
public:
    float MinHeight() const { return height.min; }
    const LayoutWish& Width() const { return width; }
    LayoutWish Height() const;

    void SetMinWidth(float value) { Set(width.min, value); }
    void SetMinHeight(float value) { Set(height.min, value); }
    void SetPreferredWidth(float value) { Set(width.preferred, value); }
    void SetPreferredHeight(float value) { Set(height.preferred, value); }
    void SetFlexibleWidth(float value) { Set(width.flexible, value); }
    void SetFlexibleHeight(float value) { Set(height.flexible, value); }
    // Both axes at once.
    void SetMin(Vec2 size);
    void SetPreferred(Vec2 size);
    void SetFlexible(Vec2 shares);

    // The group leaves the object where it is and gives it no room.
    bool IgnoresLayout() const { return ignoresLayout; }
    void SetIgnoresLayout(bool ignores);

    // On phones and tablets at least as high as a thumb needs it, however small the screen draws it.
    void SetTouch(bool isTouched);

private:
    void Set(float& field, float value);
    LayoutWish width, height;
    bool ignoresLayout = false, isTouch = false;
};

// Whether the group around it leaves it where it is.
bool IgnoresLayout(const SceneObject& object);
// What all components of an object together ask for.
LayoutWish WidthWishOf(const SceneObject& object);
LayoutWish HeightWishOf(const SceneObject& object, float width);

// What a thumb needs at least, in layout units; 0 where there is a mouse.
float ThumbHeight(const SceneObject& object);

} // namespace pino
