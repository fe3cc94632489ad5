#pragma once
#include "runtime/Component.h"
#include "runtime/layout/Groups.h"
#include "runtime/templates/ComponentTypes.h"

namespace pino {

// The place of a dialog at the table: right above the own cards, which the player looks at while he decides. As high as
// its content, and at most as wide as it likes. The own seat stays in sight, beside or below it.
// Without a hand it lies in the middle.
class TableDialogFitter : public Component, public ILayoutController {
public:
    float width = 420;          // in layout units, where the screen is higher than wide: all of a phone's
    float landscapeWidth = 364; // on all others, where the own name stands left of it
    float leastWidth = 264;     // where there is less room beside that name, it lies above it
    bool isTight = false;       // no wider than its content

    void OnInstantiate() override;
    void OnFrame() override;
    void FitSelf() override;

private:
    Rect PlaceOf(const SceneObject& part) const;
    // The upper right corner of the own name and the won cards beside it.
    std::optional<Vec2> SeatCorner() const;
    float LowestName(bool isUpright) const;
    float placedAbove = 0;
};

// Around a scroll area: asks for as much height as its content needs. The bar lies in the margin of the dialog.
class ContentWish : public Component, public ILayoutElement {
public:
    LayoutWish WidthWish() override { return {}; }
    LayoutWish HeightWish(float width) override;
};

void RegisterDialogTypes(ComponentTypes& types);

} // namespace pino
