/*
 * Runs coroutines piece by piece, from one wait to the next. When a coroutine awaits a Wait,
 * await_suspend stores both in their task and appends the task to the waiting list; RunFrame and
 * RunEndOfFrame take out the tasks that are due and resume them. The two lists own the tasks while
 * handles are weak, so a task that has left both dies along with its coroutine. Rest reads the
 * same waits to tell how long the program can sleep.
 */
#include "runtime/Routine.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "runtime/SceneObject.h"

namespace pino {

// One started routine with all that it awaits.
struct RoutineTask : std::enable_shared_from_this<RoutineTask> {
    RoutineTask(RoutineRunner& aRunner, Component* anOwner, Routine aRoot)
        : runner(aRunner), owner(anOwner), root(std::move(aRoot)) {}

    RoutineRunner& runner;
    Component* owner; // outlives the task: its destruction stops it
    Routine root;
    // The coroutine to resume: the root, or one that it awaits, however deep.
    Routine::Handle innermost;
    Wait wait{Wait::Kind::FRAME};
    // Compared with real time for REAL_SECONDS, and with frame time for SECONDS and UNTIL.
    double until = 0;
    bool isStopped = false;
};

void Wait::await_suspend(Routine::Handle handle) {
    RoutineTask& task = *handle.promise().task;
    const Clock& clock = task.runner.clock;
    const double now = kind == Kind::REAL_SECONDS ? clock.RealTime() : clock.FrameTime();
    // Whoever waits second after second keeps his pace: the frame that he goes on with is always a bit late.
    constexpr double longestFrame = 0.1;
    // The task still holds its previous wait here, so this has to come before the move below. A
    // wait with a condition may have ended long after its time and sets no pace.
    const bool goesOn = (kind == Kind::SECONDS || kind == Kind::REAL_SECONDS) && kind == task.wait.kind && !task.wait.condition;
    // Due at 10.00, resumed at 10.02, one second more: the next is due at 11.00, not at 11.02.
    // After a hang of 5 seconds, 0.1 is made up for and the rest is dropped.
    const double late = goesOn ? std::min(now - task.until, longestFrame) : 0;
    task.innermost = handle;
    task.wait = std::move(*this);
    task.until = now - late + task.wait.seconds;
    if (!task.isStopped) task.runner.waiting.push_back(task.shared_from_this());
}

RoutineHandle RoutineRunner::Start(Routine routine, Component* owner) {
    // Taken before the move, which leaves the routine without a handle. The body has not begun
    // yet, so its first wait will find the task set. A routine that ends without waiting gives an
    // expired handle.
    const Routine::Handle root = routine.handle;
    const auto task = std::make_shared<RoutineTask>(*this, owner, std::move(routine));
    root.promise().task = task.get();
    task->innermost = root;
    Resume(task);
    return task;
}

void RoutineRunner::Resume(const std::shared_ptr<RoutineTask>& task) {
    // While it runs, StopAll finds the task here. Routines started meanwhile nest on top, so
    // pop_back takes off this very one.
    running.push_back(task);
    task->innermost.resume();
    running.pop_back();
    const Routine::Handle root = task->root.handle;
    // An exception in an awaited routine is rethrown in its parent, so one that reaches the root
    // was caught by none of them.
    if (root.done() && root.promise().error)
        Guarded("routine", [&] { std::rethrow_exception(root.promise().error); });
}

void RoutineRunner::Stop(const RoutineHandle& handle) {
    const auto task = handle.lock();
    if (!task) return;
    task->isStopped = true; // one that stops itself runs on to its next wait
    std::erase(waiting, task);
}

void RoutineRunner::StopAll(const Component* owner) {
    const auto isOwn = [owner](const auto& task) { return task->owner == owner; };
    for (const auto& task : running)
        if (isOwn(task)) task->isStopped = true;
    // Searches anew after each Stop, which erases from the list and so invalidates the iterator.
    for (auto own = std::ranges::find_if(waiting, isOwn); own != waiting.end(); own = std::ranges::find_if(waiting, isOwn))
        Stop(*own);
}

// One that has ended in this frame is still known until the frame is over.
bool RoutineRunner::IsRunning(const RoutineHandle& handle) {
    const auto task = handle.lock();
    return task && !task->isStopped && !task->root.handle.done();
}

template <class IsDue>
void RoutineRunner::RunDue(IsDue isDue) {
    // A copy, since resumed routines append their next wait: otherwise a loop of NextFrame would
    // go on endlessly within one frame.
    const auto list = waiting;
    for (const auto& task : list) {
        if (task->isStopped || (task->owner && !task->owner->Object().IsRunning())) continue;
        bool isReady = false;
        if (!Guarded("routine condition", [&] { isReady = isDue(*task); })) Stop(task);
        if (!isReady) continue;
        // Must come before Resume, where the routine may queue itself again: erasing afterwards
        // would drop its new wait too.
        std::erase(waiting, task);
        Resume(task);
    }
}

void RoutineRunner::RunFrame() {
    RunDue([this](const RoutineTask& task) {
        const auto holds = [&task] { return !task.wait.condition || task.wait.condition(); };
        switch (task.wait.kind) {
            case Wait::Kind::FRAME:
                return true;
            case Wait::Kind::END_OF_FRAME:
                return false;
            case Wait::Kind::SECONDS:
                return clock.FrameTime() >= task.until && holds();
            case Wait::Kind::REAL_SECONDS:
                return clock.RealTime() >= task.until && holds();
            case Wait::Kind::UNTIL:
                // Whichever comes first. With NEVER the due time is infinite, and the condition
                // alone decides.
                return holds() || clock.FrameTime() >= task.until;
            case Wait::Kind::UNTIL_DUE:
                return task.wait.left() <= 0;
        }
        return true;
    });
}

double RoutineRunner::Rest(const RoutineTask& task) const {
    constexpr double timeBetweenLooks = 0.08;
    const Wait& wait = task.wait;
    // Negative when overdue. A condition that does not hold yet gives NEVER, even if seconds
    // remain.
    const auto left = [&](double now) { return !wait.condition || wait.condition() ? task.until - now : NEVER; };
    switch (wait.kind) {
        case Wait::Kind::SECONDS:
            return left(clock.FrameTime());
        case Wait::Kind::REAL_SECONDS:
            return left(clock.RealTime());
        case Wait::Kind::UNTIL:
            return timeBetweenLooks;
        case Wait::Kind::UNTIL_DUE:
            return wait.left();
        default:
            return 0;
    }
}

double RoutineRunner::Rest() const {
    double rest = NEVER;
    for (const auto& task : waiting) {
        // RunDue passes over such a task as well, so it must not keep the program awake.
        if (task->owner && !task->owner->Object().IsRunning()) continue;
        // One that cannot be asked ends with the next frame.
        if (!Guarded("routine condition", [&] { rest = std::min(rest, Rest(*task)); })) return 0;
    }
    return rest;
}

void RoutineRunner::RunEndOfFrame() {
    RunDue([](const RoutineTask& task) { return task.wait.kind == Wait::Kind::END_OF_FRAME; });
}

} // namespace pino
