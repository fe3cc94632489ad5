/*
 * Turns focus changes and key releases into events on the dispatcher: focus comes through a
 * listener on Input, the keys are asked for in OnFrame.
 */
#include "core/views/DeviceEvents.h"

#include <time.h>

#include "events/AppEvent.h"
#include "runtime/World.h"
#include "runtime/input/Input.h"

namespace pino {

void DeviceEvents::UpdateListeners(bool toAdd) {
    GetWorld().System<Input>().onFocusChanged.UpdateListener(toAdd, this, &DeviceEvents::OnFocusChanged);
}

void DeviceEvents::OnFocusChanged(bool hasFocus) {
    if (hasFocus) tzset(); // whoever has travelled reads the time of where he is
    dispatcher->Dispatch(hasFocus ? AppEvent::FOCUS : AppEvent::LOST_FOCUS);
}

void DeviceEvents::OnFrame() {
    const auto& input = GetWorld().System<Input>();
    // Read before BACK_BUTTON goes out, so that nothing its listeners do can change the answer.
    const bool isReturn = input.WentUp(Key::RETURN);
    if (input.WentUp(Key::ESCAPE)) dispatcher->Dispatch(AppEvent::BACK_BUTTON);
    if (isReturn) dispatcher->Dispatch(AppEvent::RETURN_BUTTON);
}

} // namespace pino
