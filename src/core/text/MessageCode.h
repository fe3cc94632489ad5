#pragma once
#include <string>
#include <string_view>

namespace pino {

// What the service tells players about. It names them by these very names.
enum class MessageCode {
    NONE,
    PROMOTION_SUCCESS,
    INVITATION_SUCCESS,
    RESULT_USER_CANCELED,
    DATABASE_ERROR,
    GOOGLEPLAY_NOT_SUPPORTED,
    GOOGLEPLAY_SUBSCRIPTIONS_NOT_SUPPORTED,
    GOOGLEPLAY_DETAILS_FAILED,
    GOOGLEPLAY_INVENTORY_FAILED,
    VOUCHER_NOT_REGISTERED,
    VOUCHER_NOT_FOUND,
    VOUCHER_ALREADY_REDEEMED,
    SFS_SWEAR_WARNING,
    SFS_SWEAR_KICK,
    SFS_SWEAR_BAN,
    SFS_ROUNDS_LIMITED,
    CLAN_KICKED,
    CLAN_APPLICATION_DENIED,
    BUY_FROM_ANOTHER_USER,
    SUPPORT_ADDED_CHIPS,
    SUPPORT_REMOVED_CHIPS,
    SUPPORT_ADDED_PREMIUM,
    SUPPORT_REMOVED_PREMIUM,
    SUPPORT_ADDED_SCORE,
    SUPPORT_REMOVED_SCORE,
    REWARD_LINK_COLLECTED,
    OFFERS_AVAILABLE,
    SERVER_CHANGE,
    MAINTENANCE,
    MAINTENANCE_NOW,
    SERVER_RECOVERY,
    BETA_MESSAGE
};

// NONE for every other text: show nothing then, for its term speaks of a success.
MessageCode FindMessageCode(std::string_view name);
// BETA_MESSAGE has none: its text comes with it. Some say what they bring, and are shorter when nobody has told that.
std::string MessageTerm(MessageCode code, bool hasValues = false);

} // namespace pino
