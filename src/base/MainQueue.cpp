/*
 * Swaps all waiting actions out under the lock and runs them without it, so they may post more;
 * one that throws is logged and the rest still run.
 */
#include "base/MainQueue.h"

#include "base/Log.h"

namespace pino {

void MainQueue::Post(std::function<void()> action) {
    const std::lock_guard lock(mutex);
    actions.push_back(std::move(action));
    isEmpty = false;
    // Called with the lock held, so it must not post or set another wake itself.
    if (wake) wake();
}

void MainQueue::SetWake(std::function<void()> newWake) {
    const std::lock_guard lock(mutex);
    wake = std::move(newWake);
}

void MainQueue::Run() {
    // Spares an idle frame the lock.
    if (isEmpty) return;
    std::vector<std::function<void()>> batch;
    {
        const std::lock_guard lock(mutex);
        batch.swap(actions);
        isEmpty = true;
    }
    for (auto& action : batch) Guarded("queued action", action);
}

} // namespace pino
