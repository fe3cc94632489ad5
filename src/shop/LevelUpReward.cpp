/*
 * Makes one chip item per frame at the container, 30 at most, each with a random place and tilt.
 * Larger rewards give each item a higher amount instead of making more items.
 */
#include "shop/LevelUpReward.h"

#include "core/assets/Library.h"
#include "runtime/draw/Sprites.h"
#include "shop/rewards/KavrinItem.h"

namespace pino {

void LevelUpRewardCommand::Execute() { StartRoutine(PileUp(Data<int>())); }

Routine LevelUpRewardCommand::PileUp(int chips) {
    constexpr int chipIcon = 3;
    const Ref<SceneObject> container = world->Find("Chipscontainer");
    const SpritePtr picture = Library::GetSprite(DataAssetId::APP_ICONS, chipIcon, *world);
    // From -85 to 85, since Below(171) stays under 171.
    const auto scatter = [&] { return float(world->GetRandom().Below(171) - 85); };
    for (int i = 0; i < std::min(chips, maxChips); ++i) {
        co_await NextFrame();
        // Checked after each wait, because the container can vanish between two frames and is used
        // right below.
        if (!container || !container->IsRunning()) co_return; // the player has gone on
        const auto item = std::make_shared<KavrinItemData>();
        item->speed = 0.5;
        item->rotation = float(world->GetRandom().Below(80) - 40);
        item->isLevelUpReward = true;
        item->iconSprite = picture;
        // 20 chips make 20 items of 1, and 90 chips make 30 items of 3.
        item->giftAmount = chips <= maxChips ? 1 : chips / maxChips;
        item->container = container;
        item->target = container.Get();
        item->giftPosition = container->WorldPosition() + Vec3{-40 + scatter(), 30 + scatter(), -10};
        Library::Make<KavrinItemView>(TemplateId::KAVRIN_ITEM, *world).Init(item);
    }
}

} // namespace pino
