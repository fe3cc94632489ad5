/*
 * Turns a line group into a row or a column: on instantiation, whenever the screen reports a
 * resize, and when one of its two settings changes after that.
 */
#include "runtime/layout/DynamicLayoutGroup.h"

#include "runtime/layout/Screen.h"

namespace pino {

void DynamicLayoutGroup::SetVerticalWhen(Orientation orientation) {
    verticalWhen = orientation;
    if (IsInstantiated()) Turn();
}

void DynamicLayoutGroup::SetVerticalOnDesktop(bool isColumn) {
    isVerticalOnDesktop = isColumn;
    if (IsInstantiated()) Turn();
}

void DynamicLayoutGroup::OnInstantiate() {
    GetWorld().System<Screen>().onResize.AddListener(this, &DynamicLayoutGroup::Turn);
    Turn();
}

void DynamicLayoutGroup::Turn() {
    const Screen& screen = GetWorld().System<Screen>();
    const bool isUpright = screen.IsMobile() && screen.IsPortrait();
    // A desktop never counts as upright, so PORTRAIT gives it a row and LANDSCAPE a column;
    // isVerticalOnDesktop makes it a column either way.
    SetVertical(isUpright == (verticalWhen == Orientation::PORTRAIT) || (isVerticalOnDesktop && !screen.IsMobile()));
}

} // namespace pino
