#pragma once
#include <string>
#include <string_view>

namespace pino {

// Where a client runs, and from which store it came. The numbers are stored.
enum class ClientPlatform {
    UNKNOWN,
    ANDROID,
    GOOGLE_PLAY,
    BLACKBERRY,
    AMAZON,
    IOS,
    FACEBOOK,
    STANDALONE,
    STUDI_VZ,
    MEIN_VZ,
    DESKTOP,
    KONGREGATE,
    WINDOWS_PHONE,
    STEAM,
    WINSTORE,
    HUAWEI
};

// As it was built; a page in the browser tells more.
ClientPlatform PlatformOfThisProgram();

// The short code that requests bear, such as "gp". Empty for UNKNOWN.
std::string_view ClientCode(ClientPlatform platform);
// Exactly these codes, in lower case.
ClientPlatform FindClientPlatform(std::string_view code);
// The term that names another player's platform, by the code that the server tells.
std::string PlatformTerm(std::string_view code);

} // namespace pino
