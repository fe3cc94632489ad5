/*
 * Ties the values of CookieType to fixed rows that say under which key a text is stored, where it
 * belongs, what counts while nothing is stored, and whether it means an account. EntryOf looks a
 * row up by its type, and ToKey in the header takes the key from that same row. The rows are
 * constants: nothing here reads or writes a store, and the fallback is only handed out, not
 * applied.
 */
#include "connection/preferences/CookieType.h"

#include <algorithm>
#include <stdexcept>

namespace pino {

namespace {

// Short names, so that the rows below can give the place without its class.
constexpr auto LOCAL = CookieEntry::LOCAL, SHARED = CookieEntry::SHARED, SECRET = CookieEntry::SECRET;
// Stands as the fifth value of a row. A row that ends earlier gets false from the default in
// CookieEntry.
constexpr bool OF_SERVICE = true;

// Values are given by position, so a row that needs OF_SERVICE must write out its fallback too,
// even an empty one. TRACKING stops after SHARED and so has the fallback "" and isOfService false.
// The key is what lies on devices, and it need not match the name: PASSWORD is under
// "last_session", LOGIN_TYPE under "auto_login_type". With a changed key, what was stored under
// the old one is no longer found.
constexpr CookieEntry entries[] = {
    {CookieType::PASSWORD, "last_session", SECRET, "", OF_SERVICE},
    {CookieType::USERNAME, "username", SHARED, "", OF_SERVICE},
    {CookieType::NEW_USERNAME, "new_username", LOCAL, "", OF_SERVICE},
    {CookieType::ANONYMOUS_USERNAME, "anonymous_name", SHARED, "", OF_SERVICE},
    {CookieType::ANONYMOUS_PASSWORD, "anonymous_password", SECRET, "", OF_SERVICE},
    {CookieType::FORMER_ANONYMOUS, "former_anonymous", SECRET, "", OF_SERVICE},
    {CookieType::ANONYMOUS_LOGIN_COUNT, "ANONYMOUS_LOGIN_COUNT", SHARED, "", OF_SERVICE},
    {CookieType::TRACKING, "tracking", SHARED},
    {CookieType::LOGIN_TYPE, "auto_login_type", SHARED, "", OF_SERVICE},
    {CookieType::FIRST_LOGIN, "FIRST_LOGIN", SHARED, "true", OF_SERVICE},
    {CookieType::LOGGED_IN_USERS, "logged_in_users", SHARED, "", OF_SERVICE},
    {CookieType::REWARD_CLAIM_ANONYMOUS, "REWARD_CLAIM_ANONYMOUS", LOCAL},
    {CookieType::RATE_VERSION, "RATE_VERSION", LOCAL, "0.0"},
    {CookieType::RATE_DATE, "RATE_DATE", LOCAL},
    {CookieType::FB_LIKE, "FB_LIKE", LOCAL},
    {CookieType::APP_LIKE, "APP_LIKE", LOCAL, "true"},
    {CookieType::GAMES_SUGGESTED, "GAMES_SUGGESTED", LOCAL},
    {CookieType::TABLE_CREATE_NO_PREMIUM, "TABLE_CREATE_NO_PREMIUM", LOCAL},
    {CookieType::SETTINGS_DECK, "SETTINGS_DECK", LOCAL},
    {CookieType::SETTINGS_SORTING, "SETTINGS_SORTING", LOCAL},
    {CookieType::SETTINGS_SORT_MODE, "SETTINGS_SORT_MODE", LOCAL, "1"},
    {CookieType::SETTINGS_SOUND, "SETTINGS_SOUND", LOCAL},
    {CookieType::SETTINGS_QUALITY, "SETTINGS_QUALITY", LOCAL, "1"},
    {CookieType::SETTINGS_VIEW_MODE, "SETTINGS_VIEW_MODE", LOCAL},
    {CookieType::UNSENT_SETTINGS, "UNSENT_SETTINGS", LOCAL},
    {CookieType::UNTAKEN_REWARD, "UNTAKEN_REWARD", LOCAL},
    {CookieType::ROUNDS, "ROUNDS", LOCAL},
    {CookieType::INPUT, "INPUT", LOCAL},
    {CookieType::TRUST, "TRUST", LOCAL},
    {CookieType::STARS, "STARS", LOCAL},
    {CookieType::RULES, "RULES", LOCAL},
    {CookieType::PRIVACY, "PRIVACY", LOCAL},
    {CookieType::PLAYERS, "PLAYERS", LOCAL},
    {CookieType::LIFETIME_SHOP_ENTERED, "LIFETIME_SHOP_ENTERED", LOCAL},
    {CookieType::LIFETIME_APP_START, "LIFETIME_APP_START", LOCAL},
    {CookieType::LIFETIME_LOGIN_INIT, "LIFETIME_LOGIN_INIT", LOCAL},
    {CookieType::LIFETIME_START_ANYTHING, "LIFETIME_START_ANYTHING", LOCAL},
    {CookieType::LIFETIME_LOGIN_SUCCESS, "LIFETIME_LOGIN_SUCCESS", LOCAL},
    {CookieType::LIFETIME_LOGIN_SFS, "LIFETIME_LOGIN_SFS", LOCAL},
    {CookieType::LIFETIME_TABLE_START, "LIFETIME_TABLE_START", LOCAL},
    {CookieType::LIFETIME_TABLE_FINISH, "LIFETIME_TABLE_FINISH", LOCAL},
    {CookieType::LIFETIME_PURCHASE_SUCCESS, "LIFETIME_PURCHASE_SUCCESS", LOCAL},
    {CookieType::AUTO_LOGIN, "AUTO_LOGIN", LOCAL},
    {CookieType::PREMIUM_DECKS_INFO_SHOWN, "PREMIUM_DECKS_INFO_SHOWN", LOCAL},
    {CookieType::MESSAGE_OF_THE_DAY_ID, "MESSAGE_OF_THE_DAY_ID", LOCAL},
    {CookieType::MESSAGE_OF_THE_DAY_COUNT, "MESSAGE_OF_THE_DAY_COUNT", LOCAL},
    {CookieType::DONATION_MESSAGE, "DONATION_MESSAGE", LOCAL},
    {CookieType::GOOGLE_POLICY, "GOOGLE_POLICY", LOCAL},
    {CookieType::APPLE_TOKEN, "APPLE_TOKEN", SECRET, "", OF_SERVICE},
    {CookieType::TUTORIAL_SEEN, "TUTORIAL_SEEN", LOCAL},
    {CookieType::DECK_SELECTED, "DECK_SELECTED", LOCAL},
    {CookieType::AD_ID_USERS, "AD_ID_USERS", LOCAL},
    {CookieType::WEBGL_DEVICE_TOKEN, "WEBGL_DEVICE_TOKEN", LOCAL},
    {CookieType::TABLE_CREATOR_VERSION, "TABLE_CREATOR_VERSION", LOCAL},
    {CookieType::NEW_RULES_TABLE, "NEW_RULES_TABLE", LOCAL},
};

} // namespace

// Compares the type of one row after another, since the enum's numbers cannot serve as an index:
// they jump to 100 at DECK_SELECTED and to 1000 at WEBGL_DEVICE_TOKEN. The order of the rows is
// therefore free; of two rows with one type, the first would win.
const CookieEntry& EntryOf(CookieType type) {
    const auto found = std::ranges::find(entries, type, &CookieEntry::type);
    // Reached when a type was added to the enum without a row here; the compiler does not notice
    // that.
    if (found == std::end(entries)) throw std::invalid_argument("unknown CookieType");
    // The row lives as long as the program, so a caller may keep the reference.
    return *found;
}

} // namespace pino
