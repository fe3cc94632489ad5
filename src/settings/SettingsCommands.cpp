#include "settings/SettingsCommands.h"

#include "connection/preferences/CookieService.h"
#include "connection/user/WelcomeData.h"
#include "wiring/EventDispatcher.h"

namespace pino {

void ReadSettingsCommand::Execute() {
    settings->Read(Data<WelcomeAnswer>().At("userSettings"));
    // The player agreed to the store's policy, which has the terms in it, before there was an account.
    if (!settings->AreTermsConfirmed() && cookies->GetBool(CookieType::GOOGLE_POLICY))
        dispatcher->Dispatch(SettingsEvent::CHANGE_ACCEPT_TERMS, true);
}

} // namespace pino
