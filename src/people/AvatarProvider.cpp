/*
 * Derives the key and the address of a picture from the player or clan in `source`. Both are
 * worked out anew on each call, so they follow changes of that record, and Address gives nothing
 * when Hash is 0.
 */
#include "people/AvatarProvider.h"

#include "net/Http.h"
#include "people/AvatarUrl.h"

namespace pino {

namespace {

std::size_t Mix(std::size_t hash, std::size_t value) {
    return hash ^ (value + 0x9e3779b97f4a7c15u + (hash << 6) + (hash >> 2));
}

std::size_t HashOf(const std::string& text) { return std::hash<std::string>()(text); }

} // namespace

std::shared_ptr<PlayerInfo> AvatarProvider::Player() const {
    const auto* player = std::get_if<std::shared_ptr<PlayerInfo>>(&source);
    return player ? *player : nullptr;
}

// The share in `source` keeps the clan alive, not this pointer.
ClanInfo* AvatarProvider::Clan() const {
    const auto* clan = std::get_if<std::shared_ptr<ClanInfo>>(&source);
    return clan ? clan->get() : nullptr;
}

bool AvatarProvider::IsNobody() const {
    const auto player = Player();
    return !IsClan() && (!player || player->IsFree());
}

std::size_t AvatarProvider::Hash() const {
    // Clans with the same picture address share one hash.
    if (const ClanInfo* clan = Clan()) return clan->avatarUrl.empty() ? 0 : Mix(1, HashOf(clan->avatarUrl));
    const auto player = Player();
    if (!player || player->IsFree() || player->uid.empty()) return 0;
    // The status counts too, because it goes into the address.
    return Mix(Mix(HashOf(player->uid), HashOf(player->avatarUrl)), static_cast<std::size_t>(player->status));
}

std::string AvatarProvider::Address(const std::string& gateway) const {
    if (Hash() == 0) return {};
    if (const ClanInfo* clan = Clan()) return IsWebAddress(clan->avatarUrl) ? clan->avatarUrl : std::string();
    if (!IsWebAddress(gateway)) return {};
    // Not null here: without a player Hash would have been 0. The copy keeps the record alive
    // while it is read.
    const auto shared = Player();
    const PlayerInfo& player = *shared;
    return AvatarUrl(gateway, {.uid = player.uid,
                               .isBot = player.IsBot(),
                               .status = static_cast<int>(player.status),
                               .avatarUrl = player.avatarUrl});
}

} // namespace pino
