#pragma once
#include <atomic>
#include <functional>
#include <mutex>
#include <vector>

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

} // namespace pino
