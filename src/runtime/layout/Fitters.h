#pragma once
#include "runtime/layout/LayoutElement.h"
#include "runtime/layout/LayoutSystem.h"

namespace pino {

enum class Fit { NONE, MIN, PREFERRED };

// The object grows and shrinks with its content: with what its text, picture or layout group asks for. Where
// a group around it sets its size, that one decides.
class ContentSizeFitter : public Component, public ILayoutController {
public:
    void SetWidth(Fit fit);
    void SetHeight(Fit fit);
    void FitSelf() override;

private:
    Fit width = Fit::NONE, height = Fit::NONE;
};

enum class AspectMode { WIDTH_CONTROLS_HEIGHT, HEIGHT_CONTROLS_WIDTH, FIT_IN_PARENT, ENVELOPE_PARENT };

// Keeps the object's width a multiple of its height.
class AspectRatioFitter : public Component, public ILayoutElement, public ILayoutController {
public:
    float Ratio() const { return ratio; }
    void SetRatio(float widthByHeight);
    void SetMode(AspectMode newMode);
    void FitSelf() override;
    // In a group that sets sizes: the height that belongs to the width.
    LayoutWish WidthWish() override { return {}; }
    LayoutWish HeightWish(float width) override;

private:
    float ratio = 1;
    AspectMode mode = AspectMode::FIT_IN_PARENT;
};

// Beside a ScrollArea: asks for the height of its whole content, so that only what finds no room has to be scrolled.
class ScrollRoom : public Component, public ILayoutElement {
public:
    void OnInstantiate() override;
    LayoutWish WidthWish() override { return {}; }
    LayoutWish HeightWish(float width) override;
};

} // namespace pino
