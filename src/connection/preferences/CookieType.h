#pragma once
#include <string>

namespace pino {

// What is remembered on the device between runs. CookieType.cpp has the keys and defaults.
enum class CookieType {
    PASSWORD,
    USERNAME,
    NEW_USERNAME, // the address that was asked for last: nobody knows whether it counts until somebody has logged in
    ANONYMOUS_USERNAME,
    ANONYMOUS_PASSWORD,
    FORMER_ANONYMOUS, // "uid:password" of each account that was given up: nothing else opens it
    ANONYMOUS_LOGIN_COUNT,
    TRACKING,
    LOGIN_TYPE,
    FIRST_LOGIN,
    LOGGED_IN_USERS,
    REWARD_CLAIM_ANONYMOUS,
    RATE_VERSION,
    RATE_DATE,
    FB_LIKE,
    APP_LIKE,
    GAMES_SUGGESTED,
    TABLE_CREATE_NO_PREMIUM,
    SETTINGS_DECK,
    SETTINGS_SORTING,
    SETTINGS_SORT_MODE,
    SETTINGS_SOUND,
    SETTINGS_QUALITY,
    SETTINGS_VIEW_MODE,
    UNSENT_SETTINGS, // as the service is to have them, until it has answered
    UNTAKEN_REWARD,  // the last daily one: ten times the day's number and its level
    ROUNDS,
    INPUT,
    TRUST,
    STARS,
    RULES,
    PRIVACY,
    PLAYERS,
    LIFETIME_SHOP_ENTERED,
    LIFETIME_APP_START,
    LIFETIME_LOGIN_INIT,
    LIFETIME_START_ANYTHING,
    LIFETIME_LOGIN_SUCCESS,
    LIFETIME_LOGIN_SFS,
    LIFETIME_TABLE_START,
    LIFETIME_TABLE_FINISH,
    LIFETIME_PURCHASE_SUCCESS,
    AUTO_LOGIN, // what he chose when he tried to log in last: an error does not take that back
    PREMIUM_DECKS_INFO_SHOWN,
    MESSAGE_OF_THE_DAY_ID,
    MESSAGE_OF_THE_DAY_COUNT,
    DONATION_MESSAGE,
    GOOGLE_POLICY,
    APPLE_TOKEN,
    TUTORIAL_SEEN,
    DECK_SELECTED = 100,
    AD_ID_USERS,
    WEBGL_DEVICE_TOKEN = 1000,
    TABLE_CREATOR_VERSION,
    NEW_RULES_TABLE
};

struct CookieEntry {
    enum Place {
        LOCAL,
        SHARED, // also in the store that all apps of the service on this device share
        SECRET  // shared, too; passwords and tokens are in no plain file
    };
    CookieType type;
    const char* key; // stored
    Place place;
    const char* fallback = ""; // while nothing is stored
    bool isOfService = false;  // means an account, which only one service knows
};
const CookieEntry& EntryOf(CookieType type);
inline std::string ToKey(CookieType type) {
    return EntryOf(type).key;
}

} // namespace pino
