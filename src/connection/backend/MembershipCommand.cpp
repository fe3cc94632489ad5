/*
 * Adds a popup that offers a restart when no answer came, then hands every failure to the base
 * handler.
 */
#include "connection/backend/MembershipCommand.h"

#include "core/popups/ErrorPopup.h"
#include "core/popups/MessagePopupView.h"

namespace pino {

void MembershipCommand::OnError(int errorCode) {
    if (errorCode == -1) ShowError(*world, "lang/generic/unknown_outcome").SetAction(PopupAction::RESTART);
    BackendRequestCommand::OnError(errorCode);
}

} // namespace pino
