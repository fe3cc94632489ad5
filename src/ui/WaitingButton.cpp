/*
 * Keeps a button blocked while its answer is awaited. Init stores the progress, disables the
 * object's Group and starts Watch, which looks at the progress once a frame, adds the wheel after
 * a delay and, at 1, undoes both and removes the component. LetPressedWait does this for the
 * object in use.
 */
#include "ui/WaitingButton.h"

#include "core/assets/Library.h"
#include "core/popups/IProgress.h"
#include "runtime/SceneObject.h"
#include "runtime/World.h"
#include "runtime/draw/Canvas.h"
#include "runtime/input/Input.h"

namespace pino {

void WaitingButton::Init(std::shared_ptr<IProgress> newProgress) {
    progress = std::move(newProgress);
    SetInteractable(false);
    StartRoutine(Watch());
}

void WaitingButton::SetInteractable(bool interactable) {
    Group* group = Object().Get<Group>();
    (group ? *group : Object().AddComponent<Group>()).SetInteractable(interactable);
}

void WaitingButton::OnShown() {
    // Without a progress Init hasn't run yet, and Watch would follow a null pointer.
    if (progress) StartRoutine(Watch());
}

void WaitingButton::OnDestroyed() {
    // A set wheel implies a set progress, since only Watch makes one.
    if (wheel && progress->Progress() < 1) progress->Stop();
}

Routine WaitingButton::Watch() {
    constexpr double unnoticed = 0.3; // what takes no longer shows no wheel
    const Clock& clock = GetWorld().GetClock();
    const double start = clock.RealTime();
    co_await NextFrame();
    while (progress->Progress() < 1) {
        if (!wheel && clock.RealTime() - start > unnoticed) wheel = Library::Instantiate(TemplateId::WAITING_WHEEL, Object());
        co_await NextFrame();
    }
    if (wheel) wheel->Destroy();
    SetInteractable(true);
    Object().RemoveComponent(*this);
}

void LetPressedWait(World& world, std::shared_ptr<IProgress> progress) {
    SceneObject* pressed = world.System<Input>().InUse();
    if (pressed && !pressed->IsDying()) pressed->AddComponent<WaitingButton>().Init(std::move(progress));
}

} // namespace pino
