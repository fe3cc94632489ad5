#include "practice/Player.h"

#include "base/Encoding.h"

namespace pino {

TypedArray Player::Info(const Clock& clock) const {
    return {EncodeBase64(Name()),
            uid,
            "", // the picture's own address; without one it comes from avatar_get.php
            Int(account->skill),
            Int(account->roundsPlayed),
            account->trust,
            client,
            Short(HasPremium(clock)),
            nullptr, // clan
            Short(account->level)};
}

int Player::SendQueued() {
    for (const News& news : queued) (*news)(*session);
    const int count = int(queued.size());
    queued.clear();
    return count;
}

} // namespace pino
