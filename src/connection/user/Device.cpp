#include "connection/user/Device.h"

#include <fstream>
#include <sys/utsname.h>
#include <unistd.h>

#include "base/Crypto.h"
#include "base/Encoding.h"
#include "connection/preferences/CookieService.h"
#include "core/config/AppConfig.h"

namespace pino {

namespace {

utsname System() {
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
    return EscapeUrl(EncodeBase64(std::string(ClientCode(config.client)) + "-" + DeviceModel() + "-" +
                                  System().nodename + "-" + OperatingSystem()));
}

std::string ProcessorType() {
    std::ifstream file("/proc/cpuinfo");
    for (std::string line; std::getline(file, line);)
        if (const auto value = line.find(": "); line.starts_with("model name") && value != line.npos) return line.substr(value + 2);
    return {};
}

std::int64_t PhysicalMemory() { return std::int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGE_SIZE); }

std::int64_t UsedMemory() {
    std::int64_t all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return resident * sysconf(_SC_PAGE_SIZE);
}

} // namespace pino
