// The shop as players use it, with the whole client and a practice service.
#include <cmath>
#include <filesystem>
#include <gtest/gtest.h>

#include "base/Crypto.h"
#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "core/links/IDeeplinkService.h"
#include "core/popups/PopupAction.h"
#include "core/screens/ScreenModel.h"
#include "events/AppEvent.h"
#include "events/InventoryEvent.h"
#include "events/PlayerEvent.h"
#include "events/PremiumTour.h"
#include "events/ProfileEvent.h"
#include "events/ShopEvent.h"
#include "integrations/social/IFacebookService.h"
#include "practice/Control.h"
#include "practice/Features.h"
#include "profile/Settings.h"
#include "profile/inventory/Inventory.h"
#include "profile/levels/Leveling.h"
#include "runtime/input/InputField.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Text.h"
#include "shop/catalogue/ShopService.h"
#include "shop/purchase/PracticeStore.h"
#include "shop/purchase/PurchaseRequest.h"
#include "shop/slots/SlotMachineModel.h"
#include "support/ClientDriver.h"
#include "wiring/BaseContext.h"

namespace pino {
namespace {

using namespace practice;

// Plays the shop from end to end: a whole client is driven by clicks, typed text and dispatched
// events against a practice service, and the outcome is read from the client's models, from the
// popups and from the service's ledger. Start brings the player to the shop, Ask requests a listed
// offer, the test presses the buttons of the popups, and Finish clears away what follows. The
// helpers all go through the driver, so Start comes first, or the test fills the driver itself, as
// the one with the late store does. A fault is set in the service's switches before the step whose
// request it is meant to hit.
struct ShopJourney : testing::Test {
    // With a folder the second start finds what the first one has left there.
    void Start(int chips, int computerPlayers = 0, const std::filesystem::path& folder = {}) {
        // Has to be found out before the client starts, because the service is given this very
        // path for its accounts. A newcomer is asked for a profile and one who comes back is asked
        // to save his account, so this decides which popup is cancelled below.
        const bool isNew = folder.empty() || !exists(folder / "practice.db");
        // The old client and service have to be gone before new ones open the same folder. The
        // assignment below would not do it alone: make_unique builds the new driver before the old
        // one is released.
        driver.reset();
        ClientSetup setup{.language = "en"};
        // No premium at the start, so the time that a test finds later comes from what it has
        // bought or redeemed.
        PracticeOptions options{.computerPlayers = computerPlayers, .chips = chips, .premiumDays = 0};
        if (!folder.empty()) {
            setup.userFolder = folder;
            options.accounts = folder / "practice.db";
        }
        driver = std::make_unique<ClientDriver>(setup, options);
        driver->client.GetWorld().System<Screen>().SetMobile(true);
        driver->client.GetWorld().System<Screen>().SetSize({390, 844});
        driver->Click(isNew ? "POPUP_ASK_FOR_PROFILE/Button_Cancel" : "POPUP_SAVE_ACCOUNT/Button_Cancel", 10);
        driver->Click("Button_Shop", 20);
        driver->Run(5); // the store had its time
    }
    KavrinUser& Me() { return driver->Shared<KavrinUser>(); }
    Ledger& Books() { return driver->Service().House().ledger; }
    std::int64_t Booked(const char* good) { return Books().Balance(Me().Uid(), good); }

    void Ask(const char* item, PaymentType payment) {
        // Leaves with the first offer that fits; the same item may be listed for another payment
        // or another place. FAIL ends only Ask itself, so the test goes on after it and is
        // reported as failed.
        for (const KavrinProduct& offer : driver->Shared<ShopService>().GetProducts())
            if (offer.itemId == item && offer.paymentType == payment && offer.location == ShopLocation::SHOP)
                return driver->Dispatch(ShopEvent::PURCHASE_REQUEST, std::make_shared<PurchaseRequest>(offer));
        FAIL() << "nobody sells " << item;
    }
    // Presses whatever leads on, until nothing more comes. Tells whether something was bought.
    bool Finish() {
        bool hasBought = false;
        // Gives up after three seconds without a button, which are six rounds of half a second. A
        // press sets quiet back to 0, and the round in which it happened counts as the first of
        // the next six.
        for (int quiet = 0; quiet < 6; driver->Run(0.5), ++quiet)
            for (const char* button : {"Button_OK", "Button_Anonymous_Login"}) {
                if (!driver->FindShown(button)) continue;
                // Looked up before the click, which may close the popup. One success popup on the
                // way is enough, whatever else is confirmed before or after it.
                hasBought |= driver->FindShown("POPUP_PURCHASE_SUCCESS") != nullptr;
                driver->Click(button);
                quiet = 0;
            }
        return hasBought;
    }
    std::unique_ptr<ClientDriver> driver;
};

TEST_F(ShopJourney, WhatIsBoughtIsSeenAtOnce) {
    // The balance runs through the whole test: 10000 at first, 11000 with the chips, 10600 after
    // the day of premium for 400, and 10700 with the 100 from support.
    Start(10000);
    driver->Click("SHOP_CHIPS_ITEM");
    driver->Click("POPUP_MESSAGE/Button_OK"); // the practice store
    EXPECT_TRUE(Finish());
    EXPECT_EQ(Me().Chips(), 11000);
    // Lowered on both sides, in the service's account and in the client's copy, so that the two
    // agree before the purchase. The day of premium then has to bring it back to 100 percent.
    driver->Service().FindPlayer(Me().Name())->account->trust = 0.8; // he has left games
    Me().SetNewData(0, 0.8f, 0);
    Ask("h24", PaymentType::CHIPS);
    const SceneObject& buy = driver->WaitFor("POPUP_PAYMENT/Button_Buy");
    driver->Run(0.4);
    // Taps the place where the button lies, 0.4 seconds after it was found, as a finger does that
    // meant the offer underneath. The popup has to stay open and leave the purchase to the Click
    // below.
    driver->ClickAt(driver->client.GetWorld().System<Input>().PlaceOnScreen(buy));
    EXPECT_TRUE(driver->FindShown("POPUP_PAYMENT")) << "a slow second tap on the offer is no yes";
    driver->Click("POPUP_PAYMENT/Button_Buy");
    EXPECT_TRUE(Finish());
    EXPECT_EQ(Me().TrustInPercent(), 100);
    EXPECT_EQ(Me().Chips(), 10600);
    EXPECT_NEAR(Me().PremiumLeft(), 24 * 3600, 60);
    Ask("sub_month", PaymentType::GOOGLE_PLAY_IAP);
    driver->Click("POPUP_SUBSCRIPTION_EXPLANATION/Button_Subscribe");
    driver->Click("POPUP_MESSAGE/Button_OK");
    EXPECT_TRUE(Finish());
    EXPECT_TRUE(Me().Subscription().hasSubscription);
    // Changes only what the client believes, not what the service has booked. Premium after three
    // more seconds therefore has to come from the service.
    Me().SetPremium(1); // as the client knew it before the store prolonged it
    driver->Run(3);
    EXPECT_TRUE(Me().HasPremium());
    // The first round says yes to the yearly subscription and keeps one running, the second says
    // no and is left without any. Both go through the question that a subscriber gets before the
    // explanation.
    for (const char* answer : {"Button_OK", "Button_NO"}) { // takes another one instead, then ends it
        Ask("sub_year", PaymentType::GOOGLE_PLAY_IAP);
        driver->Click("POPUP_MESSAGE/Button_OK"); // more, though he is subscribed
        driver->Click("POPUP_SUBSCRIPTION_EXPLANATION/Button_Subscribe");
        driver->Click(std::string("POPUP_MESSAGE/") + answer);
        Finish();
        EXPECT_EQ(Me().Subscription().hasSubscription, std::string(answer) == "Button_OK");
        // One day from h24, about 30 from the month and 365 from the year make 396; the 2 leaves
        // room for the length of a month. The second round expects the same number, since ending a
        // subscription takes away no time already paid for.
        EXPECT_NEAR(Me().PremiumLeft() / 24 / 3600, 396, 2);
    }
    // Booked past the client, which cannot know of it yet. The operator's message is what makes it
    // show 10700, and it has one second for that.
    Books().Settle("support", {{Me().Uid(), goods::CHIPS, 100}});
    Operate(driver->Service(), "/message?type=SUPPORT_ADDED_CHIPS&user=" + Me().Name());
    EXPECT_TRUE(driver->RunUntil([&] { return Me().Chips() == 10700; }, 1));
    driver->Click("POPUP_MESSAGE/Button_OK");
    Ask("it_deck4", PaymentType::CHIPS); // is too dear
    driver->Click("POPUP_PAYMENT/Button_Buy");
    EXPECT_EQ(driver->WaitFor("POPUP_MESSAGE/Text_Popup_Headline").GetInChildren<Text>()->GetText(), "Not enough chips");
}

TEST_F(ShopJourney, WhoFollowsALinkTwiceIsAskedOnce) {
    Start(10000);
    // The last entry is the button that says yes for this way of paying. It serves twice: to buy,
    // and afterwards to show that no second question was waiting behind the first.
    const std::tuple<const char*, PaymentType, const char*> cases[]{{"chips1000", PaymentType::GOOGLE_PLAY_IAP, "POPUP_MESSAGE/Button_OK"},
                                                                    {"h24", PaymentType::CHIPS, "POPUP_PAYMENT/Button_Buy"}};
    for (const auto& [item, payment, buy] : cases) {
        // The comma lets a second pass after each request, so the second one arrives while the
        // question of the first is open.
        for (int link = 0; link < 2; ++link, driver->Run(1)) Ask(item, payment);
        EXPECT_FALSE(driver->FindShown("POPUP_LOADING")) << "it would cover the question";
        driver->Click(buy);
        driver->Click("POPUP_PURCHASE_SUCCESS/Button_OK");
        driver->Run(1);
        EXPECT_FALSE(driver->FindShown(buy));
    }
}

TEST_F(ShopJourney, WhoPlaysWhenTheStoreAnswersIsThankedInTheLobby) {
    Start(1000);
    driver->Click("SHOP_CHIPS_ITEM");
    // A reference into the client's own model, so the two assignments below stand for sitting down
    // at a table and coming back, without a real game.
    bool& isInLobby = driver->Shared<ScreenModel>().isLobbyReady;
    // Set before the practice store is answered. The payment then goes through while he is away
    // from the lobby, and the thanks have to be kept instead of shown or dropped.
    isInLobby = false;
    driver->Click("POPUP_MESSAGE/Button_OK");
    driver->Run(3);
    EXPECT_FALSE(driver->FindShown("POPUP_PURCHASE_SUCCESS"));
    isInLobby = true;
    EXPECT_TRUE(Finish());
}

TEST_F(ShopJourney, ALateStoreIsHeardByTheBuyerAloneAndOnce) {
    // A store that answers nothing by itself: it keeps the callback of the latest order, and the
    // test calls it when it suits, late or more than once.
    struct : PracticeStore {
        std::function<void(Result)> tell;
        void Purchase(const Order&, Callback<Result> onDone) override { tell = onDone; }
    } store;
    driver = std::make_unique<ClientDriver>(ClientSetup{.language = "en", .socialNetwork = std::make_shared<SocialStandIn>("Ada", "secret")},
                                            PracticeOptions{.socialSecret = "secret"});
    // Has to be bound before the first purchase, so that the order lands in the test's store and
    // its callback in tell.
    driver->client.Context().Bind<IStore>().ToValue(store).CrossContext();
    driver->Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 10);
    driver->Run(5);
    Ask("chips1000", PaymentType::GOOGLE_PLAY_IAP);
    // The order belongs to the anonymous player, but a Facebook login follows before the store
    // says PAID. The answer must not thank the player who is there now.
    driver->Dispatch(ProfileEvent::LOGOUT);
    driver->Click("Button_Facebook", 10);
    driver->Run(5);
    store.tell(IStore::Result::PAID);
    EXPECT_FALSE(Finish()) << "somebody else plays";

    driver->Dispatch(ProfileEvent::LOGOUT);
    driver->Click("Button_Anonymous_Login", 10);
    driver->Run(5);
    // Takes the first callback out and leaves tell empty, so that the ASSERT below proves that the
    // second order has reached the store and was not held up by the first. The old callback stays
    // alive until the end of the test.
    const auto kept = std::exchange(store.tell, nullptr); // it may tell more
    Ask("chips1000", PaymentType::GOOGLE_PLAY_IAP);
    ASSERT_TRUE(store.tell) << "the first one is over";
    store.tell(IStore::Result::PAID);
    // The same answer again, for an order that is already settled. One success popup is closed
    // below and no other may follow.
    store.tell(IStore::Result::PAID);
    driver->Click("POPUP_PURCHASE_SUCCESS/Button_OK");
    driver->Run(1);
    EXPECT_FALSE(driver->FindShown("POPUP_PURCHASE_SUCCESS"));
}

TEST_F(ShopJourney, WhatWasBoughtAndRedeemedIsThereAfterARestart) {
    // A random name keeps runs at the same time, or leftovers of an aborted one, from meeting in
    // one folder.
    const auto folder = std::filesystem::temp_directory_path() / SecureRandom::Letters(12);
    std::filesystem::create_directories(folder);
    Start(30000, 0, folder);
    Ask("it_deck4", PaymentType::CHIPS);
    driver->Click("POPUP_PAYMENT/Button_Buy");
    Finish();
    Ask("h24", PaymentType::CHIPS);
    driver->Click("POPUP_PAYMENT/Button_Buy");
    Finish();
    for (const char* code : {"ROYAL", "Lucky", "BAVARIA", "NOPE"}) {
        driver->Dispatch(ShopEvent::VOUCHER_REDEEM, std::string(code));
        driver->Run(1);
        Finish();
    }
    driver->Dispatch(InventoryEvent::SELECT_DECK, std::string("deck6"));
    driver->Run(2);
    // Gathers everything that has to survive in one tuple, so that one comparison covers it before
    // and after the restart. Premium is rounded to whole hours, because some seconds pass between
    // two looks: 95.99 hours still count as 96.
    const auto look = [&] {
        return std::tuple(Me().Uid(), Me().Chips(), std::lround(Me().PremiumLeft() / 3600), driver->Shared<Inventory>().GetAmount("deck4"),
                          driver->Shared<Inventory>().GetAmount("deck6"), driver->Shared<SlotMachineModel>().freespinData.freespins,
                          driver->Shared<pino::Settings>().Deck());
    };
    const auto before = look();
    // The Uid is compared with itself here and says something only after the restart. Of the four
    // days of premium one was bought as h24, and the other three come from the codes.
    EXPECT_EQ(before, std::tuple(Me().Uid(), 4600, 4 * 24L, 1, 1, 5, CardDeck::ASS_BAVARIAN));
    // The same 30000 is passed again but must not be paid out again: the account is found in the
    // folder and has to keep its 4600.
    Start(30000, 0, folder);
    EXPECT_EQ(look(), before);
    // The client and the service have to let go of their files before the folder is removed.
    driver.reset();
    std::filesystem::remove_all(folder);
}

TEST_F(ShopJourney, FollowsTheSaleTheScreenAndTheService) {
    Start(100);
    auto& shop = driver->Shared<ShopService>();
    EXPECT_TRUE(shop.GetRepresentative("specialoffer_chips20000"));
    shop.saleEnd = driver->client.GetClock().Now(); // as on a device whose clock is ahead
    // Only the address is kept. If the shop took over a new list, its storage would lie elsewhere,
    // so the comparison below shows that a minute of waiting has replaced nothing.
    const auto* offers = shop.GetProducts().data();
    driver->Run(62);
    EXPECT_TRUE(shop.salesActive) << "it ends when the service says so";
    EXPECT_EQ(shop.GetProducts().data(), offers) << "the catalogue is still the same one";
    // The answer to the next question for the catalogue gets lost. The sale is over by the clock
    // after this, but the special offer is still in the list, so Ask finds it. The service then
    // refuses the purchase, and after that error the offer has to be gone.
    driver->Service().switches.nextFault = {"payment/get_products", PracticeSwitches::Fault::ANSWER_LOST};
    driver->client.GetClock().SetNow(shop.saleEnd + std::chrono::seconds(1));
    driver->Run(35);
    EXPECT_FALSE(shop.salesActive);
    Ask("specialoffer_chips20000", PaymentType::GOOGLE_PLAY_IAP); // nobody has told that it is gone
    driver->Click("POPUP_MESSAGE/Button_OK");
    driver->Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK");
    EXPECT_FALSE(shop.GetRepresentative("specialoffer_chips20000"));
    driver->client.GetClock().SetNow(driver->client.GetClock().Now() + std::chrono::days(5)); // the next one has begun
    driver->Dispatch(PopupAction::SALE);
    driver->Run(1);
    EXPECT_TRUE(shop.GetRepresentative("specialoffer_chips20000"));

    // This auto makes a copy, so the new prices stay in the test until AddProducts hands them to
    // the shop.
    auto dearer = shop.GetProducts(); // the same ones, for another price
    for (KavrinProduct& offer : dearer) offer.localizedPriceString = "$ 7.77";
    shop.AddProducts(dearer);
    driver->Run(1);
    EXPECT_EQ(driver->WaitFor("SHOP_CHIPS_ITEM/Text_Price").GetInChildren<Text>()->GetText(), "$ 7.77");

    Ask("h24", PaymentType::CHIPS);
    driver->WaitFor("POPUP_PAYMENT/Button_Buy");
    // The popup is open with 400 when the price rises by 77. The click must not buy at 477
    // unasked; the popup has to come again with the new price, of which the first three characters
    // are compared, as more text may follow the number.
    for (KavrinProduct& offer : dearer) offer.price += 77;
    shop.AddProducts(dearer);
    driver->Click("POPUP_PAYMENT/Button_Buy"); // at the price that he has read
    driver->Run(1);
    EXPECT_EQ(driver->WaitFor("POPUP_PAYMENT/Text_Chips_Price").GetInChildren<Text>()->GetText().substr(0, 3), "477");
    driver->Click("POPUP_PAYMENT/Button_Close");

    // Upright, at a width of 390, three offers stand in a row; turned to 844 there are six,
    // without the shop being opened again.
    EXPECT_EQ(driver->WaitFor("SHOP_ROW").ChildCount(), 3u);
    driver->client.GetWorld().System<Screen>().SetSize({844, 390});
    driver->Run(1);
    EXPECT_EQ(driver->WaitFor("SHOP_ROW").ChildCount(), 6u);

    // The round away from the lobby comes first, because the popup of the other round stays open
    // until the click after the loop and would spoil the check that nothing is shown.
    for (const bool isInLobby : {false, true}) {
        driver->Shared<ScreenModel>().isLobbyReady = isInLobby;
        driver->Service().switches.nextBackendError = 10001;
        driver->Dispatch(ShopEvent::RELOAD_PRODUCTS);
        driver->Run(1);
        EXPECT_EQ(driver->FindShown("POPUP_MESSAGE_BACKEND_ERROR") != nullptr, isInLobby) << "nothing comes over his cards";
    }
    driver->Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK");

    // The switch is thrown at the service, and the client learns of it with the next reload. After
    // the logout there is no Run before the check, so the value has to be cleared by the event
    // itself and not by a later answer.
    driver->Service().Features().shop.switches.chipsOnly = true;
    driver->Dispatch(ShopEvent::RELOAD_PRODUCTS);
    driver->WaitFor("POPUP_MESSAGE/Button_OK");
    EXPECT_TRUE(shop.chipsOnly);
    driver->Dispatch(ProfileEvent::LOGOUT);
    EXPECT_FALSE(shop.chipsOnly) << "nothing is known of the next player";
}

TEST_F(ShopJourney, ACodeIsWrittenOnAfterAPhoneWasTurned) {
    Start(100);
    driver->Dispatch(ShopEvent::JUMP_TO_CATEGORY, ProductCategory::FOR_A_FRIEND);
    driver->Click("InputField_Code");
    driver->Type("WEL");
    // The phone is turned in the middle of the word. Both the letters and the focus have to
    // outlive the new layout, or the rest would not join them to WELCOME. The blank typed at the
    // end must do no harm.
    driver->client.GetWorld().System<Screen>().SetSize({844, 390});
    driver->Run(1);
    driver->Type("COME ");
    driver->Click("Button_Redeem");
    driver->WaitFor("POPUP_REDEEM_VOUCHER_SUCCESS");
    EXPECT_EQ(driver->WaitFor("InputField_Code").Require<InputField>().GetText(), ""); // it is spent

    driver->Click("POPUP_REDEEM_VOUCHER_SUCCESS/Button_OK");
    driver->Click("InputField_Code");
    driver->Type("ROYAL");
    // The answer takes two seconds and each room below lasts three, so it arrives while the player
    // sits in pino_1 and the shop is out of sight. The spent code must be gone from the field all
    // the same when he returns.
    driver->Service().switches.nextFault = {.action = "user/redeem_voucher", .kind = PracticeSwitches::Fault::ANSWER_LATE, .seconds = 2};
    driver->Click("Button_Redeem");
    for (const char* room : {"pino_1", "lobby"}) {
        driver->Service().PutIntoRoom(*driver->Service().FindPlayer(driver->Shared<KavrinUser>().Name()), room);
        driver->Run(3);
    }
    driver->Dispatch(ShopEvent::JUMP_TO_CATEGORY, ProductCategory::FOR_A_FRIEND);
    driver->Run(1);
    EXPECT_EQ(driver->WaitFor("InputField_Code").Require<InputField>().GetText(), "") << "though a table has begun meanwhile";
}

TEST_F(ShopJourney, WhoGotNoCatalogueAsksAgainByComingBack) {
    Start(100);
    auto& shop = driver->Shared<ShopService>();
    // One offer and no hash leave the client without a proper catalogue. Going to the menu and
    // back to the shop has to fetch the whole one, with chips in it again.
    shop.AddProducts({shop.GetProducts().front()}); // as if for a friend
    shop.productHash.clear();
    driver->Click("Button_Menu_Main");
    driver->Run(1);
    driver->Click("Button_Shop");
    driver->WaitFor("SHOP_CHIPS_ITEM");
}

TEST_F(ShopJourney, APresentIsBoughtForAFriend) {
    Start(50000, 3);
    House& house = driver->Service().House();
    const std::string friendly = house.people.Computers().front()->uid;
    for (const std::string& uid : {Me().Uid(), friendly}) house.relations.Set(uid, Me().Uid(), Relations::FRIEND);
    // The player stands in his own list, even in front. The receiver's uid is compared with the
    // computer player's below, which shows that the popup did not offer him himself.
    Me().friends = {Me().Uid(), friendly}; // nobody gives himself a present
    driver->Dispatch(ShopEvent::JUMP_TO_CATEGORY, ProductCategory::FOR_A_FRIEND);
    driver->Run(1);
    driver->Click("My_Picture"); // a look at the profile in between
    driver->Click("POPUP_PROFILE/Button_Close", 5);
    driver->Run(1);
    // Opens the list of friends and taps the place of a name in it. It is used twice: once while
    // the service fails and once in earnest.
    const auto choose = [&] {
        driver->Click("Button_Select");
        driver->Run(1);
        const Vec3 name = driver->WaitFor("POPUP_SELECT_FRIEND/Text_Name").WorldPosition();
        driver->ClickAt({name.x, name.y});
    };
    // With an empty answer there is nothing to give, so no receiver may be set. Otherwise the
    // player's own offers would stand there as presents.
    house.switches.nextFault = {"buddy/get_giftable_items", PracticeSwitches::Fault::ANSWER_EMPTY};
    choose();
    driver->Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK");
    EXPECT_FALSE(driver->Shared<ShopService>().forAFriendReceiver) << "the player's own catalogue is still there";
    driver->WaitUntilGone("POPUP_MESSAGE_BACKEND_ERROR");
    choose();
    driver->Run(5);
    EXPECT_TRUE(driver->Shared<ShopService>().forAFriendReceiver);
    EXPECT_TRUE(driver->FindShown("SHOP_MISC_ITEM")) << "what can be given is in sight beside the friend";
    EXPECT_FALSE(driver->Shared<ShopService>().GetRepresentative("sub_month")) << "cannot be given";
    // Kept here because the shop drops its receiver when the player leaves or turns to his own
    // things; the events further down hand the same friend in again.
    const auto lucky = driver->Shared<ShopService>().forAFriendReceiver;
    EXPECT_EQ(lucky->uid, friendly);
    const std::string receiver = lucky->name;
    Ask("h24", PaymentType::CHIPS);
    driver->Run(1);
    EXPECT_NE(driver->WaitFor("POPUP_PAYMENT/Text_Conditions").GetInChildren<Text>()->GetText().find(receiver), std::string::npos);
    driver->Click("POPUP_PAYMENT/Button_Close");
    // Holds back the list of presents for two seconds, so that a reload after the purchase would
    // still be under way while the thanks are on the screen.
    house.switches.nextFault = {"buddy/get_giftable_items", PracticeSwitches::Fault::ANSWER_LATE, 2};
    Ask("it_deck5", PaymentType::CHIPS);
    driver->Click("POPUP_PAYMENT/Button_Buy");
    driver->WaitFor("POPUP_PURCHASE_SUCCESS");
    driver->Run(1);
    EXPECT_FALSE(driver->FindShown("POPUP_LOADING")) << "nothing covers the thanks";
    Finish();
    // The deck costs 12000, and 50000 - 12000 = 38000; the h24 before it was closed unpaid. The
    // deck itself must not turn up in the giver's inventory.
    EXPECT_EQ(Me().Chips(), 38000);
    EXPECT_EQ(driver->Shared<Inventory>().GetAmount("deck5"), 0);
    // The way back to his own catalogue starts with a lost answer. Within five seconds the
    // receiver has to be gone and sub_month, which no friend can be given, has to be on offer
    // again.
    house.switches.nextFault = {"payment/get_products", PracticeSwitches::Fault::ANSWER_LOST};
    driver->Click("Button_Menu_Main");
    driver->Run(5);
    EXPECT_FALSE(driver->Shared<ShopService>().forAFriendReceiver);
    EXPECT_TRUE(driver->Shared<ShopService>().GetRepresentative("sub_month"));

    driver->Dispatch(ShopEvent::JUMP_TO_CATEGORY, ProductCategory::DECK); // from another screen
    driver->Run(1);
    EXPECT_TRUE(driver->FindPlace(driver->WaitFor("SHOP_DECKS_ITEM")));
    driver->Dispatch(PlayerEvent::PLAYER_CLICKED, lucky); // does not come back over the shop
    driver->Run(1);
    driver->Dispatch(AppEvent::PREMIUM_TOUR, PremiumTourData{PremiumTriggerType::CHAT, PremiumTourType::RULES});
    driver->Run(1);
    driver->Click("POPUP_PREMIUM_TOUR/Button_Prices");
    driver->Run(1);
    EXPECT_TRUE(driver->FindPlace(driver->WaitFor("SHOP_PREMIUM_ITEM")));
    Ask("sub_year", PaymentType::GOOGLE_PLAY_IAP);
    driver->Run(1);
    driver->Click("POPUP_SUBSCRIPTION_EXPLANATION/Button_Close");

    for (const ProductCategory own : {ProductCategory::CHIP, ProductCategory::DECK}) { // he lacks them for the present; a locked one in his settings
        driver->Dispatch(ShopEvent::SELECTED_FOR_A_FRIEND, lucky);
        driver->Run(1);
        driver->Dispatch(ShopEvent::JUMP_TO_CATEGORY, own);
        EXPECT_FALSE(driver->Shared<ShopService>().forAFriendReceiver);
    }
    driver->Dispatch(ShopEvent::SELECTED_FOR_A_FRIEND, lucky);
    driver->Run(1);
    // Subscriptions were missing while a friend was chosen, so a link to one has to lead back to
    // the player's own offers before it can be followed.
    driver->Shared<IDeeplinkService>().DispatchDeeplink("x:?action=buy&product=sub_year");
    driver->Run(1);
    EXPECT_TRUE(driver->client.GetWorld().Find("POPUP_SUBSCRIPTION_EXPLANATION")) << "an offer to the player himself";
    driver->Dispatch(ShopEvent::SELECTED_FOR_A_FRIEND, lucky);
    driver->Run(1);
    // Would turn a question for the catalogue asked during the restart into an error popup. Ten
    // seconds later there must be none, and the catalogue has to be complete.
    house.switches.nextFault = {"payment/get_products", PracticeSwitches::Fault::ANSWER_EMPTY};
    driver->Dispatch(AppEvent::RESTART);
    driver->Run(10);
    EXPECT_FALSE(driver->FindShown("POPUP_MESSAGE_BACKEND_ERROR")) << "nobody asks the service between two logins";
    EXPECT_TRUE(driver->Shared<ShopService>().GetRepresentative("sub_month"));
}

TEST_F(ShopJourney, ANewLevelShowsItsChipsAndEachReward) {
    Start(100);
    const std::vector<LevelItem> items{{"tbl_2", LevelItemType::TABLE}, {"cb_3", LevelItemType::CARD_BACK}};
    driver->Shared<Leveling>().AddProgress({.currentXp = 15, .levelUps = {{2, 150, 140, items}}});
    driver->Dispatch(AppEvent::ENTERED_LOBBY);
    driver->Click("POPUP_LEVELUP/Button_Continue_Level");
    SceneObject& popup = driver->WaitFor("POPUP_LEVELUP");
    for (const char* when : {"no more chips fly, however many there are", "nor fewer after another popup has covered them"}) {
        driver->Run(2);
        EXPECT_EQ(driver->WaitFor("Chipscontainer").ChildCount(), 30u) << when;
        // Hides the popup and shows it again, as another one in front of it would. The second
        // round counts the 30 chips after that, and since true comes last, the popup is open for
        // the clicks below.
        for (const bool isShown : {false, true}) popup.SetActive(isShown);
    }
    driver->Click("POPUP_LEVELUP/Button_Continue_Chips");
    // One click for each reward, here a table and a card back; only after the last one may the
    // popup close.
    for (std::size_t i = 0; i < items.size(); ++i) {
        driver->Click("POPUP_LEVELUP/Button_Continue_Rewards");
        driver->Run(0.1);
    }
    driver->WaitUntilGone("POPUP_LEVELUP");
}

// The service may have acted though nobody heard of it: it is asked once, and the player sees what he has.
TEST_F(ShopJourney, WhatHasNoAnswerIsToldAndAskedForOnce) {
    Start(50000);
    using Fault = PracticeSwitches::Fault;
    const auto buyDay = [&] {
        Ask("h24", PaymentType::CHIPS);
        driver->Click("POPUP_PAYMENT/Button_Buy", 20);
    };
    const auto buyChips = [&] {
        Ask("chips1000", PaymentType::GOOGLE_PLAY_IAP);
        driver->Click("POPUP_MESSAGE/Button_OK");
    };
    const auto redeem = [&] { driver->Dispatch(ShopEvent::VOUCHER_REDEEM, std::string("WELCOME")); };
    // The number is what the ledger changes by if the service has acted: 400 less for the day,
    // 1000 more for the chips and for the code.
    const struct {
        const char* action;
        std::function<void()> pay;
        int chips;
    } ways[] = {{"payment/buy_with_chips", buyDay, -400}, {"payment/buy_for_practice", buyChips, 1000}, {"user/redeem_voucher", redeem, 1000}};
    for (const auto& [action, pay, chips] : ways)
        for (const auto kind : {Fault::REQUEST_LOST, Fault::ANSWER_LOST}) {
            // A lost request books nothing, a lost answer books the full amount. For the day this
            // gives 50000 and then 49600. As the lost request comes first, WELCOME is still unused
            // in its second round.
            const std::int64_t before = Booked(goods::CHIPS);
            driver->Service().switches.nextFault = {action, kind};
            pay();
            const auto& told = driver->WaitFor("POPUP_MESSAGE/Text_Message", 40).Require<Text>();
            EXPECT_TRUE(told.GetText().starts_with("No answer came")) << action;
            Finish();
            EXPECT_EQ(Booked(goods::CHIPS) - before, kind == Fault::ANSWER_LOST ? chips : 0) << action;
            // Even without an answer the client has to learn the true balance, so it is compared
            // with the ledger and not with a sum worked out here.
            EXPECT_EQ(Me().Chips(), Booked(goods::CHIPS)) << action;
        }
}

TEST_F(ShopJourney, WhatIsLookedAtWhileAPaymentTakesItsTimeIsNotTheOneThatWasBought) {
    Start(50000);
    driver->Service().switches.nextFault = {"payment/buy_with_chips", PracticeSwitches::Fault::ANSWER_LATE};
    Ask("h24", PaymentType::CHIPS);
    driver->Click("POPUP_PAYMENT/Button_Buy");
    // Closing the loading popup does not call the payment off. He looks at a deck next, and the
    // late answer still has to thank him for the day of premium.
    driver->Click("POPUP_LOADING/Button_Popup_Close");
    Ask("it_deck5", PaymentType::CHIPS);
    const auto& told = driver->WaitFor("POPUP_PURCHASE_SUCCESS/Text_Message", 20).Require<Text>();
    EXPECT_EQ(told.GetText(), "1 day of premium for you!");
    EXPECT_EQ(driver->Shared<Inventory>().GetAmount("deck5"), 0);
}

TEST_F(ShopJourney, WhoHasSpentHisChipsElsewhereSeesIt) {
    Start(1000);
    // Books straight into the ledger, so the client hears nothing of it. Each booking gets a key
    // of its own, and a negative number gives chips back.
    const auto spend = [&](int chips) { ASSERT_TRUE(Books().Book(Ledger::NewKey("elsewhere"), {{Me().Uid(), goods::CHIPS, -chips}})); };
    // The ledger now has 100 while the client still believes in 1000, so it lets him try to pay
    // 400. The service refuses, and that refusal has to correct the balance shown.
    spend(900);
    Ask("h24", PaymentType::CHIPS);
    driver->Click("POPUP_PAYMENT/Button_Buy");
    driver->WaitFor("POPUP_MESSAGE_BACKEND_ERROR", 10);
    driver->Run(1);
    EXPECT_EQ(Me().Chips(), 100);
    driver->Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK");
    // The other way round: the ledger is back at 1000 and the client still believes in 100. It may
    // refuse once from what it knows, but has to fetch the real balance then.
    spend(-900);
    Ask("h24", PaymentType::CHIPS);
    driver->Click("POPUP_PAYMENT/Button_Buy");
    driver->WaitFor("POPUP_MESSAGE");
    driver->Run(1);
    EXPECT_EQ(Me().Chips(), 1000) << "nor is he refused what he could pay twice";
}

TEST_F(ShopJourney, WhoWantsTheSameBeforeItIsPaidWaitsForIt) {
    Start(50000);
    driver->Service().switches.nextFault = {"payment/buy_with_chips", PracticeSwitches::Fault::ANSWER_LATE};
    Ask("h24", PaymentType::CHIPS);
    driver->Click("POPUP_PAYMENT/Button_Buy");
    driver->Click("POPUP_LOADING/Button_Popup_Close");
    // The same offer while its first payment is still open: no new question may appear, neither
    // now nor after the thanks. Once these are closed the offer is free again, which the last Ask
    // shows.
    Ask("h24", PaymentType::CHIPS);
    driver->Run(1);
    EXPECT_FALSE(driver->FindShown("POPUP_PAYMENT"));
    driver->Click("POPUP_PURCHASE_SUCCESS/Button_OK", 20);
    driver->Run(1);
    EXPECT_FALSE(driver->FindShown("POPUP_PURCHASE_SUCCESS"));
    Ask("h24", PaymentType::CHIPS);
    EXPECT_TRUE(driver->FindShown("POPUP_PAYMENT"));
}

} // namespace
} // namespace pino
