#include <gtest/gtest.h>

#include "base/AssetFiles.h"
#include "connection/preferences/CookieService.h"
#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "core/links/KavrinShare.h"
#include "core/links/WebService.h"
#include "core/scenes/RoomModel.h"
#include "devtools/outside/OutsideStandIns.h"
#include "events/AppEvent.h"
#include "events/LegalEvent.h"
#include "events/PlayerEvent.h"
#include "events/PremiumTour.h"
#include "events/ProfileEvent.h"
#include "events/ServerEvent.h"
#include "events/ShopEvent.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "marketing/ads/AdService.h"
#include "marketing/measuring/PerformanceTracker.h"
#include "practice/Features.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Localisation.h"
#include "shop/catalogue/ShopService.h"
#include "shop/purchase/PurchaseRequest.h"
#include "support/ClientDriver.h"
#include "wiring/BaseContext.h"

namespace pino {
namespace {

using Mood = OutsideStandIns::Mood;

ClientSetup With(OutsideStandIns& outside) {
    return {.language = "en", .bindOutside = [&](BaseContext& context) { outside.Bind(context); }};
}

void Login(ClientDriver& driver) {
    driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 15);
    driver.WaitFor("Text_Chips", 30);
    driver.Run(1);
}

TEST(OutsideServices, HoldNobodyUp) {
    for (const auto mood : {Mood::LATE, Mood::SILENT, Mood::BROKEN})
        for (const bool isAllowed : {false, true}) {
            SCOPED_TRACE(EnumValue(mood).Member() + (isAllowed ? ", allowed" : ""));
            OutsideStandIns outside(mood);
            ClientDriver driver(With(outside), PracticeOptions{.chips = 100000});
            driver.Shared<IAnalyticsService>().SetActive(isAllowed);
            Login(driver);
            driver.Dispatch(LegalEvent::LOAD_DATA_SEND, std::string("me@example.org")); // his data are his, whoever fails
            driver.Click("POPUP_MESSAGE/Button_OK", 10);
            const KavrinProduct* offer = driver.Shared<ShopService>().GetRepresentative("adFree168");
            driver.Dispatch(ShopEvent::PURCHASE_REQUEST, std::make_shared<PurchaseRequest>(*offer));
            driver.Click("POPUP_PAYMENT/Button_Buy");
            driver.Click("POPUP_PURCHASE_SUCCESS/Button_OK", 10);
            driver.Click("Button_Quickjoin");
            EXPECT_TRUE(driver.RunUntil([&] { return driver.Shared<RoomModel>().currentRoom == RoomType::GAME; }, 60));
            driver.Service().PutIntoRoom(*driver.Service().FindPlayer(driver.Shared<IServer>().MyName()), "lobby");
            driver.WaitFor("Button_Quickjoin", 20);
        }
}

TEST(OutsideServices, DeleteNobodyElseWhenTheyAreSlow) {
    OutsideStandIns outside(Mood::SILENT);
    ClientDriver driver(With(outside));
    Login(driver);
    driver.Dispatch(LegalEvent::CLEAR_DATA);
    driver.Click("POPUP_MESSAGE/Button_OK");
    driver.Dispatch(ProfileEvent::LOGOUT);
    driver.Click("POPUP_LOGIN/Button_Anonymous_Login");
    driver.WaitFor("Text_Chips", 4); // the first request still waits for the device's ids
    driver.Run(8);
    EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE")) << "the account is deleted";
}

TEST(OutsideServices, HearWhatThePlayerAllows) {
    OutsideStandIns outside;
    ClientDriver driver(With(outside));
    auto& analytics = driver.Shared<IAnalyticsService>();
    Login(driver);
    EXPECT_TRUE(outside.Has("collect nothing"));
    EXPECT_FALSE(outside.Has("login_finish method=anonymous"));
    EXPECT_FALSE(outside.Has("attributed"));
    EXPECT_FALSE(outside.Has("ids"));

    analytics.SetActive(true);
    analytics.Track(AnalyticsEventType::ROUNDS_PLAYED_5, {{TrackingGenericParameter::NUM_ROUNDS, "5"}});
    EXPECT_TRUE(outside.Has("rounds_played_5 num_rounds=5"));
    driver.Dispatch(AppEvent::PREMIUM_TOUR, PremiumTourData{PremiumTriggerType::CHAT, PremiumTourType::RULES});
    EXPECT_TRUE(outside.Has("premium_tour_start from=chat page=rules"));
    analytics.SetActive(false);
    analytics.Track(AnalyticsEventType::CHIPS_NOT_ENOUGH);
    EXPECT_FALSE(outside.Has("chips_not_enough"));
}

// Desktops invite by the social network's dialog; phones, and whoever has no dialog that works, by a picture.
TEST(OutsideServices, ShowTheGameToFriends) {
    for (const auto& [mood, isMobile] : {std::pair(Mood::WORKING, false), {Mood::WORKING, true}, {Mood::BROKEN, false}}) {
        OutsideStandIns outside(mood);
        ClientDriver driver(With(outside));
        driver.client.GetWorld().System<Screen>().SetMobile(isMobile);
        Login(driver);
        bool isPicture = false;
        driver.client.GetWorld().System<KavrinShare>().onShare = [&](const auto&) { return isPicture = true; };
        driver.Dispatch(PlayerEvent::INVITE_FRIENDS);
        driver.Run(1);
        const bool hasDialog = mood == Mood::WORKING && !isMobile;
        EXPECT_EQ(isPicture, !hasDialog);
        if (!hasDialog) continue;
        driver.Click("POPUP_MESSAGE/Button_OK");
        EXPECT_TRUE(outside.Has("shared https://network.example/pinochle/"));
        driver.Click("POPUP_MESSAGE/Button_OK"); // it is there
    }
    ClientDriver driver(ClientSetup{.language = "en", .socialPage = {.dialog = "https://network.example/dialog/share", .appId = 7}});
    std::string opened;
    driver.client.GetWorld().System<WebService>().onOpen = [&](const std::string& url) { opened = url; };
    Login(driver);
    driver.Dispatch(PlayerEvent::INVITE_FRIENDS);
    EXPECT_EQ(opened, "https://network.example/dialog/share?app_id=7&display=popup&href=https%3A%2F%2Fnetwork.example%2Fpinochle%2F");
}

// What a newcomer does until he sits at his own table, as statistics see it.
TEST(OutsideServices, CountWhatPlayersDo) {
    OutsideStandIns outside;
    ClientDriver driver(With(outside), PracticeOptions{.chips = 1000});
    driver.Shared<IAnalyticsService>().SetActive(true);
    Login(driver);
    driver.Click("Button_Create_Table");
    driver.Click("Button_Create");
    driver.Click("POPUP_FIRST_TIME_TABLE_CREATION/Button_OK");
    EXPECT_TRUE(driver.RunUntil([&] { return outside.Has("lifetime_table_start"); }, 60));
    const std::vector<std::string> expected{
        "game_table_create num_players=3 num_rounds=3 required_chips=1 required_trust=0 required_experience=0 privacy=public payout=2",
        "virtual_cashflow_spend category=tables virtual_amount=-1 item_name=entry_fee",
        "game_table_start num_players=3 num_rounds=3 required_chips=1 required_trust=0 required_experience=0 privacy=public payout=2",
        "lifetime_table_start"};
    EXPECT_TRUE(outside.Has("ids"));
    const auto first = std::ranges::find(outside.heard, expected.front());
    EXPECT_EQ(std::vector(first, std::ranges::find(first, outside.heard.end(), expected.back()) + 1), expected);

    // The first rounds count once, however often the service tells of them.
    outside.heard.clear();
    driver.Shared<IAnalyticsService>().TrackOnce(AnalyticsEventType::LIFETIME_TABLE_START); // was counted
    for (const int rounds : {4, 5, 5, 6}) driver.Shared<KavrinUser>().SetRoundsPlayed(rounds);
    EXPECT_EQ(outside.heard, (std::vector<std::string>{"attributed", "rounds_played_5 num_rounds=5"}));
}

TEST(OutsideServices, AdvertiseAfterAGameAndOnlyWhileThePlayerAgrees) {
    OutsideStandIns outside(Mood::EMPTY);
    ClientDriver driver(With(outside), PracticeOptions{.chips = 1000, .premiumDays = 0});
    driver.client.GetWorld().System<Screen>().SetMobile(true);
    Login(driver);
    outside.mood = Mood::WORKING;
    const auto playAGame = [&] {
        driver.Click("Button_Quickjoin");
        ASSERT_TRUE(driver.RunUntil([&] { return driver.Shared<RoomModel>().currentRoom == RoomType::GAME; }, 60));
        driver.Run(2);
        driver.Dispatch(ServerCommandTypes::GAME_RESULT, TypedArray{false});
        driver.Run(2);
        outside.heard.clear();
        driver.Service().PutIntoRoom(*driver.Service().FindPlayer(driver.Shared<IServer>().MyName()), "lobby");
        driver.WaitFor("Button_Quickjoin", 30);
        driver.Run(5);
    };
    playAGame();
    EXPECT_TRUE(outside.Has("show practice0"));

    driver.Shared<IAdService>().ShowPrivacyOptions({&outside, [] {}});
    driver.Click("POPUP_MESSAGE/Button_NO");
    driver.Run(1);
    EXPECT_TRUE(outside.Has("1301 may not know"));
    driver.Run(61); // the pause between two
    playAGame();
    for (const std::string& each : outside.heard) EXPECT_TRUE(each.find("practice") == each.npos) << each;
}

TEST(OutsideServices, AskAgainOnceTheConsentIsForgotten) {
    OutsideStandIns outside(Mood::ASKING);
    ClientDriver driver(With(outside));
    driver.client.GetWorld().System<Screen>().SetMobile(true);
    driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 15);
    driver.WaitFor("POPUP_CMP_MOTIVATION", 30);
    driver.Run(70); // he takes longer than any login
    driver.Click("POPUP_CMP_MOTIVATION/Button_Continue");
    driver.Click("POPUP_MESSAGE/Button_OK"); // the framework's form
    driver.Run(1);
    driver.Click("POPUP_MESSAGE/Button_OK"); // the system's question
    driver.WaitFor("Text_Chips", 30);
    const auto after = [&](auto from, const char* what) { return std::find(from, outside.heard.end(), what); };
    const auto token = after(after(outside.heard.begin(), "user"), "token");
    EXPECT_NE(after(token, "consent form"), outside.heard.end()) << "each has its turn";
    auto& ads = dynamic_cast<AdService&>(driver.Shared<IAdService>());
    EXPECT_TRUE(ads.IsExisting(AdId::REWARDED_VIDEO));
    ads.ForgetConsent();
    EXPECT_FALSE(ads.IsExisting(AdId::REWARDED_VIDEO));
    driver.Dispatch(AppEvent::RESTART);
    driver.WaitFor("POPUP_CMP_MOTIVATION", 30);
    driver.Dispatch(ProfileEvent::LOGOUT);
    driver.WaitFor("POPUP_LOGIN");
}

TEST(OutsideServices, LetThePlayerInWhoseAnswerIsLost) {
    OutsideStandIns outside(Mood::ASKING);
    ClientDriver driver(With(outside));
    driver.client.GetWorld().System<Screen>().SetMobile(true);
    driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 15);
    driver.Click("POPUP_CMP_MOTIVATION/Button_Continue", 30);
    driver.WaitFor("POPUP_MESSAGE");
    outside.mood = Mood::SILENT;
    driver.Click("POPUP_MESSAGE/Button_OK");
    driver.WaitFor("Text_Chips", 70);
}

// The question goes, and the login goes on.
TEST(OutsideServices, LetThePlayerInWhomATableCalls) {
    OutsideStandIns outside(Mood::ASKING);
    ClientDriver driver(With(outside));
    driver.client.GetWorld().System<Screen>().SetMobile(true);
    driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 15);
    driver.WaitFor("POPUP_CMP_MOTIVATION", 30);
    driver.Service().PutIntoRoom(*driver.Service().FindPlayer(driver.Shared<KavrinUser>().Name()), "pino_1");
    driver.WaitFor("Text_Chips", 30);
}

TEST(OutsideServices, OperatorsHearOfBadConnections) {
    ClientDriver driver({.language = "en"});
    Login(driver);
    using enum ConnectionQuality;
    const auto& log = driver.Service().Features().reports.Log();
    const struct {
        ConnectionQuality before, now;
        const char* event;
    } cases[] = {{PERFECT, BAD, ""}, {GOOD, BAD, "Connection_Problem"}, {BAD, DISCONNECTED, "Connection_Loss"}, {BAD, GOOD, "Connection_Recovered"}};
    for (const auto& [before, now, event] : cases) {
        const std::size_t written = log.size();
        driver.Dispatch(ServerEvent::CONNECTION_QUALITY_CHANGED, ConnectionQualityChangedEventData{before, now});
        driver.Run(0.3);
        ASSERT_EQ(log.size(), written + (*event ? 1 : 0)) << event;
        for (const char* part : {event, R"("game_phase":"Lobby")", R"("scene":"MENU")"})
            if (*event) EXPECT_NE(log.back().trace.find(part), std::string::npos) << log.back().trace;
    }
}

TEST(OutsideServices, OperatorsKnowTheDevices) {
    ClientDriver driver({.language = "en"});
    Login(driver);
    const auto& notes = driver.Service().Features().reports.Notes();
    const auto device = std::ranges::find(notes, "survey/hardware_setting", [](const auto& note) { return note.at("action"); });
    ASSERT_NE(device, notes.end());
    for (const char* field : {"uid", "deviceToken", "deviceModel", "osVersion", "cpuType", "browserName", "browserVersion"})
        EXPECT_NE(device->at(field), "") << field;
    for (const char* field : {"processorCount", "physicalMemorySize", "screenWidth", "screenHeight"})
        EXPECT_GT(device->at(field), 0) << field;
    EXPECT_FALSE(device->contains("session"));
}

TEST(OutsideServices, OperatorsHearOnlyOfPlayersHowSmoothlyTheGameRuns) {
    ClientDriver driver({.language = "en"});
    driver.WaitFor("POPUP_ASK_FOR_PROFILE", 15);
    const auto& reports = driver.Service().Features().reports;
    driver.Dispatch(AppEvent::PERFORMANCE_SAMPLE, PerformanceSample{});
    driver.Run(1);
    ASSERT_FALSE(reports.Log().empty());
    EXPECT_NE(reports.Log().back().trace.find("uidNullOrEmpty"), std::string::npos);
    const auto samples = [&] {
        return std::ranges::count(reports.Notes(), "survey/hardware_performance", [](const auto& note) { return note.at("action"); });
    };
    EXPECT_EQ(samples(), 0);
    Login(driver);
    driver.Run(6);
    EXPECT_EQ(samples(), 1);
    driver.Run(300);
    EXPECT_EQ(samples(), 2);
    EXPECT_NEAR(reports.Notes().back().at("frameRate"), 20, 0.5);
}

// Run from the project's folder, as ./test does.
TEST(Privacy, EverybodyCanReadWhatTheClientTells) {
    const std::string list = ReadFile("docs/privacy.md").value(), code = ReadFile("src/connection/backend/TrackingRequests.h").value();
    constexpr std::string_view mark = "BackendAction action{.name = \"";
    int actions = 0;
    for (auto at = code.find(mark); at != code.npos; at = code.find(mark, at), ++actions) {
        at += mark.size();
        const std::string action = code.substr(at, code.find('"', at) - at);
        EXPECT_TRUE(action.starts_with("cheating/") || list.find('`' + action + '`') != list.npos) << action;
    }
    EXPECT_GT(actions, 0);
}

TEST(OutsideServices, RemindOfTheGameOnlyWhileThePlayerStaysAway) {
    OutsideStandIns outside;
    outside.reminders = {{24, 5}, {1048, 2}}; // from yesterday; the second is a tournament's
    ClientDriver driver(With(outside));
    Login(driver);
    const std::map<int, double> expected{{24, 24},   {48, 48},   {96, 96},   {168, 168},
                                         {240, 240}, {288, 288}, {312, 312}, {1048, 2}};
    EXPECT_EQ(outside.reminders, expected);
    driver.client.GetWorld().System<Localisation>().SetLanguage("de");
    EXPECT_TRUE(outside.Has("channel DAILY_CHANNEL_ID: Tägliche Belohnung"));
}

} // namespace
} // namespace pino
