#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "events/ProfileEvent.h"
#include "practice/lobby/TableRoom.h"
#include "practice/table/TableRound.h"
#include "runtime/input/Toggle.h"
#include "runtime/text/Text.h"
#include "table/phases/TablePlayer.h"

namespace pino {
namespace {

struct LostPlayer : TablePlayer {
    using TablePlayer::TablePlayer;

    const practice::GameTable& ServiceTable() {
        for (const auto& table : Service().Lobby().Tables())
            if (table->room) return table->room->Game();
        throw std::runtime_error("no table plays");
    }
    const practice::OpenRound& Open() { return ServiceTable().Round()->Open(); }
    bool IsAtTable() { return Shared<RoomModel>().currentRoom == RoomType::GAME && Table().myPlayer; }

    // Before the player does what the phase asks for.
    bool Reach(GamePhase phase) {
        const auto isThere = [&] { return Table().Phase() == phase && Table().hands[0].Size() > 0; };
        for (int i = 0; i < 500 && !RunUntil(isThere, 1); ++i) Act();
        return isThere();
    }

    // What the player has picked before the cut, where the phase asks for cards or the trump.
    std::vector<CardFace> Choose(GamePhase phase) {
        if (phase == GamePhase::DABB || phase == GamePhase::TRADING) {
            EXPECT_TRUE(RunUntil([&] { return FindShown("POPUP_DABB") || FindShown("POPUP_TRADING"); }, 60));
            Run(0.5);
            ClickCard(0);
            EXPECT_FALSE(Table().invisible.IsEmpty());
        }
        if (phase == GamePhase::ANOUNCING)
            for (const char* choice : {"Toggle_spades", "Give_Up_Toggle"}) Click(std::string("POPUP_ANOUNCE/") + choice);
        return FacesOf(Table().invisible.GetCards());
    }

    bool HasSeenAll() { return FacesOf(Table().discard.GetCards()) == ServiceTable().Round()->Open().trick; }

    // What the client shows is what the service plays.
    void Compare() {
        const practice::TableRound& round = *ServiceTable().Round();
        const int seat = Table().myPlayer->seat;
        auto mine = FacesOf(Table().hands[0].GetCards()), dealt = round.SeenBy(seat).hand;
        for (const CardPtr& chosen : Table().invisible.GetCards()) mine.push_back(chosen->Face());
        EXPECT_THAT(mine, testing::UnorderedElementsAreArray(dealt));
        for (const CardPlayerPtr& player : Table().serverPlayers) {
            EXPECT_EQ(player->isMe ? int(mine.size()) : int(player->hand->Size()), round.Open().handSizes[std::size_t(player->seat)]) << player->seat;
            EXPECT_EQ(player->points, ServiceTable().Points(player->seat));
        }
        EXPECT_EQ(FacesOf(Table().discard.GetCards()), round.Open().trick);
    }
};

// The connection breaks in every phase; the game goes on where it was.
TEST(Comeback, AfterACutInEachPhase) {
    using enum GamePhase;
    const struct {
        int players;
        std::string rules;
        std::vector<GamePhase> phases;
    } cases[] = {{3, "3", {BIDDING, DABB, CALLING, ANOUNCING, MELDING, PLAYING}}, {4, "0,4,8", {TRADING, MELDING, PLAYING}}};
    for (const auto& each : cases) {
        LostPlayer player(each.players, each.rules);
        for (const GamePhase phase : each.phases) {
            SCOPED_TRACE(fmt::format("rules {}, phase {}", each.rules, int(phase)));
            ASSERT_TRUE(player.Reach(phase));
            const auto chosen = player.Choose(phase);
            player.Shared<IServer>().reconnects = 0;
            player.Shared<IServer>().KillConnection();
            ASSERT_TRUE(player.RunUntil([&] { return !player.Shared<IServer>().IsConnected(); }, 5));
            ASSERT_TRUE(player.RunUntil([&] { return player.Shared<IServer>().IsConnected() && player.IsAtTable(); }, 20));
            player.Run(1);
            ASSERT_TRUE(player.IsAtTable());
            player.RunUntil([&] { return player.HasSeenAll(); }, 1); // a card may be on its way
            player.Compare();
            const bool isAnswerLost = player.Table().Phase() != phase; // the one that led to this phase
            if (!isAnswerLost) EXPECT_EQ(FacesOf(player.Table().invisible.GetCards()), chosen);
            if (phase != ANOUNCING) continue;
            EXPECT_TRUE(player.WaitFor("POPUP_ANOUNCE/Toggle_spades").Require<Toggle>().IsOn());
            EXPECT_TRUE(player.WaitFor("POPUP_ANOUNCE/Give_Up_Toggle").Require<Toggle>().IsOn());
            EXPECT_EQ(player.FindShown("POPUP_ANOUNCE/Give_Up_Toggle")->GetInChildren<Text>()->GetText(),
                      fmt::format("Give up: -{} points", player.ServiceTable().Round()->Open().contract.bid));
            player.Click("POPUP_ANOUNCE/Give_Up_Toggle"); // he plays after all
        }
        player.PlayUntil([&] { return player.FindShown("POPUP_ROUND_END"); });
    }
}

// The fourth cut in a row leads to the login, but not one after a while of peace: a train goes through many tunnels.
TEST(Comeback, CutsAreCountedWhileTheyFollowEachOther) {
    LostPlayer player(3, "");
    auto& server = player.Shared<IServer>();
    for (int cut = 1; cut <= 7; ++cut) {
        SCOPED_TRACE(cut);
        if (cut == 4) server.lostAt -= 21;
        server.KillConnection();
        ASSERT_TRUE(player.RunUntil([&] { return !server.IsConnected(); }, 5));
        EXPECT_EQ(player.RunUntil([&] { return server.IsConnected() && player.IsAtTable(); }, 20), cut < 7);
        player.Run(1);
    }
    player.WaitFor("POPUP_RECONNECT");
}

// How a game ended needs no connection: the player reads it first.
TEST(Comeback, NotBeforeTheResultIsRead) {
    LostPlayer player(3, "");
    player.PlayUntil([&] { return player.Table().gameEnd; }, 1200);
    player.Run(1);
    player.Shared<IServer>().KillConnection();
    player.Click("POPUP_ROUND_END/Button_Continue", 20);
    player.WaitFor("POPUP_GAME_END", 5);
    EXPECT_FALSE(player.Shared<IServer>().IsConnected());
    player.Click("POPUP_GAME_END/Button_Close");
    player.WaitFor("Button_Quickjoin", 10);
}

TEST(Comeback, WhoeverHasReadTheResultIsNotToldThatTheGameIsOver) {
    for (const bool hasRefused : {false, true}) {
        LostPlayer player(3, "");
        player.PlayUntil([&] { return player.Table().gameEnd; }, 1200);
        player.Click("POPUP_ROUND_END/Button_Continue", 20);
        player.Click("POPUP_GAME_END/Button_Close", 10);
        player.WaitFor("POPUP_RESTART_TABLE");
        if (hasRefused) player.Click("POPUP_RESTART_TABLE/Button_No");
        player.Run(1);
        player.Shared<IServer>().KillConnection();
        player.WaitFor("Button_Quickjoin", 10);
        player.Run(3);
        EXPECT_FALSE(player.FindShown("POPUP_MESSAGE")) << hasRefused;
    }
}

// A request that the network has swallowed does not hold up the next one, nor does another cut on the way. Then the program
// ends, with the table half there.
TEST(Comeback, SoonAfterTheNetworkIsThereAgain) {
    LostPlayer player(3, "");
    player.Service().switches.isBackendSilent = true;
    player.Shared<IServer>().KillConnection();
    player.Run(5);
    player.Service().switches.isBackendSilent = false;
    ASSERT_TRUE(player.RunUntil([&] { return player.Shared<IServer>().IsConnected() && !player.IsAtTable(); }, 8));
    player.Shared<IServer>().KillConnection();
    EXPECT_TRUE(player.RunUntil([&] { return player.Shared<IServer>().IsConnected() && player.IsAtTable(); }, 8));
}

// Whoever thinks for too long in one of them loses the seat to a computer player until he says yes.
TEST(Comeback, AfterTheTimeRanOut) {
    using enum GamePhase;
    for (const GamePhase phase : {BIDDING, DABB, CALLING, ANOUNCING, PLAYING}) {
        SCOPED_TRACE(fmt::format("phase {}", int(phase)));
        LostPlayer player(3, "3");
        player.Service().FindPlayer(player.Shared<IServer>().MyName())->account->roundsPlayed = 30; // the lobby would ask for his deck
        ASSERT_TRUE(player.Reach(phase));
        player.Dispatch(GameEvent::HELP); // he reads, and hears of it all the same
        ASSERT_TRUE(player.RunUntil([&] { return player.FindShown("POPUP_MESSAGE_TIME_EXPIRED/Button_NO"); }, 300));
        player.Run(4);
        EXPECT_FALSE(player.GetWorld().Find("POPUP_DECKS"));
        player.Click("POPUP_MESSAGE_TIME_EXPIRED/Button_OK");
        EXPECT_TRUE(player.RunUntil([&] { return player.FindShown("POPUP_RECONNECTING"); }, 2));
        ASSERT_TRUE(player.RunUntil([&] { return player.IsAtTable(); }, 8));
        player.Run(2);
        if (player.Open().step != practice::RoundStep::OVER) player.Compare(); // the computer player may have given up
        player.PlayUntil([&] { return player.FindShown("POPUP_ROUND_END"); });
    }
}

// He has not left by his own wish: the connection that was lost may have cost him the turn, too.
TEST(Comeback, AfterACutOnTheWayFromTheLostTurn) {
    for (const bool saysNo : {false, true}) {
        LostPlayer player(3, "");
        bool isOver = false;
        player.client.Context().dispatcher.AddListener(ServerCommandTypes::PLAYER_TIME_EXPIRED, &player, [&](const Event&) { isOver = true; });
        ASSERT_TRUE(player.RunUntil([&] { return isOver; }, 300));
        player.Service().switches.hasHtmlAnswer = saysNo; // the network takes its time: he can read the question
        player.Shared<IServer>().KillConnection();
        if (saysNo) player.Click("POPUP_MESSAGE_TIME_EXPIRED/Button_NO");
        player.Run(10);
        EXPECT_NE(player.IsAtTable(), saysNo);
    }
}

// The computer player has finished the game: there is no seat to go back to. Either way it counts as not finished.
TEST(Comeback, IsNoLongerAskedForOnceTheGameIsOver) {
    for (const bool saysNo : {false, true}) {
        LostPlayer player(3, "");
        ASSERT_TRUE(player.Reach(GamePhase::BIDDING));
        player.WaitFor("POPUP_MESSAGE_TIME_EXPIRED", 300);
        if (saysNo) player.Click("POPUP_MESSAGE_TIME_EXPIRED/Button_NO");
        EXPECT_TRUE(player.RunUntil([&] { return !player.GetWorld().Find("POPUP_MESSAGE_TIME_EXPIRED"); }, 1200));
        player.Run(2);
        const SceneObject* told = player.FindShown("POPUP_MESSAGE/Text_Message");
        ASSERT_NE(bool(told), saysNo);
        if (told) EXPECT_NE(told->Require<Text>().GetText().find("too long"), std::string::npos) << "else he would not know why it cost him";
        EXPECT_EQ(player.Shared<KavrinUser>().TrustInPercent(), 90);
    }
}

TEST(Comeback, EndsWithTheLogin) {
    LostPlayer player(3, "");
    ASSERT_TRUE(player.Reach(GamePhase::BIDDING));
    player.Click("POPUP_MESSAGE_TIME_EXPIRED/Button_OK", 300); // his time is over
    player.WaitFor("POPUP_RECONNECTING");
    player.Dispatch(ProfileEvent::LOGOUT);
    player.WaitFor("POPUP_LOGIN", 2);
}

} // namespace
} // namespace pino
