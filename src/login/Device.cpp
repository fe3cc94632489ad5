/*
 * Describes the device for requests. The token is random, made at the first call and then kept in
 * the cookies; the other texts come from uname at each call.
 */
#include "login/Device.h"

#include <sys/utsname.h>

#include "base/Crypto.h"
#include "base/Encoding.h"
#include "connection/preferences/CookieService.h"
#include "core/config/AppConfig.h"

namespace pino {

namespace {

utsname System() {
    // Zeroed, so that the names are empty strings should uname fail without filling them.
    utsname names{};
    uname(&names);
    return names;
}

} // namespace

std::string DeviceToken(CookieService& cookies) {
    std::string token = cookies.GetString(CookieType::WEBGL_DEVICE_TOKEN);
    if (token.empty()) {
        token = SecureRandom::Letters(150);
        cookies.SetString(CookieType::WEBGL_DEVICE_TOKEN, token);
    }
    return token;
}

std::string DeviceModel() {
    return System().machine;
}

std::string OperatingSystem() {
    const utsname names = System();
    return std::string(names.sysname) + " " + names.release;
}

std::string DeviceInfo(const AppConfig& config) {
    // Standard Base64 can contain +, / and =, so the escaping has to come after it.
    return EscapeUrl(EncodeBase64(std::string(ClientCode(config.client)) + "-" + DeviceModel() + "-" +
                                  System().nodename + "-" + OperatingSystem()));
}

} // namespace pino
