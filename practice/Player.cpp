/*
 * Holds the parts of a player that need the table or the people around him.
 */
#include "practice/Player.h"

#include "practice/People.h"
#include "practice/lobby/Table.h"

namespace pino::practice {

TypedArray Player::Info(const Clock& clock) const {
    return WritePlayer(*account, client, clock);
}

bool Player::IsPlaying() const {
    return table && table->isPlaying;
}

int Player::SendQueued() {
    // The queue is emptied first, so news queued meanwhile wait for the next call.
    const std::vector<News> sent = std::exchange(queued, {});
    for (const News& news : sent)
        if (session) Guarded("news for a player", [&] { (*news)(*session); });
    return int(sent.size());
}

} // namespace pino::practice
