/*
 * Measures a turn as the seconds on the stopwatch plus those already gone when the client heard of
 * it.
 */
#include "game/table/PlayerTime.h"

#include "game/table/GameModel.h"

namespace pino {

void PlayerTime::Restart() {
    stopwatch->Restart();
    if (gameModel->paused) stopwatch->Stop();
    SetPassedTime(0);
}

void PlayerTime::SetRemaining(int seconds) {
    Restart();
    // With 30 seconds in total and 12 left, 18 have passed; 6 more on the watch leave 1 - 24 / 30
    // = 0.2 in GetRemaining().
    SetPassedTime((totalSeconds - seconds) * 1000);
}

void PlayerTime::SetPassedTime(int milliseconds) {
    secondsBefore = milliseconds / 1000;
    onSet.Dispatch();
}

void PlayerTime::Start() {
    if (!gameModel->paused) stopwatch->Start();
}

void PlayerTime::Stop() {
    stopwatch->Stop();
}

float PlayerTime::GetRemaining() const {
    if (totalSeconds == 0) return 0;
    return static_cast<float>(1 - (stopwatch->Elapsed() + secondsBefore) / totalSeconds);
}

} // namespace pino
