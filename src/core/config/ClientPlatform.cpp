/*
 * Translates between platforms, their short codes and the labels in language terms. All three
 * functions share one table, in which a platform's number is the index of its row.
 */
#include "core/config/ClientPlatform.h"

#include <span>

namespace pino {

namespace {

struct Row {
    std::string_view code, label;
};
// The order must be that of ClientPlatform: GOOGLE_PLAY is 2, and row 2 holds "gp". A new platform
// needs its row at the same place, or later ones get wrong codes.
constexpr Row rows[] = {
    {"", "unknown"},        {"android", "android"}, {"gp", "android"},
    {"bberry", "mobile"},   {"amazon", "android"},  {"ios", "ios"},
    {"fb", "fb"},           {"sa", "desktop"},      {"svz", "unknown"},
    {"avz", "unknown"},     {"desktop", "desktop"}, {"kongregate", "kongregate"},
    {"winphone", "mobile"}, {"steam", "unknown"},   {"winstore", "unknown"},
    {"hw", "unknown"},
};

} // namespace

std::string_view ClientCode(ClientPlatform platform) {
    const auto number = static_cast<std::size_t>(platform);
    return number < std::size(rows) ? rows[number].code : "";
}

ClientPlatform FindClientPlatform(std::string_view code) {
    // The others know no "hw" either: those players count as unknown everywhere.
    for (std::size_t number = 1; number < std::size(rows); ++number)
        if (rows[number].code == code && code != "hw") return ClientPlatform(number);
    return ClientPlatform::UNKNOWN;
}

std::string PlatformTerm(std::string_view code) {
    // Always a valid row, since the search returns UNKNOWN or the number of a row it has found.
    // "gp" gives "lang/platforms/android".
    const auto number = static_cast<std::size_t>(FindClientPlatform(code));
    return "lang/platforms/" + std::string(rows[number].label);
}

} // namespace pino
