/*
 * Runs queued work on one thread and keeps the results until somebody polls for them. Do fills one
 * queue, WorkOnce moves each result into a second, and Take empties that from the front. One mutex
 * guards both queues and both flags.
 */
#include "base/SideThread.h"

#include <system_error>

#include "base/Log.h"

namespace pino {

SideThread::SideThread() {
    try {
        thread = std::thread([this] { Run(); });
    } catch (const std::system_error&) {
        // None can be had.
    }
}

SideThread::~SideThread() {
    {
        const std::lock_guard lock(mutex);
        // Set under the lock, or the thread could miss both flag and notice between its check and
        // its sleep, and join would hang.
        isEnding = true;
    }
    hasWork.notify_one();
    if (thread.joinable()) thread.join();
}

void SideThread::Do(Work work, bool isUrgent) {
    {
        const std::lock_guard lock(mutex);
        // Urgent A, then urgent B: B runs first.
        waiting.insert(isUrgent ? waiting.begin() : waiting.end(), std::move(work));
    }
    hasWork.notify_one();
}

SideThread::Result SideThread::Take() {
    std::unique_lock lock(mutex);
    if (!thread.joinable() && ready.empty() && !waiting.empty()) WorkOnce(lock);
    if (ready.empty()) return nullptr;
    Result next = std::move(ready.front());
    ready.pop_front();
    return next;
}

bool SideThread::IsIdle() {
    const std::lock_guard lock(mutex);
    return waiting.empty() && ready.empty() && !isWorking;
}

void SideThread::WorkOnce(std::unique_lock<std::mutex>& lock) {
    const Work work = std::move(waiting.front());
    waiting.pop_front();
    isWorking = true;
    // Unlocked, so that Do and Take need not wait for the work.
    lock.unlock();
    Result result;
    Guarded("work on a side thread", [&] { result = work(); });
    lock.lock();
    isWorking = false;
    if (result) ready.push_back(std::move(result));
}

void SideThread::Run() {
    std::unique_lock lock(mutex);
    while (true) {
        hasWork.wait(lock, [this] { return isEnding || !waiting.empty(); });
        if (isEnding) return;
        WorkOnce(lock);
    }
}

} // namespace pino
