#include "practice/profile/Profile.h"

#include <nlohmann/json.hpp>

#include "base/Encoding.h"
#include "practice/House.h"
#include "practice/lobby/Lobby.h"
#include "practice/lobby/Standing.h"

namespace pino::practice {

namespace {

TypedObject Subscription(const Account& account) {
    return {{"uid", Int(account.uid)},
            {"manageUrl", ""},
            {"hasSubscription", false},
            {"premiumExpiryDate", ""},
            {"paymentType", Int(0)}};
}

} // namespace

Profile::Profile(House& aHouse) : house(aHouse) {
    house.desk.OnWelcome(this, &Profile::Welcome);
    house.desk.OnLogin(this, &Profile::LogIn);
    house.desk.OnMessage(ServerCommandTypes::RELOAD_MY_USER, this, &Profile::SendUser);
    house.desk.OnMessage(ServerCommandTypes::GET_PLAYER_PROFILE, this, &Profile::SendProfile);
}

Long Profile::SecondsOfPremium(const Account& account) const {
    const auto left = account.premiumUntil - house.clock.Now();
    return std::max<Long>(0, std::chrono::duration_cast<std::chrono::seconds>(left).count());
}

void Profile::Welcome(const Account& account, nlohmann::json& answer) {
    answer["player"] = house.people.Json(account);
    answer["player"]["lang"] = account.language;
    answer["player"]["loginRewardLevel"] = 0;
}

void Profile::LogIn(Player& player, TypedObject& answer) {
    const Account& account = *player.account;
    answer.Set("params", TypedArray{TRIBUTE, DOWNBID, TypedArray()})
        .Set("tnmnts", TypedArray())
        .Set("loginRewardLevel", Short(0))
        .Set("subscriptionInfo", Subscription(account))
        .Set("roundsPlayed", Int(account.roundsPlayed))
        .Set("chips", Int(account.chips))
        .Set("dbid", player.uid)
        .Set("premium", SecondsOfPremium(account))
        .Set("level", TypedArray{Short(account.level), Int(account.experience), Int(0),
                                 Int(ExperienceFor(account.level)), Short(MAX_LEVEL)})
        .Set("settings", TypedArray{"tbl_2", "cb_1"});
}

void Profile::SendUser(Player& player, const TypedArray&) {
    const Account& account = *player.account;
    const auto spins = house.ledger.Balance(player.uid, goods::SPINS);
    TypedObject answer{{"freespinNumber", Int(spins)}, {"freespinBet", Int(0)}};
    answer.Set(params::ARGUMENTS, TypedArray{SecondsOfPremium(account), Int(account.roundsPlayed), Int(account.chips),
                                             nullptr, Subscription(account)});
    player.Send(ServerCommandTypes::RELOAD_MY_USER, std::move(answer));
}

void Profile::SendProfile(Player& player, const TypedArray& arguments) {
    if (arguments.Get<Utf>(0) != player.Name()) throw Refusal(NOT_OFFERED);
    const Account& account = *player.account;
    player.Send(ServerCommandTypes::GET_PLAYER_PROFILE,
                TypedArray{EncodeBase64(account.name), nullptr, float(account.skill), float(account.trust),
                           Int(account.leagueScore), Int(account.elo)});
}

} // namespace pino::practice
