#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace pino {

// A link that leads into the client, such as "nomatter://?action=goto&scene=shop". Scheme, host and path do not count.
struct Deeplink {
    std::string originalLink;
    std::map<std::string, std::string, std::less<>> arguments;

    // None for what is no absolute link, or whose query is not key=value pairs with different keys.
    static std::optional<Deeplink> Read(std::string_view link);
    // The link that this one carries in "ref": a link that counts visits can wrap the one to follow.
    std::optional<Deeplink> Wrapped() const;
    // Empty when there is none.
    const std::string& Argument(std::string_view key) const;
    bool Has(std::string_view key) const { return arguments.contains(key); }
};

} // namespace pino
