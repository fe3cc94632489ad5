/*
 * Wraps the caller's callbacks around one backend request. After a success the caller's callback
 * runs first and then, for a clan, its news is awaited. After a failure the game server is asked
 * for fresh data, a missing answer is told to the player, and the caller's callback runs last.
 */
#include "connection/backend/Payments.h"

#include "connection/server/IServer.h"
#include "connection/server/Questions.h"
#include "core/popups/ErrorPopup.h"
#include "core/popups/MessagePopupView.h"

namespace pino {

void Payments::Send(const BackendRequest& request, BackendAnswer onComplete, BackendFailure onError, int cid) {
    const auto complete = [this, onComplete = std::move(onComplete), cid](const Json& answer) {
        onComplete(answer);
        if (cid) questions->AwaitNews(ServerCommandTypes::CLAN_DATA_CHANGED, {Int(cid)});
    };
    const auto fail = [this, onError = std::move(onError), cid](int code) {
        LookAgain(cid);
        if (code == -1) TellNoAnswer(cid);
        onError(code);
    };
    // The backend stays silent on -1, because TellNoAnswer shows its own popup for that case.
    backend->Send(request, BackendAnswer{this, complete}, BackendFailure{this, fail}, BackendErrors::SHOWN_UNLESS_UNANSWERED);
}

void Payments::LookAgain(int cid) {
    server->Send(ServerCommandTypes::RELOAD_MY_USER);
    if (cid) server->Send(ServerCommandTypes::CLAN_DATA_CHANGED, TypedArray{Int(cid)});
}

void Payments::TellNoAnswer(int cid) {
    auto& popup = ShowError(*world, "lang/generic/unknown_outcome");
    if (!cid) popup.SetAction(PopupAction::RESTART); // a deck comes with the login only
}

} // namespace pino
