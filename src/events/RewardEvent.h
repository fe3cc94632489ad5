#pragma once

namespace pino {

// What the player is given in the lobby. The payload stands beside each.
enum class RewardEvent {
    GIFT_READY,
    GIFT_OPEN_CLICKED,
    GIFT_RECEIVED, // std::shared_ptr<KavrinItemData>
    GIFT_OPENED,   // std::shared_ptr<KavrinItemData>: it flies
    GIFT_ANIMATION_DONE,
    GIFT_RECEIVAL_COMPLETED,
    GIFT_TIME_RECEIVED,
    GIFT_CLICKED,
    ITEM_RECEIVED, // std::shared_ptr<KavrinItemData>: it flies
    DAILY_REWARD_CLICKED,
    DAILY_REWARD_READD_CHIPS,
    DAILY_REWARD_INIT_REMOVE
};

} // namespace pino
