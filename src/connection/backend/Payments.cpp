#include "connection/backend/Payments.h"

#include "connection/server/IServer.h"
#include "core/popups/ErrorPopup.h"
#include "core/popups/MessagePopupView.h"

namespace pino {

void Payments::Send(const BackendRequest& request, BackendAnswer onComplete, BackendFailure onError, int cid) {
    backend->Send(request, std::move(onComplete), BackendFailure{this, [this, onError = std::move(onError), cid](int code) {
                      LookAgain(cid);
                      if (code == -1) TellNoAnswer(cid);
                      onError(code);
                  }},
                  BackendErrors::SHOWN_UNLESS_UNANSWERED);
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
