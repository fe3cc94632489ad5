#pragma once

namespace pino {

// The shop. The payload stands beside each.
enum class ShopEvent {
    PURCHASE_REQUEST, // PurchaseRequestPtr
    NATIVE_PURCHASE,  // PurchaseRequestPtr: by the platform's store
    CHIPS_PURCHASE,   // PurchaseRequestPtr
    VIDEO_PURCHASE,   // PurchaseRequestPtr
    FROM_A_FRIEND,           // MessagePopupConfig
    JUMP_TO_CATEGORY,        // ProductCategory
    SELECTED_FOR_A_FRIEND,   // std::shared_ptr<PlayerInfo>
    UNSELECTED_FOR_A_FRIEND,
    FRIEND_SELECT_POPUP_REQUESTED,
    FRIEND_SELECT_NO_FRIENDS,
    INITIALIZED,
    PURCHASE_COMPLETE, // PurchaseRequestPtr
    OWN_PURCHASE_COMPLETE, // follows, unless it was a present
    ITEM_RECEIVE, // ItemEffectData
    RELOAD_PRODUCTS,
    RELOADED_PRODUCTS,
    VOUCHER_REDEEM, // std::string: the code
    VOUCHER_REDEEMED,
    CHECK_RESTRICTION
};

} // namespace pino
