#pragma once
#include <string>

#include "connection/preferences/CookieType.h"

namespace pino {

class AppConfig;
class CookieService;

// What this device has stored to name or prove itself. Too long a text comes from damaged preferences and counts as missing:
// the backend would refuse it for ever.
std::string ReadCredential(const CookieService& cookies, CookieType type);
// What the backend knows a device by: a random text, made at the first call.
std::string DeviceToken(CookieService& cookies);
// Client, model, name and system, for its support: Base64, escaped for addresses.
std::string DeviceInfo(const AppConfig& config);

} // namespace pino
