/*
 * Runs one command and follows it until it is over, be that at the end of Execute, by Release or
 * Fail later on, by an error or through HeldCommands. All of these but the first go through End,
 * which also sets a waiting sequence going again. Commands that retain themselves sit in the
 * context's shared list, which keeps them alive.
 */
#include "wiring/Command.h"

#include <fmt/format.h>

#include "base/Log.h"
#include "runtime/World.h"
#include "wiring/BaseContext.h"
#include "wiring/SharedWiring.h"

namespace pino {

Command::Command() = default;
Command::~Command() = default;

// --- One run

void Command::Run(const std::shared_ptr<BaseContext>& context, const Event& event,
                  const std::shared_ptr<CommandRun>& sequence) {
    run = {context, sequence, event, {}};
    run.isExecuting = true;
    try {
        run.context->Inject(*this);
        Execute();
    } catch (...) {
        EndByError();
    }
    run.isExecuting = false;
    // A command that is over lets go of its sequence, whose loop in GoOn carries on by itself; a
    // retained one still needs it in End.
    if (!run.isRetained) run.sequence = nullptr;
}

void Command::Retain() {
    if (!run.isExecuting || run.isRetained || run.hasFailed || !run.context->Shared()) return;
    run.isRetained = true;
    run.context->Shared()->heldCommands.commands.push_back({shared_from_this(), {}});
}

void Command::Retain(enum Until until) {
    Retain();
    if (!run.isRetained || !run.context->Shared()) return;
    for (auto& held : run.context->Shared()->heldCommands.commands)
        if (held.command.get() == this && !held.until) held.until = until;
}

void Command::End(bool asFailed) {
    if (!run.isExecuting && !run.isRetained) return;
    // The list may hold the last pointer to this command.
    const auto self = shared_from_this();
    if (run.isRetained && run.context->Shared())
        std::erase_if(run.context->Shared()->heldCommands.commands,
                      [&](const auto& held) { return held.command == self; });
    run.isRetained = false;
    run.hasFailed |= asFailed;
    if (run.isExecuting) return; // whoever runs it goes on
    const auto sequence = std::exchange(run.sequence, nullptr);
    if (sequence && sequence->GoesOnAfter(run.hasFailed)) run.context->commandBinder.GoOn(sequence);
}

void Command::EndByError() {
    // Rethrows the exception being handled, which is why only a catch block may call this. For a
    // command already over nothing else happens.
    Guarded(fmt::format("{} at {}", NameOf(typeid(*this)), run.event.Key().Name()), [] { throw; });
    if (!run.isExecuting && !run.isRetained) return;
    Cut();
    End(true);
}

void Command::Cut() {
    EndLife();
    for (const RoutineHandle& handle : std::exchange(run.routines, {}))
        run.context->GetWorld().Routines().Stop(handle);
}

std::shared_ptr<CallbackKeeper> Command::Keep() {
    return weak_from_this().lock();
}

// --- Routines

RoutineHandle Command::StartRoutine(Routine routine) {
    std::erase_if(run.routines, [](const RoutineHandle& handle) { return handle.expired(); });
    const auto handle =
        run.context->GetWorld().Routines().Start(Watch(shared_from_this(), std::move(routine), false));
    run.routines.push_back(handle);
    return handle;
}

RoutineHandle Command::RetainFor(Routine routine) {
    // Comes before the start, for a routine without a wait ends inside Start. Retaining afterwards
    // would then hold the command with no Release to come.
    Retain();
    const auto handle =
        run.context->GetWorld().Routines().Start(Watch(shared_from_this(), std::move(routine), true));
    run.routines.push_back(handle);
    return handle;
}

Routine Command::Watch(std::shared_ptr<Command> self, Routine routine, bool toRelease) {
    try {
        co_await std::move(routine);
    } catch (...) {
        self->EndByError();
        co_return;
    }
    if (toRelease) self->Release();
}

// --- Waiting that ends from outside

void HeldCommands::End(enum Until until, bool asFailed) {
    // A copy, because ending a command removes its entry from the list being searched.
    std::vector<std::shared_ptr<Command>> ended;
    for (const Held& held : commands)
        if (held.until == until) ended.push_back(held.command);
    for (const auto& command : ended) {
        if (!command->run.isRetained) continue; // one of the others has ended it
        command->Cut();
        command->End(asFailed);
    }
}

} // namespace pino
