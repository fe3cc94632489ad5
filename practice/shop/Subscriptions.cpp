#include "practice/shop/Subscriptions.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include "practice/House.h"
#include "practice/shop/Catalogue.h"

namespace pino::practice {

namespace {

constexpr std::int64_t earlier = 3600; // than the time ends: nobody is without premium in between

std::int64_t LengthOf(const std::string& item) {
    KavrinProduct product;
    product.itemId = item;
    return GoodsOf(product, "")[0].change;
}

std::int64_t SecondsAt(const Clock& clock) {
    return std::chrono::duration_cast<std::chrono::seconds>(clock.Now().time_since_epoch()).count();
}

} // namespace

Subscriptions::Subscriptions(House& aHouse) : house(aHouse) {
    house.database.Build("subscriptions", {"CREATE TABLE subscriptions (uid TEXT PRIMARY KEY, item TEXT NOT NULL, "
                                           "price INTEGER NOT NULL, end INTEGER NOT NULL)"});
    house.desk.OnAction("payment/end_practice_subscription", this, &Subscriptions::End);
    house.desk.OnStep(this, &Subscriptions::Step);
    house.accounts.OnUse([this](Account& account) { Read(account); });
}

void Subscriptions::Begin(Account& account, const KavrinProduct& product) {
    house.database.Run("INSERT OR REPLACE INTO subscriptions VALUES (?, ?, ?, ?)", account.Uid(), product.itemId, product.price,
                       SecondsAt(house.clock) + LengthOf(product.itemId));
    Read(account);
}

void Subscriptions::End(const GatewayRequest& request, nlohmann::json&) {
    house.database.Run("DELETE FROM subscriptions WHERE uid = ?", request.account->Uid());
    Read(*request.account);
}

void Subscriptions::Read(Account& account) const {
    auto row = house.database.Query("SELECT end FROM subscriptions WHERE uid = ?", account.Uid());
    account.subscribedUntil = row.Next() ? Clock::WallTime(std::chrono::seconds(row.Number(0))) : Clock::WallTime();
}

void Subscriptions::Step() {
    if (house.clock.RealTime() < nextStep) return;
    nextStep = house.clock.RealTime() + 60;
    std::vector<std::function<void()>> due;
    for (auto row = house.database.Query("SELECT uid, item, price, end FROM subscriptions WHERE end <= ?",
                                         SecondsAt(house.clock) + earlier);
         row.Next();)
        due.push_back([this, uid = row.Text(0), item = row.Text(1), price = int(row.Number(2)), end = row.Number(3)] {
            Renew(uid, item, price, end);
        });
    for (const auto& renew : due) renew();
}

// Nobody pays for a time in which the service was away.
void Subscriptions::Renew(const std::string& uid, const std::string& item, int price, std::int64_t end) {
    house.database.Transact([&] {
        if (!house.ledger.Book(fmt::format("subscription {} {}", uid, end),
                               {{till, money, price}, {uid, goods::PREMIUM, LengthOf(item)}}))
            return;
        house.database.Run("UPDATE subscriptions SET end = ? WHERE uid = ?", std::max(end, SecondsAt(house.clock)) + LengthOf(item), uid);
    });
    if (const auto account = house.people.AccountOf(uid)) Read(*account);
}

} // namespace pino::practice
