#include "practice/campaigns/Campaigns.h"

#include <nlohmann/json.hpp>

#include "practice/House.h"
#include "practice/shop/Catalogue.h"

namespace pino::practice {

Campaigns::Campaigns(House& aHouse) : house(aHouse) {
    house.database.Build("campaigns",
                         {"CREATE TABLE campaign_cards (id INTEGER PRIMARY KEY, uid INTEGER NOT NULL, image TEXT NOT NULL,"
                          " action INTEGER NOT NULL, until INTEGER NOT NULL)",
                          "CREATE TABLE campaign_rewards (token TEXT PRIMARY KEY, item TEXT NOT NULL)"});
    house.desk.OnAction("content_card/data", this, &Campaigns::Cards);
    house.desk.OnAction("content_card/store_consumed_data", this, &Campaigns::Consume);
    house.desk.OnAction("user/reward_link_collect", this, &Campaigns::Collect);
}

void Campaigns::ShowCard(const Account& account, const std::string& imageUrl, int action, int seconds) {
    house.database.Run("INSERT INTO campaign_cards (uid, image, action, until) VALUES (?, ?, ?, ?)", account.uid, imageUrl,
                       action, std::chrono::system_clock::to_time_t(house.clock.Now()) + seconds);
}

void Campaigns::OfferReward(const std::string& token, const std::string& itemId) {
    house.database.Run("INSERT OR REPLACE INTO campaign_rewards VALUES (?, ?)", token, itemId);
}

void Campaigns::Cards(const GatewayRequest& request, nlohmann::json& answer) {
    answer["dataList"] = nlohmann::json::array();
    const std::int64_t now = std::chrono::system_clock::to_time_t(house.clock.Now());
    for (auto row = house.database.Query("SELECT id, image, action, until FROM campaign_cards WHERE uid = ? AND until > ?",
                                         request.account->uid, now);
         row.Next();)
        answer["dataList"].push_back({{"id", std::to_string(row.Number(0))},
                                      {"imageUrl", row.Text(1)},
                                      {"hasTimer", true},
                                      {"extras",
                                       {{"action", row.Number(2)},
                                        {"priority", row.Number(0)},
                                        {"expiresInMilliSeconds", (row.Number(3) - now) * 1000}}}});
}

void Campaigns::Consume(const GatewayRequest& request, nlohmann::json&) {
    house.database.Run("DELETE FROM campaign_cards WHERE id = ? AND uid = ?", request.Number("cardId").value_or(0),
                       request.account->uid);
}

void Campaigns::Collect(const GatewayRequest& request, nlohmann::json& answer) {
    const std::string token = request.Text("token"), uid = request.account->Uid();
    auto row = house.database.Query("SELECT item FROM campaign_rewards WHERE token = ?", token);
    if (!row.Next()) throw BackendErrorType::ERROR_REWARD_LINK_NOT_FOUND;
    const std::string item = row.Text(0);
    const KavrinProduct product = KavrinProduct::Read({{"itemId", item}});
    // The same link again gives the same answer, and nothing more.
    house.ledger.Settle("reward link " + uid + " " + token, GoodsOf(product, uid));
    answer["itemId"] = item;
}

} // namespace pino::practice
