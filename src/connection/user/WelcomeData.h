#pragma once
#include <memory>
#include <nlohmann/json.hpp>
#include <string>

#include "base/Json.h"
#include "core/popups/MessagePopupConfig.h"
#include "people/PlayerInfo.h"

namespace pino {

class KavrinUser;

// What the backend tells a client that has just logged in. Features read their own part of it by a command
// bound to LoginEvent::WELCOME_DATA_RECEIVED, whose payload is this very object:
//
//     inventory->Read(Data<WelcomeAnswer>().At("inventory"));
class WelcomeAnswer {
public:
    explicit WelcomeAnswer(Json json) : root(std::make_shared<const Json>(std::move(json))) {}
    const Json& Root() const { return *root; }
    const Json& At(std::string_view name) const { return Member(*root, name); }
    // A block of "config"; null when it is missing.
    const Json& Config(std::string_view name) const { return Member(At("config"), name); }

private:
    std::shared_ptr<const Json> root;
};

// The parts of it that belong to no other model: one for all contexts.
struct WelcomeData {
    std::shared_ptr<PlayerInfo> myPlayer; // or none

    struct Friends {
        int invitationReward = 0; // chips
        int giftValue = 0, chipsPerGift = 0;
    } friends;
    // Collected since the last visit.
    struct Gifts {
        int gifts = 0, totalValue = 0;
    } gifts;
    std::vector<MessagePopupConfig> postbox; // messages that waited for the user
    bool isForLater = false; // the login has led to a table: all of it waits until the player comes to the lobby
    struct Popups {
        double moreGamesProbability = 0;
        int rateUs = 0;
    } popups;
    // Chips for a mail address, and for confirming it.
    struct ClaimAnonymousChips {
        int rewardClaimAnonymous = 0, rewardVerification = 0;
    } claimAnonymousChips;
    ClanConfig clans; // what they cost
    std::string replayBaseUrl;
    struct DailyReward {
        static constexpr int days = 5;
        int loginRewardLevel = 0; // the day, 1 to 5, whose reward this login has earned; 0: none
        bool minislots = false;   // the slot machine is open
        std::vector<int> dailyBonusBase, premiumBonusExtra, freespins; // of each day: chips, more with premium time, spins

        // The place in a list, for days that are none, too.
        static int AtDay(const std::vector<int>& list, int day);
        int GetDailyRewardTotal(bool hasPremium) const;
    } dailyReward;

    void Read(const WelcomeAnswer& answer);
    // What the same player was not told after the login before: the connection was lost, or he plays. The service may repeat it.
    void KeepUnread(const WelcomeData& before);
    // The service has booked the day's chips already; the balance shows them once the player takes them.
    void HoldDailyReward(KavrinUser& user) const;
    std::shared_ptr<PlayerInfo> CreateMyPlayer(const std::string& name, const std::string& client) const {
        return myPlayer ? myPlayer : PlayerInfo::Guest(name, client);
    }
};

} // namespace pino
