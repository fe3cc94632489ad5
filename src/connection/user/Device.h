#pragma once
#include <string>

namespace pino {

class AppConfig;
class CookieService;

// What the backend knows a device by: a random text, made at the first call.
std::string DeviceToken(CookieService& cookies);
// Client, model, name and system, for its support: Base64, escaped for addresses.
std::string DeviceInfo(const AppConfig& config);

} // namespace pino
