#pragma once
#include "runtime/Component.h"
#include "runtime/Geometry.h"
#include "runtime/draw/Layer.h"

namespace pino {

// Makes its branch a picture in screen pixels from the lower left: whoever scales the interface sets the
// object's scale and size. The whole canvas is sorted as one; its elements are drawn in the order of the
// tree. A canvas inside another is sorted by itself and keeps the clips and groups around it.
class Canvas : public Component {
public:
    Layer GetLayer() const { return layer; }
    void SetLayer(Layer newLayer);
    int Order() const { return order; }
    void SetOrder(int newOrder); // within the layer; the higher is in front

    // What its elements have to fill: the screen, or the size of its own picture.
    Vec2 PixelSize() const;
    // Takes it off the screen: it is drawn only by Drawing::Capture, at this size. None puts it back.
    void SetPictureSize(Vec2 size);
    bool IsOffScreen() const { return pictureSize != Vec2(); }

private:
    Layer layer = Layer::SCREEN;
    int order = 0;
    Vec2 pictureSize;
};

// Components that look different where they are not interactable.
struct IGroupListener {
    virtual void OnGroupChanged() = 0;
};

// Fades, freezes or makes untouchable a whole branch. Groups inside groups add up.
class Group : public Component {
public:
    float Alpha() const { return alpha; }
    void SetAlpha(float newAlpha);
    // Elements that are not interactable swallow the pointer but do not react; Button and its like ask IsInteractable.
    void SetInteractable(bool interactable);
    // Off: the pointer reaches what lies behind.
    void SetBlocksPointer(bool blocks);
    bool IsInteractable() const { return isInteractable; }
    bool BlocksPointer() const { return blocksPointer; }

    // Whether all enabled groups around an object let it react.
    static bool IsInteractable(const SceneObject& object);

private:
    float alpha = 1;
    bool isInteractable = true, blocksPointer = true;
};

// Cuts off what its children draw outside its object's rectangle, for scroll areas. The pointer does not hit
// it there either. Turned rectangles clip by their bounds.
class Clip : public Component {};

} // namespace pino
