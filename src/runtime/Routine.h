#pragma once
#include <coroutine>
#include <exception>
#include <functional>
#include <limits>
#include <memory>
#include <utility>
#include <vector>

#include "base/Ref.h"

namespace pino {

class Clock;
class Component;
class RoutineRunner;

struct RoutineTask;
using RoutineHandle = std::weak_ptr<RoutineTask>;

// A function that can wait. Its parameters must be values: it outlives the call that made it.
class Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Routine(Routine&& other) noexcept : handle(std::exchange(other.handle, nullptr)) {}
    Routine& operator=(Routine&&) = delete;
    ~Routine() {
        if (handle) handle.destroy();
    }

    // Awaiting a routine runs it as part of this one.
    auto operator co_await() && noexcept;

private:
    friend RoutineRunner;
    explicit Routine(Handle aHandle) : handle(aHandle) {}
    Handle handle;
};

constexpr double NEVER = std::numeric_limits<double>::infinity(); // as seconds that are left

// What a routine can wait for. Every wait lasts at least until the next frame (or this frame's end).
struct Wait {
    enum class Kind { FRAME, END_OF_FRAME, SECONDS, REAL_SECONDS, UNTIL, UNTIL_DUE };
    Kind kind;
    double seconds = 0;
    std::function<bool()> condition = nullptr;
    std::function<double()> left = nullptr;

    bool await_ready() const noexcept { return false; }
    void await_suspend(Routine::Handle handle);
    void await_resume() const noexcept {}
};
inline Wait NextFrame() {
    return {Wait::Kind::FRAME};
}
inline Wait EndOfFrame() {
    return {Wait::Kind::END_OF_FRAME};
}
// With a condition: these seconds, and then until it holds. Only events may change it, for the program sleeps meanwhile.
inline Wait Seconds(double s, std::function<bool()> condition = nullptr) {
    return {Wait::Kind::SECONDS, s, std::move(condition)};
}
inline Wait RealSeconds(double s, std::function<bool()> condition = nullptr) {
    return {Wait::Kind::REAL_SECONDS, s, std::move(condition)};
}
// Nobody knows what the condition depends on: the program wakes some times a second to ask. For so many seconds at most; those
// while the program is in the background don't count, for then it hears no answer.
inline Wait Until(std::function<bool()> condition, double longest = NEVER) {
    return {Wait::Kind::UNTIL, longest, std::move(condition)};
}
// Until no seconds are left. Events may change how many: that is asked with each frame, and before the program sleeps.
inline Wait UntilDue(std::function<double()> left) {
    return {Wait::Kind::UNTIL_DUE, 0, nullptr, std::move(left)};
}

struct Routine::promise_type {
    RoutineTask* task = nullptr; // owned by the runner while it waits or runs
    Handle parent;
    std::exception_ptr error;

    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    struct FinalAwaiter {
        bool await_ready() const noexcept { return false; }
        std::coroutine_handle<> await_suspend(Handle handle) noexcept {
            const Handle next = handle.promise().parent;
            return next ? std::coroutine_handle<>(next) : std::noop_coroutine();
        }
        void await_resume() const noexcept {}
    };
    FinalAwaiter final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }
};

inline auto Routine::operator co_await() && noexcept {
    struct Awaiter {
        Handle child;
        bool await_ready() const noexcept { return !child; }
        std::coroutine_handle<> await_suspend(Handle parent) noexcept {
            child.promise().task = parent.promise().task;
            child.promise().parent = parent;
            return child;
        }
        void await_resume() const {
            if (child && child.promise().error) std::rethrow_exception(child.promise().error);
        }
    };
    return Awaiter{handle};
}

// Resumes routines, in the order in which they began to wait.
class RoutineRunner {
public:
    explicit RoutineRunner(const Clock& aClock) : clock(aClock) {}

    // Without an owner it belongs to the application and ends with the runner.
    RoutineHandle Start(Routine routine, Component* owner = nullptr);
    void Stop(const RoutineHandle& handle);
    void StopAll(const Component* owner);
    static bool IsRunning(const RoutineHandle& handle);

    void RunFrame();
    void RunEndOfFrame();
    // Seconds until the next one goes on.
    double Rest() const;

private:
    friend Wait;
    double Rest(const RoutineTask& task) const;
    void Resume(const std::shared_ptr<RoutineTask>& task);
    template <class IsDue>
    void RunDue(IsDue isDue);

    const Clock& clock;
    std::vector<std::shared_ptr<RoutineTask>> waiting, running;
};

} // namespace pino
