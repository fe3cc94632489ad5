#pragma once
#include <string>
#include <utility>
#include <vector>

#include "base/Callback.h"

namespace pino {

// What players do, for the statistics of the service. Sent under the members' names in lower case.
enum class AnalyticsEventType {
    NONE,
    LOGIN_OPEN_APP,
    LOGIN_START,
    LOGIN_FINISH,
    SIGN_UP_FINISH,
    SIGN_UP_START,
    VIRTUAL_CASHFLOW_EARN,
    VIRTUAL_CASHFLOW_SPEND,
    GAME_TABLE_CREATE,
    GAME_TABLE_START,
    GAME_TABLE_END,
    GAME_TABLE_LEAVE,
    LOBBY_TABLE_LEAVE,
    SLOTS_PLAY,
    SLOTS_RESULT,
    RATING_CANCEL_QUESTION,
    RATING_SHOW_QUESTION,
    RATING_LIKE_GAME,
    RATING_DISLIKE_GAME,
    RATING_CANCEL_STORE,
    RATING_GOTO_STORE,
    CONTACT_SUPPORT_CANCEL,
    CONTACT_SUPPORT_SEND,
    PREMIUM_TOUR_START,
    PREMIUM_TOUR_ABORT,
    PREMIUM_TOUR_SHOP,
    LIFETIME_START_APP,
    LIFETIME_LOGIN_INIT,
    LIFETIME_LOGIN_SUCCESS,
    LIFETIME_LOGIN_SFS,
    LIFETIME_START_ANYTHING,
    LIFETIME_TABLE_START,
    LIFETIME_TABLE_FINISH,
    LIFETIME_SHOP_ENTERED,
    LIFETIME_PURCHASE_SUCCESS,
    PURCHASE_SELECT,
    PURCHASE_SUCCESS,
    PURCHASE_CHECKOUT,
    PURCHASE_ERROR,
    CHIPS_NOT_ENOUGH,
    UI_INGAME_QUICKCHAT,
    UI_INGAME_TEXTCHAT,
    UI_INGAME_REPORT,
    ROUNDS_PLAYED_5,
    ROUNDS_PLAYED_10,
    ROUNDS_PLAYED_15,
    ROUNDS_PLAYED_20
};

enum class TrackingGenericParameter {
    NONE,
    METHOD,
    ITEM_NAME,
    ITEM_CATEGORY,
    PRICE,
    VIRTUAL_AMOUNT,
    CURRENCY,
    DIFFERENCE,
    VALUE,
    REASON,
    FROM,
    TO,
    PAGE,
    BUTTON,
    COUNT,
    CATEGORY,
    PAYOUT,
    IS_FOR_A_FRIEND,
    IS_SALE,
    IS_FREESPIN,
    PREMIUM,
    BET,
    WIN,
    INPUT,
    NUM_PLAYERS,
    NUM_ROUNDS,
    CHIPS,
    REQUIRED_CHIPS,
    REQUIRED_TRUST,
    REQUIRED_EXPERIENCE,
    PRIVACY,
    RULE_1,
    RULE_2,
    RULE_3,
    RULE_4,
    RULE_5,
    RULE_6,
    RULE_7,
    RULE_8,
    RULE_9,
    RULE_10,
    GAME
};

class IAnalyticsService {
public:
    using Parameters = std::vector<std::pair<TrackingGenericParameter, std::string>>;

    virtual ~IAnalyticsService() = default;
    virtual void Track(AnalyticsEventType event, const Parameters& parameters = {}) = 0;
    // For the LIFETIME_ ones: the first time on this device, whether or not it was allowed then.
    virtual void TrackOnce(AnalyticsEventType event) { (void)event; }
    // Whether the player lets himself be counted: his choice, kept on the device.
    virtual bool IsActive() const { return false; }
    virtual void SetActive(bool isActive) { (void)isActive; }
    // Lets the system ask him, where it wants to and has not done so.
    virtual void AskForPermission(Callback<> onAnswered) { onAnswered(); }
    // Where he decides what the outside service keeps of him. False when there is no such page.
    virtual bool RequestPrivacyPage(Callback<const std::string&> onAddress) { return (void)onAddress, false; }
};

// For VIRTUAL_CASHFLOW_EARN and _SPEND: what is spent is below 0.
inline IAnalyticsService::Parameters Cashflow(std::string category, int chips, std::string item) {
    return {{TrackingGenericParameter::CATEGORY, std::move(category)},
            {TrackingGenericParameter::VIRTUAL_AMOUNT, std::to_string(chips)},
            {TrackingGenericParameter::ITEM_NAME, std::move(item)}};
}

// Counts nothing.
class NoAnalytics : public IAnalyticsService {
public:
    void Track(AnalyticsEventType, const Parameters&) override {}
};

} // namespace pino
