#include "game/table/PlayerTime.h"

#include "game/table/GameModel.h"

namespace pino {

void PlayerTime::Restart() {
    secondsBefore = 0;
    stopwatch->Restart();
    if (gameModel->paused) stopwatch->Stop();
}

void PlayerTime::SetRemaining(int seconds) {
    Restart();
    secondsBefore = totalSeconds - seconds;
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
