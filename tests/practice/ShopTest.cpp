/*
 * Drives the shop of the practice service through its requests and checks the answers together
 * with the ledger. A fixture starts a world with 5000 chips and no premium days, opens a session
 * and looks offers up by item and payment type. An answer of 0 means success, and the balances are
 * read past the requests, so that a refusal which books something all the same is noticed. Tests
 * move the clock by hand to let a subscription renew or a sale end.
 */
#include <gtest/gtest.h>

#include "base/Crypto.h"
#include "practice/House.h"
#include "practice/PracticeClient.h"
#include "practice/shop/Catalogue.h"

namespace pino::practice {
namespace {

using Json = nlohmann::json;
struct ShopServiceTest : testing::Test {
    // Members are initialised in the order of their declaration: world, session, uid. Each of them
    // needs the ones before it, so the declarations below must keep that order.
    ShopServiceTest() : session(world.NewSession()), uid(std::to_string(*House().sessions.Find(session))) {}
    House& House() { return world.service.House(); }
    int OfferOf(const char* item, PaymentType type) {
        // Searches what is on offer at the world's present time, so the same item may be found on
        // one day and not on another. The first match wins, and 0 means that there is none.
        for (const KavrinProduct& offer : OffersAt(world.clock.Now()))
            if (offer.itemId == item && offer.paymentType == type) return offer.id;
        return 0;
    }
    // The request is a copy, so adding the session leaves the caller's object alone. A plain {}
    // arrives as null and becomes an object with this first assignment. The error comes as text;
    // anything that is no number throws and fails the test.
    int Ask(const char* action, Json request) {
        request["session"] = session;
        return std::stoi(world.Ask(action, request)["error"].get<std::string>());
    }
    // All that somebody owns.
    std::string Purse(const std::string& owner) {
        // One text for all balances lets a single comparison cover them and shows in its message
        // which one differs. A good that is missing from this list would change unnoticed.
        std::string text;
        for (const char* good : {goods::CHIPS, goods::PREMIUM, goods::SPINS, "deck3", "deck6"})
            text += std::to_string(House().ledger.Balance(owner, good)) + " ";
        return text;
    }
    // The sums expected below start from these 5000 chips.
    PracticeWorld world{{.chips = 5000, .premiumDays = 0}};
    std::string session, uid;
};

TEST_F(ShopServiceTest, WhoeverLiesGetsNothing) {
    using enum PaymentType;
    // No relation is set between the two players, which makes the second one the stranger that two
    // of the cases need.
    const std::string before = Purse(uid), friendly = std::to_string(*House().sessions.Find(world.NewSession()));
    const std::string friendsPurse = Purse(friendly);
    const int chips = OfferOf("chips1000", GOOGLE_PLAY_IAP), day = OfferOf("h24", CHIPS), deck = OfferOf("it_deck3", CHIPS);
    // In three cases the offer exists, but its payment type does not fit the action. The deck
    // comes with a price of 1 that the client has made up, and one voucher lacks the uid in its
    // Md5.
    const struct {
        const char *what, *action;
        Json request;
    } lies[] = {
        {"chips for chips", "payment/buy_with_chips", {{"productId", std::to_string(chips)}}},
        {"more than he has", "payment/buy_with_chips", {{"productId", std::to_string(deck)}, {"price", 1}}},
        {"an offer that is none", "payment/buy_with_chips", {{"productId", "1"}}},
        {"for a stranger", "payment/buy_with_chips", {{"productId", std::to_string(day)}, {"receiverUid", friendly}}},
        {"a chips offer in the store", "payment/buy_for_practice", {{"productId", std::to_string(day)}}},
        {"a video that costs money", "payment/complete_rewarded_video_payment", {{"product_id", chips}}},
        {"a voucher without proof", "user/redeem_voucher", {{"code", "ROYAL"}, {"product", Md5("ROYAL")}}},
        {"a voucher of his own", "user/redeem_voucher", {{"code", "RICH"}, {"product", Md5(uid + "RICH")}}},
        {"gifts for a stranger", "buddy/get_giftable_items", {{"friendId", friendly}}},
    };
    for (const auto& [what, action, request] : lies) {
        // Any error will do. The purses are compared with those from before the first case, so
        // after a failure the first case named is the one to look at; later ones may just repeat
        // it.
        EXPECT_NE(Ask(action, request), 0) << what;
        EXPECT_EQ(Purse(uid), before) << what;
        EXPECT_EQ(Purse(friendly), friendsPurse) << what;
    }
}

TEST_F(ShopServiceTest, AVideoIsPaidOnceInAWhile) {
    const std::string video = std::to_string(OfferOf("chips200", PaymentType::REWARDED_VIDEO));
    EXPECT_EQ(Ask("payment/complete_rewarded_video_payment", {{"product_id", video}}), 0);
    // No time is moved between the two requests, so the second one comes too early. The balance
    // shows one reward: 5000 + 200 = 5200.
    EXPECT_NE(Ask("payment/complete_rewarded_video_payment", {{"product_id", video}}), 0);
    EXPECT_EQ(House().ledger.Balance(uid, goods::CHIPS), 5200);
}

TEST_F(ShopServiceTest, PresentsGoToFriendsWhoHearOfThemOnce) {
    const std::string friendsSession = world.NewSession();
    const std::string friendly = std::to_string(*House().sessions.Find(friendsSession));
    // Without this the purchase for another player would be refused, as in the case of the
    // stranger above.
    House().relations.Set(friendly, uid, Relations::FRIEND);
    PracticeClient giver(world), receiver(world);
    // The same session as in Ask, so the purchases by request and the messages of this client
    // belong to one player.
    giver.LogIn(session);
    receiver.LogIn(friendsSession);
    const auto give = [&](const char* item) {
        return Ask("payment/buy_with_chips", {{"productId", std::to_string(OfferOf(item, PaymentType::CHIPS))}, {"receiverUid", friendly}});
    };
    const auto countGifts = [&] { return world.Ask("buddy/get_giftable_items", {{"session", session}, {"friendId", friendly}})["items"].size(); };
    giver.Send(ServerCommandTypes::BUY_FOR_ANOTHER_USER, TypedArray{friendly, "h24"}); // is not true
    EXPECT_EQ(give("h24"), 0);
    // The day costs 400 of the 5000 chips, and the giver pays, not the receiver.
    EXPECT_EQ(House().ledger.Balance(uid, goods::CHIPS), 4600);
    EXPECT_GT(House().ledger.Balance(friendly, goods::PREMIUM), 0);
    // With the one sent before the purchase these are three messages about a single present, of
    // which one may reach the friend.
    for (int i = 0; i < 2; ++i) giver.Send(ServerCommandTypes::BUY_FOR_ANOTHER_USER, TypedArray{friendly, "h24"});
    world.Run(1);
    const auto isPresent = [](const auto& heard) { return heard.first == ServerCommandTypes::MESSAGE_POPUP; };
    EXPECT_EQ(std::ranges::count_if(receiver.heard, isPresent), 1);

    // Who is away reads it when he comes.
    const auto before = countGifts();
    // Adds to the 4600 chips that are left, so that the price of the deck is no reason to refuse
    // it.
    House().ledger.Settle("test", {{uid, goods::CHIPS, 20000}});
    // This time the giver's client sends no BUY_FOR_ANOTHER_USER, so the present waits in the
    // postbox until the friend's next login.
    EXPECT_EQ(give("it_deck6"), 0);
    EXPECT_EQ(countGifts(), before - 1) << "he has it now";
    const auto postbox = [&] { return world.Ask("welcome", {{"session", friendsSession}})["postbox"].size(); };
    EXPECT_EQ(postbox(), 1u);
    receiver.LogIn(friendsSession);
    EXPECT_EQ(postbox(), 0u);
}

TEST_F(ShopServiceTest, ASubscriptionIsPaidAnewUntilItEnds) {
    // Moves the date by whole days and a good minute more, then runs the world briefly so that the
    // service can act on it. The extra minute puts later(7) just past the end of a paid week.
    const auto later = [&](int days) {
        world.clock.SetNow(world.clock.Now() + std::chrono::hours(24 * days));
        world.clock.Step(61);
        world.Run(0.1);
    };
    const auto isPremium = [&] { return House().people.AccountOf(uid)->HasPremium(world.clock); };
    const auto earned = [&] { return House().ledger.Balance(till, money); };
    const int week = OfferOf("sub_week", PaymentType::GOOGLE_PLAY_IAP);
    EXPECT_EQ(Ask("payment/buy_for_practice", {{"productId", std::to_string(week)}}), 0);
    // The price is taken from what the first payment brought into the till, so the test holds when
    // the catalogue changes it.
    const auto price = earned();
    for (int weeks = 2; weeks <= 3; ++weeks) {
        later(7);
        EXPECT_TRUE(isPremium());
        EXPECT_EQ(earned(), weeks * price);
    }
    EXPECT_EQ(Ask("payment/end_practice_subscription", {}), 0);
    // Six days after the third payment its week still runs. Two more make eight, which is past it,
    // and the till must stay at three payments.
    later(6);
    EXPECT_TRUE(isPremium()) << "what is paid stays his";
    later(2);
    EXPECT_FALSE(isPremium());
    EXPECT_EQ(earned(), 3 * price);
}

TEST_F(ShopServiceTest, VouchersAreWorthSomethingOnce) {
    // The proof that goes with a code is the Md5 of the uid followed by the code, so it fits one
    // player alone.
    const auto redeem = [&](const std::string& code) { return Ask("user/redeem_voucher", {{"code", code}, {"product", Md5(uid + code)}}); };
    EXPECT_EQ(redeem("FULLHOUSE"), 0);
    EXPECT_EQ(House().ledger.Balance(uid, goods::CHIPS), 5500);
    EXPECT_EQ(redeem("FULLHOUSE"), 10353);
    EXPECT_EQ(redeem("BAVARIA"), 0);
    EXPECT_EQ(redeem("LUCKY"), 0);
    // FULLHOUSE, BAVARIA and LUCKY are the three; the refused second FULLHOUSE does not count. The
    // next two codes still get errors of their own, so a code is examined before the limit is.
    EXPECT_EQ(redeem("ROYAL"), 10354) << "three in a month";
    EXPECT_EQ(redeem("NONE"), 10352);
    EXPECT_EQ(redeem(""), 10351);
}

TEST_F(ShopServiceTest, TheCatalogueChangesWithTheSale) {
    const auto ask = [&] { return world.Ask("payment/get_products", {{"session", session}}); };
    const Json friday = ask();
    // Asking again at the same time must give the same hash, or the comparison after the sale
    // would prove nothing.
    EXPECT_EQ(ask()["hash"], friday["hash"]);
    EXPECT_GT(friday["sale_ends"], friday["sale_starts"]);
    // The world starts within a sale, and 80 hours later it is over: the hash differs, the dates
    // of the sale are null and fewer products are left.
    world.clock.SetNow(world.clock.Now() + std::chrono::hours(80));
    const Json monday = ask();
    EXPECT_NE(monday["hash"], friday["hash"]);
    EXPECT_TRUE(monday["sale_starts"].is_null());
    EXPECT_LT(monday["products"].size(), friday["products"].size());
}

} // namespace
} // namespace pino::practice
