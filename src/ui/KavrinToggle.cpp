/*
 * Plays one sound when a mouse comes over a toggle that can be used and another at its use, and
 * leaves the rest to Toggle.
 */
#include "ui/KavrinToggle.h"

#include "core/sound/SoundService.h"

namespace pino {

void KavrinToggle::OnPointerEnter(const PointerEvent& event) {
    Toggle::OnPointerEnter(event);
    if (IsInteractable() && !event.isTouch) GetWorld().System<SoundService>().Play(Sounds::MOUSE_OVER);
}

void KavrinToggle::Use() {
    GetWorld().System<SoundService>().Play(Sounds::CLICK);
    Toggle::Use();
}

} // namespace pino
