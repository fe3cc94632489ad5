#pragma once
#include "connection/backend/BackendRequest.h"

namespace pino {

struct ProductRequestParameters {
    static constexpr BackendAction action{"payment/get_products"};
    std::string client = {}, clientVersion = {}, chips = "1";
    int location = -1;
    void Fields(auto&& field) const {
        field("client", client), field("clientVersion", clientVersion), field("chips", chips),
            field("location", location);
    }
};

// Purchases bear a key of their own: the service books each once, however often it is asked.
struct ChipsPaymentParameters {
    static constexpr BackendAction action{"payment/buy_with_chips"};
    std::string receiverUid = {}, productId = {}, purchase = {};
    void Fields(auto&& field) const {
        field("receiverUid", receiverUid), field("productId", productId), field("purchase", purchase);
    }
};

// For practice money.
struct PracticePaymentParameters {
    static constexpr BackendAction action{"payment/buy_for_practice"};
    std::string receiverUid = {}, productId = {}, purchase = {};
    void Fields(auto&& field) const {
        field("receiverUid", receiverUid), field("productId", productId), field("purchase", purchase);
    }
};

struct EndSubscriptionParameters {
    static constexpr BackendAction action{"payment/end_practice_subscription"};
    void Fields(auto&&) const {}
};

struct GiftableItemsParameters {
    static constexpr BackendAction action{"buddy/get_giftable_items"};
    std::string client = {}, friendId = {};
    int withChips = 0;
    void Fields(auto&& field) const {
        field("client", client), field("friendId", friendId), field("withChips", withChips);
    }
};

struct RedeemVoucherParameters {
    static constexpr BackendAction action{"user/redeem_voucher"};
    std::string code = {}, product = {}, purchase = {};
    void Fields(auto&& field) const { field("code", code), field("product", product), field("purchase", purchase); }
};

struct RewardedVideoPaymentParameters {
    static constexpr BackendAction action{"payment/complete_rewarded_video_payment"};
    int product_id = 0;
    std::string purchase = {};
    void Fields(auto&& field) const { field("product_id", product_id), field("purchase", purchase); }
};

struct DeepLinkParameters {
    static constexpr BackendAction action{"user/reward_link_collect"};
    std::string token = {};
    void Fields(auto&& field) const { field("token", token); }
};

} // namespace pino
