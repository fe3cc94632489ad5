/*
 * Reads a service message into a config: FromJson takes the settings loosely, and FromService adds
 * action, code and term and decides whether there is anything to show. Values later gives the
 * parameters to the text.
 */
#include "core/popups/MessagePopupConfig.h"

#include <nlohmann/json.hpp>

#include "base/Encoding.h"
#include "base/Json.h"
#include "base/Log.h"
#include "people/PlayerInfo.h"
#include "runtime/text/Localisation.h"

namespace pino {

namespace {

std::string TextOf(const Json& value) {
    // dump would put quotes around a string, so strings are taken as they are: 5 and "5" both
    // become the text 5.
    return value.is_string() ? value.get<std::string>() : value.is_null() ? std::string() : value.dump();
}

// Numbers also come as texts. What is no whole number counts as 0.
std::int64_t NumberOf(const Json& value) { return ToWhole<std::int64_t>(TextOf(value)).value_or(0); }

} // namespace

MessagePopupConfig MessagePopupConfig::FromJson(const std::string& text) {
    MessagePopupConfig config;
    if (text.empty()) return config;
    const Json json = ParseJson(text);
    // Empty settings are allowed and return above; broken ones throw, also out of FromService.
    if (json.is_discarded()) throw std::invalid_argument("a message's settings are no JSON");
    // A missing key, or settings that are no object, give null, which is read as an empty text, as
    // 0 or as no parameters.
    const auto value = [&](const char* key) { return json.is_object() ? json.value(key, Json()) : Json(); };
    config.link = TextOf(value("link"));
    config.imageUrl = TextOf(value("imageUrl"));
    config.deeplink = TextOf(value("deeplink"));
    config.dismissDeeplink = TextOf(value("dismissDeeplink"));
    // Not checked here: IconView gives a number beyond its table the first look.
    config.icon = static_cast<IconType>(NumberOf(value("icon")));
    config.locationId = static_cast<std::uint32_t>(NumberOf(value("locationId")));
    config.deltaChips = static_cast<std::int32_t>(NumberOf(value("deltaChips")));
    if (const Json player = value("player"); player.is_object()) config.player = PlayerInfo::Read(player, true);
    // A single value that is no list counts as one parameter.
    for (const Json& parameter : value("messageParams")) config.messageParams.push_back(TextOf(parameter));
    return config;
}

// Whole numbers are passed on as numbers: "250" becomes 250, while "gold" stays a text. A
// deltaChips of -500 gives 500; it is widened before its sign is dropped, as the lowest 32-bit
// number has no positive counterpart.
TextValues MessagePopupConfig::Values() const {
    std::vector<TextValues::Item> values;
    for (const std::string& parameter : messageParams) {
        const auto number = ToWhole<std::int64_t>(parameter);
        values.push_back(number ? TextValues::Item(*number) : parameter);
    }
    // A message about chips may name their number only there.
    if (values.empty() && deltaChips != 0) values.emplace_back(std::abs(std::int64_t(deltaChips)));
    return TextValues().SetAll(values);
}

std::optional<MessagePopupConfig> MessagePopupConfig::FromService(const std::string& code, PopupAction action,
                                                                  const std::string& settings) {
    MessagePopupConfig config = FromJson(settings);
    config.action = action;
    config.messageCode = FindMessageCode(code);
    const bool isKnown = config.messageCode != MessageCode::NONE;
    // The second argument tells whether Values will have something to fill in.
    if (isKnown) config.messageTerm = MessageTerm(config.messageCode, !config.messageParams.empty() || config.deltaChips != 0);
    // With no term for the code, the first parameter serves as the term itself.
    if (config.messageTerm.empty() && !config.messageParams.empty()) config.messageTerm = config.messageParams[0];
    // An unknown code gets through only with a picture; a parameter that became its term is not
    // enough.
    if (!config.imageUrl.empty() || (isKnown && !config.messageTerm.empty())) return config;
    log::Warning("the service sent an unknown message: {}", code);
    return {};
}

} // namespace pino
