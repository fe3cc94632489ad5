#include "core/screens/OrientationChanger.h"

#include <utility>

#include "core/screens/TransitionService.h"
#include "events/AppEvent.h"

namespace pino {

namespace {

bool Stands(DeviceOrientation way) {
    return way >= DeviceOrientation::PORTRAIT && way <= DeviceOrientation::LANDSCAPE_RIGHT;
}

} // namespace

void OrientationChanger::OnFirstShown() {
    Init();
    StartRoutine(Watch());
}

void OrientationChanger::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, AppEvent::FOCUS, this, &OrientationChanger::Init);
}

void OrientationChanger::Init() {
    const DeviceOrientation now = device->Held();
    Update(Stands(now) ? now : DeviceOrientation::PORTRAIT);
}

// Who has locked it still gets back to portrait.
void OrientationChanger::Update(DeviceOrientation now) {
    const DeviceOrientation wanted = now == DeviceOrientation::PORTRAIT || device->MayTurn() ? now : last;
    if (Stands(wanted)) device->TurnScreen(wanted);
    last = now;
}

Routine OrientationChanger::Watch() {
    while (true) {
        const DeviceOrientation now = device->Held();
        co_await Seconds(heldSeconds);
        // While scenes change, the black is theirs.
        if (!Stands(now) || now == last || now != device->Held() || !device->MayTurn() || !transition->IsClear()) continue;
        transition->InstantBlack();
        isBlack = true;
        co_await EndOfFrame();
        Update(now);
        co_await Seconds(blackSeconds);
        Uncover();
    }
}

// Also when the system turns the screen from now on, in the middle of a turn.
void OrientationChanger::Uncover() {
    if (std::exchange(isBlack, false) && transition->GetState() == TransitionService::State::BLACK) transition->FadeOut();
}

} // namespace pino
