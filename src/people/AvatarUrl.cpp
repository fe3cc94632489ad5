/*
 * Turns what the service told of a picture into the request that fetches it. An empty text, "null"
 * and "0" ask for version 0, an address lends its `v` parameter, and other texts end in an empty
 * result.
 */
#include "people/AvatarUrl.h"

#include "net/Http.h"

namespace pino {

std::string AvatarUrl(std::string_view gateway, const AvatarQuery& query) {
    std::string version;
    const std::string_view known = query.avatarUrl;
    if (known.empty() || known == "null" || known == "0")
        version = "0";
    else if (IsWebAddress(known))
        version = HttpRequest{.url = std::string(known)}.Query("v");
    else
        return {};

    // For a bot "bot12" becomes "12". Each search starts at the front again, so a "bot" that an
    // erasure joins together goes too.
    std::string uid(query.uid);
    if (query.isBot)
        for (std::size_t at; (at = uid.find("bot")) != uid.npos;) uid.erase(at, 3);
    std::vector<std::pair<std::string, std::string>> fields{{"uid", uid},
                                                            {"gameId", "8"},
                                                            {"size", "128"},
                                                            {"isNpc", query.isBot ? "1" : "0"},
                                                            {"status", std::to_string(query.status)}};
    if (query.isMirror) fields.emplace_back("mirror", "1");
    if (!version.empty()) fields.emplace_back("v", version);
    return std::string(gateway) + "avatar_get.php?" + WriteForm(fields);
}

} // namespace pino
