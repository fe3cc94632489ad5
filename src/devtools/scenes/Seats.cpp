/*
 * Makes up players and cards and puts them into the game's models, as a server would do by its
 * messages. Sit prepares the table and comes first, for Deal takes the table's form and the hand
 * to watch from what it has set. StartRound then sends the round's cards as an event through the
 * stage, and whatever command is bound to that event does the dealing.
 */
#include "devtools/scenes/Seats.h"

#include "base/Encoding.h"
#include "connection/user/KavrinUser.h"
#include "core/scenes/RoomModel.h"
#include "events/AppEvent.h"
#include "events/LoginEvent.h"
#include "game/cards/CardCodes.h"
#include "game/commands/ShowEvent.h"

namespace pino::devtools {

Players TestPlayers(int count) {
    // One name for each seat, so count may be four at most.
    static constexpr const char* names[] = {"aMan", "bMan", "cMan", "dMan"};
    Players players;
    for (int i = 0; i < count; ++i)
        players.push_back(std::make_shared<PlayerInfo>(PlayerInfo{.uid = std::to_string(i + 1), .name = names[i], .client = "test",
                                                                  .status = PlayerStatusType::PREMIUM, .skill = 100, .roundsPlayed = 200,
                                                                  .trust = 300, .level = 1}));
    return players;
}

Players SomePlayers(int count) {
    static constexpr const char* names[] = {"Sanfte Nachtigall", "Wilhelmina Morgenstern", "Jo", "Vergnügtes Murmeltier"};
    Players players;
    for (int i = 0; i < count; ++i) {
        // The first has the uid of the stage's own test user. With a count of four the levels are
        // 7 to 10, the second and fourth have a clan, the third and fourth premium.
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

GameModel& Sit(Stage& stage, const Players& players, std::size_t user) {
    auto& table = stage.Get<GameModel>();
    table.rules.clear();
    stage.Get<RoomModel>().hasLeftTable = false; // as he may have done in the scene before
    table.playerNum = int(players.size());
    table.serverPlayers.clear();
    for (int i = 0; i < table.playerNum; ++i) {
        auto player = std::make_shared<CardPlayer>(players[std::size_t(i)], i);
        player->team = table.Form().Team(i);
        player->handType = static_cast<HandType>(i + 1);
        table.serverPlayers.push_back(player);
    }
    table.myPlayer = table.serverPlayers[user];
    table.myPlayer->isMe = true;
    LogInAs(stage.Get<KavrinUser>(), table.myPlayer->info);
    table.localPlayers = table.serverPlayers;
    // Puts the user first and keeps the order around the table: with user 1, the seats 0, 1, 2
    // become 1, 2, 0.
    std::ranges::rotate(table.localPlayers, table.localPlayers.begin() + std::ptrdiff_t(user));
    for (std::size_t i = 0; i < players.size(); ++i) {
        // Of three players the last one gets the stacks of place 3, and place 2 stays free; with
        // four, place and index agree.
        const std::size_t place = players.size() == 3 && i == 2 ? 3 : i;
        table.localPlayers[i]->hand = &table.hands[place];
        table.localPlayers[i]->prewon = &table.prewon[place];
        table.localPlayers[i]->won = &table.won[place];
    }
    table.remainingRounds = 3;
    table.longTime = table.shortTime = 60'000;
    // The old interface goes before the event asks for a new one.
    if (SceneObject* former = stage.GetWorld().Find("GAME_UI")) former->Destroy();
    stage.Tell(ShowEvent::TABLE_INTERFACE);
    stage.Tell(GameEvent::SETUP);
    return table;
}

void StartRound(Stage& stage, const std::vector<CardFace>& cards) {
    stage.Tell(AppEvent::ENTERED_GAME);
    stage.Tell(ServerCommandTypes::ROUND_START, TypedArray{WriteCards(cards), Byte(2)});
    stage.Tell(LoginEvent::LOGIN_SUCCESS); // as for somebody who comes back
}

Routine Deal(Stage& stage, double patience) {
    auto& table = stage.Get<GameModel>();
    StartRound(stage, rules::ShuffleAndDeal(table.Form(), stage.GetWorld().GetRandom().Engine()).hands[0]);
    // The event only starts the deal; this goes on as soon as the user's hand is no longer empty.
    co_await Until([&] { return !table.hands[0].IsEmpty(); });
    for (const CardPlayerPtr& player : table.serverPlayers) player->won->CreateFaceDown(5, true);
    co_await Seconds(patience);
}

CardFace SomeFace(Random& random) {
    constexpr CardValue values[] = {CardValue::ACE, CardValue::TEN, CardValue::KING, CardValue::QUEEN, CardValue::JACK};
    return {SUITS[random.Below(4)], values[random.Below(5)]};
}

} // namespace pino::devtools
