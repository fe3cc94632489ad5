#include "game/flow/TableClient.h"
#include "game/round/Anouncing.h"
#include "game/round/Bidding.h"
#include "game/round/Calling.h"
#include "game/round/CardSelection.h"
#include "game/round/RoundEndData.h"
#include "game/round/TeamScore.h"

namespace pino {
namespace {

using enum PinoRule;

// Somebody who plays legally but at random, and presses everything twice.
class Player {
public:
    // Player keeps references to the client and its model, so the client has to outlive it. The
    // listeners are added here, before the first step, so that no question of the first round is
    // missed.
    Player(TableClient& aClient, std::uint64_t seed) : client(aClient), table(*aClient.model), random(seed) {
        // The listener stores a time and a member function instead of answering at once, so the
        // answer comes from Step and not from inside the dispatch that asked.
        const auto answer = [&](ShowEvent event, void (Player::*function)()) {
            client.Dispatcher().AddListener(event, this,
                                            [this, function] { todo.push_back({client.clock.RealTime() + random.Unit() * 5, function}); });
        };
        answer(ShowEvent::BID, &Player::Bid);
        answer(ShowEvent::LAY_AWAY, &Player::LayAway);
        answer(ShowEvent::CALL, &Player::Call);
        answer(ShowEvent::GIVE_BACK, &Player::GiveBack);
        answer(ShowEvent::TRADE, &Player::Trade);
        answer(ShowEvent::ANNOUNCE, &Player::Announce);
        answer(ShowEvent::CHOOSE_MELDS, &Player::Meld);
        answer(ShowEvent::GIVE_UP, &Player::AnswerGiveUp);
        answer(ShowEvent::ROUND_RESULT, &Player::CheckResult);
        client.Dispatcher().AddListener(ShowEvent::MELDS, this, &Player::OnMelds);
        client.Dispatcher().AddListener(ShowEvent::GAME_RESULT, this, &Player::CheckGame);
    }

    void Step() {
        for (const auto& [time, act] : std::vector(todo)) {
            if (client.clock.RealTime() < time) continue;
            todo.erase(todo.begin());
            (this->*act)();
            break;
        }
        // Often enough that one of the taps is legal before the turn is over.
        if (table.Phase() == GamePhase::PLAYING && table.activePlayer == table.myPlayer && random.Below(2) == 0)
            Tap(), Tap();
    }

    int results = 0, playedOut = 0;
    bool isOver = false;

private:
    void Tell(EnumValue event) {
        client.Dispatcher().Dispatch(event);
        client.Dispatcher().Dispatch(event);
    }
    // Picks a card without asking whether it may be played or chosen. An empty hand has to return
    // first, because there would be no index to draw.
    void Tap() {
        if (table.hands[0].IsEmpty()) return;
        const Cards& hand = table.hands[0].GetCards();
        client.Dispatcher().Dispatch(CardEvent::TAPPED, CardAction{&table.hands[0], {hand[random.Below(int(hand.size()))]}});
    }

    void Bid() {
        // The next bid is ten above the current value, and two of three draws make it; a draw of 0
        // passes.
        const int bid = client.Get<Bidding>().Value() + 10;
        if (random.Below(3))
            client.Dispatcher().Dispatch(PinoEvent::BIDDING_REQUEST_CALL, bid);
        else
            client.Dispatcher().Dispatch(PinoEvent::BIDDING_REQUEST_PASS);
    }
    void LayAway() {
        // The same card may be drawn again, so there are three taps more than cards are needed.
        for (int i = 0; i < table.dabbSize + 3; ++i) Tap();
        Tell(PinoEvent::DABB_SEND_RETURN);
    }
    void Call() {
        const auto deck = rules::Deck(table.Form());
        // The card comes from the whole deck of this form, so it may well be one that cannot be
        // called; then he says that he calls none.
        const CardFace card = deck[random.Below(int(deck.size()))];
        if (client.Get<Calling>().IsCardAvailable(card))
            client.Dispatcher().Dispatch(PinoEvent::CALLING_REQUEST_CARD, card);
        else
            Tell(PinoEvent::CALLING_NO_CARD);
    }
    void GiveBack() { Tap(), Tap(); }
    void Trade() {
        for (int i = 0; i < Trading::cardCount + 3; ++i) Tap();
        Tell(PinoEvent::TRADING_SEND);
    }
    void AnswerGiveUp() {
        client.Dispatcher().Dispatch(PinoEvent::GIVE_UP_ANSWERED, random.Below(2) == 0);
    }
    void Announce() {
        // Under American rules a round is given up later.
        const auto game = static_cast<PinoGameType>(random.Below(table.IsLateGiveUpCondition() ? 4 : 6));
        client.Dispatcher().Dispatch(PinoEvent::ANOUNCE_SELECTED, PinoGameType::CLUBS);
        // Another game than the selected CLUBS may be sent. Where the DURCH rule is active, it
        // replaces the random choice.
        client.Dispatcher().Dispatch(PinoEvent::ANOUNCE_SEND, table.IsRuleActive(DURCH) ? PinoGameType::DURCH : game);
    }
    void Meld() { Tell(PinoEvent::MELDING_SEND); }
    void OnMelds(const ShownMelds& shown) {
        if (shown.player != table.myPlayer) Tell(PinoEvent::MELDING_SEND_SEEN);
    }

    // What the models have counted is what the server has.
    void CheckResult() {
        ++results;
        for (const auto& player : table.serverPlayers) EXPECT_EQ(player->points, client.observer.points[player->seat]);
        const auto game = client.Get<Anouncing>().GameType();
        const auto& declarers = table.roundEndData->playerDataList[client.Get<Bidding>().Winner()->team];
        int cards = 0, points = 0, tricks = 0;
        // INVISIBLE is included, so the sum runs over every stack up to it and has to give the
        // whole deck.
        for (int id = 0; id <= int(PinoStack::INVISIBLE); ++id) {
            const Cards& pile = table.Stack(PinoStack(id)).GetCards();
            cards += int(pile.size());
            points += rules::CardPoints(FacesOf(pile), table.Form().rules);
        }
        EXPECT_EQ(cards, int(rules::Deck(table.Form()).size()));
        for (const auto& team : table.roundEndData->playerDataList) tricks += team.GetTrickCount();
        // Fewer tricks than cards in a hand mean that the round ended early; its points and played
        // cards are not checked.
        if (tricks == rules::PlanDeal(table.Form()).HandSize()) {
            ++playedOut;
            EXPECT_EQ(points, 240);
            // Sent() counts from the start of the game, so the count after the previous round is
            // taken off. Step taps twice in a row, and a second card sent for the same turn would
            // show here.
            EXPECT_EQ(client.Sent(ServerCommandTypes::PLAY_CARD) - sentCards, tricks) << "one for each turn";
        }
        if (!rules::IsSpecialGame(game) && !rules::IsGiveUp(game)) {
            EXPECT_EQ(client.Get<TeamScore>().GetValue(), declarers.GetPointSum());
        }
        sentCards = client.Sent(ServerCommandTypes::PLAY_CARD);
        // This comes last, since the checks above need the piles and results of the round that it
        // closes.
        Tell(PinoEvent::ROUND_RESULT_REMOVED);
    }

    void CheckGame(const GameResult& result) {
        isOver = true;
        EXPECT_EQ(results, 3) << "after the last round's result was closed";
        for (const auto& player : result.players) EXPECT_EQ(result.chips.at(player->seat), player->points);
        EXPECT_EQ(result.place, RankByPoints(result.players, *table.myPlayer));
    }

    TableClient& client;
    GameModel& table;
    Random random;
    int sentCards = 0;
    std::vector<std::pair<double, void (Player::*)()>> todo;
};

TEST(TableFlow, WholeGamesInStepWithTheServer) {
    std::uint64_t seed = std::uint64_t(testing::UnitTest::GetInstance()->random_seed());
    int playedOut = 0;
    for (const rules::TableForm& form : practice::KindsOfRounds()) {
        SCOPED_TRACE(testing::Message() << form.players << " players, seed " << seed);
        practice::TableOptions options{form.players, 3, form.rules, 100, {true, true, true, true}};
        // The seat follows the seed: with three players, seeds 6, 7 and 8 give seats 0, 1 and 2.
        // The trace above shows the seed before it is raised, so "seed 7" means that client and
        // player were started with 8.
        options.isComputer[seed % form.players] = false;
        TableClient client(options, ++seed);
        Player player(client, seed);
        EXPECT_TRUE(client.RunUntil([&] {
            player.Step();
            return player.isOver;
        }, 3000));
        EXPECT_EQ(client.observer.timeOuts, 0);
        EXPECT_TRUE(client.model->gameEnd);
        playedOut += player.playedOut;
    }
    // Random players may give up a round, so the sum over the forms must show that at least one
    // was played to its last trick and reached the stricter checks.
    EXPECT_GT(playedOut, 0);
}

} // namespace
} // namespace pino
