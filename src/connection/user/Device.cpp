/*
 * Reads and makes the texts by which this device is known. The token is kept in the preferences,
 * so that later calls return the same one.
 */
#include "connection/user/Device.h"

#include "base/Crypto.h"
#include "base/Encoding.h"
#include "base/Machine.h"
#include "connection/preferences/CookieService.h"
#include "core/config/AppConfig.h"

namespace pino {

std::string ReadCredential(const CookieService& cookies, CookieType type) {
    constexpr std::size_t longest = 1000;
    const std::string text = cookies.GetString(type);
    // Exactly 1000 bytes still pass; DeviceToken replaces a longer token as if none were stored.
    return text.size() > longest ? "" : text;
}

std::string DeviceToken(CookieService& cookies) {
    std::string token = ReadCredential(cookies, CookieType::WEBGL_DEVICE_TOKEN);
    if (token.empty()) {
        token = SecureRandom::Letters(150);
        cookies.SetString(CookieType::WEBGL_DEVICE_TOKEN, token);
    }
    return token;
}

std::string DeviceInfo(const AppConfig& config) {
    const Machine& machine = ThisMachine();
    // Base64 may hold +, / and =, which have their own meaning in an address.
    return EscapeUrl(EncodeBase64(std::string(ClientCode(config.client)) + "-" + machine.model + "-" + machine.name + "-" +
                                  machine.system));
}

} // namespace pino
