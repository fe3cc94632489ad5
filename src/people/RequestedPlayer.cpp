/*
 * Holds whether players are online and at which table, and reads lists of them. The typed list
 * carries a status beside each player; the JSON list brings players alone, whose status can be
 * filled in later by `Update` from a map by uid. Changes go through the shared status object,
 * whose `onChanged` tells those who show it.
 */
#include "people/RequestedPlayer.h"

#include <nlohmann/json.hpp>

#include "base/Log.h"

namespace pino {

void PlayerStatus::SetOnline(bool online) {
    isKnown = true, isOnline = online;
    onChanged.Dispatch();
}

// Copies field by field, so the listeners of `onChanged` stay with this object; they are called
// even if nothing differs.
void PlayerStatus::Apply(const PlayerStatus& other) {
    isKnown = other.isKnown, isOnline = other.isOnline, isInGame = other.isInGame, gameId = other.gameId;
    tableId = other.tableId, tableRoundsLeft = other.tableRoundsLeft;
    onChanged.Dispatch();
}

std::shared_ptr<PlayerStatus> PlayerStatus::Read(const TypedArray& array) {
    auto status = std::make_shared<PlayerStatus>();
    const int gameId = array.Get<Short>(0);
    // A game id of -1 stands for offline and is not stored as a game.
    status->isOnline = gameId != -1;
    if (status->isOnline) status->gameId = gameId;
    // A missing or empty table means that he is in no game, and the table fields keep their
    // defaults.
    if (const auto* table = array.Find<TypedArray>(1); table && !table->IsEmpty()) {
        status->isInGame = true;
        status->tableId = table->Get<Int>(0);
        status->tableRoundsLeft = table->Get<Short>(1);
    }
    return status;
}

void RequestedPlayer::Update(const RequestedPlayer& known) {
    status->Apply(*known.status);
    playerInfo = known.playerInfo;
}

void RequestedPlayer::Update(const std::map<std::string, RequestedPlayer>& known) {
    const auto found = known.find(Uid());
    // Somebody who is not in the map loses his old status, but his `playerInfo` stays.
    if (found == known.end())
        status->Apply(PlayerStatus());
    else
        Update(found->second);
}

RequestedPlayer RequestedPlayer::Present(std::shared_ptr<PlayerInfo> info) {
    RequestedPlayer player{std::move(info)};
    player.status->isOnline = player.status->isInGame = true;
    return player;
}

std::vector<RequestedPlayer> RequestedPlayer::ReadAll(const TypedArray& pairs) {
    std::vector<RequestedPlayer> players;
    // Players and statuses alternate. The bound asks for a whole pair, so of five elements the
    // last is ignored.
    for (std::size_t i = 0; i + 1 < pairs.Size(); i += 2)
        Guarded("a player in a list", [&] {
            auto info = PlayerInfo::Read(pairs.Get<TypedArray>(i));
            // An empty player array is read as a free seat, not as null, hence this test.
            if (!info->IsFree()) players.push_back({std::move(info), PlayerStatus::Read(pairs.Get<TypedArray>(i + 1))});
        });
    return players;
}

std::vector<RequestedPlayer> RequestedPlayer::ReadAll(const Json& list) {
    std::vector<RequestedPlayer> players;
    if (!list.is_array()) return players;
    for (const Json& player : list)
        Guarded("a player in a list", [&] {
            // Entries without a uid come back null and are left out.
            if (auto info = PlayerInfo::Read(player, true)) players.push_back({std::move(info)});
        });
    return players;
}

} // namespace pino
