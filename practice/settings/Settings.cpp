/*
 * Keeps a player's client settings as JSON text in his account and sends them back when he
 * returns. Update merges known names into that text, and Welcome lays it over a few defaults. The
 * text has to stay valid JSON, because both of them parse it.
 */
#include "practice/settings/Settings.h"

#include <nlohmann/json.hpp>

#include "practice/House.h"

namespace pino::practice {

using Json = nlohmann::json;

Settings::Settings(House& aHouse) : house(aHouse) {
    house.desk.OnAction("user/settings_update", this, &Settings::Update);
    house.desk.OnAction("account/update_lang", this, &Settings::UpdateLanguage);
    house.desk.OnWelcome(this, &Settings::Welcome);
}

void Settings::Update(const GatewayRequest& request, Json&) {
    static constexpr const char* names[]{"suitOrder",
                                         "card_deck",
                                         "termsConfirmed",
                                         "showHostSkin",
                                         "minislotsBet",
                                         "quickPlayMaxBet",
                                         "chatStatus",
                                         "quickPlayPlayers",
                                         "hideTutorialQuestion",
                                         "quickPlayAllowCustomRules",
                                         "mobileSoundSetting",
                                         "desktopSoundSetting"};
    const auto data = request.json.find("setting_data");
    if (data == request.json.end() || !data->is_object()) throw BackendErrorType::ERROR_UNKNOWN;
    Json settings = Json::parse(request.account->settings);
    // Goes through the known names, not through what was sent, so other keys are never stored. A
    // name that is absent keeps its old value.
    for (const char* name : names) {
        const auto value = data->find(name);
        if (value == data->end()) continue;
        // true becomes 1 and false 0. Whole numbers and strings of up to 31 bytes are kept as they
        // are; anything else is passed over without an error.
        if (value->is_boolean())
            settings[name] = int(value->get<bool>());
        else if (value->is_number_integer() ||
                 (value->is_string() && value->get_ref<const std::string&>().size() < 32))
            settings[name] = *value;
    }
    // With replace, broken UTF-8 in a string turns into replacement characters; by default dump
    // would throw on it.
    request.account->settings = settings.dump(-1, ' ', false, Json::error_handler_t::replace);
    house.accounts.Save(request.account->uid);
}

void Settings::UpdateLanguage(const GatewayRequest& request, Json&) {
    const std::string language = request.Text("lang", 8);
    request.account->language = language.empty() ? "en" : language;
    house.accounts.Save(request.account->uid);
}

void Settings::Welcome(const Account& account, Json& answer) {
    Json& settings = answer["userSettings"];
    settings["chatStatus"] = "true"; // until the player wants it otherwise
    // "{}" is the text of an account without any stored setting. Where no tutorial is offered,
    // such a player is not asked about it.
    if (account.settings == "{}" && !house.options.offersTutorial) settings["hideTutorialQuestion"] = 1;
    // Comes last, so that what the player has chosen wins over the defaults above.
    settings.update(Json::parse(account.settings));
}

} // namespace pino::practice
