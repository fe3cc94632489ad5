/*
 * Keeps the commands bound to each event and runs them when it is triggered, either all in turn or
 * as a sequence that waits for each. A sequence lives in its CommandRun: GoOn stops at a retained
 * command, and that command's End calls it again.
 */
#include "wiring/CommandBinder.h"

#include "wiring/BaseContext.h"
#include "wiring/Command.h"

namespace pino {

CommandBinding& CommandBinding::Add(Command* (*create)()) {
    entries.push_back({create, {}});
    return *this;
}

CommandBinding& CommandBinder::Bind(EnumValue key) {
    return *bindings[key].emplace_back(std::make_shared<CommandBinding>());
}

void CommandBinder::Trigger(const Event& event) {
    const auto found = bindings.find(event.Key());
    if (found == bindings.end()) return;
    const auto bound = found->second; // commands may bind and unbind
    for (const auto& binding : bound) Run(binding, event);
}

void CommandBinder::Run(const std::shared_ptr<CommandBinding>& binding, const Event& event) {
    if (binding->isUsedUp) return;
    // Marked before the commands run, so that one which dispatches the same event cannot start it
    // again.
    binding->isUsedUp = binding->isOnce;
    if (binding->isSequence) return GoOn(std::make_shared<CommandRun>(binding, event));
    for (std::size_t i = 0; i < binding->entries.size(); ++i)
        Take(*binding, i)->Run(context.shared_from_this(), event, nullptr);
}

void CommandBinder::GoOn(const std::shared_ptr<CommandRun>& run) {
    while (run->next < run->binding->entries.size()) {
        // With three entries and the second retained, next is already 2, so the following GoOn
        // takes the third.
        const auto command = Take(*run->binding, run->next++);
        command->Run(context.shared_from_this(), run->event, run);
        if (command->run.isRetained || !run->GoesOnAfter(command->run.hasFailed)) return;
    }
}

std::shared_ptr<Command> CommandBinder::Take(CommandBinding& binding, std::size_t index) {
    CommandBinding::Entry& entry = binding.entries[index];
    if (!binding.isPooled) return std::shared_ptr<Command>(entry.create());
    for (const auto& command : entry.pool) {
        // Someone besides the pool still holds it, such as a routine or the held list.
        if (command.use_count() > 1) continue;
        command->Reset();
        return command;
    }
    return entry.pool.emplace_back(entry.create());
}

} // namespace pino
