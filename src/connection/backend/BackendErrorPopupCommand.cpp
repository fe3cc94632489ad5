#include "connection/backend/BackendErrorPopupCommand.h"

#include "connection/backend/BackendErrorType.h"
#include "core/popups/ErrorPopup.h"
#include "core/popups/MessagePopupView.h"
#include "core/screens/TransitionService.h"
#include "events/AppEvent.h"
#include "net/Http.h"
#include "runtime/SceneObject.h"

namespace pino {

int BackendErrorPopupCommand::Code() const {
    if (const int* code = TriggeringEvent().FindData<int>()) return *code;
    const auto* reason = TriggeringEvent().FindData<std::string>();
    const bool isUnreachable = reason && reason->find(http_errors::CANNOT_CONNECT) != reason->npos;
    return int(isUnreachable ? BackendErrorType::ERROR_LOGIN_REQUIRED : BackendErrorType::DEFAULT);
}

void BackendErrorPopupCommand::Execute() {
    const auto code = BackendErrorType(Code());
    if (code == BackendErrorType::ERROR_APP_REVOKED) return;
    const std::string term = ToTerm(code); // none for a code of a newer service
    auto& popup = ShowError(*world, term.empty() ? ToTerm(BackendErrorType::DEFAULT) : term);
    popup.Object().SetName("POPUP_MESSAGE_BACKEND_ERROR");
    if (code == BackendErrorType::ERROR_CLAIM_ID_ALREADY_REGISTERED) {
        popup.SetAction(PopupAction::LOGOUT);
        popup.SetMode(MessagePopupMode::YES_NO);
        popup.onDismiss.AddOnce(this, &BackendErrorPopupCommand::OnDismiss);
    }
    if (code == BackendErrorType::ERROR_LOGIN_REQUIRED) popup.SetAction(PopupAction::RESTART_AND_RELOAD);
}

void BackendErrorPopupCommand::OnDismiss() {
    dispatcher->Dispatch(AppEvent::RESTART);
}

} // namespace pino
