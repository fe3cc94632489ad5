/*
 * Builds invented players, seats them at a table model and writes a player in the order of fields
 * that a server message has. SomePlayers supplies what SeatPlayers takes; the first of them
 * becomes the user. The seated players point into the model's own stacks, so the model must
 * outlive them.
 */
#include "devtools/Seats.h"

#include "base/Encoding.h"

namespace pino::devtools {

void SeatPlayers(GameModel& table, const std::vector<std::shared_ptr<PlayerInfo>>& players) {
    table.playerNum = int(players.size());
    table.serverPlayers.clear();
    for (int i = 0; i < table.playerNum; ++i) {
        auto player = std::make_shared<CardPlayer>(players[std::size_t(i)], i);
        player->isMe = i == 0;
        player->team = table.Form().Team(i);
        // With three players the third uses the stacks of place 3 and place 2 stays unused, though
        // his index and hand type still follow i = 2.
        const std::size_t place = table.playerNum == 3 && i == 2 ? 3 : std::size_t(i);
        player->hand = &table.hands[place];
        player->prewon = &table.prewon[place];
        player->won = &table.won[place];
        player->handType = static_cast<HandType>(i + 1);
        table.serverPlayers.push_back(player);
    }
    // Both lists share the same player objects. At least one player is needed for the next line.
    table.localPlayers = table.serverPlayers;
    table.myPlayer = table.localPlayers[0];
}

// There are four names, so count must not exceed 4.
std::vector<std::shared_ptr<PlayerInfo>> SomePlayers(int count) {
    static constexpr const char* names[] = {"Mia", "Wilhelmina", "Jo", "Karl-Heinz"};
    std::vector<std::shared_ptr<PlayerInfo>> players;
    for (int i = 0; i < count; ++i) {
        auto player = std::make_shared<PlayerInfo>(PlayerInfo{
            .uid = i == 0 ? "7" : "bot" + std::to_string(i), .name = names[i], .client = "sa", .roundsPlayed = 200, .level = 7 + i});
        if (i % 2 == 1) player->clan = std::make_shared<ClanInfo>(ClanInfo{.cid = 1, .tag = "TRMPF"});
        if (i > 1) player->status = PlayerStatusType::PREMIUM;
        players.push_back(std::move(player));
    }
    return players;
}

Value WritePlayer(const PlayerInfo& player) {
    return TypedArray{EncodeBase64(player.name), player.uid, player.avatarUrl, Int(player.skill), Int(player.roundsPlayed),
            player.trust, player.client, Short(player.status)};
}

} // namespace pino::devtools
