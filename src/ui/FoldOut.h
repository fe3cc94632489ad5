#pragma once
#include "runtime/Component.h"
#include "runtime/layout/LayoutElement.h"
#include "runtime/layout/LayoutSystem.h"
#include "runtime/motion/Tweens.h"

namespace pino {

// An area that opens downwards and closes: as high as the part of its first child that is to be seen.
class FoldOutView : public Component, public ILayoutElement, public ILayoutController {
public:
    bool IsOpen() const { return isOpen; }
    void SetOpen(bool open);
    void SetOpenAtOnce(bool open);
    void SetNormalizedScale(float scale);

    LayoutWish WidthWish() override;
    LayoutWish HeightWish(float width) override;
    void ArrangeChildren() override;

private:
    SceneObject* Content() const;
    bool isOpen = true;
    float normalizedScale = 1; // 0 closed
    Tween motion;
};

// A toggle that opens and closes the FoldOutView below the same object. What the player unfolds stays in sight.
class DropDownView : public Component {
public:
    void OnInstantiate() override;

private:
    void Follow();
    void KeepInSight(float);
};

} // namespace pino
