#include "connection/server/IServer.h"
#include "events/ServerEvent.h"
#include "game/table/RestartTableModel.h"
#include "runtime/input/Toggle.h"
#include "runtime/text/Text.h"
#include "table/TableBindings.h"
#include "table/TableStage.h"

namespace pino {
namespace {

using enum ServerCommandTypes;

// The service sends one message to whoever comes back to a round, and nothing that this makes needless.
struct WayBack : TableStage {
    bool isBenAway = false;
    void LoseConnection() {
        client->Dispatcher().Dispatch(ServerEvent::RECONNECT);
        driver->Run(0.3);
    }
    void Synchronize(GamePhase phase, std::initializer_list<Value> rest, int rounds = 2, int points = 0) {
        constexpr int players = 3;
        if (!client) {
            Start(players);
            MapTablePopups(client->GetContext());
        }
        TypedArray message{Short(players), TableTest::Player("me", "Mia"), TableTest::Player("1", "Ada"),
                           isBenAway ? TypedArray() : TableTest::Player("2", "Ben"), Short(rounds), "[3]", Int(0)};
        for (int i = 0; i < players; ++i) message.Add(TypedArray{Short(5), Int(points)});
        message.Add(WriteCards(Faces("AS TH KS QS AD"))).Add(Byte(0)).Add(Int(2000)).Add(Byte(phase));
        for (const Value& value : rest) message.Add(value);
        client->Receive(SYNCHRONIZE, message);
    }
    void BeAskedForABid() {
        Synchronize(GamePhase::BIDDING, {Byte(1), Byte(0), Short(150), ByteArray()});
        driver->Run(0.5);
    }
    void CountVotes(int yes) {
        client->Dispatcher().Dispatch(COMMON_S_VOTE_RESTART, WriteRecord(VoteRestartDTO{3, yes, 2, 0}));
        driver->Run(0.1);
    }
};

TEST_F(WayBack, APauseMayHaveEndedMeanwhile) {
    BeAskedForABid();
    client->Receive(PAUSE, {Short(1), Short(2)});
    LoseConnection();
    BeAskedForABid();
    driver->Click("POPUP_BID/Button_Pass");
    EXPECT_EQ(client->Sent(PINO_PASS), 1);
}

TEST_F(WayBack, WhatWasChosenIsStillChosen) {
    BeAskedForABid();
    for (int i = 0; i < 3; ++i) driver->Click("POPUP_BID/Button_Arrow_Up");
    LoseConnection();
    BeAskedForABid();
    EXPECT_EQ(driver->WaitFor("POPUP_BID/Value_Total").Require<Text>().GetText(), "190");

    // He has even confirmed it, but the line was dead already.
    const auto layAway = [&](std::initializer_list<const char*> cards) {
        Synchronize(GamePhase::DABB, {Byte(1), Byte(0), Short(200)});
        driver->Run(0.5);
        for (const char* card : cards) {
            ClickCard(card);
            driver->Run(0.5);
        }
        driver->Click("POPUP_DABB/Button_Ok");
    };
    layAway({"AS", "TH", "KS", "QS"});
    LoseConnection();
    layAway({});
    EXPECT_EQ(client->Sent(PINO_SEND_DAPP), 2);

    const auto call = [&] {
        Synchronize(GamePhase::CALLING, {Byte(255), Byte(0), Short(200), ByteArray()});
        driver->Run(0.5);
    };
    call();
    for (const char* part : {"Suit_hearts", "Value_king"}) driver->Click(part);
    LoseConnection();
    call();
    driver->Click("Suit_spades"); // the king is still chosen
    driver->Click("POPUP_CALLING/Button_Call");
    EXPECT_EQ(client->Sent(PINO_CALLING), 1);

    const auto meld = [&] {
        Synchronize(GamePhase::MELDING, {Byte(PinoGameType::SPADES), Byte(0), Byte(0), Short(200), ShortArray{0, 0, 0}, ByteArray()});
        driver->Run(0.5);
    };
    const auto isChosen = [&] { return driver->WaitFor("POPUP_SELECT_MELDING/TOGGLE_MELDING").Require<Toggle>().IsOn(); };
    meld();
    EXPECT_TRUE(isChosen());
    driver->Click("POPUP_SELECT_MELDING/TOGGLE_MELDING");
    LoseConnection();
    meld();
    EXPECT_FALSE(isChosen());
}

TEST_F(WayBack, TheTableStillCountsForOthersWhoAreAway) {
    BeAskedForABid();
    client->model->PreSetup({Value(TypedArray{Byte(0), false, Short(2), 90'000, "", ""}), TypedArray{Short(3), 60'000, 30'000}});
    isBenAway = true;
    LoseConnection();
    BeAskedForABid();
    EXPECT_TRUE(driver->FindShown("Countdown"));
}

// It would stay behind the one that he is asked after his return, and nothing could answer it any more.
TEST_F(WayBack, AQuestionThatComesAsTheLineBreaksEndsWithIt) {
    BeAskedForABid();
    client->Dispatcher().Dispatch(ShowEvent::ANNOUNCE);
    client->room.isReconnecting = true; // the way back begins
    LoseConnection();
    EXPECT_FALSE(driver->FindShown("POPUP_ANOUNCE"));
}

// What was on its way when he left comes to an empty table.
TEST_F(WayBack, WhoHasLeftIsAskedNothing) {
    BeAskedForABid();
    client->model->gameEnd = true; // no question holds him back
    client->Dispatcher().Dispatch(GameEvent::LEAVE);
    client->Dispatcher().Dispatch(ShowEvent::ANNOUNCE);
    driver->Run(0.3);
    EXPECT_FALSE(driver->FindShown("POPUP_ANOUNCE") || driver->FindShown("POPUP_BID"));
    BeAskedForABid(); // a new connection has brought him there once more, for a moment
    EXPECT_FALSE(driver->FindShown("POPUP_BID"));
}

TEST_F(WayBack, OnlyTheDeclarerIsToldWhatWasLaidAway) {
    const auto laidAway = [&](GamePhase phase, std::initializer_list<Value> rest) {
        Synchronize(phase, rest);
        driver->Run(0.5);
        EXPECT_EQ(client->model->Phase(), phase);
        std::string cards;
        for (const CardPtr& card : client->model->activePlayer->won->GetCards()) cards += PictureName(card->Face()) + " ";
        return cards;
    };
    const std::string unknown = laidAway(GamePhase::CALLING, {Byte(255), Byte(1), Short(300)});
    EXPECT_EQ(client->model->PlayerAt(1)->won->Size(), 4u);
    EXPECT_EQ(laidAway(GamePhase::CALLING, {Byte(2), Byte(1), Short(300), nullptr}), unknown);
    EXPECT_EQ(laidAway(GamePhase::ANOUNCING, {Byte(1), Short(300), nullptr}), unknown);
    EXPECT_EQ(laidAway(GamePhase::ANOUNCING, {Byte(0), Short(300), WriteCards(Faces("AH KD"))}), "hearts_01 diamonds_13 ");
}

// The next round has begun while the table was taken up.
TEST_F(WayBack, NeitherScoreNorRulesStandOverTheNextDeal) {
    Synchronize(GamePhase::END, {}, 2, 100);
    const auto deal = [](TableClient& table) -> Routine {
        co_await Until([&] { return !table.Get<IServer>().IsRetained(); });
        const auto deck = rules::Deck(table.Form());
        table.Receive(ROUND_START, {WriteCards(std::span(deck).first(rules::PlanDeal(table.Form()).HandSize())), Byte(0)});
    };
    client->GetWorld().Routines().Start(deal(*client));
    driver->Run(3);
    EXPECT_FALSE(driver->FindShown("POPUP_INTERMEDIATE_SCORE") || driver->FindShown("POPUP_TABLE_INFO"));
}

// Whoever was away during the first deal finds the special rules as the others see them: until somebody bids.
TEST_F(WayBack, TheRulesWaitForTheFirstBid) {
    const auto areShown = [&](int bid, int points) {
        Synchronize(GamePhase::BIDDING, {Byte(1), Byte(0), Short(bid), ByteArray()}, 2, points);
        driver->Run(0.5);
        const bool isShown = driver->FindShown("POPUP_TABLE_INFO");
        LoseConnection();
        return isShown;
    };
    EXPECT_TRUE(areShown(0, 0));
    EXPECT_FALSE(areShown(150, 0));
    EXPECT_FALSE(areShown(0, 100)) << "another round";
}

TEST_F(WayBack, AVoteCountsOnceAndOnlyInItsOwnQuestion) {
    Synchronize(GamePhase::END, {}, 0, 100);
    CountVotes(1); // another one's
    driver->Click("POPUP_RESTART_TABLE/Button_Yes");
    EXPECT_EQ(client->Sent(COMMON_C_VOTE_YES), 1);
    EXPECT_EQ(client->Get<RestartTableModel>().votedYes, 2); // before the server says so
    const auto comeBack = [&](int votes) {
        LoseConnection();
        Synchronize(GamePhase::END, {}, 0, 100);
        CountVotes(votes);
    };
    comeBack(1); // the line was dead already: without his vote the others would wait in vain
    driver->WaitFor("POPUP_RESTART_TABLE/Button_Please_Wait");
    EXPECT_EQ(client->Sent(COMMON_C_VOTE_YES), 2);
    CountVotes(2);
    comeBack(2);
    driver->WaitFor("POPUP_RESTART_TABLE/Button_Please_Wait");
    EXPECT_EQ(client->Sent(COMMON_C_VOTE_YES), 2);
    CountVotes(0); // a new one
    driver->Click("POPUP_RESTART_TABLE/Button_Yes");
    EXPECT_EQ(client->Sent(COMMON_C_VOTE_YES), 3);

    client->room.hasLeftTable = true; // he was cut off on his way to the lobby
    comeBack(0);
    driver->Run(0.5);
    EXPECT_EQ(client->Sent(COMMON_C_VOTE_YES), 3) << "he would pay for a game that he leaves";
    client->Dispatcher().Dispatch(GameEvent::BACK_TO_LOBBY);
    driver->Run(0.5);
    EXPECT_FALSE(driver->FindShown("POPUP_RESTART_TABLE")) << "he has answered by going";
}

// He has sat at two, and the seat that he gets back is not the last one.
TEST_F(WayBack, NothingOfOneTableCountsAtAnother) {
    int results = 0;
    const auto comeBack = [&](int rounds) {
        client->room.isSameTable = false;
        LoseConnection();
        Synchronize(GamePhase::END, {}, rounds, 100);
        driver->Run(0.5);
    };
    Synchronize(GamePhase::END, {}, 2, 100);
    client->Listen(ShowEvent::ROUND_RESULT, [&] { ++results; });
    client->model->roundEnd = true; // he reads the result
    comeBack(2);
    EXPECT_EQ(results, 0);
    comeBack(0);
    driver->Click("POPUP_RESTART_TABLE/Button_Yes");
    comeBack(0);
    EXPECT_TRUE(driver->FindShown("POPUP_RESTART_TABLE/Button_Yes"));
}

} // namespace
} // namespace pino
