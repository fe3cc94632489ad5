#include "connection/server/Questions.h"

#include "base/Clock.h"
#include "connection/server/IServer.h"
#include "events/ServerEvent.h"

namespace pino {

namespace {

constexpr double patience = 15; // nobody waits longer for a list

} // namespace

void Questions::OnInjected() {
    dispatcher->AddListener(SocketEvent::CONNECTION_LOST, this, &Questions::Forget);
    dispatcher->AddListener(ServerEvent::DISCONNECT, this, &Questions::Forget);
}

bool Questions::Ask(ServerCommandTypes command, TypedArray arguments, Answer onAnswer) {
    if (!server->IsConnected()) return false;
    if (heard.insert(command).second)
        dispatcher->AddListener(command, this, [=, this](const Event& event) {
            const auto* answer = event.FindData<TypedArray>();
            Hear(command, answer ? *answer : TypedArray());
        });
    waiting[command].push_back({std::move(onAnswer), clock->FrameTime() + patience});
    server->Send(command, std::move(arguments));
    return true;
}

void Questions::Hear(ServerCommandTypes command, const TypedArray& answer) {
    auto& queue = waiting[command];
    while (!queue.empty() && queue.front().end < clock->FrameTime()) queue.pop_front();
    if (queue.empty()) return;
    const Answer first = std::move(queue.front().onAnswer);
    queue.pop_front();
    first(answer);
}

} // namespace pino
