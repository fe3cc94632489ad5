/*
 * Announces something new in two ways: an unread mark on the screen where a deck or spins are
 * found, and a single picture that flies from the middle of the screen to the place that fits the
 * product. The flight itself is left to whoever handles ITEM_RECEIVED.
 */
#include "shop/rewards/ItemEffect.h"

#include "events/LobbyEvent.h"
#include "events/RewardEvent.h"
#include "runtime/World.h"
#include "runtime/layout/Screen.h"
#include "shop/ItemEffectData.h"
#include "shop/catalogue/ShopConfigService.h"
#include "shop/rewards/KavrinItem.h"
#include "ui/LobbyUIReferences.h"

namespace pino {

void ItemEffectCommand::Execute() {
    const auto& received = Data<ItemEffectData>();
    if (received.category == ProductCategory::DECK)
        dispatcher->Dispatch(LobbyEvent::INFO_MESSAGE_RECEIVED, UnreadMessageData{AppScreen::MENU, 1});
    if (received.category == ProductCategory::SPINS)
        dispatcher->Dispatch(LobbyEvent::INFO_MESSAGE_RECEIVED, UnreadMessageData{AppScreen::SLOTMACHINE, 1});
    // A collected reward was never on offer; it has its category all the same.
    const KavrinProduct product = received.product.value_or(KavrinProduct{.category = received.category});
    // Stands after the marks, so spins won at the slot machine still get theirs but no picture.
    if (product.location == ShopLocation::SLOT_MACHINE || product.category == ProductCategory::MISC) return;

    const SceneObject* target = world->System<LobbyUIReferences>().Find(ShopConfigService::GetEffectTarget(product));
    // Without a visible place to fly to there is no picture.
    if (!target) return;
    auto item = std::make_shared<KavrinItemData>();
    item->useHighlightAnim = true;
    item->size = {2, 2, 2};
    item->lifeTime = 1.2;
    item->fadeoutTime = 1;
    item->iconSprite = received.sprite;
    // Half the screen's size is its centre, in pixels: 400, 300 on a screen of 800 by 600.
    item->giftPosition = {world->System<Screen>().Size() * 0.5f};
    item->target = target;
    dispatcher->Dispatch(RewardEvent::ITEM_RECEIVED, item);
}

} // namespace pino
