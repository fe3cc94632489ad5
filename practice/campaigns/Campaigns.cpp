/*
 * Keeps what operators prepare for players and hands it out at fixed moments. Letters and gifts go
 * into the answer to a login, are marked as told there and are deleted once the player has reached
 * the lobby, so somebody who drops out in between gets them again. Cards are listed on request
 * until the player taps or closes them. A reward link books its item in the ledger under a key
 * made of account and token, which limits it to once per account.
 */
#include "practice/campaigns/Campaigns.h"

#include <nlohmann/json.hpp>

#include "practice/House.h"
#include "practice/shop/Catalogue.h"

namespace pino::practice {

Campaigns::Campaigns(House& aHouse) : house(aHouse) {
    // OfferReward inserts into campaign_rewards by position, so its column order matters. The
    // other inserts name their columns.
    house.database.Build("campaigns",
                         {"CREATE TABLE campaign_cards (id INTEGER PRIMARY KEY, uid INTEGER NOT NULL, image TEXT NOT NULL,"
                          " action INTEGER NOT NULL, until INTEGER NOT NULL)",
                          "CREATE TABLE campaign_rewards (token TEXT PRIMARY KEY, item TEXT NOT NULL)",
                          "CREATE TABLE campaign_letters (id INTEGER PRIMARY KEY, uid INTEGER NOT NULL, message TEXT NOT NULL,"
                          " action INTEGER NOT NULL, settings TEXT NOT NULL, isTold INTEGER NOT NULL DEFAULT 0)",
                          "CREATE TABLE campaign_gifts (id INTEGER PRIMARY KEY, uid INTEGER NOT NULL, chips INTEGER NOT NULL,"
                          " isTold INTEGER NOT NULL DEFAULT 0)",
                          "ALTER TABLE campaign_cards ADD priority INTEGER NOT NULL DEFAULT 0",
                          "ALTER TABLE campaign_cards ADD hasTimer INTEGER NOT NULL DEFAULT 1",
                          "ALTER TABLE campaign_cards ADD fate INTEGER NOT NULL DEFAULT 0"});
    house.desk.OnWelcome(this, &Campaigns::Welcome);
    house.desk.OnRoomLeft(this, &Campaigns::OnRoomLeft);
    house.desk.OnAction("content_card/data", this, &Campaigns::Cards);
    house.desk.OnAction("content_card/store_consumed_data", this, &Campaigns::Consume);
    house.desk.OnAction("user/reward_link_collect", this, &Campaigns::Collect);
}

void Campaigns::ShowCard(const Account& account, const Card& card) {
    // The end is stored as an absolute time in seconds: a card shown at 1000 for 3600 seconds ends
    // at 4600. Its fate stays at the default 0, waiting.
    house.database.Run("INSERT INTO campaign_cards (uid, image, action, until, priority, hasTimer) VALUES (?, ?, ?, ?, ?, ?)",
                       account.uid, card.imageUrl, card.action,
                       std::chrono::system_clock::to_time_t(house.clock.Now()) + card.seconds, card.priority, card.hasTimer);
}

nlohmann::json Campaigns::FatesOfCards(const Account& account) const {
    // Indexed by the column fate, which starts at 0 and which Consume sets only to 1 or 2.
    constexpr const char* fates[] = {"waiting", "tapped", "closed"};
    auto cards = nlohmann::json::array();
    for (auto row = house.database.Query("SELECT id, image, fate FROM campaign_cards WHERE uid = ? ORDER BY id", account.uid); row.Next();)
        cards.push_back({{"id", row.Number(0)}, {"image", row.Text(1)}, {"fate", fates[row.Number(2)]}});
    return cards;
}

void Campaigns::OfferReward(const std::string& token, const std::string& itemId) {
    // A token offered again leads to the new item. Accounts that have collected it before stay
    // refused, since the booking key does not contain the item.
    house.database.Run("INSERT OR REPLACE INTO campaign_rewards VALUES (?, ?)", token, itemId);
}

void Campaigns::WriteTo(const Account& account, const std::string& message, int action, const nlohmann::json& settings) {
    house.database.Run("INSERT INTO campaign_letters (uid, message, action, settings) VALUES (?, ?, ?, ?)", account.uid, message,
                       action, settings.dump());
}

void Campaigns::Give(const Account& account, int chips) {
    // The chips are booked at once; the row in campaign_gifts only lets the next login tell of
    // them. One transaction keeps a gift from arriving untold or being told without chips.
    house.database.Transact([&] {
        house.ledger.Settle(Ledger::NewKey("gift"), {{account.Uid(), goods::CHIPS, chips}});
        house.database.Run("INSERT INTO campaign_gifts (uid, chips) VALUES (?, ?)", account.uid, chips);
    });
}

void Campaigns::Welcome(const Account& account, nlohmann::json& answer) {
    // Does not ask for isTold, so letters already told but not yet deleted are repeated. Without
    // any letter the answer has no "postbox" at all.
    for (auto row = house.database.Query("SELECT message, action, settings FROM campaign_letters WHERE uid = ? ORDER BY id", account.uid); row.Next();)
        answer["postbox"].push_back({{"message", row.Text(0)}, {"type", row.Number(1)}, {"params", nlohmann::json::parse(row.Text(2))}});
    // An aggregate yields one row even without gifts, so the result of Next needs no check. TOTAL
    // then gives 0 where SUM would give NULL.
    auto gifts = house.database.Query("SELECT COUNT(*), TOTAL(chips) FROM campaign_gifts WHERE uid = ?", account.uid);
    gifts.Next();
    answer["gifts"] = gifts.Number(0);
    answer["gifts_total_value"] = gifts.Number(1);
    // Marked only after reading: a letter or gift that arrives later keeps isTold = 0, and so
    // survives the clean-up in the lobby until a login has told it.
    for (const char* told : {"UPDATE campaign_letters SET isTold = 1 WHERE uid = ?", "UPDATE campaign_gifts SET isTold = 1 WHERE uid = ?"})
        house.database.Run(told, account.uid);
}

// Whoever comes to the lobby sees what he was told.
void Campaigns::OnRoomLeft(Player& player, const SocketRoom&) {
    // The job captures the database and the uid by value, so it depends neither on the player nor
    // on this object when it runs.
    if (player.IsInLobby() && !player.IsComputer()) house.database.Keep([database = &house.database, uid = player.account->uid] {
        for (const char* read : {"DELETE FROM campaign_letters WHERE uid = ? AND isTold", "DELETE FROM campaign_gifts WHERE uid = ? AND isTold"})
            database->Run(read, uid);
    });
}

// Also those that are over: the client tells that nobody has seen them.
void Campaigns::Cards(const GatewayRequest& request, nlohmann::json& answer) {
    answer["dataList"] = nlohmann::json::array();
    const std::int64_t now = std::chrono::system_clock::to_time_t(house.clock.Now());
    for (auto row = house.database.Query("SELECT id, image, action, until, priority, hasTimer FROM campaign_cards"
                                         " WHERE uid = ? AND fate = 0 ORDER BY id",
                                         request.account->uid);
         row.Next();) {
        // With an end at 4600 and now at 4000 this sends 600000. A card that is over gets 0
        // instead of a negative time.
        nlohmann::json extras{{"action", row.Number(2)}, {"expiresInMilliSeconds", std::max<std::int64_t>(0, row.Number(3) - now) * 1000}};
        // 0 means that the card has no priority, so the field is left out.
        if (row.Number(4)) extras["priority"] = row.Number(4);
        answer["dataList"].push_back(
            {{"id", std::to_string(row.Number(0))}, {"imageUrl", row.Text(1)}, {"hasTimer", row.Number(5) != 0}, {"extras", extras}});
    }
}

void Campaigns::Consume(const GatewayRequest& request, nlohmann::json&) {
    const auto fate = request.Number("cardEvent").value_or(0);
    // A missing event reads as 0 and is refused as well; stored, it would leave the card waiting.
    if (fate != 1 && fate != 2) throw BackendErrorType::ERROR_UNKNOWN;
    // The uid in the condition limits the change to the player's own cards. An id that matches
    // none changes nothing and is no error.
    house.database.Run("UPDATE campaign_cards SET fate = ? WHERE id = ? AND uid = ?", fate, request.Number("cardId").value_or(0),
                       request.account->uid);
}

void Campaigns::Collect(const GatewayRequest& request, nlohmann::json& answer) {
    const std::string token = request.Text("token"), uid = request.account->Uid();
    auto row = house.database.Query("SELECT item FROM campaign_rewards WHERE token = ?", token);
    if (!row.Next()) throw BackendErrorType::ERROR_REWARD_LINK_NOT_FOUND;
    const std::string item = row.Text(0);
    const KavrinProduct product = KavrinProduct::Read({{"itemId", item}});
    // Built from account and token instead of NewKey, so that every attempt with the same link
    // meets the same key: "reward link 7 abc" for uid 7 and token abc.
    const std::string key = "reward link " + uid + " " + token;
    // Asked before settling, so that a second attempt gets an error of its own.
    if (house.ledger.IsBooked(key)) throw BackendErrorType::ERROR_REWARD_LINK_ALREADY_CLAIMED;
    house.ledger.Settle(key, GoodsOf(product, uid));
    answer["itemId"] = item;
}

} // namespace pino::practice
