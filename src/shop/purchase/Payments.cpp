/*
 * Sends purchases to the backend and tries a second time when no answer comes. Send starts Ask, a
 * routine that waits for the login, sends, waits for the answer and reports one code to onDone.
 * The map of keys ties this to KeyOf: Ask erases a key only after a real answer, so whoever calls
 * KeyOf again after a silence gets the same one.
 */
#include "shop/purchase/Payments.h"

#include "base/Crypto.h"
#include "connection/backend/BackendErrorType.h"
#include "connection/backend/BackendResponseEvent.h"
#include "connection/backend/IBackend.h"
#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "profile/inventory/Inventory.h"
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
    constexpr int noAnswer = -1, loggedOut = int(BackendErrorType::ERROR_LOGIN_REQUIRED);
    const std::string buyer = self->user->Uid();
    // Also true once self is gone: that ends the wait below at once, and the test after it leaves
    // the loop.
    const auto isLoggedIn = [self, buyer] { return !self || (!self->login->session.empty() && self->user->Uid() == buyer); };
    int code = noAnswer;
    for (int tries = 0; tries < 2 && (code == noAnswer || code == loggedOut); ++tries) {
        if (tries > 0) co_await Seconds(1);
        // Whoever has lost the connection is logged in again by himself.
        for (int seconds = 0; seconds < 20 && !isLoggedIn(); ++seconds) co_await Seconds(1);
        if (!self || !isLoggedIn()) break;
        const auto answer = std::make_shared<std::optional<int>>();
        self->backend->Send(request, BackendAnswer(answer.get(), [answer, self](const Json& success) {
                                // What a voucher has brought is known only now.
                                if (const std::string item = ReadText(success, "item"); self && !item.empty()) self->inventory->Receive(item);
                                *answer = 0;
                            }),
                            BackendFailure(answer.get(), [answer](int error) { *answer = error; }), BackendErrors::QUIET);
        // There is no time limit here: the wait ends when one of the two handlers has written the
        // answer.
        co_await Until([answer] { return answer->has_value(); });
        code = **answer;
    }
    if (!self) co_return;
    // After -1 or ERROR_LOGIN_REQUIRED the key stays for the next attempt. After 0 or another
    // error the next purchase of this thing draws a new one.
    if (code != noAnswer && code != loggedOut) self->keys.erase(thing);
    if (code > 0) self->dispatcher->Dispatch(BackendResponseEvent::ERROR, code);
    if (code == noAnswer) self->dispatcher->Dispatch(BackendResponseEvent::ERROR);
    onDone(code);
}

} // namespace pino
