/*
 * Answers for a player or a clan alike by asking Player() first; without a player, the clan
 * pointer must not be null.
 */
#include "people/chat/ChatPartner.h"

namespace pino {

std::string ChatPartner::Id() const {
    return Player() ? Player()->Uid() : IdOfClan(Clan()->clanInfo->cid);
}

const std::string& ChatPartner::Name() const {
    return Player() ? Player()->playerInfo->name : Clan()->clanInfo->name;
}

AvatarProvider ChatPartner::Avatar() const {
    if (Player()) return Player()->playerInfo;
    const ClanMembershipPtr clan = Clan();
    // Two returns, since the two pointer types differ.
    return clan->clanInfo;
}

bool ChatPartner::IsOnline() const { return !Player() || Player()->IsOnline(); }

} // namespace pino
