/*
 * Tells a player about his own account and lets him change his name. Welcome fills the JSON
 * answer, LogIn the answer to a login, and SendUser repeats the figures that change during play,
 * with the next free spins from Slots. Subscription and SecondsOfPremium are shared, so that both
 * messages give the same view of paid time. Rename works over HTTP, needs a valid session and has
 * Avatars keep the old portrait before the name changes.
 */
#include "practice/profile/Profile.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "base/Encoding.h"
#include "practice/House.h"
#include "practice/Names.h"
#include "practice/lobby/Lobby.h"
#include "practice/lobby/Standing.h"
#include "practice/profile/Avatars.h"
#include "practice/slots/Slots.h"
#include "shop/catalogue/KavrinProduct.h"

namespace pino::practice {

namespace {

// hasSubscription is worked out at the moment of sending: it turns false as soon as the clock
// reaches subscribedUntil.
TypedObject Subscription(const Account& account, const Clock& clock) {
    return {{"uid", Int(account.uid)},
            {"manageUrl", ""},
            {"hasSubscription", account.subscribedUntil > clock.Now()},
            {"premiumExpiryDate", ""},
            {"paymentType", Int(PaymentType::AUTO)}}; // the practice store is none of those that clients can name
}

} // namespace

Profile::Profile(House& aHouse, Slots& theSlots, Avatars& theAvatars) : house(aHouse), slots(theSlots), avatars(theAvatars) {
    house.desk.OnWelcome(this, &Profile::Welcome);
    house.desk.OnLogin(this, &Profile::LogIn);
    house.desk.OnMessage(ServerCommandTypes::RELOAD_MY_USER, this, &Profile::SendUser);
    house.desk.OnMessage(ServerCommandTypes::GET_PLAYER_PROFILE, this, &Profile::SendProfile);
    house.desk.OnAddress("/entry_points/image_upload_user.php", this, &Profile::Rename);
}

// Clients get the time left, not a date. Part of a second is cut off, and a time that has passed
// gives 0 instead of a negative number.
Long Profile::SecondsOfPremium(const Account& account) const {
    const auto left = account.premiumUntil - house.clock.Now();
    return std::max<Long>(0, std::chrono::duration_cast<std::chrono::seconds>(left).count());
}

void Profile::Welcome(const Account& account, nlohmann::json& answer) {
    answer["player"] = house.people.Json(account);
    answer["player"]["lang"] = account.language;
    answer["inventory"] = nlohmann::json::array();
    // Of all that the ledger holds for the player, just the decks and this one bundle go into the
    // inventory. It is an empty array, not null, when he has none.
    for (const auto& [item, amount] : house.ledger.Items(account.Uid()))
        if (item.starts_with("deck") || item == "bundle_ass") answer["inventory"].push_back({{"item", item}, {"amount", amount}});
}

void Profile::LogIn(Player& player, TypedObject& answer) {
    const Account& account = *player.account;
    answer.Set("params", TypedArray{TRIBUTE, DOWNBID})
        .Set("subscriptionInfo", Subscription(account, house.clock))
        .Set("roundsPlayed", Int(account.roundsPlayed))
        .Set("chips", Int(account.chips))
        .Set("dbid", player.uid)
        .Set("premium", SecondsOfPremium(account))
        .Set("level", TypedArray{Short(account.level), Int(account.experience), Int(0),
                                 Int(ExperienceFor(account.level)), Short(MAX_LEVEL)});
}

// Free spins go by name, the rest by position under ARGUMENTS. The nullptr holds the fourth place,
// so that the subscription stays the fifth.
void Profile::SendUser(Player& player, const TypedArray&) {
    const Account& account = *player.account;
    const Slots::FreeSpins spins = slots.NextFreeSpins(player.uid);
    TypedObject answer{{"freespinNumber", Int(spins.count)}, {"freespinBet", Int(spins.stake)}};
    answer.Set(params::ARGUMENTS, TypedArray{SecondsOfPremium(account), Int(account.roundsPlayed), Int(account.chips),
                                             nullptr, Subscription(account, house.clock)});
    player.Send(ServerCommandTypes::RELOAD_MY_USER, std::move(answer));
}

// Answers for the player's own name and refuses any other. The name goes out as Base64, and the
// nullptr keeps the numbers after it in place.
void Profile::SendProfile(Player& player, const TypedArray& arguments) {
    if (arguments.Get<Utf>(0) != player.Name()) throw Refusal(NOT_OFFERED);
    const Account& account = *player.account;
    player.Send(ServerCommandTypes::GET_PLAYER_PROFILE,
                TypedArray{EncodeBase64(account.name), nullptr, float(account.skill), float(account.trust),
                           Int(account.leagueScore), Int(account.elo)});
}

Desk::Http Profile::Rename(const HttpRequest& request) {
    const auto answer = [](BackendErrorType error) { return ToResponse({{"error", std::to_string(int(error))}}); };
    const auto uid = house.sessions.Find(request.Query("session"));
    if (!uid) return answer(BackendErrorType::ERROR_LOGIN_REQUIRED);
    std::string name;
    try {
        name = DecodeBase64(request.Query("nick"));
    } catch (const std::invalid_argument&) {
        return answer(BackendErrorType::ERROR_UNKNOWN);
    }
    // Has to come before the change, because KeepPortrait stores the name that the account has
    // now. If the new name is refused, the stored one is still in use and the portrait stays the
    // same.
    avatars.KeepPortrait(*house.accounts.Find(*uid));
    // Accounts keep theirs apart; computer players have none.
    const auto isSame = [look = LookOf(name)](const Player* computer) { return LookOf(computer->Name()) == look; };
    // Rename stands last, so the account is touched just when the name is good and no computer
    // player has one that looks alike. All three failures give the same error.
    const bool isDone = IsGoodName(name) && std::ranges::none_of(house.people.Computers(), isSame) && house.accounts.Rename(*uid, name);
    if (isDone) house.people.TellLook(*house.accounts.Find(*uid));
    return answer(isDone ? BackendErrorType::NO_ERROR : BackendErrorType::ERROR_STRING_CONTAINS_BLACKWORDS);
}

} // namespace pino::practice
