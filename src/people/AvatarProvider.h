#pragma once
#include <memory>
#include <string>
#include <variant>

#include "people/PlayerInfo.h"

namespace pino {

// Whose picture: a player's, a clan's, or nobody's. It follows them: when they get another picture, its hash changes.
class AvatarProvider {
public:
    AvatarProvider() = default;
    AvatarProvider(std::shared_ptr<PlayerInfo> player) : source(std::move(player)) {}
    AvatarProvider(std::shared_ptr<ClanInfo> clan) : source(std::move(clan)) {}

    // Names the picture. 0: there is none to load.
    std::size_t Hash() const;
    // Where it can be had; empty when nowhere. `gateway` draws the pictures of players and ends in a slash.
    std::string Address(const std::string& gateway) const;
    std::shared_ptr<PlayerInfo> Player() const; // none for a clan or nobody
    ClanInfo* Clan() const;                     // or none
    bool IsClan() const { return Clan() != nullptr; }
    bool IsNobody() const; // also a free seat

private:
    std::variant<std::monostate, std::shared_ptr<PlayerInfo>, std::shared_ptr<ClanInfo>> source;
};

} // namespace pino
