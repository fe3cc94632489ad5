#include "settings/SettingsCommands.h"

#include "connection/preferences/CookieService.h"
#include "connection/user/WelcomeData.h"
#include "wiring/EventDispatcher.h"

namespace pino {

void ReadSettingsCommand::Execute() {
    const auto& answer = Data<WelcomeAnswer>();
    const std::string uid = ReadText(answer.At("player"), "uid");
    const bool isSame = std::exchange(settings->owner, uid) == uid;
    // What he has changed counts, though the service has not heard it yet.
    if (isSame && (settings->IsModified() || settings->isOnItsWay)) settings->Tell();
    else settings->Read(answer.At("userSettings"));
    // The player agreed to the store's policy, which has the terms in it, before there was an account.
    if (!settings->AreTermsConfirmed() && cookies->GetBool(CookieType::GOOGLE_POLICY))
        dispatcher->Dispatch(SettingsEvent::CHANGE_ACCEPT_TERMS, true);
}

} // namespace pino
