#pragma once

namespace pino {

// The signed-in user's account changed. Everything together: AppEvent::USER_CHANGED.
enum class UserEvent {
    CHIPS_CHANGED,
    PREMIUM_CHANGED, // also when it is over
    SUBSCRIPTION_CHANGED,
    ROUNDSPLAYED_CHANGED, // int: how many there are now
    PREMIUM_RAN_OUT
};

} // namespace pino
