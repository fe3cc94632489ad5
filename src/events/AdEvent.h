#pragma once

namespace pino {

// Advertisements. The payload stands beside each.
enum class AdEvent {
    COOLDOWN_UPDATE,          // what can be seen has changed, or how long it has to wait
    REWARDED_VIDEO_REQUESTED, // std::string: the location whose offer is to be paid by one
    REWARDED_VIDEO_START_LOADING,
    REWARDED_VIDEO_STOPPED_LOADING, // by the player
    ERROR_NO_FILL,                  // nobody has a video at the moment
    ERROR_UNKNOWN,
    PAID,   // AdPaidEventData
    CLOSED, // the one after a game
};

} // namespace pino
