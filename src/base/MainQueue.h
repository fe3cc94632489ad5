#pragma once
#include <atomic>
#include <functional>
#include <mutex>
#include <vector>

#include "base/Ref.h"

namespace pino {

// Carries actions from any thread to the main thread, which runs them once a frame in the order they came.
class MainQueue {
public:
    void Post(std::function<void()> action);
    // Main thread. An action posted by an action waits for the next call.
    void Run();
    // Called by whoever posts: wakes the main thread while it sleeps.
    void SetWake(std::function<void()> newWake);

private:
    std::mutex mutex;
    std::vector<std::function<void()>> actions;
    std::function<void()> wake;
    std::atomic<bool> isEmpty = true;
};

// For answers from outside, which may come from any thread and more than once: the first one runs on the main thread, if
// its receiver still exists.
template <class... Args>
std::function<void(Args...)> OnceOnMainThread(MainQueue& queue, const Tracked& receiver, std::type_identity_t<std::function<void(Args...)>> action) {
    return [action = std::move(action), life = std::weak_ptr<const void>(receiver.Life()), queue = &queue,
            isDone = std::make_shared<std::atomic<bool>>(false)](Args... args) {
        if (life.expired() || isDone->exchange(true)) return;
        queue->Post([=] {
            if (!life.expired()) action(args...);
        });
    };
}

} // namespace pino
