/*
 * Rebuilds the lists of friends and ignored players from answers that may be older than the user's
 * lists of uids. Those uids decide who is in and in which order; the answer only supplies the
 * players. Each update then tells its own event.
 */
#include "connection/user/Contacts.h"

#include "connection/user/KavrinUser.h"
#include "events/PlayerEvent.h"
#include "wiring/EventDispatcher.h"

namespace pino {

namespace {

// An answer that comes late knows nothing of those who were added since its question: they stay as they are.
void Update(std::optional<Contacts::Players>& list, const std::vector<std::string>& uids, const std::vector<std::string>& asked,
            const std::map<std::string, RequestedPlayer>& answer) {
    // From here on the list counts as known, even if it ends up empty.
    const Contacts::Players former = std::exchange(list, Contacts::Players()).value_or(Contacts::Players());
    for (const std::string& uid : uids) {
        // With uids A, B, C, a question about A and B, and an answer holding only A: B is left
        // out, and C is taken over from the former list if it was there.
        if (const auto found = answer.find(uid); found != answer.end()) {
            list->push_back(found->second);
        } else if (std::ranges::find(asked, uid) == asked.end()) {
            const auto known = std::ranges::find(former, uid, &RequestedPlayer::Uid);
            if (known != former.end()) list->push_back(*known);
        }
    }
}

} // namespace

void Contacts::UpdateFriends(const std::vector<std::string>& asked, const std::map<std::string, RequestedPlayer>& answer) {
    Update(friends, user->friends, asked, answer);
    dispatcher->Dispatch(PlayerEvent::FRIEND_PLAYERS_UPDATED);
}

void Contacts::UpdateIgnored(const std::vector<std::string>& asked, const std::map<std::string, RequestedPlayer>& answer) {
    Update(ignored, user->ignored, asked, answer);
    dispatcher->Dispatch(PlayerEvent::IGNORED_PLAYERS_UPDATED);
}

Contacts::Players Contacts::FriendsWho(bool areOnline) const {
    Players some;
    if (friends) std::ranges::copy_if(*friends, std::back_inserter(some), [=](const auto& each) { return each.IsOnline() == areOnline; });
    return some;
}

} // namespace pino
