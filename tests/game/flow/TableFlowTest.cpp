/*
 * Runs the whole client against messages written by hand and checks what it shows, sends and
 * stores, above all when messages come early, late, twice or broken. Most tests call Start,
 * StartRound and BidForMe in this order, which seat the user, deal and make him the declarer, and
 * then go their own way. Receive handles a message at once, whereas Run lets time pass for what
 * the client does by itself. Run does not step the practice server, so nothing but the test speaks
 * to the client.
 */
#include "game/cards/CardCodes.h"
#include "game/cards/CardMove.h"
#include "game/flow/TableClient.h"
#include "game/round/Anouncing.h"
#include "game/round/Bidding.h"
#include "game/round/Melding.h"
#include "game/round/RoundEndData.h"
#include "game/table/FeatureFlags.h"

namespace pino {
namespace {

using enum ServerCommandTypes;
using enum PinoRule;

// A client at whose table only the test speaks.
struct QuietTable : testing::Test {
    // Seat 0 is the one without a computer, so the user has seat 0 and hands[0], and local order
    // equals the server's.
    static practice::TableOptions Options(int players, rules::RuleSet rules) { return {players, 3, rules, 0, {false, true, true, true}}; }

    TableClient& Start(int players, rules::RuleSet rules = {}) {
        // The old client has to go first. Its destructor clears the global log listener, and if it
        // ran after the new client was built, it would take away the new one.
        client = nullptr;
        client = std::make_unique<TableClient>(Options(players, rules));
        // Gathers the events in shown, which Start does not empty: a test that starts several
        // tables clears it where old entries would mislead.
        for (int i = 0; i <= int(ShowEvent::GAME_RESULT); ++i)
            client->Listen(ShowEvent(i), [this, i] { shown.push_back(ShowEvent(i)); });
        return *client;
    }
    // From the hand sizes on, all cards of the user are aces of hearts and the like: nobody checks them.
    void StartRound(int forehand = 0) {
        const int count = rules::PlanDeal(client->Form()).HandSize();
        const auto deck = rules::Deck(client->Form());
        // The hand is the beginning of the unshuffled deck, so its last card is never the user's.
        client->Receive(ROUND_START, {WriteCards(std::span(deck).first(count)), Byte(forehand)});
        Run(0.2);
    }
    // The user is the declarer.
    void BidForMe() {
        client->Receive(PINO_BID, {Short(150)});
        // All others pass after the bid of 150, which leaves the user as the winner. A failed
        // ASSERT ends this helper but not the test that called it.
        for (int i = 1; i < client->Form().players; ++i) client->Receive(PINO_PASS, {});
        ASSERT_EQ(client->Get<Bidding>().Winner(), client->model->myPlayer);
    }
    void ShowDabb() { client->Receive(PINO_REQUEST_DAPP, {ByteArray{0, 0, 0, 9, 1, 0, 1, 9}}); }
    void EndRound(ByteArray laidAway = {}) {
        TypedArray message{laidAway, laidAway, Short(150)};
        // One entry for each team, with 10 points times its index: 0, 10 and 20 for three players.
        for (int i = 0; i < client->Form().Teams(); ++i)
            message.Add(TypedArray{FloatArray{0}, ShortArray{0}, nullptr, Int(10 * i), ByteArray(), ByteArray(), i == 0, Byte(0)});
        client->Receive(END_ROUND, message);
    }
    void Run(double seconds) {
        // The bound is slightly above zero because subtracting 0.05 repeatedly is not exact; a
        // tiny remainder would cost one step too many. Run(0.2) makes four steps.
        for (; seconds > 0.001; seconds -= 0.05) {
            client->clock.Step(0.05);
            client->GetWorld().RunFrame();
        }
    }
    bool WasShown(ShowEvent event) { return std::find(shown.begin(), shown.end(), event) != shown.end(); }

    std::unique_ptr<TableClient> client;
    std::vector<ShowEvent> shown;
};

TEST_F(QuietTable, DealsInFivePasses) {
    struct Row {
        int players;
        rules::RuleSet rules;
        // The entries follow the deal. In the first row three passes of 5 cards to three hands
        // make 45, and the dabb gets 1 and 2 between them: 48 cards in all.
        std::vector<int> moves; // cards to hand 1, ..., the own hand, the dabb
        int dabb;
    };
    const Row rows[] = {{3, {BIGGER_DECK}, {5, 5, 5, 1, 5, 5, 5, 2, 5, 5, 5}, 3},
                        {4, {}, {3, 3, 3, 3, 2, 3, 3, 3, 3, 2, 3, 3, 3, 3}, 4},
                        {4, {BIGGER_DECK, NO_DABB}, {4, 4, 4, 4, 4, 4, 4, 4, 4, 4, 4, 4}, 0}};
    for (const Row& row : rows) {
        Start(row.players, row.rules);
        std::vector<int> moves;
        // Each table has a dispatcher of its own, so the listener is added after every Start and
        // before the deal.
        client->Dispatcher().AddListener(CardEvent::DEALED, this, [&](const Event& event) {
            for (const CardMove& move : event.Data<std::vector<CardMove>>()) moves.push_back(int(move.cards.size()));
        });
        StartRound();
        EXPECT_EQ(moves, row.moves);
        EXPECT_EQ(client->model->dabbSize, row.dabb);
        EXPECT_EQ(int(client->model->dabb.Size()), row.dabb);
        EXPECT_TRUE(client->model->dealer.IsEmpty());
        for (const CardPtr& card : client->model->hands[0].GetCards()) EXPECT_TRUE(card->IsKnown());
        // The server has told just the user's cards; those of the others must stay unknown.
        for (const CardPtr& card : client->model->hands[1].GetCards()) EXPECT_FALSE(card->IsKnown());
    }
}

TEST_F(QuietTable, AQuickDeclarerIsNotHeldUpByTheDabb) {
    for (const bool isQuick : {false, true}) {
        // The first pass shows LAY_AWAY, which would otherwise still be in shown for the quick
        // declarer.
        shown.clear();
        Start(3);
        StartRound();
        BidForMe();
        // Winning the bidding makes the client ask for the dabb by itself, and just once.
        EXPECT_EQ(client->Sent(PINO_REQUEST_DAPP), 1);
        ShowDabb();
        // The announcement arrives while the dabb is still being shown. It must lead to play at
        // once and drop the question to lay cards away.
        if (isQuick) client->Receive(PINO_ANNOUNCEMENT, {Byte(PinoGameType::DURCH)});
        Run(6.2);
        EXPECT_EQ(client->model->Phase(), isQuick ? GamePhase::PLAYING : GamePhase::DABB);
        EXPECT_EQ(WasShown(ShowEvent::LAY_AWAY), !isQuick);
        // Twelve dealt cards and four of the dabb, whether or not the showing was cut short.
        EXPECT_EQ(client->model->hands[0].Size(), 16u);
    }
}

TEST_F(QuietTable, WhoComesBackBeforeTheDabbMayLayAway) {
    Start(3);
    StartRound();
    BidForMe();
    // The phase is already DABB when the cards come, so the question to lay away must not depend
    // on the phase changing.
    client->model->SetPhase(GamePhase::DABB);
    ShowDabb();
    Run(6.2);
    EXPECT_TRUE(WasShown(ShowEvent::LAY_AWAY));
}

// Whose device has slept hears the first bid with the cards: the rules would cover the question to bid.
TEST_F(QuietTable, TheRulesOpenOnlyBeforeTheFirstBid) {
    for (const bool isLate : {false, true}) {
        Start(3, {DURCH});
        int opened = 0;
        client->Dispatcher().AddListener(GameEvent::INFO, this, [&] { ++opened; });
        const auto deck = rules::Deck(client->Form());
        // StartRound is not used here because it lets 0.2 seconds pass, in which the rules could
        // open before the late bid is heard.
        client->Receive(ROUND_START, {WriteCards(std::span(deck).first(rules::PlanDeal(client->Form()).HandSize())), Byte(1)});
        if (isLate) client->Receive(PINO_BID, {Short(150)});
        Run(0.5);
        EXPECT_EQ(opened, isLate ? 0 : 1);
    }
}

TEST_F(QuietTable, ACalledCardChangesHandsOnceHoweverLateTheCallIsHeard) {
    // The answer to the call comes after different delays, so that it meets the client at
    // different points of showing the call.
    for (const double later : {0.1, 3.0, 6.0, 9.0}) {
        Start(3, {CALLING});
        StartRound();
        GameModel& model = *client->model;
        const CardStack &own = model.hands[0], &declarers = *model.PlayerAt(1)->hand;
        client->Get<Bidding>().SetWinner(model.PlayerAt(1), 300);
        // Keeps the card object itself, to ask later whether this very card has left the hand.
        const CardPtr called = own.GetCards()[0];
        // Not in the user's hand before the trade, so finding it there proves that it was
        // received.
        const CardFace givenBack = rules::Deck(client->Form()).back();
        client->Receive(PINO_CALLING, WriteCard<Byte>(called->Face()).Add(Byte(0)));
        Run(later);
        // These three messages follow each other without any time between them: the trade, the
        // announcement and the declarer's first card.
        client->Receive(PINO_CALLING_TRADE, WriteCard<Byte>(givenBack));
        client->Receive(PINO_ANNOUNCEMENT, {Byte(PinoGameType::DURCH)});
        client->Receive(PLAY_CARD, WriteCard<Short>({CardSuit::CLUBS, CardValue::ACE}));
        Run(0.1);
        // The received card has to be in the hand almost at once, although the showing may go on;
        // the sizes are compared after it has had time to end.
        EXPECT_TRUE(std::ranges::any_of(own.GetCards(), [&](const CardPtr& card) { return card->Face() == givenBack; })) << "to play it";
        Run(12);
        EXPECT_FALSE(own.Contains(called));
        // The user gives one and gets one, 12 as before. The declarer does the same and has played
        // one: 12 + 1 - 1 - 1 = 11.
        EXPECT_EQ(own.Size(), 12u);
        EXPECT_EQ(declarers.Size(), 11u);
        EXPECT_EQ(model.discard.Size(), 1u);
    }
}

TEST_F(QuietTable, NothingOfTheLastTableGoesOn) {
    for (const bool isCalledOff : {false, true}) {
        Start(3);
        StartRound();
        BidForMe();
        ShowDabb();
        // The leading true marks a game that was called off, and here no players follow it. The
        // other way to end the table is to close it.
        if (isCalledOff) client->Receive(GAME_RESULT, {true, TypedArray()});
        else client->Dispatcher().Dispatch(GameEvent::CLOSE);
        Run(10);
        // The table ended before the dabb had moved, and its four cards must lie there still,
        // however long one waits.
        EXPECT_EQ(client->model->dabb.Size(), 4u);
        EXPECT_FALSE(WasShown(ShowEvent::LAY_AWAY));
        EXPECT_EQ(WasShown(ShowEvent::GAME_RESULT), isCalledOff);
    }
}

TEST_F(QuietTable, TheResultComesAfterTheLaidAwayCards) {
    // Showing the laid away cards delays the result to 11 seconds; without a dabb there are none
    // and it comes after 4.
    for (const auto& [rules, seconds] : {std::pair<rules::RuleSet, double>{{}, 11}, {{BIGGER_DECK, NO_DABB}, 4}}) {
        shown.clear();
        Start(3, rules);
        StartRound();
        BidForMe();
        EndRound();
        EXPECT_EQ(client->model->PlayerAt(2)->points, 20);
        // Looks 0.2 seconds before and after the expected moment, for instance at 10.8 and 11.2,
        // so both too early and too late are noticed.
        Run(seconds - 0.2);
        EXPECT_FALSE(WasShown(ShowEvent::ROUND_RESULT));
        Run(0.4);
        EXPECT_TRUE(WasShown(ShowEvent::ROUND_RESULT));
        client->Dispatcher().Dispatch(PinoEvent::ROUND_RESULT_REMOVED);
        EXPECT_TRUE(WasShown(ShowEvent::SCORE));

        StartRound();
        BidForMe();
        // The result of the round before is in shown and would hide what is checked below.
        shown.clear();
        EndRound();
        Run(2);
        StartRound(); // earlier than the result
        // Longer than either delay, so a result still waiting from the old round would have
        // appeared.
        Run(12);
        EXPECT_FALSE(WasShown(ShowEvent::ROUND_RESULT));
    }
}

TEST_F(QuietTable, ABrokenStepDoesNotKeepTheResult) {
    Start(3);
    StartRound();
    BidForMe();
    std::string reported;
    // Takes the place of the client's own listener, which would fail the test on the expected
    // error.
    log::SetListener([&](LogLevel, std::string_view text) { reported = text; });
    EndRound({0, 0, 0, 9, 1, 0, 1, 9}); // the declarer has laid nothing away
    // The same moment as without the error: the failed step is reported and the following ones
    // still run on time.
    Run(11.2);
    EXPECT_TRUE(reported.starts_with("RoundEndCommand::MoveCards failed  -> ")) << reported;
    EXPECT_TRUE(WasShown(ShowEvent::ROUND_RESULT));
    log::SetListener({});
}

TEST_F(QuietTable, TheGamesResultNeedsNoRoundResult) {
    Start(3);
    StartRound();
    BidForMe();
    std::string reported;
    log::SetListener([&](LogLevel, std::string_view text) { reported = text; });
    client->Receive(END_ROUND, {Short(1)});
    // The report names the step that failed and the message that caused it.
    EXPECT_TRUE(reported.starts_with("RoundEndCommand::RoundEndData.FromWireArray failed[Short(1)] -> ")) << reported;
    log::SetListener({});
    const auto end = [this] {
        client->Receive(GAME_RESULT, {false, "Mia", Int(50), "", Int(-25), "", Int(-25),
                                      TypedArray{Int(10), Int(5), Short(100), Int(15), Short(3), Int(95), Int(100), TypedArray()}});
        // Enough here, since the unreadable END_ROUND has left no round result to wait for.
        Run(0.7);
    };
    end();
    EXPECT_EQ(std::ranges::count(shown, ShowEvent::GAME_RESULT), 1);
    // Stands for the open popup of the result; while it exists, a repeated message must not show
    // the result again.
    client->GetWorld().CreateRoot("POPUP_GAME_END");
    end(); // the server repeats itself
    EXPECT_EQ(std::ranges::count(shown, ShowEvent::GAME_RESULT), 1);
}

TEST_F(QuietTable, ResultsNameThoseWhoHavePlayed) {
    Start(4);
    StartRound();
    BidForMe();
    GameResult result;
    client->Dispatcher().AddListener(ShowEvent::GAME_RESULT, this, [&](const Event& event) { result = event.Data<GameResult>(); });
    // Copied before the seats change hands, as the seat's info is replaced further down.
    const std::string name = client->model->PlayerAt(1)->info->name;
    EndRound();
    // Two players leave after the round has ended but before the result of the game arrives, and
    // then somebody new takes seat 1. Both results must still name those who played.
    for (const int left : {2, 3}) client->model->PlayerAt(left)->info = PlayerInfo::FreeSeat();
    client->Receive(GAME_RESULT, {false, "Mia", 30, "", 10, "", -15, "", -25, TypedArray()});
    client->Receive(PLAYER_JOINED_LATELY, {Short(1), TableTest::Player("9", "Eva"), Int(0)});
    Run(12);
    EXPECT_EQ(client->model->roundEndData->playerDataList[1].players[0]->info->name, name);
    // The result of the game waits until the round's result has been removed, so result is filled
    // after this.
    client->Dispatcher().Dispatch(PinoEvent::ROUND_RESULT_REMOVED);
    Run(12);
    ASSERT_EQ(result.players.size(), 4u);
    EXPECT_EQ(result.players[1]->info->name, name);
    // The chips are found by seat and not by name, since the names of three players are empty in
    // the message.
    EXPECT_EQ(result.chips, (std::map<int, int>{{0, 30}, {1, 10}, {2, -15}, {3, -25}})) << "also of several who have left";
}

TEST_F(QuietTable, AfterAGivenUpGameWithTradingTheOpponentsMeld) {
    Start(4, {BIGGER_DECK, NO_DABB, TRADING});
    // The constructor of TableClient has switched trading off, so this has to come after Start.
    client->Get<PinoFeatureFlags>().skipTrading = false; // other services exchange cards all the same
    StartRound();
    BidForMe();
    client->Receive(PINO_ANNOUNCEMENT, {Byte(PinoGameType::ABGEHEN_HEARTS)});
    CardStack& hand = client->model->hands[0];
    const ByteArray cards = WriteCards(FacesOf(FirstCards(hand, 4)));
    // Seat 2 gives four cards to seat 0, the user. Afterwards the user picks four cards and sends
    // them back the other way.
    client->Receive(PINO_TRADING, {Short(2), Short(0), cards});
    // The first card is looked up anew for each tap, because the hand may change in between.
    for (int i = 0; i < 4; ++i) client->Dispatcher().Dispatch(CardEvent::TAPPED, CardAction{&hand, {hand.GetCards()[0]}});
    client->Dispatcher().Dispatch(PinoEvent::TRADING_SEND);
    client->Receive(PINO_TRADING, {Short(0), Short(2), cards});
    EXPECT_EQ(client->model->Phase(), GamePhase::MELDING);
    // Seats 0 and 2 play together, so seat 3 is an opponent of the declarer.
    EXPECT_EQ(client->model->activePlayer, client->model->PlayerAt(3));
}

TEST_F(QuietTable, NobodyPlaysOnceAGivenUpGameHasShownItsMelds) {
    Start(3);
    StartRound();
    BidForMe();
    client->Receive(PINO_ANNOUNCEMENT, {Byte(PinoGameType::ABGEHEN_HEARTS)});
    // Each of the two opponents shows melds, and all three seats confirm each time: six messages
    // until it is over.
    for (int opponent = 0; opponent < 2; ++opponent)
        for (int seat = 0; seat < 3; ++seat) client->Receive(PINO_MELD_SEEN, {Byte(seat)});
    EXPECT_TRUE(client->Get<Melding>().IsOver());
    // The phase stays where it is, as a given up game has no cards to play.
    EXPECT_EQ(client->model->Phase(), GamePhase::MELDING);
}

TEST_F(QuietTable, ASeatIsLeftAndTakenAgain) {
    Start(3);
    const auto leave = [&](const char* name, const char* room) {
        // The client is told a name and a room, so a departure counts when both fit a player of
        // this table. The returned number shows whether the seat became free.
        client->Dispatcher().Dispatch(SocketEvent::USER_EXIT_ROOM, SocketEventData{.user = {0, name}, .room = {1, room, {}}});
        return client->model->MissingPlayerCount();
    };
    client->Receive(PLAYER_JOINED_LATELY, {Short(1), TableTest::Player("9", "Eva"), Int(35)});
    const CardPlayerPtr seat = client->model->PlayerAt(1);
    EXPECT_EQ(seat->info->name, "Eva");
    EXPECT_TRUE(seat->info->isReportable);
    EXPECT_EQ(seat->points, 35);
    // The user's own exit must not count as a missing player.
    EXPECT_EQ(leave("Mia", "table"), 0); // the user
    EXPECT_EQ(leave("Nobody", "table"), 0);
    EXPECT_EQ(leave("Eva", "lobby"), 0);
    EXPECT_EQ(leave("Eva", "table"), 1);
    client->Receive(PLAYER_JOINED_LATELY, {Short(1), TableTest::Player("10", "Ben"), Int(35)});
    EXPECT_EQ(client->model->MissingPlayerCount(), 0);
    const auto& met = client->Get<RecentPlayersModel>().GetPlayers();
    // The newest player stands first, and Eva stays in the list though she has left.
    EXPECT_EQ(met[0].playerInfo->name + met[1].playerInfo->name, "BenEva");
}

TEST_F(QuietTable, TapsOutOfTurnDoNothing) {
    Start(3);
    StartRound();
    BidForMe();
    client->Receive(PINO_ANNOUNCEMENT, {Byte(PinoGameType::BETTEL)});
    CardStack& hand = client->model->hands[0];
    const auto tap = [&] { client->Dispatcher().Dispatch(CardEvent::TAPPED, CardAction{&hand, {hand.GetCards()[0]}}); };
    // The second tap comes before any answer of the server. The first has already ended the user's
    // turn, so one card is sent and one lies on the discard.
    tap(), tap();
    EXPECT_EQ(client->Sent(PLAY_CARD), 1);
    EXPECT_EQ(client->model->discard.Size(), 1u);
    // The card was laid down when it was tapped; its echo from the server must neither lay a
    // second one nor give the turn back.
    client->Receive(PLAY_CARD, {Short(0), Short(0)}); // the own card comes back
    tap();
    EXPECT_EQ(client->Sent(PLAY_CARD), 1);
    EXPECT_EQ(client->model->discard.Size(), 1u);
}

} // namespace
} // namespace pino
