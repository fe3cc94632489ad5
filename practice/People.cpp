/*
 * Keeps track of the players who are logged in and describes accounts to clients. Enter and Leave
 * maintain plain pointers that the lookups hand out, so a player has to leave before he is
 * destroyed. Descriptions are made from the account, which also works for people who are away.
 * Changes of room go through Move, which tells the desk and then the client.
 */
#include "practice/People.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "base/Encoding.h"
#include "practice/Desk.h"

namespace pino::practice {

Player* People::Find(std::string_view uid) const {
    const auto found = byUid.find(uid);
    return found == byUid.end() ? nullptr : found->second;
}

// Searches only `online`, so a computer player is not found by his name, though Find knows his
// uid.
Player* People::FindByName(std::string_view name) const {
    const auto found = std::ranges::find(online, name, &Player::Name);
    return found == online.end() ? nullptr : *found;
}

std::shared_ptr<Account> People::AccountOf(std::string_view uid) const {
    if (const Player* player = Find(uid)) return player->account;
    // Somebody who is away is looked up by number; a uid such as "npc3" is none, and is found only
    // while he is entered.
    const auto number = ToWhole(uid);
    return number ? accounts.Find(*number) : nullptr;
}

TypedArray People::Info(const Account& account) const {
    const Player* player = Find(account.Uid());
    return WritePlayer(account, player ? player->client : "", clock);
}

TypedArray WritePlayer(const Account& account, const std::string& client, const Clock& clock) {
    const auto& clan = account.clan;
    // Clients read this by position: without a clan an empty value holds its place, so that the
    // level stays last.
    return {EncodeBase64(account.name),
            account.Uid(),
            account.picture,
            Int(account.skill),
            Int(account.roundsPlayed),
            account.trust,
            client,
            Short(account.HasPremium(clock)),
            clan.id ? Value(TypedArray{Int(clan.id), EncodeBase64(clan.name), clan.tag, clan.picture}) : Value(),
            Short(account.level)};
}

nlohmann::json People::Json(const Account& account) const {
    nlohmann::json json{{"uid", account.Uid()},
                        {"displayName", EncodeBase64(account.name)},
                        {"imageUrl", account.picture},
                        {"experience", account.skill},
                        {"roundsPlayed", account.roundsPlayed},
                        {"trust", account.trust},
                        {"level", account.level},
                        {"status", int(account.HasPremium(clock))}};
    // Here the fields have names, so those of a clan are left out when its id is 0.
    if (const auto& clan = account.clan; clan.id) {
        json["cid"] = std::to_string(clan.id);
        json["clan_name"] = EncodeBase64(clan.name);
        json["clan_tag"] = clan.tag;
        json["clan_image_url"] = clan.picture;
    }
    return json;
}

void People::TellLook(const Account& account) const {
    // Made once and shared by all queues; each player gets it with his next message or when his
    // queue is sent.
    const auto news = Player::MakeNews(ServerCommandTypes::REQUEST_USERS_STATUS, TypedArray{Value(Info(account))});
    for (Player* player : online) player->Queue(news);
}

void People::Move(Player& player, const SocketRoom& room) {
    // The new room is set before the desk hears of the old one. Joining the same room again
    // reports no leaving, but the client still gets ROOM_JOIN.
    const SocketRoom left = std::exchange(player.room, room);
    if (!(left == room)) desk.RoomLeft(player, left);
    player.Send(SocketEvent::ROOM_JOIN, SocketEventData{.room = room});
}

std::vector<Player*> People::In(const SocketRoom& room) const {
    std::vector<Player*> inside;
    std::ranges::copy_if(online, std::back_inserter(inside), [&](const Player* player) { return player->room == room; });
    return inside;
}

void People::Enter(Player& player) {
    (player.IsComputer() ? computers : online).push_back(&player);
    byUid[player.uid] = &player;
}
void People::Leave(Player& player) {
    std::erase(online, &player);
    byUid.erase(player.uid);
}

} // namespace pino::practice
