/*
 * Finds the parts of a chest in its template and ties the button and the animation's calls to
 * methods that derived chests override. The pointers are set in OnInstantiate, so a derived class
 * calls that first.
 */
#include "shop/rewards/ChestView.h"

#include "core/assets/Library.h"
#include "runtime/input/Button.h"
#include "runtime/motion/Animator.h"
#include "ui/Labels.h"

namespace pino {

void ChestView::OnInstantiate() {
    SceneObject& button = RequireChild(Object(), "Button_Chest");
    giftButton = &button.Require<Button>();
    animator = &button.Require<Animator>();
    chestItem = &RequireChild(Object(), "One_Amazing_Chip");
    giftButton->onClick.AddListener(this, [this] { OnChestClicked(); });
    // These names must match the calls inside the animation, or the steps do not run.
    animator->OnCall("TriggerFX", this, [this] { TriggerFX(); });
    animator->OnCall("GiftOpened", this, [this] { GiftOpened(); });
    animator->OnCall("AnimationComplete", this, [this] { AnimationComplete(); });
}

void ChestView::TriggerFX() {
    constexpr double duration = 2;
    if (SceneObject* effect = Library::Instantiate(TemplateId::PARTICLE_CHEST, Object())) {
        effect->SetScale({1.5f, 1.5f, 1.5f});
        // Stays one second beyond its duration, three in all, so the last sparks can fade.
        effect->Destroy(duration + 1);
    }
}

} // namespace pino
