/*
 * Parses dotted version numbers and reads the service's document about accepted clients.
 * Version::Parse yields the list of numbers that the comparison operators work on, and
 * AppVersions::Read uses it for the general version and for the one required of this client's
 * store.
 */
#include "core/config/AppVersions.h"

#include <charconv>
#include <fmt/ranges.h>
#include <nlohmann/json.hpp>

#include "base/Json.h"

namespace pino {

std::optional<Version> Version::Parse(std::string_view text) {
    Version version;
    const char *next = text.data(), *end = next + text.size();
    // Each round takes one number and then needs the end or a dot. "1.0.7" gives 1, 0 and 7;
    // "1..2" and "1." fail because no digit follows the dot, and a number too large for an int
    // fails too.
    while (true) {
        int number = -1;
        const auto [after, error] = std::from_chars(next, end, number);
        if (error != std::errc() || number < 0) return {};
        version.numbers.push_back(number);
        if (after == end) break;
        if (*after != '.') return {};
        next = after + 1;
    }
    if (version.numbers.size() < 2 || version.numbers.size() > 4) return {};
    return version;
}

const Version& Version::OfThisProgram() {
    static const Version own = Parse(PROGRAM_VERSION).value(); // the build knows it
    return own;
}

std::string Version::ToString() const {
    return fmt::format("{}", fmt::join(numbers, "."));
}

bool AppVersions::Read(const std::string& document, ClientPlatform client) {
    const Json json = ParseJson(document);
    const auto store = [&]() -> std::string {
        switch (client) {
        case ClientPlatform::GOOGLE_PLAY: return "gp";
        case ClientPlatform::AMAZON: return "amazon";
        case ClientPlatform::IOS: return "ios";
        case ClientPlatform::WINSTORE: return "winstore";
        case ClientPlatform::HUAWEI: return "hw";
        default: return "desktop";
        }
    }();
    const std::string general = ReadText(json, "version");
    // Parse would refuse "-1", so it is replaced by 0.0.1, whose major number 0 means maintenance
    // below.
    const auto service = Version::Parse(general == "-1" ? "0.0.1" : general);
    if (!service) return false;
    isMaintenance = service->Major() == 0;
    // A missing or malformed entry becomes a version without numbers, which compares as older than
    // any parsed one.
    required = Version::Parse(ReadText(json, "version_" + store)).value_or(Version());
    download = ReadText(json, "download_" + store);
    return true;
}

} // namespace pino
