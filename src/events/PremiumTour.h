#pragma once

namespace pino {

// What made somebody look at the advantages of premium.
enum class PremiumTriggerType { CHAT, STATISTICS, CHIPS_BUTTON, PREMIUM_BUTTON, PREMIUM_BUTTON_PROFILE, TABLE_CREATE, TRUST_BUTTON };
// The pages of that tour.
enum class PremiumTourType { SOCIAL_AREA, RULES, STATISTICS, TABLES, RESET_TRUST, PROFILE_ACCESS, IGNORING };

// AppEvent::PREMIUM_TOUR
struct PremiumTourData {
    PremiumTriggerType from{};
    PremiumTourType page{}; // the first one
    bool toShop = false;
};

} // namespace pino
