#include "login/ViewTypes.h"

#include "connection/server/ConnectionPopups.h"
#include "login/Claiming.h"
#include "login/ConnectingPopup.h"
#include "login/Consent.h"
#include "login/LoginErrors.h"
#include "login/LoginPopups.h"
#include "login/RegisterPopups.h"

namespace pino {

void RegisterConnectionTypes(ComponentTypes& types) {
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
