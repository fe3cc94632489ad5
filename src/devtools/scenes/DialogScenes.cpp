/*
 * Opens the dialogs of a running game, each over a table with made-up players. Except for
 * ShowScore, the scenes go through Over, which seats the players, sets the rules, waits for the
 * deal and then calls the function given as its template argument. That function can therefore
 * count on seated players and dealt hands. What a dialog reads from the models has to be set
 * before its event is told. DialogScenes lists the instantiations under the names of the scenes.
 */
#include "devtools/scenes/Scene.h"
#include "devtools/scenes/Seats.h"
#include "events/ChatEvent.h"
#include "game/commands/ShowEvent.h"
#include "game/round/Anouncing.h"
#include "game/round/Bidding.h"
#include "game/round/CardSelection.h"
#include "game/round/Melding.h"
#include "game/round/Playing.h"
#include "game/round/RoundEndData.h"
#include "game/table/BubbleChatData.h"
#include "people/chat/ChatModel.h"
#include "profile/levels/Leveling.h"
#include "runtime/input/Button.h"

namespace pino::devtools {

namespace {

// Opens one dialog over a table where the cards are dealt.
template <int players, auto show, PinoRule... rules>
Routine Over(Stage& stage) {
    GameModel& table = Sit(stage, SomePlayers(players));
    // The list is replaced before the deal begins. With no rules named it becomes empty, so a
    // scene has special rules only if its instantiation lists them.
    table.rules = {int(rules)...};
    table.rulesShown = true;
    co_await Deal(stage);
    show(stage);
}

void Bid(Stage& stage) {
    const auto& table = stage.Get<GameModel>();
    stage.Tell(ShowEvent::BID, BidData{table.localPlayers[1], table.myPlayer, nullptr, 250});
}

Routine SendBid(Stage& stage) {
    // Over is awaited to its end, so the dialog has been asked for before the pause starts. The
    // button has to exist when the pause is over, as the result of Find is used directly.
    co_await Over<4, Bid>(stage);
    co_await Seconds(0.2);
    stage.GetWorld().Find("Button_OK")->Require<Button>().onClick.Dispatch();
}

void Speak(Stage& stage) {
    const ChatData line{.senderName = "Anna", .message = "Nice to see you all here again", .type = ChatMessageType::CHAT_MESSAGE_OTHER};
    stage.Tell(ChatEvent::RECEIVED_PUBLIC_MESSAGE, line);
    std::size_t i = 0;
    // Each text goes to the next seat, so the four texts need four seated players.
    for (const char* text : {"Pass", "250", "Not me!", "I call:\nTen of hearts"})
        stage.Tell(ChatEvent::BUBBLE_MESSAGE, BubbleChatData{stage.Get<GameModel>().localPlayers[i++], text, BubbleType::SYSTEM});
}

// Two of the own cards are chosen already.
template <class T>
void Choose(Stage& stage, GamePhase phase, ShowEvent dialog) {
    auto& table = stage.Get<GameModel>();
    table.SetPhase(phase);
    stage.Tell(dialog);
    // Each pass takes the middle card, index 6 of 12. The hand is looked up anew, so the second
    // pass sees whatever the first selection changed in it.
    for (int i = 0; i < 2; ++i) {
        const Cards& hand = table.hands[0].GetCards();
        stage.Get<T>().ChangeSelection({&table.hands[0], {hand[hand.size() / 2]}});
    }
}

void GiveUp(Stage& stage) {
    stage.Get<Bidding>().SetWinner(stage.Get<GameModel>().myPlayer, 250);
    stage.Tell(ShowEvent::GIVE_UP);
}

void ShowOptions(Stage& stage) {
    stage.Get<GameModel>().pausesLeft = 2;
    stage.Tell(GameEvent::SETTINGS);
}

void ShowInfo(Stage& stage) {
    auto& table = stage.Get<GameModel>();
    table.rules = {int(PinoRule::BIGGER_DECK), int(PinoRule::CALLING), int(PinoRule::HALF_PENALTY)};
    table.input = 50;
    table.myPlayer->points = 320;
    table.localPlayers[1]->points = -200;
    stage.Tell(GameEvent::INFO);
}

Routine ShowScore(Stage& stage) {
    auto& table = Sit(stage, SomePlayers(4));
    co_await Seconds(1);
    // Seats 0 to 3 get 340, 90, -160 and -410, so the score has both signs to show.
    for (const auto& player : table.serverPlayers) player->points = 340 - 250 * player->seat;
    table.remainingRounds = 2;
    stage.Tell(ShowEvent::SCORE);
}

void ShowLastTrick(Stage& stage) {
    auto& table = stage.Get<GameModel>();
    auto& playing = stage.Get<Playing>();
    // Each player plays the face of another card of the own hand, which needs at least as many
    // cards as there are players. A new Card is made for each, so the trick doesn't share objects
    // with the hand.
    for (std::size_t i = 0; i < table.localPlayers.size(); ++i)
        playing.PlayCard(table.localPlayers[i], std::make_shared<Card>(table.hands[0].GetCards()[i]->Face()));
    playing.FinishTrick();
    stage.Tell(ShowEvent::LAST_TRICK);
}

template <MeldingType... melds>
void ShowMelds(Stage& stage) {
    auto& melding = stage.Get<Melding>();
    stage.Get<Anouncing>().SetGameType(PinoGameType::HEARTS);
    ShownMelds shown{stage.Get<GameModel>().localPlayers[1], {melds...}, {}, 0};
    // Cards and points are worked out from the melds in the template arguments, after hearts have
    // been announced, so a scene has to name nothing but its melds.
    shown.cards = melding.GetCardsForMeldings(shown.melds);
    shown.points = melding.GetPoints(shown.melds);
    stage.Tell(ShowEvent::MELDS, shown);
}

void Pause(Stage& stage) { stage.Tell(ServerCommandTypes::COMMON_S_PAUSE, TypedArray{Short(1), Short(2)}); }

void LeaveSeat(Stage& stage) {
    auto& table = stage.Get<GameModel>();
    table.PreSetup({Value(TypedArray{Byte(0), false, Short(2), 90'000}), TypedArray{Short(3), 60'000, 60'000}});
    // The player object keeps its place in localPlayers and just gets another info, which
    // PlayerChanged then announces.
    table.localPlayers[1]->info = PlayerInfo::FreeSeat();
    table.PlayerChanged(table.localPlayers[1]);
}

void TakeTurn(Stage& stage) {
    auto& table = stage.Get<GameModel>();
    table.SetActivePlayer(table.myPlayer);
    stage.Tell(ShowEvent::YOUR_TURN);
}

void GiveBack(Stage& stage) {
    stage.Get<GameModel>().SetPhase(GamePhase::CALLING);
    stage.Tell(ShowEvent::GIVE_BACK);
}

// The declarer has made his bid of 200 in hearts, or nearly.
template <bool isMade>
void ShowResult(Stage& stage) {
    // Makes one entry for each team: first the values that the other teams keep, then, for team 1,
    // those of the declarer over them. The event carries no data, so roundEndData has to be set
    // before it is told.
    auto& table = stage.Get<GameModel>();
    using enum CardValue;
    // Turns pairs of count and value into cards, all of them spades: {2, ACE} gives two aces. The
    // lists below come to 8 and 12 cards.
    const auto cards = [](std::initializer_list<std::pair<int, CardValue>> counts) {
        std::vector<CardFace> all;
        for (const auto& [count, value] : counts) all.insert(all.end(), count, {CardSuit::SPADES, value});
        return all;
    };
    auto data = std::make_shared<RoundEndData>();
    data->originalDabb = {{CardSuit::CLUBS, KING}, {CardSuit::HEARTS, JACK}, {CardSuit::SPADES, ACE}, {CardSuit::CLUBS, TEN}};
    data->discardedDabb = {{CardSuit::CLUBS, ACE}, {CardSuit::CLUBS, TEN}, {CardSuit::DIAMONDS, KING}, {CardSuit::SPADES, JACK}};
    for (int team = 0; team < (table.playerNum == 4 ? 2 : 3); ++team) {
        RoundEndPlayerData each;
        for (const auto& player : table.serverPlayers)
            if (player->team == team) each.players.push_back(player);
        // Sized after the players were collected, so that skill and chips have one value for each
        // player of the team.
        each.skill.assign(each.players.size(), team == 1 ? 0.25 : -0.25);
        each.chips.assign(each.players.size(), team == 1 ? 1250 : -1250);
        each.gameType = PinoGameType::HEARTS;
        each.playerNum = table.playerNum;
        each.trickCards = cards({{2, ACE}, {1, TEN}, {3, KING}, {1, QUEEN}, {1, JACK}});
        each.melds = {MeldingType::MARRIAGE_CLUBS};
        each.score = 69;
        if (team == 1) {
            each.trickCards = cards({{4, ACE}, {3, TEN}, {2, KING}, {1, QUEEN}, {2, JACK}});
            each.melds = {MeldingType::RUN_HEARTS, MeldingType::SAME_FOUR_KING, MeldingType::PINOCHLE};
            each.dabbCards = data->discardedDabb;
            each.isBiddingWinner = each.lastTrickWinner = true;
            // A bid of 200 is covered by the score of 396; the missed one of 450 costs 900, twice
            // the bid.
            each.bidValue = isMade ? 200 : 450;
            each.score = isMade ? 396 : -900;
        }
        data->playerDataList.push_back(std::move(each));
    }
    // Has to be a player of team 1, since that entry carries the bid and isBiddingWinner.
    data->declarer = table.localPlayers[1];
    table.roundEndData = data;
    stage.Tell(ShowEvent::ROUND_RESULT);
}

void WinGame(Stage& stage) {
    int points = 1240, chips = 35;
    GameResult result{.place = 1};
    // Both numbers run down from player to player: four of them get 820, 400, -20 and -440 points,
    // and 15, -5, -25 and -45 chips. The rank comes from the seat, so it agrees with the points as
    // long as the players are in the order of their seats.
    for (const auto& player : stage.Get<GameModel>().serverPlayers) {
        player->points = points -= 420;
        player->rank = player->seat + 1;
        result.players.push_back(player);
        result.chips[player->seat] = chips -= 20;
    }
    auto& leveling = stage.Get<Leveling>();
    // The level is set before the progress, whose userLevel repeats it. The total of 65 is the
    // base of 45 and the 20 for the victory.
    leveling.SetLevel(3, 100);
    leveling.AddProgress({.xpBase = 45, .xpVictory = 20, .completion = 1000, .xpTableTotal = 65, .userLevel = 3, .currentXp = 65, .tableBet = 10, .levelUps = {}});
    stage.Tell(ShowEvent::GAME_RESULT, result);
}

} // namespace

std::span<const Scene> DialogScenes() {
    // Static, so that the returned span stays valid. The lambdas capture nothing, which lets them
    // be template arguments.
    static constexpr Scene scenes[] = {
        {"dialog_bid", "the next bid", Over<4, Bid>},
        {"dialog_bid_sent", "the bid is on its way", SendBid},
        {"dialog_bubbles", "what players say", Over<4, Speak>},
        {"dialog_dabb", "cards to lay away", Over<3, [](Stage& stage) { Choose<Dabb>(stage, GamePhase::DABB, ShowEvent::LAY_AWAY); }>},
        {"dialog_trading", "cards for the partner", Over<4, [](Stage& stage) { Choose<Trading>(stage, GamePhase::TRADING, ShowEvent::TRADE); }>},
        {"dialog_trading_info", "others trade", Over<4, [](Stage& stage) { stage.Tell(ShowEvent::TRADE_OF_OTHERS, false); }>},
        {"dialog_give_up", "the declarer has seen all melds", Over<4, GiveUp>},
        {"dialog_give_back", "a card for whoever gave the called one", Over<3, GiveBack>},
        {"dialog_melds", "what somebody has melded",
         Over<4, ShowMelds<MeldingType::RUN_HEARTS, MeldingType::MARRIAGE_CLUBS, MeldingType::SAME_FOUR_KING>>},
        {"dialog_melds_many", "as much as a hand may hold",
         Over<3, ShowMelds<MeldingType::RUN_HEARTS, MeldingType::MARRIAGE_CLUBS, MeldingType::MARRIAGE_SPADES, MeldingType::MARRIAGE_DIAMONDS,
                           MeldingType::SAME_FOUR_KING, MeldingType::SAME_FOUR_QUEEN, MeldingType::PINOCHLE>>},
        {"dialog_your_turn", "the reminder", Over<4, TakeTurn>},
        {"dialog_last_trick", "the last trick once more", Over<4, ShowLastTrick>},
        {"dialog_score", "the score between two rounds", ShowScore},
        {"dialog_round", "a round that the declarer has won", Over<3, ShowResult<true>>},
        {"dialog_round_missed", "one that he has lost", Over<4, ShowResult<false>>},
        {"dialog_game_end", "a game that was won", Over<4, WinGame>},
        {"dialog_options", "the table's menu", Over<4, ShowOptions>},
        {"dialog_options_sevens", "the same over the largest hand", Over<3, ShowOptions, PinoRule::BIGGER_DECK>},
        {"dialog_pause", "somebody takes a break", Over<4, Pause>},
        {"dialog_missing", "the table waits for somebody", Over<4, LeaveSeat>},
        {"dialog_info", "the table's rules and score", Over<4, ShowInfo>},
        {"dialog_info_sevens", "the same over the largest hand", Over<3, ShowInfo, PinoRule::BIGGER_DECK>},
    };
    return scenes;
}

} // namespace pino::devtools
