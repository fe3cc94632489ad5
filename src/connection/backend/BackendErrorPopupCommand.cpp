/*
 * Turns an error event of the backend into a popup. The event carries a code, a text that says why
 * no answer came, or nothing; from this come first the code, then the words, and last the action
 * that some codes give to the popup already on the screen.
 */
#include "connection/backend/BackendErrorPopupCommand.h"

#include "connection/backend/BackendErrorType.h"
#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "core/config/ClientSetup.h"
#include "core/popups/ErrorPopup.h"
#include "core/popups/MessagePopupView.h"
#include "events/AppEvent.h"
#include "net/Http.h"
#include "runtime/SceneObject.h"

namespace pino {

// A code in the event wins. Without one, an unreachable backend counts as ERROR_LOGIN_REQUIRED,
// which makes Execute offer a logged-in player the restart with reload.
int BackendErrorPopupCommand::Code() const {
    if (const int* code = TriggeringEvent().FindData<int>()) return *code;
    return int(IsUnreachable() ? BackendErrorType::ERROR_LOGIN_REQUIRED : BackendErrorType::DEFAULT);
}

bool BackendErrorPopupCommand::IsUnreachable() const {
    const auto* reason = TriggeringEvent().FindData<std::string>();
    return reason && reason->find(http_errors::CANNOT_CONNECT) != reason->npos;
}

std::string BackendErrorPopupCommand::Term(BackendErrorType code) const {
    // The text is looked at before the code: Code has already made ERROR_LOGIN_REQUIRED of an
    // unreachable backend, which could otherwise be told as an expired page.
    if (IsUnreachable()) return "lang/login/login_popup/unreachable";
    if (TriggeringEvent().FindData<std::string>()) return "lang/errors/no_answer";
    const bool isOfPage = IsLoggedIn() && loginData->session == setup->launch.sessionId; // which alone can renew it
    if (code == BackendErrorType::ERROR_LOGIN_REQUIRED && isOfPage) return "lang/errors/page_expired";
    const std::string term = ToTerm(code); // none for a code of a newer service
    return term.empty() ? ToTerm(BackendErrorType::DEFAULT) : term;
}

void BackendErrorPopupCommand::Execute() {
    const auto code = BackendErrorType(Code());
    if (code == BackendErrorType::ERROR_APP_REVOKED) return;
    auto& popup = ShowError(*world, Term(code));
    popup.Object().SetName("POPUP_MESSAGE_BACKEND_ERROR");
    if (code == BackendErrorType::ERROR_CLAIM_ID_ALREADY_REGISTERED) {
        popup.SetAction(PopupAction::LOGOUT);
        popup.SetMode(MessagePopupMode::YES_NO);
        // The question outlasts the entry into a game, because its dismissal must still lead to
        // the restart in OnDismiss.
        popup.destroyOnGameEntered = false;
        popup.onDismiss.AddOnce(this, &BackendErrorPopupCommand::OnDismiss);
    }
    if (code == BackendErrorType::ERROR_LOGIN_REQUIRED && IsLoggedIn()) popup.SetAction(PopupAction::RESTART_AND_RELOAD);
    // It was founded after all, when nobody waited for the answer any more: only the login tells of it.
    if (code == BackendErrorType::ERROR_CLAN_USER_ALREADY_HAS_MAIN_CLAN && !user->MyClan()) popup.SetAction(PopupAction::RESTART);
}

bool BackendErrorPopupCommand::IsLoggedIn() const { return !loginData->session.empty(); }

void BackendErrorPopupCommand::OnDismiss() {
    dispatcher->Dispatch(AppEvent::RESTART);
}

} // namespace pino
