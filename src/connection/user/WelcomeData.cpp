/*
 * Spreads the welcome answer over the parts of WelcomeData, each read by name out of the JSON.
 * Read refills the same object, so what an earlier login left has to be copied before it. That
 * copy goes to KeepUnread afterwards, which compares it with the new profile and postbox.
 * HoldDailyReward works on the level and the lists that Read has filled, and on the user's premium
 * time at that moment.
 */
#include "connection/user/WelcomeData.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "base/Log.h"
#include "connection/user/KavrinUser.h"

namespace pino {

namespace {

std::vector<MessagePopupConfig> ReadPostbox(const Json& list) {
    std::vector<MessagePopupConfig> messages;
    for (const Json& element : list) {
        Guarded("a message of the postbox", [&] {
            const Json& settings = Member(element, "params");
            // Parameters that come as a string are taken as they stand, since dump() would put
            // them in quotes and escape them. Others are written out, so that FromService gets
            // text in both cases.
            auto message = MessagePopupConfig::FromService(ReadText(element, "message"), static_cast<PopupAction>(ReadInt(element, "type")),
                                                           settings.is_string() ? settings.get<std::string>() : settings.dump());
            if (message) messages.push_back(std::move(*message));
        });
    }
    return messages;
}

std::vector<int> ReadInts(const Json& list) {
    std::vector<int> numbers;
    for (const Json& number : list) numbers.push_back(ToInt(number));
    return numbers;
}

} // namespace

int WelcomeData::DailyReward::AtDay(const std::vector<int>& list, int day) {
    // Days count from 1, places from 0: with {100, 200}, day 2 gives 200, while days 0 and 3 give
    // 0.
    return day >= 1 && day <= int(list.size()) ? list[std::size_t(day - 1)] : 0;
}

int WelcomeData::DailyReward::GetDailyRewardTotal(bool hasPremium) const {
    return AtDay(dailyBonusBase, loginRewardLevel) + (hasPremium ? AtDay(premiumBonusExtra, loginRewardLevel) : 0);
}

void WelcomeData::HoldDailyReward(KavrinUser& user) const {
    // Each call takes the total off once more, so it belongs once to a login. A total of 0 leaves
    // the chips alone and tells nobody.
    if (const int total = dailyReward.GetDailyRewardTotal(user.HasPremium())) user.SetChips(user.Chips() - total);
}

void WelcomeData::Read(const WelcomeAnswer& answer) {
    // Emptied first, so that a profile that cannot be read does not leave the previous player's
    // here.
    myPlayer = nullptr;
    Guarded("the own profile", [&] { myPlayer = PlayerInfo::Read(answer.At("player"), true); });
    const Json &friendsConfig = answer.Config("friends"), &popupsConfig = answer.Config("popups"),
               &chipsConfig = answer.Config("chips");
    friends = {.invitationReward = ReadInt(friendsConfig, "invitation_reward"),
               .giftValue = ReadInt(friendsConfig, "gift_value"),
               .chipsPerGift = ReadInt(friendsConfig, "chips_per_gift")};
    popups = {.moreGamesProbability = ReadNumber(popupsConfig, "moregames_prob"),
              .rateUs = ReadInt(popupsConfig, "rate_us")};
    claimAnonymousChips = {.rewardClaimAnonymous = ReadInt(chipsConfig, "reward_claim_anonymous"),
                           .rewardVerification = ReadInt(chipsConfig, "reward_verification")};
    clans = ClanConfig::Read(answer.Config("clans"));
    gifts = {.gifts = ReadInt(answer.Root(), "gifts"),
             .totalValue = ReadInt(answer.Root(), "gifts_total_value")};
    postbox = ReadPostbox(answer.At("postbox"));
    replayBaseUrl = ReadText(answer.Config("hosts"), "replays");
    const Json& level = Member(answer.At("player"), "loginRewardLevel");
    if (!level.is_null()) dailyReward.loginRewardLevel = ToInt(level);
    const Json& bonus = answer.Config("daily_bonus");
    dailyReward.dailyBonusBase = ReadInts(Member(bonus, "chips"));
    dailyReward.premiumBonusExtra = ReadInts(Member(bonus, "chipsPremium"));
    dailyReward.freespins = ReadInts(Member(bonus, "freespins"));
    dailyReward.minislots = ReadInt(answer.Config("minislots"), "enabled") != 0;
}

void WelcomeData::KeepUnread(const WelcomeData& before) {
    // Letters and gifts belong to one player: with another uid, or without one of the two
    // profiles, nothing is carried over.
    if (!myPlayer || !before.myPlayer || myPlayer->uid != before.myPlayer->uid) return;
    auto unread = before.postbox;
    // A letter that has come again is dropped from the old ones, which then go before the new: old
    // A, B and new B, C make A, B, C.
    std::erase_if(unread, [&](const MessagePopupConfig& letter) {
        return std::ranges::any_of(postbox, [&](const MessagePopupConfig& other) {
            return other.messageTerm == letter.messageTerm && other.messageParams == letter.messageParams &&
                   other.deltaChips == letter.deltaChips && other.imageUrl == letter.imageUrl;
        });
    });
    postbox.insert(postbox.begin(), unread.begin(), unread.end());
    // Not added up, as the new answer may contain the old gifts. The higher value wins together
    // with its count: 300 before and 200 now keeps the old pair.
    if (gifts.totalValue < before.gifts.totalValue) gifts = before.gifts;
}

} // namespace pino
