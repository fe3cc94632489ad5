#include "settings/SettingsUpload.h"

#include <nlohmann/json.hpp>

#include "connection/preferences/CookieService.h"
#include "connection/user/LoginData.h"
#include "core/config/AppConfig.h"
#include "profile/ProfileRequests.h"
#include "profile/Settings.h"

namespace pino {

void SettingsUpdateCommand::Execute() {
    if (!settings->IsModified() || !backend) return; // none at the program's end
    if (loginData->session.empty() || loginData->session != settings->session) return;
    constexpr const char* chats[] = {"true", "false", "quickchat"};
    const Json data = {
        {"showHostSkin", settings->UsesHostSkin()},
        {"termsConfirmed", settings->AreTermsConfirmed()},
        {"card_deck", int(settings->Deck())},
        {"chatStatus", chats[int(settings->Chat())]},
        {"minislotsBet", settings->MiniSlotsBet()},
        {"hideTutorialQuestion", settings->HidesTutorialQuestion()},
        {"quickPlayMaxBet", settings->QuickPlayMaxBet()},
        {"quickPlayPlayers", settings->QuickPlayPlayers()},
        {"quickPlayAllowCustomRules", settings->QuickPlayAllowsCustomRules()},
        {"suitOrder", ToSuitOrder(settings->SortMode())},
        {config->IsMobileFlow() ? "mobileSoundSetting" : "desktopSoundSetting", int(settings->Sound())}};
    cookies->SetString(CookieType::UNSENT_SETTINGS, data.dump());
    if (settings->isOnItsWay) return;
    settings->Synchronized();
    settings->isOnItsWay = true;
    Send(SettingsUpdateParameters{{data.dump()}});
}

void SettingsUpdateCommand::OnComplete(const Json&) {
    if (!settings->IsModified()) cookies->SetString(CookieType::UNSENT_SETTINGS, "");
    Release();
    GoOn(settings->IsModified());
}

void SettingsUpdateCommand::OnError(int errorCode) {
    const bool hasChanged = settings->IsModified(); // else the service would hear the same again and again
    settings->NotSynchronized();
    Fail();
    GoOn(hasChanged);
    if (errorCode == -1 && !hasChanged) StartRoutine(TryLater()); // nobody has heard it
}

Routine SettingsUpdateCommand::TryLater() {
    co_await RealSeconds(30);
    Repeat();
}

void SettingsUpdateCommand::GoOn(bool hasChanged) {
    settings->isOnItsWay = false;
    if (hasChanged) Repeat();
}

void SettingsUpdateCommand::Repeat() { dispatcher->Dispatch(SettingsEvent::UPDATE); }

} // namespace pino
