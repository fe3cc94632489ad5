/*
 * Collects newer names, pictures and clans and lays them over people who were read earlier.
 * Changes go into maps by uid or cid, and `ApplyTo` looks them up whenever somebody is shown.
 * Comparing `Count` with an earlier value tells that something was added.
 */
#include "people/PlayerNews.h"

#include <charconv>

namespace pino {

void PlayerNews::Add(const PlayerInfo& newest) {
    looks[newest.uid] = {newest.name, newest.avatarUrl};
    ++count;
}

void PlayerNews::Add(const ClanInfoPtr& newest) {
    clans[newest->cid] = newest;
    ++count;
}

void PlayerNews::SetUser(std::shared_ptr<PlayerInfo> newUser) {
    user = std::move(newUser);
    ++count;
}

// The user, the disguise and the count outlast this.
void PlayerNews::Forget() {
    looks.clear();
    clans.clear();
}

void PlayerNews::Disguise(std::string exceptUid) {
    undisguised = std::move(exceptUid);
    ++count;
}

void PlayerNews::ApplyTo(PlayerInfo& player) const {
    // A free seat is known by its `avatarUrl`, so a new picture would make it look taken.
    if (player.IsFree()) return;
    if (!undisguised.empty() && player.uid != undisguised && !player.IsBot()) {
        static constexpr const char* names[] = {"Anna", "Bernd", "Clara", "David", "Emma",  "Fritz", "Greta", "Hanno",
                                                "Ida",  "Jonas", "Karla", "Lukas", "Marie", "Nils",  "Olga",  "Paul",
                                                "Rosa", "Simon", "Tilda", "Udo",   "Vera",  "Willi", "Yvonne", "Zeno"};
        // The digits that begin the uid choose the name, so a person keeps it: 50 % 24 is 2,
        // Clara. A uid that does not begin with a digit, or whose number is too large, leaves 0,
        // Anna.
        std::uint64_t number = 0;
        std::from_chars(player.uid.data(), player.uid.data() + player.uid.size(), number);
        player.name = names[number % std::size(names)];
        player.avatarUrl = "invented";
        return;
    }
    if (const auto found = looks.find(player.uid); found != looks.end()) {
        player.name = found->second.name;
        player.avatarUrl = found->second.avatarUrl;
    }
    if (user && !user->uid.empty() && player.uid == user->uid) {
        player.clan = user->clan;
        if (player.status != PlayerStatusType::ADMIN) player.status = user->status;
    }
    // Comes after the user's clan was put in, so that his clan gets its newest facts as well.
    if (player.clan)
        if (const auto found = clans.find(player.clan->cid); found != clans.end()) player.clan = found->second;
}

void PlayerNews::ApplyTo(ClanInfo& clan) const {
    if (const auto found = clans.find(clan.cid); found != clans.end()) clan = *found->second;
}

} // namespace pino
