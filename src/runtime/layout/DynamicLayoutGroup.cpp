#include "runtime/layout/DynamicLayoutGroup.h"

#include "runtime/layout/Screen.h"

namespace pino {

void DynamicLayoutGroup::OnInstantiate() {
    GetWorld().System<Screen>().onResize.AddListener(this, &DynamicLayoutGroup::Turn);
    Turn();
}

void DynamicLayoutGroup::Turn() {
    const Screen& screen = GetWorld().System<Screen>();
    SetVertical(screen.IsMobile() && screen.IsPortrait());
}

} // namespace pino
