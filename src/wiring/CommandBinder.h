#pragma once
#include <memory>
#include <unordered_map>
#include <vector>

#include "wiring/EventDispatcher.h"

namespace pino {

class Command;

enum class OnFailure { END, GO_ON };

// What one feature does at an event: its commands, in the order of To.
class CommandBinding {
public:
    template <class T>
    CommandBinding& To() {
        return Add([]() -> Command* { return new T; });
    }
    // Each starts when the one before has ended. Otherwise none waits for another.
    CommandBinding& InSequence(OnFailure whatThen = OnFailure::END) {
        return isSequence = true, onFailure = whatThen, *this;
    }
    // Reuses a command's object for the next event, when nothing else holds it any more.
    CommandBinding& Pooled() { return isPooled = true, *this; }
    // Only for the first event.
    CommandBinding& Once() { return isOnce = true, *this; }

private:
    friend class CommandBinder;
    friend struct CommandRun;
    CommandBinding& Add(Command* (*create)());
    struct Entry {
        Command* (*create)();
        std::vector<std::shared_ptr<Command>> pool;
    };
    std::vector<Entry> entries;
    OnFailure onFailure = OnFailure::END;
    bool isSequence = false, isPooled = false, isOnce = false, isUsedUp = false;
};

// One pass through a sequence. Several passes of the same binding can be under way.
struct CommandRun {
    std::shared_ptr<CommandBinding> binding;
    Event event;
    std::size_t next = 0;
    bool GoesOnAfter(bool failure) const { return !failure || binding->onFailure == OnFailure::GO_ON; }
};

class CommandBinder : public Triggerable {
public:
    explicit CommandBinder(BaseContext& aContext) : context(aContext) {}

    // Stands beside what others bind to the event, in no order that anybody may rely on: commands that need one
    // another are one binding, InSequence.
    CommandBinding& Bind(EnumValue key);
    // Takes away what all have bound to it.
    void Unbind(EnumValue key) { bindings.erase(key); }
    void Clear() { bindings.clear(); }

    void Trigger(const Event& event) override;
    bool IsBound(EnumValue key) const override { return bindings.contains(key); }

private:
    friend Command;
    std::shared_ptr<Command> Take(CommandBinding& binding, std::size_t index);
    void Run(const std::shared_ptr<CommandBinding>& binding, const Event& event);
    void GoOn(const std::shared_ptr<CommandRun>& run);

    BaseContext& context;
    std::unordered_map<EnumValue, std::vector<std::shared_ptr<CommandBinding>>> bindings;
};

} // namespace pino
