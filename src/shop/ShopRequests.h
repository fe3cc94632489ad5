/*
 * Describes the shop's requests to the backend, one struct for each. The constant action holds the
 * name and kind of the request, and Fields hands each value with its key to whatever visitor it is
 * given. The keys are text apart from the members, so a member can be renamed freely, but a key
 * cannot without the service.
 */
#pragma once
#include "connection/backend/BackendRequest.h"

namespace pino {

struct ProductRequestParameters {
    static constexpr BackendAction action{.name = "payment/get_products", .kind = BackendAction::BACKGROUND};
    std::string client = {}, clientVersion = {}, chips = "1";
    // Fields leaves nothing out, so -1 is sent as it is when the caller sets no location.
    int location = -1;
    void Fields(auto&& field) const {
        field("client", client), field("clientVersion", clientVersion), field("chips", chips),
            field("location", location);
    }
};

struct ChipsPaymentParameters {
    static constexpr BackendAction action{.name = "payment/buy_with_chips", .kind = BackendAction::CHANGE};
    // Both are empty until the caller fills them, and they are sent even then.
    std::string receiverUid = {}, productId = {};
    void Fields(auto&& field) const { field("receiverUid", receiverUid), field("productId", productId); }
};

// For practice money.
struct PracticePaymentParameters {
    static constexpr BackendAction action{.name = "payment/buy_for_practice", .kind = BackendAction::CHANGE};
    std::string receiverUid = {}, productId = {};
    void Fields(auto&& field) const { field("receiverUid", receiverUid), field("productId", productId); }
};

struct EndSubscriptionParameters {
    static constexpr BackendAction action{.name = "payment/end_practice_subscription", .kind = BackendAction::CHANGE};
    // Empty but needed, so that code which asks any request for its fields can treat this one
    // alike.
    void Fields(auto&&) const {}
};

struct GiftableItemsParameters {
    static constexpr BackendAction action{.name = "buddy/get_giftable_items", .kind = BackendAction::OPENING};
    std::string client = {}, friendId = {};
    // A number and not a bool, so the visitor gets 0 unless the caller sets it.
    int withChips = 0;
    void Fields(auto&& field) const {
        field("client", client), field("friendId", friendId), field("withChips", withChips);
    }
};

struct RedeemVoucherParameters {
    static constexpr BackendAction action{.name = "user/redeem_voucher", .kind = BackendAction::CHANGE};
    std::string code = {}, product = {};
    void Fields(auto&& field) const { field("code", code), field("product", product); }
};

struct RewardedVideoPaymentParameters {
    static constexpr BackendAction action{.name = "payment/complete_rewarded_video_payment", .kind = BackendAction::CHANGE};
    // Spelled like its key, which is product_id here but productId in the purchases above.
    int product_id = 0;
    void Fields(auto&& field) const { field("product_id", product_id); }
};

struct DeepLinkParameters {
    // doneBefore names the error that means the reward was collected earlier, which sets a
    // repeated request apart from other failures.
    static constexpr BackendAction action{.name = "user/reward_link_collect", .kind = BackendAction::CHANGE,
                                          .doneBefore = BackendErrorType::ERROR_REWARD_LINK_ALREADY_CLAIMED};
    std::string token = {};
    void Fields(auto&& field) const { field("token", token); }
};

} // namespace pino
