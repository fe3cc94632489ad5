/*
 * Maps platforms to the localisation terms whose texts are store addresses, and shortens an
 * address for print. The two term functions return keys, not addresses, so their results still
 * have to be translated.
 */
#include "core/links/Links.h"

#include "net/Http.h"

namespace pino {

std::string RateLinkTerm(ClientPlatform platform) {
    using enum ClientPlatform;
    switch (platform) {
        case GOOGLE_PLAY:
        case STANDALONE:
        case DESKTOP:
            return "game/links/rate/gp";
        case AMAZON:
            return "game/links/rate/amazon";
        case IOS:
            return "game/links/rate/ios";
        case WINSTORE:
            return "game/links/rate/uwp";
        case HUAWEI:
            return "game/links/rate/huawei";
        default:
            return {};
    }
}

std::string GameLinkTerm(ClientPlatform platform, std::string_view game) {
    // HUAWEI and "pinochle" give "lang/games/pinochle/huawei".
    const std::string prefix = "lang/games/" + std::string(game) + "/";
    using enum ClientPlatform;
    switch (platform) {
        case GOOGLE_PLAY:
        case AMAZON:
        case IOS:
        case FACEBOOK:
        case STANDALONE:
        case DESKTOP:
        case WINSTORE:
            return prefix + std::string(ClientCode(platform));
        case HUAWEI:
            return prefix + "huawei";
        default:
            return prefix + "fallback"; // the website
    }
}

std::string CleanUrl(std::string_view url) {
    std::string text(url);
    // Spaces go first, so that a leading one cannot hide the scheme. The query goes before the
    // slash, so that "example/play/?id=3" ends as "example/play".
    std::erase_if(text, [](unsigned char c) { return std::isspace(c); });
    if (IsWebAddress(text)) text.erase(0, text.find("//") + 2);
    // erase throws for a position beyond the size, so npos has to become the size.
    text.erase(std::min(text.find_first_of("#?"), text.size()));
    if (text.ends_with('/')) text.pop_back();
    return text;
}

} // namespace pino
