#include <gtest/gtest.h>
#include <thread>

#include "connection/preferences/CookieService.h"
#include "connection/user/KavrinUser.h"
#include "integrations/analytics/IAnalyticsSdk.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "integrations/attribution/IAttributionService.h"
#include "integrations/messaging/ICustomerMessaging.h"
#include "integrations/notifications/INotificationService.h"
#include "support/ClientDriver.h"
#include "wiring/BaseContext.h"

namespace pino {
namespace {

// All of them in one, as bad as they come.
struct Outside : IAnalyticsSdk, NoAttribution, NoCustomerMessaging, INotificationService {
    enum Mood { WORKING, SILENT, CRASHING } mood = WORKING;
    std::vector<std::string> heard;
    std::map<int, double> reminders;

    void Hear(const std::string& what) {
        if (mood == CRASHING) throw std::runtime_error("the outside service is broken");
        heard.push_back(what);
    }
    void Start(std::function<void(bool)> onStarted) override {
        Hear("start");
        if (mood == WORKING) std::thread([=] { onStarted(true), onStarted(false); }).join();
    }
    void SetCollecting(bool isCollecting) override { Hear(isCollecting ? "collect" : "collect nothing"); }
    void SetUserProperty(const std::string&, const std::string&) override {}
    void Log(const std::string& event, const std::vector<std::pair<std::string, std::string>>& parameters) override {
        std::string text = event;
        for (const auto& [name, value] : parameters) text += " " + name + "=" + value;
        Hear(text);
    }
    std::vector<std::pair<std::string, bool>> RemoteValues() const override { return {{"new_cards", true}}; }
    void RequestMessagingToken(std::function<void(const std::string&)> onToken) override {
        Hear("token");
        if (mood == WORKING) onToken("secret"), onToken("");
    }
    bool IsEnabled() const override { return const_cast<Outside&>(*this).Hear("ids"), false; }
    void Start(const std::string&) override { Hear("attribution"); }
    void TrackEvent(const std::string&) override { Hear("attributed"); }
    void Initialize(Writer) override { Hear("messaging"); }
    void ChangeUser(const std::string&) override { Hear("user"); }
    void AddChannel(const NotificationChannel&) override { Hear("channel"); }
    void ScheduleNotification(double seconds, int id, const std::string&, const std::string&, const std::string&) override {
        reminders[id] = seconds / 3600;
    }
    void RemoveScheduledNotification(int id) override { reminders.erase(id); }
    bool Has(const std::string& what) const { return std::ranges::find(heard, what) != heard.end(); }
};

ClientSetup With(Outside& outside) {
    return {.bindOutside = [&](BaseContext& context) {
        context.Bind<IAnalyticsSdk>().ToValue(static_cast<IAnalyticsSdk&>(outside)).CrossContext();
        context.Bind<IAttributionService>().ToValue(static_cast<IAttributionService&>(outside)).CrossContext();
        context.Bind<ICustomerMessaging>().ToValue(static_cast<ICustomerMessaging&>(outside)).CrossContext();
        context.Bind<INotificationService>().ToValue(static_cast<INotificationService&>(outside)).CrossContext();
    }};
}

void Login(ClientDriver& driver) {
    driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 15);
    driver.WaitFor("Text_Chips", 30);
    driver.Run(1);
}

TEST(OutsideServices, HoldNobodyUp) {
    for (const auto mood : {Outside::SILENT, Outside::CRASHING}) {
        SCOPED_TRACE(mood);
        Outside outside;
        outside.mood = mood;
        ClientDriver driver(With(outside));
        Login(driver);
    }
}

TEST(OutsideServices, HearWhatThePlayerAllows) {
    Outside outside;
    ClientDriver driver(With(outside));
    auto& analytics = driver.Shared<IAnalyticsService>();
    Login(driver);
    EXPECT_TRUE(outside.Has("collect nothing"));
    EXPECT_FALSE(outside.Has("login_finish method=anonymous"));
    EXPECT_FALSE(outside.Has("attributed"));

    analytics.SetActive(true);
    analytics.Track(AnalyticsEventType::ROUNDS_PLAYED_5, {{TrackingGenericParameter::NUM_ROUNDS, "5"}});
    EXPECT_TRUE(outside.Has("rounds_played_5 num_rounds=5"));
    analytics.SetActive(false);
    analytics.Track(AnalyticsEventType::CHIPS_NOT_ENOUGH);
    EXPECT_FALSE(outside.Has("chips_not_enough"));
}

// What a newcomer does until he sits at his own table, as statistics see it.
TEST(OutsideServices, CountWhatPlayersDo) {
    Outside outside;
    ClientDriver driver(With(outside), PracticeOptions{.chips = 1000});
    driver.Shared<IAnalyticsService>().SetActive(true);
    Login(driver);
    driver.Click("Button_Create_Table");
    driver.Click("Button_Create");
    driver.Click("POPUP_MESSAGE/Button_OK");
    EXPECT_TRUE(driver.RunUntil([&] { return outside.Has("lifetime_table_start"); }, 60));
    const std::vector<std::string> expected{
        "game_table_create payout=2 num_players=3 num_rounds=3 required_chips=1 required_trust=0 required_experience=0 privacy=public",
        "virtual_cashflow_spend item_name=entry_fee virtual_amount=-1 category=tables",
        "game_table_start payout=2 num_players=3 num_rounds=3 required_chips=1 required_trust=0 required_experience=0 privacy=public",
        "lifetime_table_start"};
    const auto first = std::ranges::find(outside.heard, expected.front());
    EXPECT_EQ(std::vector(first, std::ranges::find(first, outside.heard.end(), expected.back()) + 1), expected);

    // The first rounds count once, however often the service tells of them.
    outside.heard.clear();
    for (const int rounds : {4, 5, 5, 6}) driver.Shared<KavrinUser>().SetRoundsPlayed(rounds);
    EXPECT_EQ(outside.heard, (std::vector<std::string>{"attributed", "rounds_played_5 num_rounds=5"}));
}

TEST(OutsideServices, RemindOfTheGameOnlyWhileThePlayerStaysAway) {
    Outside outside;
    outside.reminders = {{24, 5}, {1048, 2}}; // from yesterday; the second is a tournament's
    ClientDriver driver(With(outside));
    Login(driver);
    const std::map<int, double> expected{{24, 24},   {48, 48},   {96, 96},   {168, 168},
                                         {240, 240}, {288, 288}, {312, 312}, {1048, 2}};
    EXPECT_EQ(outside.reminders, expected);
}

} // namespace
} // namespace pino
