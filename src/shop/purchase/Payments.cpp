#include "shop/purchase/Payments.h"

#include "base/Crypto.h"
#include "connection/backend/BackendResponseEvent.h"
#include "connection/backend/IBackend.h"
#include "runtime/World.h"
#include "wiring/EventDispatcher.h"

namespace pino {

std::string Payments::KeyOf(const std::string& thing) {
    std::string& key = keys[thing];
    if (key.empty()) key = SecureRandom::Letters(20);
    return key;
}

void Payments::Send(const std::string& thing, BackendRequest request, Callback<int> onDone) {
    world->Routines().Start(Ask(this, thing, std::move(request), std::move(onDone)));
}

Routine Payments::Ask(Ref<Payments> self, std::string thing, BackendRequest request, Callback<int> onDone) {
    constexpr int noAnswer = -1;
    int code = noAnswer;
    for (int tries = 0; tries < 2 && code == noAnswer; ++tries) {
        if (tries > 0) co_await Seconds(1);
        if (!self) co_return;
        const auto answer = std::make_shared<std::optional<int>>();
        self->backend->Send(request, BackendAnswer(answer.get(), [answer](const Json&) { *answer = 0; }),
                            BackendFailure(answer.get(), [answer](int error) { *answer = error; }), BackendErrors::QUIET);
        co_await Until([answer] { return answer->has_value(); });
        code = **answer;
    }
    if (!self) co_return;
    if (code != noAnswer) self->keys.erase(thing);
    if (code > 0) self->dispatcher->Dispatch(BackendResponseEvent::ERROR, code);
    if (code == noAnswer) self->dispatcher->Dispatch(BackendResponseEvent::ERROR);
    onDone(code);
}

} // namespace pino
