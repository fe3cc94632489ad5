#include "core/popups/PopupAction.h"

#include <vector>

#include "base/Encoding.h"

namespace pino {

namespace {

// Writes what may not stand in an address, and leaves what gives it its structure.
std::string EscapeAddress(const std::string& url) {
    constexpr std::string_view structure = ":/?#[]@!$&'()*+,;=";
    std::string escaped;
    for (const char c : url)
        escaped += structure.find(c) == structure.npos ? EscapeUrl({&c, 1}) : std::string(1, c);
    return escaped;
}

} // namespace

std::string BuildDeeplink(std::span<const std::pair<std::string, std::string>> values) {
    std::string link = "dl://?";
    for (const auto& [key, value] : values) {
        if (link.back() != '?') link += '&';
        link += EscapeUrl(key) + '=' + EscapeUrl(value);
    }
    return link;
}

std::string ToDeeplink(PopupAction action, const std::string& url) {
    using Values = std::vector<std::pair<std::string, std::string>>;
    const auto goTo = [](const std::string& scene, const std::string& category = {}) {
        Values values{{"action", "goto"}, {"scene", scene}};
        if (!category.empty()) values.emplace_back("category", category);
        return BuildDeeplink(values);
    };
    switch (action) {
        case PopupAction::INVITE:
            return BuildDeeplink(Values{{"action", "INVITE"}});
        case PopupAction::LINK:
            // Escaped twice on purpose: EscapeAddress keeps the & and = of the address, and
            // BuildDeeplink then escapes them, so that they do not split the deeplink.
            return BuildDeeplink(Values{{"action", "link"}, {"url", EscapeAddress(url)}});
        case PopupAction::PREMIUM:
        case PopupAction::BUY_WITH_CHIPS:
            return goTo("SHOP", "PREMIUM");
        case PopupAction::SALE:
            return goTo("SHOP", "SPECIAL");
        case PopupAction::CHIPS:
            return goTo("SHOP", "CHIP");
        case PopupAction::RESTART:
        case PopupAction::RESTART_AND_RELOAD:
            return BuildDeeplink(Values{{"action", "restart"}});
        case PopupAction::TABLE_QUICKJOIN:
            return BuildDeeplink(Values{{"action", "quickjoin"}});
        case PopupAction::MINISLOTS:
            return goTo("SLOTMACHINE");
        case PopupAction::MY_PROFILE:
            return goTo("profile");
        // TUTORIAL or LOGOUT, for example, have no link. The mediator then sends the action with
        // an empty one.
        default:
            return {};
    }
}

} // namespace pino
