#pragma once

namespace pino {

// The shop. The payload stands beside each.
enum class ShopEvent {
    PURCHASE_REQUEST, // PurchaseRequest
    NATIVE_PURCHASE,  // PurchaseRequest: by the platform's store
    CHIPS_PURCHASE,   // PurchaseRequest
    VIDEO_PURCHASE,   // PurchaseRequest
    FROM_A_FRIEND,           // MessagePopupConfig
    JUMP_TO_CATEGORY,        // ProductCategory
    SELECTED_FOR_A_FRIEND,   // std::shared_ptr<PlayerInfo>
    UNSELECTED_FOR_A_FRIEND,
    FRIEND_SELECT_POPUP_REQUESTED,
    FRIEND_SELECT_NO_FRIENDS,
    INITIALIZED,
    PURCHASE_COMPLETE,
    ITEM_RECEIVE,
    RELOAD_PRODUCTS,
    RELOADED_PRODUCTS,
    VOUCHER_REDEEM,
    CHECK_RESTRICTION
};

} // namespace pino
