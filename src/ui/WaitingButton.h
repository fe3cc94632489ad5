#pragma once
#include <memory>

#include "runtime/Component.h"

namespace pino {

class IProgress;
class World;

// On a button whose answer is on its way: it can't be pressed, and a wheel turns on it if that takes a while.
class WaitingButton : public Component {
public:
    void Init(std::shared_ptr<IProgress> newProgress);
    void OnShown() override; // an error's popup may have hidden it meanwhile
    void OnDestroyed() override; // with the card that it lies on: what the player wanted to see must not open over something else
    // Until he sees that it waits: then he closes its dialog for another reason.
    std::shared_ptr<const IProgress> Awaited() const { return wheel ? nullptr : progress; }

private:
    Routine Watch();
    void SetInteractable(bool interactable);
    std::shared_ptr<IProgress> progress;
    SceneObject* wheel = nullptr;
};

// The same for whatever the player has just pressed, if he did.
void LetPressedWait(World& world, std::shared_ptr<IProgress> progress);

} // namespace pino
