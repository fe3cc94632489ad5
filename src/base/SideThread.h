#pragma once
#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>

namespace pino {

// Work that would hold up a frame, done beside the main thread. Where there are no threads, such as in a browser, whoever
// takes the results does it piece by piece.
class SideThread {
public:
    using Result = std::function<void()>; // for the main thread
    using Work = std::function<Result()>;

    SideThread();
    ~SideThread(); // ends after the work that is underway; the rest is dropped
    SideThread(const SideThread&) = delete;
    SideThread& operator=(const SideThread&) = delete;

    // What is urgent comes before all that waits.
    void Do(Work work, bool isUrgent = false);
    // The next one that is ready, or none.
    Result Take();
    // Nothing is left to do or to take.
    bool IsIdle();

private:
    void Run();
    void WorkOnce(std::unique_lock<std::mutex>& lock);

    std::mutex mutex;
    std::condition_variable hasWork;
    std::deque<Work> waiting;
    std::deque<Result> ready;
    bool isWorking = false, isEnding = false;
    std::thread thread;
};

} // namespace pino
