#pragma once
#include "shop/rewards/KavrinItem.h"

namespace pino {

class Animator;
class Button;

// A chest with a lid: the template Lobby_Templates/Shop/Chest. Its animation opens it and tells when.
class ChestView : public BaseView {
public:
    void OnInstantiate() override;

protected:
    virtual void OnChestClicked() {}
    virtual void GiftOpened() {} // what is in it may fly
    virtual void AnimationComplete() {}
    void TriggerFX(); // a burst of light

    Animator* animator = nullptr;
    Button* giftButton = nullptr;
    SceneObject* chestItem = nullptr; // where the content appears
};

} // namespace pino
