#include "devtools/scenes/Seats.h"

#include "base/Encoding.h"
#include "game/cards/CardCodes.h"
#include "game/commands/ShowEvent.h"

namespace pino::devtools {

void SeatPlayers(GameModel& table, const std::vector<std::shared_ptr<PlayerInfo>>& players) {
    table.playerNum = int(players.size());
    table.serverPlayers.clear();
    for (int i = 0; i < table.playerNum; ++i) {
        auto player = std::make_shared<CardPlayer>(players[std::size_t(i)], i);
        player->isMe = i == 0;
        player->team = table.Form().Team(i);
        const std::size_t place = table.playerNum == 3 && i == 2 ? 3 : std::size_t(i);
        player->hand = &table.hands[place];
        player->prewon = &table.prewon[place];
        player->won = &table.won[place];
        player->handType = static_cast<HandType>(i + 1);
        table.serverPlayers.push_back(player);
    }
    table.localPlayers = table.serverPlayers;
    table.myPlayer = table.localPlayers[0];
}

std::vector<std::shared_ptr<PlayerInfo>> SomePlayers(std::span<const char* const> names) {
    std::vector<std::shared_ptr<PlayerInfo>> players;
    for (int i = 0; i < int(names.size()); ++i) {
        auto player = std::make_shared<PlayerInfo>(PlayerInfo{
            .uid = i == 0 ? "7" : "bot" + std::to_string(i), .name = names[std::size_t(i)], .client = "sa", .roundsPlayed = 200, .level = 7 + i});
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

GameModel& Sit(Stage& stage, int players, const std::array<const char*, 4>& names) {
    auto& table = stage.Get<GameModel>();
    table.rules.clear();
    SeatPlayers(table, SomePlayers(std::span(names).first(std::size_t(players))));
    table.remainingRounds = 3;
    table.longTime = table.shortTime = 60'000;
    if (SceneObject* former = stage.GetWorld().Find("GAME_UI")) former->Destroy();
    stage.Tell(ShowEvent::TABLE_INTERFACE);
    return table;
}

Routine Deal(Stage& stage) {
    auto& table = stage.Get<GameModel>();
    const auto hand = rules::ShuffleAndDeal(table.Form(), stage.GetWorld().GetRandom().Engine()).hands[0];
    stage.Tell(ServerCommandTypes::ROUND_START, TypedArray{WriteCards(hand), Byte(2)});
    co_await Until([&] { return !table.hands[0].IsEmpty(); });
    for (const CardPlayerPtr& player : table.serverPlayers) player->won->CreateFaceDown(5, true);
    co_await Seconds(4);
}

} // namespace pino::devtools
