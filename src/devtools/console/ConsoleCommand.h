#pragma once
#include <string>
#include <vector>

namespace pino {

enum class ConsoleCommandType {
    NONE = 0,
    KILL = 1,
    STATS = 2,
    TABLE = 3,
    CLEARCOOKIE = 4,
    COOKIE = 5,
    ADMIN = 6,
    RESTART = 7,
    INTERFACE = 8,
    MARKETING = 9,
    GAME = 10,
    QUALITY = 11,
    INFO = 12,
    THREADSAVE = 13,
    ERROR = 14,
    TIME_OUT = 15,
    FULLSCREEN = 16,
    SERVERSTATS = 17,
    TUTORIAL = 18,
    SCROLLSPEED = 19,
    LAYOUT = 20,
    RESOLUTION = 22,
    REPORT = 23,
    DATETEST = 24,
    CHEATS_DB = 25,
    CHEATS_POPUPS = 26,
    CHEATS_GAME = 27,
    TERMS = 28,
    AVATARS = 29,
    CUSTOMGAME = 30,
    GPREVIEW = 31,
    ABTEST = 32,
    ABTESTMODE = 33,
    AUTHTOKEN = 34,
    RATEUS = 35,
    ADJUSTTEST = 36,
    SALE = 37,
    CHEATS_INFOS = 38,
    INTERSTITIAL = 39,
    REWARDAD = 40,
    BANNER = 41,
    BANNERPOS = 42,
    BANNERHIDE = 43,
    PADDING = 45,
    ADVOLUME = 46,
    BRAZE_TRIGGER = 47,
    REWARDED_SLOT = 48,
    WELCOMEDATA = 49,
    DEEPLINK = 50,
    DEEPLINKBUY = 51,
    ADS_ERROR = 52,
    RESET_CONSENT = 53,
    CONSENT_FORM = 54,
    PRIVACY_FORM = 55,
    CONSENT_STATE = 56,
    CONSENT_UPDATE = 57,
    CONSENT_PREF = 58,
    SLOTS_UNAVAILABLE = 59,
    SLOTMACHINE_SET_RESULT = 60,
    RATEFLOW = 61,
    DELAY_PING = 62,
    FPS,
    REMINDERS,
    SERVER,
    HOLD
};

// What a developer asks of the running client: "quality 2". AppEvent::CONSOLE_COMMAND carries it.
struct ConsoleCommand {
    ConsoleCommandType type = ConsoleCommandType::NONE;
    std::vector<std::string> parameters = {};

    // A name in any letters, or a number, and what follows it between single blanks.
    static ConsoleCommand FromString(const std::string& text);
    // None when it is missing.
    const std::string* Parameter(std::size_t index) const {
        return index < parameters.size() ? &parameters[index] : nullptr;
    }
};

} // namespace pino
