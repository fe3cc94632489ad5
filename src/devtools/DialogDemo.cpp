/*
 * Opens single dialogs of the game by name, without a round being played. The map leads from a
 * name to a function that fills the models of the context with made-up values and dispatches the
 * event that shows the dialog. What the dialog reads is set before the event; choices and clicks
 * that need the open dialog come after it. The functions share one Demo, which lives only as long
 * as the call of ShowDialog.
 */
#include "devtools/DialogDemo.h"

#include <functional>
#include <map>
#include <stdexcept>

#include "core/scenes/RoomModel.h"
#include "events/ChatEvent.h"
#include "game/commands/ShowEvent.h"
#include "game/round/Anouncing.h"
#include "game/round/Bidding.h"
#include "game/round/CardSelection.h"
#include "game/round/Melding.h"
#include "game/round/Playing.h"
#include "game/round/RoundEndData.h"
#include "game/table/BubbleChatData.h"
#include "game/table/GameModel.h"
#include "profile/levels/Leveling.h"
#include "runtime/World.h"
#include "runtime/input/Button.h"
#include "wiring/BaseContext.h"

namespace pino::devtools {

namespace {

// Holds references only, so the context must outlive it. The changes it makes to the table stay
// there after the dialog.
struct Demo {
    BaseContext& context;
    // Has to stay below context, because its initializer uses that member.
    GameModel& table = *context.GetInstance<GameModel>();

    template <class T>
    T& Get() {
        return *context.GetInstance<T>();
    }
    template <class... Payload>
    void Show(ShowEvent event, Payload... payload) {
        context.dispatcher.Dispatch(event, std::move(payload)...);
    }
    void Begin(GamePhase phase) { table.SetPhase(phase); }

    // Once the dialog is ready for it.
    void Click(const char* name) {
        // The dialog must have made its button by now, so this can only follow the event that
        // opens it.
        auto& button = context.GetWorld().Find(name)->Require<Button>();
        button.StartRoutine(ClickSoon(&button));
    }
    // Static, with the button as a parameter: the routine goes on after ShowDialog has returned,
    // when the Demo it was started from no longer exists.
    static Routine ClickSoon(Button* button) {
        co_await Seconds(0.2);
        button->onClick.Dispatch();
    }

    // Two of the own cards are chosen already.
    void Pick(CardSelection& selection) {
        for (int i = 0; i < 2; ++i) {
            // Read again for the second card, since the first choice may have changed the hand.
            // With 12 cards the index is 6; the hand must not be empty.
            const Cards& hand = table.hands[0].GetCards();
            selection.ChangeSelection({&table.hands[0], {hand[hand.size() / 2]}});
        }
    }

    void Bid() { Show(ShowEvent::BID, BidData{table.localPlayers[1], table.myPlayer, nullptr, 250}); }
    void Speak() {
        // The texts go to the local players 0 to 3 in turn, so the table needs four of them.
        int i = 0;
        for (const char* text : {"Pass", "250", "Not me!", "I call:\nTen of hearts"})
            context.dispatcher.Dispatch(ChatEvent::BUBBLE_MESSAGE,
                                        BubbleChatData{table.localPlayers.at(i++), text, BubbleType::SYSTEM});
    }
    void LastTrick() {
        auto& playing = Get<Playing>();
        // Each player plays a new card that only has the face of one of the own cards, so the card
        // objects of the hand are not given away. The hand needs at least as many cards as there
        // are players.
        for (int i = 0; i < table.playerNum; ++i)
            playing.PlayCard(table.localPlayers[i], std::make_shared<Card>(table.hands[0].GetCards()[i]->Face()));
        playing.FinishTrick();
        Show(ShowEvent::LAST_TRICK);
    }
    // The declarer has made his bid of 200 in hearts, or nearly.
    void EndRound(bool isMade) {
        using enum CardValue;
        // Writes out counted values as single cards: {2, ACE}, {1, TEN} becomes ace, ace, ten. The
        // suit is spades throughout.
        const auto cards = [](std::initializer_list<std::pair<int, CardValue>> counts) {
            std::vector<CardFace> all;
            for (const auto& [count, value] : counts) all.insert(all.end(), count, {CardSuit::SPADES, value});
            return all;
        };
        auto data = std::make_shared<RoundEndData>();
        data->originalDabb = {{CardSuit::CLUBS, KING}, {CardSuit::HEARTS, JACK}, {CardSuit::SPADES, ACE}, {CardSuit::CLUBS, TEN}};
        data->discardedDabb = {{CardSuit::CLUBS, ACE}, {CardSuit::CLUBS, TEN}, {CardSuit::DIAMONDS, KING}, {CardSuit::SPADES, JACK}};
        // Four players make two teams; otherwise there are three teams. The players are sorted in
        // by their own team number, not by seat.
        for (int team = 0; team < (table.playerNum == 4 ? 2 : 3); ++team) {
            RoundEndPlayerData each;
            for (const auto& player : table.serverPlayers)
                if (player->team == team) each.players.push_back(player);
            each.gameType = PinoGameType::HEARTS;
            each.playerNum = table.playerNum;
            each.trickCards = cards({{2, ACE}, {1, TEN}, {3, KING}, {1, QUEEN}, {1, JACK}});
            each.melds = {MeldingType::MARRIAGE_CLUBS};
            // The scores are written down here and not worked out from cards and melds, so whoever
            // changes those has to adapt the numbers by hand.
            each.score = 69;
            // Team 1 is the declarer's and gets its own cards, melds and the discarded dabb. When
            // the bid is missed, the score is minus twice the bid: 450 gives -900.
            if (team == 1) {
                each.trickCards = cards({{4, ACE}, {3, TEN}, {2, KING}, {1, QUEEN}, {2, JACK}});
                each.melds = {MeldingType::RUN_HEARTS, MeldingType::SAME_FOUR_KING, MeldingType::PINOCHLE};
                each.dabbCards = data->discardedDabb;
                each.isBiddingWinner = each.lastTrickWinner = true;
                each.bidValue = isMade ? 200 : 450;
                each.score = isMade ? 396 : -900;
            }
            data->playerDataList.push_back(std::move(each));
        }
        table.roundEndData = data;
        Get<Bidding>().SetWinner(table.localPlayers[1], 200);
        Show(ShowEvent::ROUND_RESULT);
    }
    void EndGame() {
        int points = 1240, chips = 35;
        GameResult result;
        result.place = 1;
        for (const auto& player : table.serverPlayers) {
            // Lowered before it is assigned: the players get 820, 400, -20 and -440 points, and
            // below 15, -5, -25 and -45 chips. The ranks come from the seats, so they fit the
            // points as long as serverPlayers is in the order of the seats.
            player->points = points -= 420;
            player->rank = player->seat + 1;
            result.players.push_back(player);
            result.chips[player->info->uid] = chips -= 20;
        }
        // The level is set first and the progress added to it, both before the dialog opens. The
        // current 65 points are the sum of the 45 and 20 above them.
        Get<Leveling>().SetLevel(3, 100);
        LevelProgress progress;
        progress.xpBase = 45, progress.xpVictory = 20, progress.currentXp = 65;
        progress.completion = 1000, progress.tableBet = 10;
        Get<Leveling>().AddProgress(progress);
        Show(ShowEvent::GAME_RESULT, result);
    }
    void LayAway() {
        table.dabbSize = 4;
        Begin(GamePhase::DABB);
        Show(ShowEvent::LAY_AWAY);
        // After the event, so the cards are chosen while the dialog is there.
        Pick(Get<Dabb>());
    }
    void Call() {
        Begin(GamePhase::CALLING);
        Show(ShowEvent::CALL);
    }
    void Trade() {
        Begin(GamePhase::TRADING);
        Show(ShowEvent::TRADE);
        Pick(Get<Trading>());
    }
    void Announce() {
        table.rules = {int(PinoRule::DURCH), int(PinoRule::UNTENDURCH)};
        Begin(GamePhase::ANOUNCING);
        Show(ShowEvent::ANNOUNCE);
    }
    void Meld() {
        using S = CardSuit;
        using V = CardValue;
        // Twelve cards with much to meld: a run in hearts, the four kings, the four queens, and
        // the queen of spades with the jack of diamonds. The run comes first, so that a hand of
        // only five cards still has it.
        constexpr CardFace faces[] = {{S::HEARTS, V::ACE},   {S::HEARTS, V::TEN},   {S::HEARTS, V::KING},
                                      {S::HEARTS, V::QUEEN}, {S::HEARTS, V::JACK},  {S::CLUBS, V::KING},
                                      {S::CLUBS, V::QUEEN},  {S::SPADES, V::QUEEN}, {S::DIAMONDS, V::JACK},
                                      {S::DIAMONDS, V::KING}, {S::SPADES, V::KING}, {S::DIAMONDS, V::QUEEN}};
        const Cards& hand = table.hands[0].GetCards();
        // Changes the faces of the cards that are in the hand already. A shorter hand gets the
        // first faces, and cards beyond the twelfth keep their own.
        for (std::size_t i = 0; i < std::min(hand.size(), std::size(faces)); ++i) hand[i]->SetFace(faces[i]);
        Get<Anouncing>().SetGameType(PinoGameType::HEARTS);
        auto& melding = Get<Melding>();
        // Needs the new faces and the game type, so it comes after both. The best melds are
        // selected only when the dialog has been shown.
        melding.FindMatches();
        Show(ShowEvent::CHOOSE_MELDS);
        melding.SelectBest();
    }
    void ShowMelds() {
        auto& melding = Get<Melding>();
        Get<Anouncing>().SetGameType(PinoGameType::HEARTS);
        ShownMelds shown{table.localPlayers[1],
                         {MeldingType::RUN_HEARTS, MeldingType::MARRIAGE_CLUBS, MeldingType::SAME_FOUR_KING},
                         {},
                         0};
        // Cards and points are asked of Melding, so they follow when the list of melds above is
        // changed.
        shown.cards = melding.GetCardsForMeldings(shown.melds);
        shown.points = melding.GetPoints(shown.melds);
        Show(ShowEvent::MELDS, shown);
    }
};

// Functions of Demo without parameters can stand here as they are, since std::function calls them
// on the Demo it is given. Entries that need an argument or more preparation are lambdas.
const std::map<std::string, std::function<void(Demo&)>, std::less<>> dialogs = {
    {"bid", &Demo::Bid},
    {"bid_sent",
     [](Demo& demo) {
         demo.Bid();
         demo.Click("Button_OK");
     }},
    {"bubbles", &Demo::Speak},
    {"dabb", &Demo::LayAway},
    {"calling", &Demo::Call},
    {"trading", &Demo::Trade},
    {"trading_info", [](Demo& demo) { demo.Show(ShowEvent::TRADE_OF_OTHERS, false); }},
    {"announce", &Demo::Announce},
    {"melding", &Demo::Meld},
    {"melds", &Demo::ShowMelds},
    {"options",
     [](Demo& demo) {
         demo.table.pausesLeft = 2;
         demo.context.dispatcher.Dispatch(GameEvent::SETTINGS);
     }},
    {"info",
     [](Demo& demo) {
         demo.table.rules = {int(PinoRule::BIGGER_DECK), int(PinoRule::CALLING), int(PinoRule::HALF_PENALTY)};
         demo.table.input = 50;
         demo.table.myPlayer->points = 320;
         demo.table.localPlayers[1]->points = -200;
         demo.context.dispatcher.Dispatch(GameEvent::INFO);
     }},
    {"last_trick", &Demo::LastTrick},
    {"round", [](Demo& demo) { demo.EndRound(true); }},
    {"round_missed", [](Demo& demo) { demo.EndRound(false); }},
    {"score",
     [](Demo& demo) {
         // Gives 340, 90, -160 and -410 points for the seats 0 to 3, so that gains and losses both
         // appear.
         for (const auto& player : demo.table.serverPlayers) player->points = 340 - 250 * player->seat;
         demo.table.remainingRounds = 2;
         demo.Show(ShowEvent::SCORE);
     }},
    {"game_end", &Demo::EndGame},
    {"your_turn",
     [](Demo& demo) {
         demo.table.SetActivePlayer(demo.table.myPlayer);
         demo.Show(ShowEvent::YOUR_TURN);
     }},
    {"give_back",
     [](Demo& demo) {
         demo.Begin(GamePhase::CALLING);
         demo.Show(ShowEvent::GIVE_BACK);
     }},
};

} // namespace

void ShowDialog(BaseContext& context, const std::string& name) {
    const auto found = dialogs.find(name);
    // Thrown before anything in the context has been changed.
    if (found == dialogs.end()) throw std::invalid_argument("there is no dialog \"" + name + "\"");
    Demo demo{context};
    // Set for each dialog before its function runs, so whoever reads the room while the dialog
    // opens finds the game.
    demo.Get<RoomModel>().currentRoom = RoomType::GAME;
    found->second(demo);
}

} // namespace pino::devtools
