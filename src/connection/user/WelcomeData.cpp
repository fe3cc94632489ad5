#include "connection/user/WelcomeData.h"

#include "base/Log.h"
#include <nlohmann/json.hpp>

namespace pino {

void WelcomeData::Read(const WelcomeAnswer& answer) {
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
    gifts = {.gifts = ReadInt(answer.Root(), "gifts"),
             .totalValue = ReadInt(answer.Root(), "gifts_total_value")};
    replayBaseUrl = ReadText(answer.Config("hosts"), "replays");
    const Json& level = Member(answer.At("player"), "loginRewardLevel");
    if (!level.is_null()) loginRewardLevel = ToInt(level);
}

} // namespace pino
