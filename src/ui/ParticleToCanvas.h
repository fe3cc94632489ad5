#pragma once
#include "base/Signal.h"
#include "runtime/Component.h"
#include "runtime/SceneObject.h"

namespace pino {

// Tells others what happens to its object.
class BehaviorStateDispatcher : public Component {
public:
    Signal<> onShown, onHidden, onDestroyed;

    void OnShown() override { onShown.Dispatch(); }
    void OnHidden() override { onHidden.Dispatch(); }
    void OnDestroyed() override { onDestroyed.Dispatch(); }
};

// Marks the root of a screen whose "Canvas_Particles" takes effects that are to be seen above everything else.
class UpdateView : public Component {};

// Lifts an effect out of the element that throws it, above the whole screen. It still follows the element, and is shown
// and goes with it.
class ParticleToCanvas : public Component {
public:
    void OnFirstShown() override;
    void OnLateFrame() override;

private:
    void Show() { Object().SetActive(true); }
    void Hide() { Object().SetActive(false); }
    void Destroy() { Object().Destroy(); }
    Ref<SceneObject> follow;
};

} // namespace pino
