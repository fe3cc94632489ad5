#include "connection/user/Contacts.h"

#include "connection/user/KavrinUser.h"
#include "events/PlayerEvent.h"
#include "wiring/EventDispatcher.h"

namespace pino {

namespace {

std::vector<RequestedPlayer> Pick(const std::vector<std::string>& uids, const std::map<std::string, RequestedPlayer>& players) {
    std::vector<RequestedPlayer> picked;
    for (const std::string& uid : uids)
        if (const auto found = players.find(uid); found != players.end()) picked.push_back(found->second);
    return picked;
}

} // namespace

void Contacts::UpdateFriends(const std::map<std::string, RequestedPlayer>& players) {
    friends = Pick(user->friends, players);
    dispatcher->Dispatch(PlayerEvent::FRIEND_PLAYERS_UPDATED);
}

void Contacts::UpdateIgnored(const std::map<std::string, RequestedPlayer>& players) {
    ignored = Pick(user->ignored, players);
    dispatcher->Dispatch(PlayerEvent::IGNORED_PLAYERS_UPDATED);
}

Contacts::Players Contacts::FriendsWho(bool areOnline) const {
    Players some;
    if (friends) std::ranges::copy_if(*friends, std::back_inserter(some), [=](const auto& each) { return each.IsOnline() == areOnline; });
    return some;
}

} // namespace pino
