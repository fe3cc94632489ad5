/*
 * Matches answers to questions purely by their order. Ask queues a Question under its command
 * before sending it, Hear takes the front one off when an answer to that command comes, and
 * LimitWaiting and GiveUpAll tell the silence instead. A question that is given up keeps its place
 * in the queue for a while, marked by isGivenUp.
 */
#include "connection/server/Questions.h"

#include "connection/server/IServer.h"
#include "core/popups/IProgress.h"
#include "core/scenes/RoomModel.h"
#include "events/AppEvent.h"
#include "events/ServerEvent.h"
#include "runtime/World.h"

namespace pino {

void Questions::OnInjected() {
    dispatcher->AddListener(SocketEvent::CONNECTION_LOST, this, &Questions::GiveUpAll);
    dispatcher->AddListener(ServerEvent::DISCONNECT, this, &Questions::GiveUpAll);
}

void Questions::Ask(ServerCommandTypes command, TypedArray arguments, Answer onAnswer, Silence onSilence) {
    if (!server->IsConnected()) return onSilence();
    // One listener for each command, however often it is asked: a second would make Hear take two
    // questions off for one answer.
    if (heard.insert(command).second)
        dispatcher->AddListener(command, this, [=, this](const Event& event) {
            const auto* answer = event.FindData<TypedArray>();
            Hear(command, answer ? *answer : TypedArray());
        });
    const auto question = std::make_shared<Question>(std::move(onAnswer), std::move(onSilence));
    waiting[command].push_back(question);
    server->Send(command, std::move(arguments));
    world->Routines().Start(LimitWaiting(this, command, question));
}

void Questions::AwaitNews(ServerCommandTypes command, TypedArray arguments) {
    const auto answer = std::make_shared<AnswerProgress>();
    const auto end = [answer] { answer->isDone = true; };
    Ask(command, std::move(arguments), {this, end}, {this, end});
    if (!IsGameRoom(rooms->currentRoom)) dispatcher->Dispatch<std::shared_ptr<IProgress>>(AppEvent::LOAD_GENERIC, answer);
}

void Questions::Hear(ServerCommandTypes command, const TypedArray& answer) {
    auto& queue = waiting[command];
    if (queue.empty()) return;
    const auto first = queue.front();
    queue.pop_front();
    if (!first->isGivenUp) first->onAnswer(answer);
}

Routine Questions::LimitWaiting(Ref<Questions> questions, ServerCommandTypes command, std::weak_ptr<Question> open) {
    // A question answered after 12 seconds is already given up but still in the queue, so Hear
    // drops that answer instead of handing it to the next question.
    constexpr double patience = 10, latestAnswer = 15; // seconds; behind that it counts as lost
    co_await Seconds(patience);
    if (const auto question = open.lock()) question->GiveUp();
    co_await Seconds(latestAnswer - patience);
    if (questions) std::erase(questions->waiting[command], open.lock());
}

void Questions::GiveUpAll() {
    // The map is emptied first: onSilence may ask again, which would change it under this loop.
    for (const auto& [command, queue] : std::exchange(waiting, {}))
        for (const auto& question : queue) question->GiveUp();
}

} // namespace pino
