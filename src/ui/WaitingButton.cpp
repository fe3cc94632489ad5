#include "ui/WaitingButton.h"

#include "core/assets/Library.h"
#include "core/popups/IProgress.h"
#include "runtime/SceneObject.h"
#include "runtime/draw/Canvas.h"

namespace pino {

void WaitingButton::Init(std::shared_ptr<IProgress> newProgress) {
    progress = std::move(newProgress);
    Object().AddComponent<Group>().SetInteractable(false);
    StartRoutine(Watch());
}

void WaitingButton::OnShown() {
    if (progress) StartRoutine(Watch());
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
    End();
}

void WaitingButton::End() {
    Group& group = Object().Require<Group>();
    group.SetInteractable(true);
    Object().RemoveComponent(group);
    Object().RemoveComponent(*this);
}

} // namespace pino
