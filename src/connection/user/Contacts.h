#pragma once
#include <map>
#include <optional>

#include "people/RequestedPlayer.h"
#include "wiring/Inject.h"

namespace pino {

class EventDispatcher;
class KavrinUser;

// The user's friends, and those whom he ignores, with what they are doing. KavrinUser knows their uids from the login on;
// the players are there once somebody has asked for them: PlayerEvent::PLAYER_STATUS_REQUESTED.
class Contacts : public Injectable {
public:
    using Players = std::vector<RequestedPlayer>;

    // None before the first answer. In the order in which the user has added them.
    const std::optional<Players>& Friends() const { return friends; }
    const std::optional<Players>& Ignored() const { return ignored; }
    Players OnlineFriends() const { return FriendsWho(true); }
    Players OfflineFriends() const { return FriendsWho(false); }

    // The uids that were asked about, and who was found, by uid. Tell FRIEND_PLAYERS_UPDATED and IGNORED_PLAYERS_UPDATED.
    void UpdateFriends(const std::vector<std::string>& asked, const std::map<std::string, RequestedPlayer>& answer);
    void UpdateIgnored(const std::vector<std::string>& asked, const std::map<std::string, RequestedPlayer>& answer);
    void Clear() { friends.reset(), ignored.reset(); }

    // For players: only the last one is answered, or an old answer would stand below a new name.
    int lastSearch = 0, lastClanSearch = 0;
    // How often the player has put somebody on a list or taken him off, by uid.
    std::map<std::string, int> friendChanges, ignoreChanges;

private:
    Players FriendsWho(bool areOnline) const;

    Inject<EventDispatcher> dispatcher{this};
    Inject<KavrinUser> user{this};
    std::optional<Players> friends, ignored;
};

} // namespace pino
