#include "practice/Player.h"

#include "practice/People.h"

namespace pino {

TypedArray Player::Info(const Clock& clock) const {
    return practice::WritePlayer(*account, client, HasPremium(clock));
}

int Player::SendQueued() {
    for (const News& news : queued) (*news)(*session);
    const int count = int(queued.size());
    queued.clear();
    return count;
}

} // namespace pino
