/*
 * Stretches the object over its parent, less the safe padding, at each showing and each resize of
 * the screen.
 */
#include "ui/SafeRoom.h"

#include "core/views/SafeArea.h"
#include "runtime/World.h"
#include "runtime/layout/Screen.h"

namespace pino {

void SafeRoom::OnInstantiate() { GetWorld().System<Screen>().onResize.AddListener(this, &SafeRoom::Fit); }

void SafeRoom::Fit() {
    const Border safe = SafePadding(Object());
    RectSettings place = RectSettings::Stretched();
    // The second corner moves inwards by negative offsets: 40 at the top gives -40.
    place.SetOffsets({safe.left, safe.bottom}, {-safe.right, -safe.top});
    Object().SetRectangle(place);
}

} // namespace pino
