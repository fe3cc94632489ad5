#pragma once
#include <memory>

#include "base/Callback.h"
#include "runtime/Routine.h"
#include "wiring/Event.h"
#include "wiring/EventDispatcher.h"
#include "wiring/Inject.h"

namespace pino {

struct CommandRun;

// What ends a command's waiting from outside, with its routines and callbacks. A routine waits by a function of the same name:
// only where the type stands alone it has to be written as `enum Until`.
enum class Until {
    TABLE,      // released when the table closes or the connection is re-established
    CONNECTION, // fails when the connection is lost
    LOGOUT,     // fails when the player logs out
};

// One reaction to an event. It is over when Execute returns, unless it retained itself. The routines it
// starts, and the callbacks with it as their receiver, keep the object alive beyond that and work as before.
class Command : public CallbackKeeper, public Injectable, public std::enable_shared_from_this<Command> {
public:
    virtual ~Command();
    virtual void Execute() = 0;
    // Pooled commands run again in the same object: clear here what the last run left in the fields.
    virtual void Reset() {}

protected:
    Command();

    // The event that runs this command.
    const Event& TriggeringEvent() const { return run.event; }
    bool HasData() const { return run.event.HasData(); }
    template <class T>
    const T& Data() const {
        return run.event.Data<T>();
    }
    template <class T>
    const T* FindData() const {
        return run.event.FindData<T>();
    }

    // Stays open when Execute returns: a sequence goes on after Release and stops after Fail. Once the
    // command is over, all three do nothing.
    void Retain();
    void Retain(enum Until until); // the first one counts
    void Release() { End(false); }
    void Fail() { End(true); }

    // Runs to its first wait before this returns. An exception in it fails the command.
    RoutineHandle StartRoutine(Routine routine);
    // Retains the command until the routine has ended.
    RoutineHandle RetainFor(Routine routine);

    BaseContext& Context() const { return *run.context; }

    Inject<EventDispatcher> dispatcher{this};

private:
    friend class CommandBinder;
    friend class HeldCommands;
    std::shared_ptr<CallbackKeeper> Keep() override;
    void OnCallbackError() override { EndByError(); }
    void Run(const std::shared_ptr<BaseContext>& context, const Event& event,
             const std::shared_ptr<CommandRun>& sequence);
    void End(bool asFailed);
    void EndByError(); // inside the catch block
    void Cut();
    static Routine Watch(std::shared_ptr<Command> self, Routine routine, bool toRelease);

    struct {
        std::shared_ptr<BaseContext> context;
        std::shared_ptr<CommandRun> sequence;
        Event event{ContextEvent::START};
        std::vector<RoutineHandle> routines;
        bool isExecuting = false, isRetained = false, hasFailed = false;
    } run;
};

// The commands that retain themselves, and who ends their waiting.
class HeldCommands {
public:
    void TableClosed() { End(Until::TABLE, false); }
    void ConnectionRestored() { End(Until::TABLE, false); }
    void ConnectionLost() { End(Until::CONNECTION, true); }
    void LoggedOut() { End(Until::LOGOUT, true); }
    bool IsEmpty() const { return commands.empty(); }

private:
    friend Command;
    friend class SharedWiring;
    struct Held {
        std::shared_ptr<Command> command;
        std::optional<enum Until> until;
    };
    void End(enum Until until, bool asFailed);
    std::vector<Held> commands;
};

} // namespace pino
