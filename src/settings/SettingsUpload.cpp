#include "settings/SettingsUpload.h"

#include <nlohmann/json.hpp>

#include "core/config/AppConfig.h"
#include "profile/ProfileRequests.h"
#include "profile/Settings.h"

namespace pino {

void SettingsUpdateCommand::Execute() {
    if (!settings->IsModified() || !backend) return; // none at the program's end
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
    Send(SettingsUpdateParameters{{data.dump()}});
    settings->Synchronized(); // what changes from here on goes with the next one
}

void SettingsUpdateCommand::OnError(int) {
    settings->NotSynchronized();
    Fail();
}

} // namespace pino
