/*
 * Plain parameter structs for requests to the web service. Each joins a constant action, which
 * holds path and kind, with members that have defaults and a Fields method. Fields is a visitor:
 * it hands the name and value of each member to the callable it is given, so code that writes a
 * request needs to know nothing of the struct. The kind sets the reports, the background requests
 * and the one change apart.
 */
#pragma once
#include "connection/backend/BackendRequest.h"

namespace pino {

// What the client tells by itself: docs/privacy.md lists it for everybody.

struct LogParameters {
    // Being static, the action belongs to the type and is not among the members that a caller
    // fills.
    static constexpr BackendAction action{.name = "log", .kind = BackendAction::REPORT};
    std::string trace = {}, client = {};
    int category = 0, gameId = 0;
    std::string gv = {};
    // The quoted text is the name that the callable sees. Renaming a member leaves the request as
    // it is; changing the text does not.
    void Fields(auto&& field) const {
        field("trace", trace), field("client", client), field("category", category), field("gameId", gameId),
            field("gv", gv);
    }
};

// Callers can fill such a struct with designated initializers and leave the rest at its defaults.
// C++ wants these in the order of declaration, so moving a member can break a caller.
struct TrackDeviceInfoParameters {
    static constexpr BackendAction action{.name = "survey/hardware_setting", .kind = BackendAction::REPORT};
    std::string uid = {}, deviceToken = {}, deviceModel = {}, osVersion = {}, platform = {};
    int processorCount = 0;
    double screenHeight = 0, screenWidth = 0;
    bool isMobile = false;
    // A size counted in bytes outgrows a 32-bit int from 2 GiB on, hence the 64 bits.
    std::int64_t physicalMemorySize = 0;
    std::string cpuType = {}, graphicsDeviceName = {};
    int graphicsMemorySize = 0, graphicsShaderLevel = 0;
    std::string browserName = {}, browserVersion = {};
    // The built-in comma operator runs the calls from left to right, so the callable meets the
    // fields in the order written here.
    void Fields(auto&& field) const {
        field("uid", uid), field("deviceToken", deviceToken), field("deviceModel", deviceModel),
            field("osVersion", osVersion), field("platform", platform),
            field("processorCount", processorCount), field("screenHeight", screenHeight),
            field("screenWidth", screenWidth), field("isMobile", isMobile),
            field("physicalMemorySize", physicalMemorySize), field("cpuType", cpuType),
            field("graphicsDeviceName", graphicsDeviceName), field("graphicsMemorySize", graphicsMemorySize),
            field("graphicsShaderLevel", graphicsShaderLevel), field("browserName", browserName),
            field("browserVersion", browserVersion);
    }
};

struct TrackLoadingTimeParameters {
    static constexpr BackendAction action{.name = "survey/client_loading_time", .kind = BackendAction::REPORT};
    std::string uid = {}, deviceToken = {};
    // A time that nobody has set goes out as 0 and can't be told from a step that took no time.
    double analyticsInitTime = 0, bundleManifestTime = 0, gameLoadTime = 0, lobbyLoadTime = 0,
           roomJoinTime = 0;
    std::string clientVersion = {};
    void Fields(auto&& field) const {
        field("uid", uid), field("deviceToken", deviceToken), field("analyticsInitTime", analyticsInitTime),
            field("bundleManifestTime", bundleManifestTime), field("gameLoadTime", gameLoadTime),
            field("lobbyLoadTime", lobbyLoadTime), field("roomJoinTime", roomJoinTime),
            field("clientVersion", clientVersion);
    }
};

// Whole and floating numbers are mixed here. The callable sees the declared type, so changing a
// member's type can change how its value is written.
struct TrackPerformanceParameters {
    static constexpr BackendAction action{.name = "survey/hardware_performance", .kind = BackendAction::REPORT};
    std::string uid = {}, deviceToken = {};
    std::int64_t gcMemorySize = 0;
    double privateMemorySize = 0;
    std::int64_t availableDiskSpace = 0, availableMemorySize = 0, clientCacheSize = 0;
    double processorLoad = 0, applicationLoad = 0, userIdleTime = 0;
    int numThreads = 0;
    std::int64_t uploadVolume = 0, downloadVolume = 0;
    double frameRate = 0;
    std::string clientVersion = {};
    double sessionTime = 0;
    // The list repeats the members by hand: a new member needs a call here too, and the compiler
    // doesn't notice when it is lacking.
    void Fields(auto&& field) const {
        field("uid", uid), field("deviceToken", deviceToken), field("gcMemorySize", gcMemorySize),
            field("privateMemorySize", privateMemorySize), field("availableDiskSpace", availableDiskSpace),
            field("availableMemorySize", availableMemorySize), field("clientCacheSize", clientCacheSize),
            field("processorLoad", processorLoad), field("applicationLoad", applicationLoad),
            field("userIdleTime", userIdleTime), field("numThreads", numThreads),
            field("uploadVolume", uploadVolume), field("downloadVolume", downloadVolume),
            field("frameRate", frameRate), field("clientVersion", clientVersion),
            field("sessionTime", sessionTime);
    }
};

struct TrackRequestTimeParameters {
    static constexpr BackendAction action{.name = "survey/client_request_time", .kind = BackendAction::REPORT};
    std::string uid = {}, deviceToken = {};
    double requestBackendTime = 0, requestGameServerTime = 0;
    std::string clientVersion = {};
    void Fields(auto&& field) const {
        field("uid", uid), field("deviceToken", deviceToken), field("requestBackendTime", requestBackendTime),
            field("requestGameServerTime", requestGameServerTime), field("clientVersion", clientVersion);
    }
};

struct StoreAbTestParameters {
    static constexpr BackendAction action{.name = "account/store_ab_test_data", .kind = BackendAction::BACKGROUND};
    // The default is the text of an empty JSON list, so the field holds valid JSON even when
    // nobody fills it. JsonText is a type of its own, which lets the callable treat it differently
    // from ordinary text.
    JsonText data = {"[]"};
    void Fields(auto&& field) const { field("data", data); }
};

struct AddAdvertiserDataParameters {
    static constexpr BackendAction action{.name = "account/account_add_advertiser_data", .kind = BackendAction::BACKGROUND};
    std::string client = {}, attributionId = {}, amazonAdId = {}, googleAdId = {}, iosAdId = {};
    // Identifiers that were not filled in are handed over as empty text; nothing is left out here.
    void Fields(auto&& field) const {
        field("client", client), field("attributionId", attributionId), field("amazonAdId", amazonAdId),
            field("googleAdId", googleAdId), field("iosAdId", iosAdId);
    }
};

struct AdProviderDataParameters {
    static constexpr BackendAction action{.name = "account/ads_provider_data", .kind = BackendAction::BACKGROUND};
    // There is nothing to hand over, so the parameter has no name. The method is still needed by
    // generic code that calls Fields on whatever struct it gets.
    void Fields(auto&&) const {}
};

struct AdRevenueDataParameters {
    static constexpr BackendAction action{.name = "account/store_ads_revenue", .kind = BackendAction::BACKGROUND};
    // As text the amount reaches the callable with the digits the caller wrote, without the
    // rounding of a floating number.
    std::string value = {}, currencyCode = {};
    int type = 0;
    void Fields(auto&& field) const {
        field("value", value), field("currencyCode", currencyCode), field("type", type);
    }
};

struct RegisterNotificationTokenParameters {
    static constexpr BackendAction action{.name = "push_notifications/register_token", .kind = BackendAction::BACKGROUND};
    std::string token = {}, client = {};
    int apiVersion = 0;
    void Fields(auto&& field) const {
        field("token", token), field("client", client), field("apiVersion", apiVersion);
    }
};

struct ContentCardParameters {
    static constexpr BackendAction action{.name = "content_card/data", .kind = BackendAction::BACKGROUND};
    std::string uid = {};
    int gameId = 0;
    void Fields(auto&& field) const { field("uid", uid), field("gameId", gameId); }
};

struct ContentCardConsumedParameters {
    static constexpr BackendAction action{.name = "content_card/store_consumed_data", .kind = BackendAction::BACKGROUND};
    std::string cardId = {};
    // A plain number: its range is not checked here.
    int cardEvent = 0;
    void Fields(auto&& field) const { field("cardId", cardId), field("cardEvent", cardEvent); }
};

struct CheatsDatabaseParameters {
    // The only CHANGE among these structs.
    static constexpr BackendAction action{.name = "cheating/client_console", .kind = BackendAction::CHANGE};
    int type = 0;
    std::string value = {};
    void Fields(auto&& field) const { field("type", type), field("value", value); }
};

} // namespace pino
