#pragma once
#include "base/Signal.h"
#include "runtime/layout/LayoutSystem.h"
#include "runtime/layout/Screen.h"

namespace pino {

enum class ScaleMode {
    STANDARD, // 600 units high on the desktop and in phone portrait, or more where it is narrow; at least 336 on a phone that lies, 450 on such a tablet
    CONSTANT, // pixels of a unit
    MATCH,    // as many units as the reference wide, or high, or something between
    EXPAND,   // at least as many units as the reference both ways
};

// Makes its canvas fill the screen and gives it its layout units.
class CanvasScaler : public Component, public ILayoutController {
public:
    void SetMode(ScaleMode newMode);
    void SetFactor(float pixels);       // for CONSTANT
    void SetReference(Vec2 units);      // for MATCH and EXPAND
    void SetMatch(float widthToHeight); // for MATCH: 0 keeps the width, 1 the height

    // In layout units.
    Vec2 Dimension() const { return Object().Size(); }
    Border SafeInsets() const;
    float Factor() const { return factor; } // pixels of a unit
    bool IsLow() const { return Dimension().y < 400; } // only phones that lie

    Signal<> onDimensionChanged; // not for the first size

    void OnInstantiate() override;
    void OnRectChanged() override;
    void FitSelf() override;

private:
    float FactorFor(Vec2 pixels) const;

    ScaleMode mode = ScaleMode::STANDARD;
    float factor = 1, constantFactor = 1, match = 0;
    Vec2 reference{1000, 600}, toldDimension;
};

} // namespace pino
