// Advertisements, with a library that answers late, from other threads, twice or never.
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>
#include <thread>

#include "base/Json.h"
#include "connection/preferences/CookieService.h"
#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "connection/user/WelcomeData.h"
#include "core/links/IDeeplinkService.h"
#include "core/sound/SoundService.h"
#include "events/AdEvent.h"
#include "events/AppEvent.h"
#include "events/ProfileEvent.h"
#include "events/ScreenEvent.h"
#include "events/SettingsEvent.h"
#include "events/ShopEvent.h"
#include "events/TableEvents.h"
#include "marketing/ads/AdService.h"
#include "practice/Control.h"
#include "practice/Features.h"
#include "runtime/draw/Drawing.h"
#include "runtime/input/Button.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Text.h"
#include "shop/catalogue/ShopService.h"
#include "shop/purchase/PurchaseRequest.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

// Plays the advertisement library and keeps what it was told, so tests can look at it. The
// switches decide what it answers by itself; the kept callbacks let a test give the other answers
// when it likes.
struct StandIn : IAdsLibrary {
    ConsentState consent = ConsentState::NOT_REQUIRED;
    bool mayRequest = true, isStarted = false, answersLoads = true, tellsOpening = true, isMuted = false;
    // The callback of the latest Load only. Tests call it to let a load end late.
    std::function<void(AdError)> lastLoad;
    // Empty until the first Show, so tests take an empty shown.onOpened as proof that nothing was
    // ever shown.
    Listener shown;
    std::vector<std::string> loaded;
    std::string banner = "none";
    float bannerHeight = 100;

    // As the real one does: from a thread of its own, and not only once.
    static void Tell(const std::function<void()>& callback) {
        // Waiting for the thread keeps the reference to the callback valid and makes sure that
        // both calls are over when Tell returns. What the client does about them still needs a
        // Run.
        std::thread([&] { callback(), callback(); }).join();
    }
    void Start(const Rules&, std::function<void(std::vector<Network>)>) override { isStarted = true; }
    void SetMuted(bool muted) override { isMuted = muted; }
    void SetVolume(float) override {}
    void ForgetConsent() override {}
    void Load(AdKind, const std::string& unit, std::function<void(AdError)> onLoaded) override {
        EXPECT_TRUE(isStarted);
        loaded.push_back(unit);
        lastLoad = std::move(onLoaded);
        // An empty error means that the load went well. Without answersLoads the request stays
        // open until a test calls lastLoad.
        if (answersLoads) Tell([this] { lastLoad({}); });
    }
    void Show(AdKind, const std::string&, Listener listener) override {
        shown = std::move(listener);
        if (tellsOpening) Tell(shown.onOpened);
    }
    void ShowBannerAt(const BannerPlace& place) override {
        // A corner outranks top and bottom. The text is all that the tests compare, such as "30
        // 200".
        banner = place.corner ? fmt::format("{} {}", place.corner->x, place.corner->y) : place.isTop ? "top" : "bottom";
    }
    void HideBanner(const std::string&) override { banner = "none"; }
    float BannerHeight() const override { return bannerHeight; }
    ConsentState Consent() const override { return consent; }
    bool CanRequestAds() const override { return mayRequest; }
    int updates = 0, forms = 0, updateError = 0;
    void UpdateConsent(std::function<void(AdError)> onDone) override {
        ++updates;
        // An updateError of 0 is a success, as in the empty errors elsewhere.
        Tell([&] { onDone({updateError}); });
    }
    void ShowConsentForm(std::function<void(AdError)> onDone) override { ++forms, onDone({}); }
    void ShowPrivacyOptions(std::function<void(AdError)> onDone) override { onDone({}); }
    std::string StoredConsent(const std::string&) const override { return {}; }
    // StoredConsent has nothing to tell, so no network may be told that consent was given.
    void SetNetworkConsent(const std::string&, bool isGiven) override { EXPECT_FALSE(isGiven); }
};

// The driver is declared after the library and therefore destroyed before it: the client never
// outlives the library it was bound to.
struct AdsTest : testing::Test {
    StandIn library;
    std::unique_ptr<ClientDriver> driver;

    // Leaves the player at the slot machine in portrait. With premium days there are no banners or
    // interstitials, so tests of those pass 0. Switches of the library that matter during the
    // login must be set before. A second call makes a new client but keeps the library as it is.
    void Start(int premiumDays = 7) {
        ClientSetup setup{.language = "en"};
        setup.bindOutside = [this](BaseContext& context) {
            context.Bind<IAdsLibrary>().ToValue(library).CrossContext();
            context.BindCrossContextSingleton<IAdService, AdService>();
        };
        driver = std::make_unique<ClientDriver>(std::move(setup), PracticeOptions{.chips = 1000, .premiumDays = premiumDays, .rounds = 20});
        driver->client.GetWorld().System<Screen>().SetMobile(true);
        driver->client.GetWorld().System<Screen>().SetSize({390, 844});
        driver->Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 10);
        driver->Click("Button_Slotmachine", 20);
        driver->WaitFor("Button_Play");
        driver->Run(1);
    }
    // Asks the books of the practice service, not the client, so it counts what was really paid.
    std::int64_t Spins() {
        return driver->Service().House().ledger.Balance(driver->Shared<KavrinUser>().Uid(), practice::goods::SPINS);
    }
};

TEST_F(AdsTest, AVideoIsPaidOnceAndOnlyWhenItWasSeen) {
    Start();
    // Three videos: the first is never heard of, the second is closed after a second without a
    // reward, and only the third is paid.
    library.tellsOpening = false; // nothing at all is heard of the first one
    driver->Click("Button_Video");
    driver->Run(5);
    library.tellsOpening = true;
    driver->Click("Button_Video");
    driver->Run(1);
    StandIn::Tell(library.shown.onClosed); // too early
    driver->Run(5);
    EXPECT_EQ(Spins(), 0);
    driver->Click("Button_Video");
    driver->Run(1);
    StandIn::Tell(library.shown.onClosed);
    driver->Run(5);
    // The reward comes five seconds after the closing, and twice as all that Tell says. It must
    // still be paid, and once.
    StandIn::Tell(library.shown.onRewarded); // in this order, too
    EXPECT_TRUE(driver->RunUntil([&] { return driver->FindShown("POPUP_PURCHASE_SUCCESS"); }, 90));
    const auto won = Spins();
    EXPECT_GT(won, 0);
    driver->Run(1);
    EXPECT_GT(driver->Shared<IAdService>().Cooldown(AdId::SLOTMACHINE_VIDEO), 60) << "for so long, nobody is paid for another one";
    driver->Dispatch(SettingsEvent::CHANGE_SOUND, SoundSetting::MUTE);
    EXPECT_TRUE(library.isMuted);
    // Time enough for a second payment to arrive, if the repeated callback had caused one.
    driver->Run(10);
    EXPECT_EQ(Spins(), won);
    driver->Click("POPUP_PURCHASE_SUCCESS/Button_OK");
    driver->Shared<IDeeplinkService>().DispatchDeeplink("x:?action=buy&product=rewardedSpins3"); // links show no countdown
    driver->Click("POPUP_MESSAGE/Button_OK");
}

TEST_F(AdsTest, TimeWithoutAdvertisementsLeavesTheVideos) {
    Start(0);
    const auto& ads = driver->Shared<IAdService>();
    EXPECT_TRUE(ads.IsExisting(AdId::SLOTMACHINE) && ads.IsExisting(AdId::INTERSTITIAL));
    const KavrinProduct* offer = driver->Shared<ShopService>().GetRepresentative("adFree168");
    auto& house = driver->Service().House();
    const std::string me = driver->Shared<KavrinUser>().Uid();
    // Tells whether the purchase went through, by the chips it took from the buyer. Without a
    // receiver he buys for himself.
    const auto buyFor = [&](std::shared_ptr<PlayerInfo> receiver) {
        auto request = std::make_shared<PurchaseRequest>(*offer);
        request->receiver = std::move(receiver);
        const auto before = house.ledger.Balance(me, practice::goods::CHIPS);
        driver->Dispatch(ShopEvent::CHIPS_PURCHASE, request);
        driver->Run(5);
        return house.ledger.Balance(me, practice::goods::CHIPS) < before;
    };
    // The player starts with 1000 chips; these are added so that both the present and his own
    // purchase can be paid.
    ASSERT_TRUE(house.ledger.Book("enough for two", {{me, practice::goods::CHIPS, 1000}}));
    const auto friendly = std::make_shared<PlayerInfo>();
    friendly->uid = house.people.Computers().front()->uid;
    house.relations.Set(friendly->uid, me, practice::Relations::FRIEND);
    // A probe as well as a fault: its action is emptied once it has struck. While it is still set,
    // the client hasn't asked for its advertisements again. The reference is kept to look at it
    // after each purchase.
    auto& fault = driver->Service().switches.nextFault = {"account/ads_provider_data", PracticeSwitches::Fault::REQUEST_LOST};
    ASSERT_TRUE(buyFor(friendly));
    EXPECT_FALSE(fault.action.empty()) << "a present changes nothing here: nobody asks";
    buyFor(nullptr);
    EXPECT_TRUE(fault.action.empty());
    // The purchase must take effect although its first request failed, so the client has to ask
    // again within this minute.
    driver->Run(60); // the first request was lost
    EXPECT_FALSE(ads.IsExisting(AdId::SLOTMACHINE) || ads.IsExisting(AdId::INTERSTITIAL));
    EXPECT_TRUE(ads.IsExisting(AdId::REWARDED_VIDEO));
}

TEST_F(AdsTest, AVoucherOrAPresentEndsThemToo) {
    // Each way gets a client of its own, as the first one leaves the player without
    // advertisements.
    for (const bool isPresent : {false, true}) {
        Start(0);
        const auto& ads = driver->Shared<IAdService>();
        EXPECT_TRUE(ads.IsExisting(AdId::SLOTMACHINE));
        if (isPresent) {
            const auto& me = driver->Shared<KavrinUser>();
            // Booked before the message goes out, so that whatever the client asks for on hearing
            // it is answered with the new time.
            driver->Service().House().ledger.Settle("present", {{me.Uid(), practice::goods::AD_FREE, 4'000'000'000}});
            driver->Service().FindPlayer(me.Name())->Send(ServerCommandTypes::MESSAGE_POPUP, TypedArray{"BUY_FROM_ANOTHER_USER", Short(0), R"({"messageParams": ["adFree168"]})"});
        } else {
            driver->Dispatch(ShopEvent::VOUCHER_REDEEM, std::string("ROYAL"));
            driver->Click("POPUP_REDEEM_VOUCHER_SUCCESS/Button_OK", 5);
        }
        driver->Run(2);
        EXPECT_FALSE(ads.IsExisting(AdId::SLOTMACHINE) || ads.IsExisting(AdId::INTERSTITIAL));
    }
}

// One long walk through the pages, in which each step starts from the state the last one left. The
// banner's text tells where it stands, the top inset how much room the page leaves it.
TEST_F(AdsTest, ABannerStandsBelowTheTablesAndCoversNothing) {
    Start(0);
    EXPECT_EQ(library.banner, "top");
    driver->client.Context().dispatcher.Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::FRIEND);
    driver->Run(0.1);
    EXPECT_EQ(library.banner, "none") << "the next page leaps once it is there";
    EXPECT_TRUE(driver->FindShown("Button_Play")) << "the machine vanishes instead of gliding away";
    driver->Click("Button_Slotmachine");
    driver->WaitFor("Button_Play");
    driver->Run(1);
    EXPECT_EQ(library.banner, "top");
    auto& screen = driver->client.GetWorld().System<Screen>();
    for (const float height : {60, 100}) { // the phone is turned, and back
        library.bannerHeight = height;
        // Each round swaps width and height: 390 x 844 becomes 844 x 390 and then 390 x 844 again.
        // The inset must follow the height that the library gives for each, 60 and then 100.
        screen.SetSize({screen.Size().y, screen.Size().x});
        driver->Run(0.5);
        EXPECT_EQ(screen.SafeInsets().top, height);
    }
    driver->Click("Button_Paytable");
    // The third swap, so the machine is built anew in landscape while the paytable covers it. The
    // fourth, below, brings portrait back.
    screen.SetSize({screen.Size().y, screen.Size().x});
    driver->Run(1);
    EXPECT_EQ(library.banner, "none") << "the new machine is covered, too";
    driver->Click("POPUP_PAYTABLE/Button_Close");
    driver->Run(0.5);
    EXPECT_EQ(library.banner, "top");
    // The video's load stays open, which keeps the loading popup in front until it is closed by
    // hand.
    library.answersLoads = false;
    driver->Click("Button_Video");
    screen.SetSize({screen.Size().y, screen.Size().x});
    driver->Run(0.5);
    EXPECT_EQ(library.banner, "none") << "a video is about to come";
    library.answersLoads = true;
    driver->Click("POPUP_LOADING/Button_Popup_Close");
    driver->Run(0.5);
    EXPECT_EQ(library.banner, "top");
    // The answer to the video that was given up. It must not disturb the banner.
    library.lastLoad({});
    auto& ads = driver->Shared<IAdService>();
    // Switched on but without any places: the banner's room has to be given back at once.
    ads.UpdateConfig(Json{{"enabled", "true"}});
    EXPECT_EQ(screen.SafeInsets().top, 0) << "there is none any more";
    ads.UpdateConfig(Json::parse(R"({"enabled": "true", "objects": [{"type": 1, "key": "strip"}]})"));
    driver->Run(0.5);
    EXPECT_EQ(screen.SafeInsets().top, 100);
    // A banner at a corner of the caller's choice takes no room from the page, so the inset falls
    // from 100 to 0. The fraction of 30.7 is dropped.
    ads.ShowBanner({.corner = Vec2{30.7f, 200}});
    EXPECT_EQ(library.banner, "30 200");
    EXPECT_EQ(screen.SafeInsets().top, 0);
    driver->Shared<CookieService>().SetBool(CookieType::DECK_SELECTED, true); // or he is asked for one
    driver->Click("Button_Menu_Main");
    driver->Run(1);
    EXPECT_EQ(library.banner, "none");
    driver->Click("Button_Gamelist");
    driver->Run(1);
    EXPECT_EQ(library.banner, "bottom");
    const SceneObject& list = driver->WaitFor("POPUP_GAMELIST/List");
    // The lower edge of the list must stay clear of the banner, which is 100 high and stands at
    // the bottom here.
    EXPECT_GE(list.ToWorld().Point(list.LocalRect().Min()).XY().y, 100);
    driver->Click("POPUP_GAMELIST/Button_Create_Table");
    driver->Run(1);
    EXPECT_EQ(library.banner, "none") << "something else is in front";
    driver->Press(Key::ESCAPE);
    driver->Run(1);
    EXPECT_EQ(library.banner, "bottom");
    driver->Click("POPUP_GAMELIST/Button_Back");
    driver->Run(1);
    EXPECT_EQ(library.banner, "none");
    // Otherwise a game could begin and take the quickjoin popup away before the banner was looked
    // at.
    driver->Service().switches.isGameSilent = true; // no game begins yet
    driver->Click("Button_Quickjoin");
    driver->Run(0.5);
    EXPECT_EQ(library.banner, "bottom");
    driver->Dispatch(GameEvent::HELP);
    driver->Run(0.5);
    EXPECT_EQ(library.banner, "none") << "what he reads is in front";
    driver->Press(Key::ESCAPE);
    driver->Run(0.1);
    EXPECT_EQ(library.banner, "bottom");
    screen.SetSize({844, 390});
    driver->Run(0.1);
    EXPECT_EQ(library.banner, "none") << "the way back is there";
    driver->Click("POPUP_QUICKJOIN/Button_Back");
    EXPECT_EQ(library.banner, "none");
}

// Each round reports the same payment twice in a row, through Tell. Four calls must make two
// notes: the repetition is dropped, but an equal sum for the next picture counts.
TEST_F(AdsTest, EachPictureOfABannerIsPaid) {
    Start(0);
    for (int picture = 0; picture < 2; ++picture) {
        StandIn::Tell([&] { library.shown.onPaid({1250, "EUR"}); });
        driver->Run(1);
    }
    // The currency is tested first, with a default, because other notes may lack these keys and []
    // on a constant Json must not meet a missing one. The value is sent as text, the type as a
    // number.
    const auto isPay = [](const Json& note) { return note.value("currencyCode", "") == "EUR" && note["value"] == "1250" && note["type"] == 1; };
    EXPECT_EQ(std::ranges::count_if(driver->Service().Features().reports.Notes(), isPay), 2);
}

TEST_F(AdsTest, ABannerThatComesTooLateStaysUnseen) {
    // Set before Start, so the first banner's load is already left open.
    library.answersLoads = false;
    Start(0);
    EXPECT_EQ(driver->client.GetWorld().System<Screen>().SafeInsets().top, 0) << "there may be none";
    driver->Click("Button_Menu_Main");
    driver->Run(1);
    // The banner is ready only after the player has left the machine, so it must not be shown over
    // the menu.
    library.lastLoad({});
    driver->Run(1);
    EXPECT_FALSE(library.shown.onOpened);
}

TEST_F(AdsTest, ABannerThatFailsLeavesNoGap) {
    Start(0);
    const auto& screen = driver->client.GetWorld().System<Screen>();
    EXPECT_GT(screen.SafeInsets().top, 0);
    // A failure after it was shown. The room kept for it must go together with the banner.
    StandIn::Tell([&] { library.shown.onFailed({2, "no next picture"}); });
    driver->Run(1);
    EXPECT_EQ(library.banner, "none");
    EXPECT_EQ(screen.SafeInsets().top, 0);
}

// A failed showing doesn't load a replacement by itself; the next wish to show one does.
TEST_F(AdsTest, WhatCannotBeShownIsLoadedAtTheNextWish) {
    Start();
    auto& ads = driver->Shared<IAdService>();
    ads.UpdateConfig(Json::parse(R"({"enabled": "true", "objects": [{"type": 0, "key": "page"}, {"type": 3, "key": "video", "loadingTimeout": 500}]})"));
    ads.LoadInterstitial();
    driver->Run(1);
    ads.ShowInterstitial();
    driver->Run(1);
    // Told once and without a thread, unlike Tell.
    library.shown.onFailed({7, "torn"});
    driver->Run(1);
    // The whole history since Start: premium time kept the login from loading anything, and the
    // video isn't loaded ahead either.
    EXPECT_EQ(library.loaded, std::vector<std::string>{"page"});
    ads.ShowInterstitial();
    driver->Run(1);
    EXPECT_EQ(library.loaded, (std::vector<std::string>{"page", "page"}));
    EXPECT_FALSE(driver->FindShown("POPUP_MESSAGE")) << "nobody had asked for it";

    library.answersLoads = false;
    // The timeout of 500 is over within the second that follows, so the message must already be
    // there.
    driver->Click("Button_Video");
    driver->Run(1);
    EXPECT_TRUE(driver->FindShown("POPUP_MESSAGE")) << "less than a second is no time at all";
    // "true" switches advertisements on, but "True" does not, so even the configured page is gone.
    ads.UpdateConfig(Json::parse(R"({"enabled": "True", "objects": [{"type": 0, "key": "page"}]})"));
    EXPECT_FALSE(ads.IsExisting(AdId::INTERSTITIAL));
}

TEST_F(AdsTest, OnlyAPurchaseBringsNewPlaces) {
    Start();
    auto& ads = driver->Shared<IAdService>();
    // Two banners and a type that isn't known. The later banner wins, so "strip" is loaded and
    // never "old"; type 7 is passed over.
    const Json config{{"enabled", "true"}, {"objects", {{{"type", 1}, {"key", "old"}}, {{"type", 1}, {"key", "strip"}}, {{"type", 7}, {"key", "none"}}}}};
    // Init heeds the player's premium time and leaves the banner out, while the same configuration
    // given to UpdateConfig brings it.
    ads.Init(config); // another login
    EXPECT_FALSE(ads.IsExisting(AdId::SELECT_TABLE));
    ads.UpdateConfig(config);
    EXPECT_TRUE(ads.IsExisting(AdId::SELECT_TABLE));
    // A new configuration replaces the old one: it names no video, so the one from the login is
    // gone.
    EXPECT_FALSE(ads.IsExisting(AdId::REWARDED_VIDEO));
    driver->Run(0.5);
    EXPECT_EQ(library.loaded, std::vector<std::string>{"strip"}) << "it is ready before somebody needs it";
    driver->client.GetWorld().System<Screen>().SetSafeInsets({.top = 30}); // other room, another strip
    driver->Run(0.5);
    EXPECT_EQ(library.loaded, (std::vector<std::string>{"strip", "strip"}));

    // A plain true is accepted as well as the text. An empty key is refused: the banner keeps its
    // former key, and the video stays missing. Both are reported to the log.
    ads.UpdateConfig(Json::parse(R"({"enabled": true, "objects": [{"type": 1, "key": ""}, {"type": 2, "key": ""}]})"));
    EXPECT_TRUE(ads.IsExisting(AdId::SELECT_TABLE)) << "the old one is still good";
    EXPECT_FALSE(ads.IsExisting(AdId::REWARDED_VIDEO));
    driver->Run(1);
    for (const char* complaint : {"[AdError] BannerData set but key invalid", "[AdError] RewardedAd data set but key invalid"})
        EXPECT_TRUE(std::ranges::any_of(driver->Service().Features().reports.Log(), [&](const auto& entry) {
            return entry.category == 1 && entry.trace.find(complaint) != std::string::npos;
        })) << complaint;

    // The first answer sets 600, not the 5 of its second entry. The other two name no banner and
    // must leave its time running, hence the tolerance of one second.
    for (const char* answer : {R"({"objects": [{"type": 1, "coolDown": 600}, {"type": 1, "coolDown": 5}]})", // the first one counts
                               R"({"objects": [{"type": 7, "coolDown": 5}]})", "{}"}) {
        ads.UpdateCooldown(Json::parse(answer));
        EXPECT_NEAR(ads.Cooldown(AdId::SELECT_TABLE), 600, 1) << answer;
    }
    // A coolDown in the configuration alone starts no waiting time, nor does an empty answer after
    // it.
    ads.UpdateConfig(Json::parse(R"({"enabled": true, "objects": [{"type": 0, "key": "page", "coolDown": 600}]})"));
    ads.UpdateCooldown(Json::parse("{}"));
    EXPECT_EQ(ads.Cooldown(AdId::INTERSTITIAL), 0);
}

TEST_F(AdsTest, AVideoDoublesTheDailyReward) {
    Start();
    // Moves the last reward back by a day, so that the login after the restart offers the next
    // one.
    driver->Service().House().database.Run("UPDATE rewards SET day = day - 1");
    driver->Dispatch(AppEvent::RESTART);
    driver->WaitFor("POPUP_DAILY_REWARD_VIDEO", 30);
    driver->Run(3);
    // Kept to look at the same button again after the video has been paid.
    auto& button = driver->WaitFor("POPUP_DAILY_REWARD_VIDEO/Button_Video");
    driver->ClickAt({20, 20}); // meant for the lobby
    driver->Dispatch(AdEvent::ERROR_NO_FILL);
    driver->Click("POPUP_MESSAGE/Button_Close");
    driver->Run(1);
    // A vertical scale of 1 means that the lid is open.
    EXPECT_EQ(driver->WaitFor("Container_Open_Gift").FindDeepChild("Image_Lid_Open")->Scale().y, 1) << "it stays open behind a message";
    driver->Click("POPUP_DAILY_REWARD_VIDEO/Button_Video");
    driver->Run(1);
    StandIn::Tell(library.shown.onRewarded);
    StandIn::Tell(library.shown.onClosed);
    driver->Run(4);
    EXPECT_FALSE(button.Require<Button>().IsInteractable()) << "once a day";
    // The reward is 20 and 10 for premium time; the video doubles the 30 to 60. From 1000 chips
    // this makes the 1060 below.
    EXPECT_TRUE(driver->WaitFor("Text_Total_COUNT").Require<Text>().GetText().starts_with("60"));
    EXPECT_EQ(driver->Shared<WelcomeData>().dailyReward.loginRewardLevel, 0) << "the next login would offer it again";
    driver->Click("POPUP_DAILY_REWARD_VIDEO/Button_OK");
    driver->Run(8);
    EXPECT_EQ(driver->Shared<KavrinUser>().Chips(), 1060); // twice 20 and 10 for premium time
    EXPECT_EQ(driver->WaitFor("Text_Chips").GetInChildren<Text>()->GetText(), "1,060");
}

TEST_F(AdsTest, AVideoThatIsNotPaidFillsNoChest) {
    Start();
    driver->Service().House().database.Run("UPDATE rewards SET day = day - 1");
    driver->Dispatch(AppEvent::RESTART);
    driver->WaitFor("POPUP_DAILY_REWARD_VIDEO", 30);
    driver->Run(3);
    driver->Click("POPUP_DAILY_REWARD_VIDEO/Button_Video");
    driver->Run(1);
    // Set after the video has opened, so it strikes the request that claims the reward.
    driver->Service().switches.nextFault = {"payment/complete_rewarded_video_payment", PracticeSwitches::Fault::REQUEST_LOST};
    StandIn::Tell(library.shown.onRewarded);
    StandIn::Tell(library.shown.onClosed);
    driver->Run(3);
    // The second chest belongs to the video and has to stay shut as long as the payment isn't
    // confirmed.
    EXPECT_NE(driver->client.GetWorld().Find("Container_Open_Rewarded")->FindDeepChild("Image_Lid_Open")->Scale().y, 1);
}

// A lost request was never booked and must be repeated; a lost answer was booked and must not be
// booked again. Either way the player ends with exactly 3 spins.
TEST_F(AdsTest, AVideoIsPaidThoughTheConnectionBreaks) {
    using Fault = PracticeSwitches::Fault;
    for (const auto fault : {Fault::REQUEST_LOST, Fault::ANSWER_LOST}) {
        Start();
        driver->Click("Button_Video");
        driver->Run(1);
        driver->Service().switches.nextFault = {"payment/complete_rewarded_video_payment", fault};
        StandIn::Tell(library.shown.onRewarded);
        StandIn::Tell(library.shown.onClosed);
        driver->Run(0.2);
        for (const bool isLostAgain : {true, false}) {
            driver->Shared<IServer>().KillConnection();
            driver->Click("POPUP_RECONNECT/Button_OK", 30);
            // Set between the reconnect and the login, so the claim that is repeated after the
            // login fails too. The second round lets it through.
            if (isLostAgain) driver->Service().switches.nextFault = {"payment/complete_rewarded_video_payment", fault};
            driver->Click("Button_Anonymous_Login", 10);
            if (isLostAgain) driver->Run(8);
        }
        // Where only the answer was lost, the spins were booked the first time, so no purchase is
        // announced and the next popup is the one about saving the account.
        driver->WaitFor(fault == Fault::REQUEST_LOST ? "POPUP_PURCHASE_SUCCESS" : "POPUP_SAVE_ACCOUNT", 20);
        driver->Run(2);
        EXPECT_EQ(Spins(), 3);
        EXPECT_FALSE(driver->FindShown("POPUP_MESSAGE_BACKEND_ERROR")) << "it was paid before";
    }
}

TEST_F(AdsTest, ALibraryThatNeverAnswersHoldsNobodyUp) {
    library.answersLoads = false;
    Start();
    driver->Click("Button_Video");
    driver->Run(1);
    // The client has to give up by itself within 20 seconds, as the load is never answered.
    EXPECT_TRUE(driver->RunUntil([&] { return driver->FindShown("POPUP_MESSAGE"); }, 20));
    driver->Click("POPUP_MESSAGE/Button_OK");
    driver->Click("Button_Play");
    library.lastLoad({}); // now it comes: nobody wants it any more
    driver->Run(3);
    EXPECT_FALSE(library.shown.onOpened);
    EXPECT_EQ(Spins(), 0);
}

TEST_F(AdsTest, WhoAsksAgainGetsTheVideoThatIsStillOnItsWay) {
    library.answersLoads = false;
    Start();
    driver->Click("Button_Video");
    driver->Run(1);
    driver->Click("POPUP_LOADING/Button_Popup_Close");
    // A second press within this time would not count.
    driver->Run(AdService::antiSpamTime);
    driver->Click("Button_Video");
    driver->Run(1);
    EXPECT_TRUE(driver->FindShown("POPUP_LOADING"));
    library.lastLoad({});
    driver->Run(1);
    EXPECT_TRUE(library.shown.onOpened);
    // Both presses share one load: the second waits for the answer to the first instead of asking
    // again.
    EXPECT_EQ(std::ranges::count(library.loaded, "practice3"), 1);
}

TEST_F(AdsTest, AVideoThatComesLateFollowsNobodyToATable) {
    for (const std::string room : {"slots", "pino_1"}) { // on a slow line the machine's own room opens after the press
        Start();
        // Only after Start, so that the login's own loads were answered as usual.
        library.answersLoads = false;
        driver->Click("Button_Video");
        driver->Run(1);
        // Moves the player from the side of the service while the load is open. In "slots" he is
        // still at the machine and gets the video; in "pino_1" he sits at a table and must not.
        practice::Operate(driver->Service(), "/room?name=" + room + "&user=" + driver->Shared<KavrinUser>().Name());
        driver->Run(2);
        library.lastLoad({});
        driver->Run(1);
        EXPECT_EQ(bool(library.shown.onOpened), room == "slots");
        // Forgets the listener of the first round, whose onOpened would otherwise pass for a video
        // shown in the second.
        library = {};
    }
}

TEST_F(AdsTest, AVideoIsNotPaidToTheNextPlayer) {
    Start();
    driver->Click("Button_Video");
    driver->Run(1);
    driver->Dispatch(ProfileEvent::LOGOUT);
    driver->Run(1);
    // The reward arrives after the logout. Claiming it without the player would bring an error,
    // which must not be seen.
    StandIn::Tell(library.shown.onRewarded);
    StandIn::Tell(library.shown.onClosed);
    driver->Run(3);
    EXPECT_FALSE(driver->FindShown("POPUP_MESSAGE_BACKEND_ERROR"));
}

TEST_F(AdsTest, TheGameIsSeenAgainWhenAVideoGoesWithoutAWord) {
    Start(0);
    driver->Click("Button_Video");
    driver->Run(1);
    const auto& drawing = driver->client.GetWorld().System<Drawing>();
    EXPECT_TRUE(drawing.IsResting());
    // No onClosed was ever told. A touch that reaches the game shows that the video is gone, so
    // drawing must go on.
    driver->ClickAt({5, 400});
    driver->Run(0.1);
    EXPECT_FALSE(drawing.IsResting());
    EXPECT_EQ(library.banner, "top") << "it made room for the video";
    driver->Run(AdService::antiSpamTime);
    driver->Click("Button_Video");
    driver->Run(1);
    EXPECT_TRUE(drawing.IsResting()) << "the next one has room";
}

TEST_F(AdsTest, NothingIsAskedForWithoutConsent) {
    // Consent is obtained, yet the library allows no requests: it is the latter that counts. Both
    // are set before Start, as the login asks for them.
    library.mayRequest = false;
    library.consent = ConsentState::OBTAINED;
    Start(0);
    EXPECT_FALSE(library.isStarted);
    EXPECT_TRUE(library.loaded.empty());
    EXPECT_FALSE(driver->FindShown("Button_Video"));
    library.mayRequest = true; // he changes his mind
    // Closing the options must make the client ask again whether it may request, and then start
    // the library without another login.
    driver->Shared<IAdService>().ShowPrivacyOptions({driver.get(), [] {}});
    driver->Run(1);
    EXPECT_TRUE(driver->FindShown("Button_Video"));
    EXPECT_EQ(library.banner, "top");
}

TEST_F(AdsTest, ConsentIsLookedUpUntilItIsKnown) {
    library.updateError = 1;
    Start();
    auto& ads = driver->Shared<IAdService>();
    int answers = 0;
    // The short run lets the answer reach the client, as answers may come from another thread.
    const auto showForm = [&] { ads.ShowConsentForm({driver.get(), [&] { ++answers; }}), driver->Run(0.1); };
    showForm();
    EXPECT_EQ(std::pair(library.forms, answers), std::pair(0, 1)) << "nobody waits for a form that does not come";
    library.updateError = 0;
    // Two logins: the first repeats the failed lookup, the second finds the consent known and asks
    // no more. With the one in Start that makes two updates.
    for (int login = 0; login < 2; ++login) {
        driver->Dispatch(AppEvent::RESTART);
        driver->Run(2);
        driver->WaitFor("Text_Chips", 30);
        driver->Run(1);
    }
    EXPECT_EQ(library.updates, 2) << "the first one failed";
    showForm();
    EXPECT_EQ(std::pair(library.forms, answers), std::pair(1, 2));
}

// Takes one set of answers that is accepted and changes a single field in each case, so the result
// shows what that field is needed for.
TEST(AdsConsentTest, NeedsEachAnswer) {
    // One digit for each number, counted from 1: {1, 3, 4} gives "1011000000". The length must
    // reach the highest number, hence 755 for the vendor 755.
    const auto answers = [](std::initializer_list<int> yes, std::size_t length = 10) {
        std::string text(length, '0');
        for (const int number : yes) text[std::size_t(number - 1)] = '1';
        return text;
    };
    const StoredConsents all{answers({1, 3, 4}), answers({755}, 755), answers({2, 7, 9, 10}), "2~7.1301~dv.3234"};
    // Changes a copy, so that the cases don't influence each other.
    const auto with = [&](std::string StoredConsents::* field, std::string value) {
        StoredConsents changed = all;
        changed.*field = std::move(value);
        return changed;
    };
    using enum GdprConsentState;
    // Without purpose 3 consent is Limited, without purpose 1 or an interest it is Declined.
    // Vendor 755 is past the end of a list of 754 and counts as a no. In the additional text only
    // whole numbers before "dv." count: 1301 is found in "2~7.1301~dv.3234" but not in
    // "11301.13010", and 3234 is merely disclosed.
    const struct {
        const char* what;
        StoredConsents stored;
        std::string_view vendor;
        GdprConsentState state;
    } cases[] = {
        {"all", all, "755", Accepted},
        {"no purpose 3", with(&StoredConsents::purposes, answers({1, 4})), "755", Limited},
        {"no purpose 1", with(&StoredConsents::purposes, answers({3, 4})), "755", Declined},
        {"no interest 9", with(&StoredConsents::legitimateInterests, answers({2, 7, 10})), "755", Declined},
        {"a list that is too short", with(&StoredConsents::vendors, std::string(754, '1')), "755", Declined},
        {"another network", all, "1301", Accepted},
        {"inside a longer number", with(&StoredConsents::additional, "2~11301.13010"), "1301", Declined},
        {"only disclosed", all, "3234", Declined},
        {"an unknown vendor", all, "1", Declined},
    };
    // Each case asks for a single vendor, passed as a list of one.
    for (const auto& one : cases) EXPECT_EQ(HasConsent(one.stored, {&one.vendor, 1}), one.state) << one.what;
}

} // namespace
} // namespace pino
