#pragma once
#include <optional>

#include "runtime/draw/SpritePtr.h"
#include "shop/catalogue/KavrinProduct.h"

namespace pino {

// Something that the player has received, to be seen on its way into the lobby: goes with ShopEvent::ITEM_RECEIVE.
struct ItemEffectData {
    SpritePtr sprite = {};
    ProductCategory category = ProductCategory::NONE;
    std::optional<KavrinProduct> product = {}; // none for what was not bought
};

} // namespace pino
