/*
 * Moves an effect to the screen's particle canvas when it is first shown, then copies its
 * element's position in each late frame. Being no longer below the element, it learns through a
 * BehaviorStateDispatcher there when to show, hide or go.
 */
#include "ui/ParticleToCanvas.h"

#include "base/Log.h"
#include "runtime/SceneObject.h"

namespace pino {

void ParticleToCanvas::OnFirstShown() {
    SceneObject* parent = Object().Parent();
    const auto* screen = parent ? parent->GetInParents<UpdateView>() : nullptr;
    SceneObject* canvas = screen ? screen->Object().FindDeepChild("Canvas_Particles") : nullptr;
    // The effect then stays below its element, and OnLateFrame does nothing as follow is still
    // empty.
    if (!canvas) return log::Error("no canvas for the particles of \"{}\"", Object().Name());
    follow = parent;
    auto* dispatcher = parent->Get<BehaviorStateDispatcher>();
    // Several effects of one element share its dispatcher.
    if (!dispatcher) dispatcher = &parent->AddComponent<BehaviorStateDispatcher>();
    dispatcher->onShown.AddListener(this, &ParticleToCanvas::Show);
    dispatcher->onHidden.AddListener(this, &ParticleToCanvas::Hide);
    dispatcher->onDestroyed.AddListener(this, &ParticleToCanvas::Destroy);
    Object().SetParent(canvas, true);
    Object().SetName("Particles_" + parent->Name());
    OnLateFrame();
}

void ParticleToCanvas::OnLateFrame() {
    if (follow) Object().SetWorldPosition(follow->WorldPosition());
}

} // namespace pino
