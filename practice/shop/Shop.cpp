#include "practice/shop/Shop.h"

#include <nlohmann/json.hpp>

#include "base/Crypto.h"
#include "base/Encoding.h"
#include "practice/House.h"
#include "practice/rewards/Rewards.h"
#include "practice/shop/Ads.h"
#include "practice/shop/Catalogue.h"

namespace pino::practice {

using Json = nlohmann::json;

namespace {

std::int64_t ToSeconds(Clock::WallTime time) {
    return std::chrono::duration_cast<std::chrono::seconds>(time.time_since_epoch()).count();
}

struct Voucher {
    std::string_view code;
    const char* good;
    int amount;
    bool isForNewcomers = false;
};
constexpr Voucher vouchers[] = {{"WELCOME", goods::CHIPS, 1000, true},
                                {"FULLHOUSE", goods::CHIPS, 500},
                                {"ROYAL", goods::PREMIUM, 3 * 24 * 3600},
                                {"LUCKY", goods::SPINS, 5},
                                {"BAVARIA", "deck6", 1}};
constexpr int vouchersInMonth = 3, newcomerRounds = 20;

} // namespace

Shop::Shop(House& aHouse, Rewards& theRewards) : house(aHouse), rewards(theRewards), subscriptions(aHouse) {
    house.database.Build("shop", {"CREATE TABLE shop_purchases (buyer TEXT NOT NULL, key TEXT NOT NULL, offer INTEGER NOT NULL, "
                                  "item TEXT NOT NULL, receiver TEXT NOT NULL, time INTEGER NOT NULL, "
                                  "isAnnounced INTEGER NOT NULL, PRIMARY KEY (buyer, key))",
                                  "CREATE INDEX shop_gifts ON shop_purchases (receiver, isAnnounced)",
                                  "CREATE TABLE shop_vouchers (uid TEXT NOT NULL, code TEXT NOT NULL, time INTEGER NOT NULL, "
                                  "PRIMARY KEY (uid, code))",
                                  "ALTER TABLE shop_vouchers ADD COLUMN key TEXT NOT NULL DEFAULT ''"});
    auto& desk = house.desk;
    desk.OnAction("payment/get_products", this, &Shop::ListProducts);
    desk.OnAction("payment/buy_with_chips", this, &Shop::BuyWithChips);
    desk.OnAction("payment/buy_for_practice", this, &Shop::BuyForPractice);
    desk.OnAction("payment/complete_rewarded_video_payment", this, &Shop::BuyWithVideo);
    desk.OnAction("buddy/get_giftable_items", this, &Shop::ListGifts);
    desk.OnAction("user/redeem_voucher", this, &Shop::Redeem);
    desk.OnWelcome(this, &Shop::Welcome);
    desk.OnLogin(this, &Shop::LogIn);
    desk.OnMessage(ServerCommandTypes::BUY_FOR_ANOTHER_USER, this, &Shop::AnnounceGift);
}

// --- What there is

void Shop::ListProducts(const GatewayRequest&, Json& answer) {
    answer["products"] = Json::array();
    for (const KavrinProduct& product : OffersAt(house.clock.Now())) answer["products"].push_back(Write(product));
    answer["chips_only"] = int(switches.chipsOnly);
    const auto sale = SaleAt(house.clock.Now());
    answer["sale_starts"] = sale ? Json(ToSeconds(sale->begin)) : Json();
    answer["sale_ends"] = sale ? Json(ToSeconds(sale->end)) : Json();
    answer["hash"] = Md5(answer.dump());
}

KavrinProduct Shop::FindOffer(int id) const {
    for (KavrinProduct& product : OffersAt(house.clock.Now()))
        if (product.id == id) return std::move(product);
    throw BackendErrorType::ERROR_PURCHASE_ITEM_NOT_FOUND;
}

// Computer players have no books, but get nothing twice either.
bool Shop::Owns(const std::string& uid, const KavrinProduct& product) const {
    if (product.category != ProductCategory::DECK) return false;
    return house.ledger.Balance(uid, ToInventoryId(product.itemId)) > 0 ||
           house.database.Query("SELECT 1 FROM shop_purchases WHERE receiver = ? AND item IN (?, 'it_bundle_ass')", uid, product.itemId).Next();
}

// --- Buying

// Presents go to those who count the giver among their friends.
void Shop::CheckFriend(const std::string& uid, const std::string& giver) const {
    if (!house.people.AccountOf(uid)) throw BackendErrorType::ERROR_USER_NOT_FOUND;
    if (!house.relations.Has(uid, giver, Relations::FRIEND)) throw BackendErrorType::ERROR_PURCHASE_PREPARE_FAILED;
}

std::string Shop::ReceiverOf(const GatewayRequest& request) const {
    const std::string receiver = request.Text("receiverUid", 32), buyer = request.account->Uid();
    if (receiver.empty() || receiver == buyer) return buyer;
    CheckFriend(receiver, buyer);
    return receiver;
}

void Shop::Sell(const GatewayRequest& request, const KavrinProduct& product, const std::string& receiver,
                const Booking& price) {
    const std::string buyer = request.account->Uid(), key = Ledger::NewKey("purchase");
    house.database.Transact([&] {
        if (Owns(receiver, product)) throw BackendErrorType::ERROR_PURCHASE_TRANSACTION_ALREADY_USED;
        if (product.IsSubscription() && receiver != buyer) throw BackendErrorType::ERROR_PURCHASE_PREPARE_FAILED;
        std::vector<Booking> bookings = GoodsOf(product, receiver);
        bookings.insert(bookings.begin(), price);
        if (!house.ledger.Book(key, bookings)) throw BackendErrorType::ERROR_NOT_ENOUGH_CHIPS;
        house.database.Run("INSERT INTO shop_purchases VALUES (?, ?, ?, ?, ?, ?, ?)", buyer, key, product.id, product.itemId,
                           receiver, ToSeconds(house.clock.Now()), int(receiver == buyer));
        if (product.IsSubscription()) subscriptions.Begin(*request.account, product);
    });
    if (product.category != ProductCategory::PREMIUM) return;
    // A second chance for whoever has left games.
    const auto account = house.people.AccountOf(receiver);
    account->trust = 1;
    house.accounts.Save(account->uid);
}

void Shop::BuyWithChips(const GatewayRequest& request, Json&) {
    const KavrinProduct product = FindOffer(request.Number("productId").value_or(0));
    if (product.paymentType != PaymentType::CHIPS) throw BackendErrorType::ERROR_PURCHASE_ITEM_NOT_FOUND;
    Sell(request, product, ReceiverOf(request), {request.account->Uid(), goods::CHIPS, -product.price});
}

void Shop::BuyForPractice(const GatewayRequest& request, Json&) {
    const KavrinProduct product = FindOffer(request.Number("productId").value_or(0));
    if (!product.IsHardCurrency()) throw BackendErrorType::ERROR_PURCHASE_ITEM_NOT_FOUND;
    if (switches.chipsOnly) throw BackendErrorType::ERROR_SHOP_LIMITED_TO_CHIPS;
    Sell(request, product, ReceiverOf(request), {till, money, product.price});
}

void Shop::BuyWithVideo(const GatewayRequest& request, Json&) {
    const KavrinProduct product = FindOffer(request.Number("product_id").value_or(0));
    if (product.paymentType != PaymentType::REWARDED_VIDEO) throw BackendErrorType::ERROR_PURCHASE_ITEM_NOT_FOUND;
    const std::string buyer = request.account->Uid();
    if (product.location == ShopLocation::DAILY_REWARD) {
        if (!rewards.GrantAgain(*request.account)) throw BackendErrorType::ERROR_PURCHASE_ITEM_NOT_FOUND;
        return;
    }
    if (VideoPause(house, buyer, product.location).count() > 0) throw BackendErrorType::ERROR_PURCHASE_TRANSACTION_ALREADY_USED;
    Sell(request, product, buyer, {till, money, 0});
}

// --- Presents

void Shop::ListGifts(const GatewayRequest& request, Json& answer) {
    const std::string receiver = request.Text("friendId", 32);
    CheckFriend(receiver, request.account->Uid());
    answer["items"] = Json::array();
    for (const KavrinProduct& product : OffersAt(house.clock.Now()))
        if (product.location == ShopLocation::SHOP && product.paymentType != PaymentType::REWARDED_VIDEO &&
            !product.IsSubscription() && !Owns(receiver, product))
            answer["items"].push_back(Write(product));
}

static Json WriteGift(const House& house, const std::string& item, const std::string& buyer) {
    Json gift{{"messageParams", {item}}};
    if (const auto account = house.people.AccountOf(buyer)) gift["player"] = house.people.Json(*account);
    return gift;
}

// A client says that it has bought something for somebody: only what was booked is told, and once.
void Shop::AnnounceGift(Player& player, const TypedArray& arguments) {
    const std::string receiver = arguments.Get<Utf>(0), item = arguments.Get<Utf>(1);
    Player* friendly = house.people.Find(receiver);
    if (!friendly) return; // he reads it when he comes
    auto row = house.database.Query("SELECT key FROM shop_purchases WHERE buyer = ? AND receiver = ? AND item = ? AND isAnnounced = 0 LIMIT 1",
                                    player.uid, receiver, item);
    if (!row.Next()) return;
    house.database.Run("UPDATE shop_purchases SET isAnnounced = 1 WHERE buyer = ? AND key = ?", player.uid, row.Text(0));
    friendly->Send(ServerCommandTypes::MESSAGE_POPUP,
                   TypedArray{"BUY_FROM_ANOTHER_USER", Short(0), WriteGift(house, item, player.uid).dump()});
}

void Shop::Welcome(const Account& account, Json& answer) {
    for (auto row = house.database.Query("SELECT item, buyer FROM shop_purchases WHERE receiver = ? AND isAnnounced <> 1 LIMIT 50", account.Uid()); row.Next();)
        answer["postbox"].push_back({{"message", "BUY_FROM_ANOTHER_USER"}, {"type", 0}, {"params", WriteGift(house, row.Text(0), row.Text(1))}});
    house.database.Run("UPDATE shop_purchases SET isAnnounced = 2 WHERE receiver = ? AND isAnnounced = 0", account.Uid());
}

// Whoever comes to the game server has read his welcome.
void Shop::LogIn(Player& player, TypedObject&) {
    house.database.Run("UPDATE shop_purchases SET isAnnounced = 1 WHERE receiver = ? AND isAnnounced = 2", player.uid);
}

// --- Vouchers

void Shop::Redeem(const GatewayRequest& request, Json& answer) {
    const std::string uid = request.account->Uid();
    const std::string typed = request.Text("code", 64), code = ToUpper(typed); // phones write "Royal"
    if (typed.empty() || request.Text("product") != Md5(uid + house.options.voucherKey + typed)) throw BackendErrorType::ERROR_VOUCHER_INVALID;
    const auto voucher = std::ranges::find(vouchers, code, &Voucher::code);
    if (voucher == std::end(vouchers)) throw BackendErrorType::ERROR_VOUCHER_NOT_FOUND;
    if (voucher->isForNewcomers && request.account->roundsPlayed >= newcomerRounds)
        throw BackendErrorType::ERROR_VOUCHER_NOT_USABLE_FOR_THIS_ACCOUNT;
    const std::int64_t now = ToSeconds(house.clock.Now()), month = 30 * 24 * 3600;
    const bool isDeck = std::string_view(voucher->good).starts_with("deck");
    if (isDeck) answer["item"] = voucher->good;
    house.database.Transact([&] {
        auto count = house.database.Query("SELECT COUNT(*), TOTAL(code = ?) FROM shop_vouchers WHERE uid = ? AND (time > ? OR code = ?)",
                                          code, uid, now - month, code);
        count.Next();
        if (count.Number(1) > 0) throw BackendErrorType::ERROR_VOUCHER_ALREADY_REDEEMED;
        if (count.Number(0) >= vouchersInMonth) throw BackendErrorType::ERROR_VOUCHER_LIMIT_MONTHLY;
        if (isDeck && house.ledger.Balance(uid, voucher->good) > 0) throw BackendErrorType::ERROR_VOUCHER_NOT_USABLE_FOR_THIS_ACCOUNT; // it would be lost
        if (!house.ledger.Book("voucher " + uid + " " + code, {{uid, voucher->good, voucher->amount}}))
            throw BackendErrorType::ERROR_VOUCHER_INVALID;
        house.database.Run("INSERT INTO shop_vouchers (uid, code, time) VALUES (?, ?, ?)", uid, code, now);
    });
}

} // namespace pino::practice
