#pragma once
#include <variant>

#include "people/AvatarProvider.h"
#include "people/ClanMembership.h"

namespace pino {

// Whom the user writes to: a player, or all members of a clan. Copies share whom they stand for.
class ChatPartner {
public:
    ChatPartner(RequestedPlayer player) : partner(std::move(player)) {}
    ChatPartner(std::shared_ptr<PlayerInfo> player) : partner(RequestedPlayer{std::move(player)}) {}
    ChatPartner(ClanMembershipPtr clan) : partner(std::move(clan)) {}

    std::string Id() const; // of the conversation: the player's uid, or "clan17"
    static std::string IdOfClan(int cid) { return "clan" + std::to_string(cid); }
    const std::string& Name() const;
    AvatarProvider Avatar() const;
    bool IsOnline() const; // clans always are

    const RequestedPlayer* Player() const { return std::get_if<RequestedPlayer>(&partner); } // or none
    RequestedPlayer* Player() { return std::get_if<RequestedPlayer>(&partner); }
    ClanMembershipPtr Clan() const { // or none
        const auto* clan = std::get_if<ClanMembershipPtr>(&partner);
        return clan ? *clan : nullptr;
    }

private:
    std::variant<RequestedPlayer, ClanMembershipPtr> partner;
};

} // namespace pino
