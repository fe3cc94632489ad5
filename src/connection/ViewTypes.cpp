/*
 * Ties the popup views for login, registration, consent and connection trouble to the names under
 * which they are registered.
 */
#include "connection/ViewTypes.h"

#include "connection/login/Claiming.h"
#include "connection/login/ConnectingPopup.h"
#include "connection/login/Consent.h"
#include "connection/login/LoginErrors.h"
#include "connection/login/LoginPopups.h"
#include "connection/login/RegisterPopups.h"
#include "connection/server/ConnectionPopups.h"

namespace pino {

void RegisterConnectionTypes(ComponentTypes& types) {
    // The name is a text of its own: renaming a class leaves it as it was, and the compiler does
    // not notice when the two differ.
    types.Register<AskForExistingProfilePopupView>("AskForExistingProfilePopupView");
    types.Register<BadConnectionPopupView>("BadConnectionPopupView");
    types.Register<BannedPopupView>("BannedPopupView");
    types.Register<CmpMotivationPopupView>("CmpMotivationPopupView");
    types.Register<ConnectingPopupView>("ConnectingPopupView");
    types.Register<ForgotPasswordPopupView>("ForgotPasswordPopupView");
    types.Register<LoginPopupView>("LoginPopupView");
    types.Register<NoConnectionPopupView>("NoConnectionPopupView");
    types.Register<RegisterPopupView>("RegisterPopupView");
    types.Register<SaveProfilePopupView>("SaveProfilePopupView");
}

} // namespace pino
