#pragma once
#include <memory>
#include <string>
#include <variant>

#include "connection/PlayerInfo.h"

namespace pino {

// Whose picture: a player's, a clan's, or nobody's. It follows them: when they get another picture, its hash changes.
class AvatarProvider {
public:
    AvatarProvider() = default;
    AvatarProvider(std::shared_ptr<const PlayerInfo> player) : source(std::move(player)) {}
    AvatarProvider(std::shared_ptr<const ClanInfo> clan) : source(std::move(clan)) {}
    AvatarProvider(std::shared_ptr<PlayerInfo> player) : source(std::shared_ptr<const PlayerInfo>(std::move(player))) {}
    AvatarProvider(std::shared_ptr<ClanInfo> clan) : source(std::shared_ptr<const ClanInfo>(std::move(clan))) {}

    // Names the picture. 0: there is none to load.
    std::size_t Hash() const;
    // Where it can be had; empty when nowhere. `gateway` draws the pictures of players and ends in a slash.
    std::string Address(const std::string& gateway) const;
    bool IsClan() const { return std::holds_alternative<std::shared_ptr<const ClanInfo>>(source); }
    // The player's or clan's name; empty for nobody and for a free seat.
    const std::string& Name() const;

private:
    const PlayerInfo* Player() const;
    const ClanInfo* Clan() const;
    std::variant<std::monostate, std::shared_ptr<const PlayerInfo>, std::shared_ptr<const ClanInfo>> source;
};

} // namespace pino
