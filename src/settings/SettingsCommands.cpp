#include "settings/SettingsCommands.h"

#include <nlohmann/json.hpp>

#include "connection/preferences/CookieService.h"
#include "connection/user/LoginData.h"
#include "connection/user/WelcomeData.h"
#include "wiring/EventDispatcher.h"

namespace pino {

void ReadSettingsCommand::Execute() {
    const auto& answer = Data<WelcomeAnswer>();
    const std::string uid = ReadText(answer.At("player"), "uid");
    const bool isSame = std::exchange(settings->owner, uid) == uid;
    settings->session = loginData->session;
    if (isSame && (settings->IsModified() || settings->isOnItsWay)) settings->Tell();
    else Read(answer.At("userSettings"));
    // The player agreed to the store's policy, which has the terms in it, before there was an account.
    if (!settings->AreTermsConfirmed() && cookies->GetBool(CookieType::GOOGLE_POLICY))
        dispatcher->Dispatch(SettingsEvent::CHANGE_ACCEPT_TERMS, true);
}

// The program may have ended before an answer came.
void ReadSettingsCommand::Read(Json all) {
    const Json unsent = ParseJson(cookies->GetString(CookieType::UNSENT_SETTINGS));
    if (!unsent.is_object()) return settings->Read(all);
    if (!all.is_object()) all = Json::object();
    all.update(unsent);
    settings->Read(all);
    settings->NotSynchronized();
    dispatcher->Dispatch(SettingsEvent::UPDATE);
}

} // namespace pino
