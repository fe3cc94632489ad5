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
    if (isSame && settings->IsModified()) settings->KeepUnsent();
    settings->session = loginData->session;
    Read(answer.At("userSettings"));
    // The player agreed to the store's policy, which has the terms in it, before there was an account.
    if (!settings->AreTermsConfirmed() && cookies->GetBool(CookieType::GOOGLE_POLICY))
        dispatcher->Dispatch(SettingsEvent::CHANGE_ACCEPT_TERMS, true);
}

// Program or session may have ended before an answer came. What the player has changed on another device since stays.
void ReadSettingsCommand::Read(Json all) {
    const Json unsent = ParseJson(cookies->GetString(CookieType::UNSENT_SETTINGS));
    const Json to = ParseJson(ReadText(unsent, "to"));
    std::vector<Json> from; // the service may have heard any of them
    for (const Json& record : Member(unsent, "from")) from.push_back(ParseJson(ToText(record)));
    cookies->SetString(CookieType::UNSENT_SETTINGS, "");
    settings->Read(all);
    const Json known = ParseJson(settings->known.back());
    Json changes = Json::object();
    for (const auto& [name, value] : known.items()) {
        const bool isFromHere = std::ranges::any_of(from, [&](const Json& record) { return Member(record, name) == value; });
        if (isFromHere && value != Member(to, name)) changes[name] = Member(to, name);
    }
    if (changes.empty()) return;
    if (!all.is_object()) all = Json::object();
    all.update(changes);
    settings->Read(all);
    settings->known = {known.dump()};
    settings->NotSynchronized();
    dispatcher->Dispatch(SettingsEvent::UPDATE);
}

} // namespace pino
