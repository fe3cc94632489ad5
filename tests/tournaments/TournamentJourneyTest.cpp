// A tournament as the player sees it, with the whole client and a practice service.
#include <gmock/gmock.h>

#include "connection/backend/BackendErrorType.h"
#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "core/links/KavrinShare.h"
#include "core/scenes/RoomModel.h"
#include "devtools/Beginner.h"
#include "devtools/Flaws.h"
#include "events/CompetitionEvent.h"
#include "events/ScreenEvent.h"
#include "events/ServerEvent.h"
#include "events/TableEvents.h"
#include "events/TournamentEvent.h"
#include "game/table/ITournamentNews.h"
#include "lobby/tables/GamelistEntry.h"
#include "lobby/tables/GamelistEvent.h"
#include "practice/House.h"
#include "practice/PlayedGame.h"
#include "practice/lobby/Lobby.h"
#include "practice/lobby/TableRoom.h"
#include "runtime/input/Button.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Text.h"
#include "support/ClientDriver.h"
#include "tournaments/leagues/LeagueView.h"
#include "tournaments/lists/TournamentPages.h"
#include "tournaments/model/TournamentModel.h"
#include "tournaments/waitingroom/TournamentLobby.h"
#include "ui/Labels.h"
#include "ui/lists/Waiting.h"

namespace pino {
namespace {

// Starts a client on a screen of 390 by 844 with the practice service behind it, gets past the
// profile question and waits for the lobby, where each test begins. A test can act from three
// sides: by clicks through the driver, as the service through Me().Send, or by driver.Dispatch,
// which hands an event or a message straight to the client without the service knowing of it.
struct TournamentJourney : testing::Test {
    explicit TournamentJourney(const PracticeOptions& options = {}) : driver{{.language = "en"}, options} {
        driver.client.GetWorld().System<Screen>().SetMobile(true);
        driver.client.GetWorld().System<Screen>().SetSize({390, 844});
        driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 10);
        driver.WaitFor("Button_Quickjoin", 20);
        driver.Run(1);
    }
    RoomType Room() { return driver.Shared<RoomModel>().currentRoom; }
    // Looked up anew at each call by the name that the client holds. The result is dereferenced
    // unchecked, so the service must know the player by then.
    practice::Player& Me() { return *driver.Service().FindPlayer(driver.Shared<KavrinUser>().Name()); }
    // WaitFor lets time pass until the object is shown, so a test may ask for a text right after
    // the message that brings it.
    std::string TextOf(const char* name) { return driver.WaitFor(name).GetInChildren<Text>()->GetText(); }
    // Coarsely: nothing is played meanwhile.
    void SkipTo(RoomType room) {
        // At most 1200 steps of one second, so twenty minutes, and none at all if he is in the
        // room already. If the time runs out, the check below fails but the test goes on, and
        // later failures may only follow from this one.
        for (int i = 0; i < 1200 && Room() != room; ++i) driver.client.Step(1);
        driver.Run(2);
        EXPECT_EQ(Room(), room);
    }
    // By real cards, until the client is back in the waiting room.
    void PlayMatch() {
        Beginner beginner(driver.client.GetWorld());
        // Acts and asks in one: each call passes if a bid is wanted, makes the next move that the
        // beginner wishes, and then tells whether he is back. The room alone is not enough, its
        // label must be on the screen, too, as the tests read it next.
        const auto isBack = [&] {
            if (driver.FindShown("POPUP_BID/Button_Pass")) driver.Click("POPUP_BID/Button_Pass"); // the others shall dare
            if (const auto wish = beginner.Next()) driver.ClickAt(wish->place), driver.Run(0.2);
            return Room() == RoomType::TOURNAMENT_LOBBY && driver.FindShown("Text_Begins");
        };
        // A failed ASSERT leaves this method only, not the test that has called it.
        ASSERT_TRUE(driver.RunUntil(isBack, 400));
        driver.Run(2);
    }
    // Finds the player among those of the waiting room by his uid. There is no check for a missing
    // entry, so this may be called only while the room's list holds him. The tests call it anew
    // for each value instead of keeping the reference, as the list changes with the messages.
    const TournamentPlayer& MyPlace() {
        const auto& players = driver.Shared<TournamentLobby>().Players();
        return **std::ranges::find(players, driver.Shared<KavrinUser>().Uid(), [](const auto& each) { return each->playerInfo->uid; });
    }

    // As the player does who has the list before him.
    void Press(const TournamentDetailPtr& tournament) {
        // The row is found by the tournament object itself, not by its id, so the pointer must
        // come from the model that feeds the list. The click goes to the place of the button on
        // the screen; if it has none, value() throws.
        for (const auto& root : driver.client.GetWorld().Roots())
            for (const auto* row : root->GetAllInChildren<TournamentItemView>(false))
                if (row->GetData() == tournament)
                    return driver.ClickAt(driver.FindPlace(RequireChild(row->Object(), "Button_Enter")).value());
        FAIL() << "it is not on the list";
    }
    // Answers one message and gives the next one a second to come. Enrolling therefore takes two
    // calls in a row: one for the question, one for the message that it has worked.
    void Confirm() {
        driver.Click("POPUP_MESSAGE/Button_OK");
        driver.Run(1);
    }
    // The first that begins after so many seconds.
    TournamentDetailPtr Find(double seconds) {
        // Opens the list as a side effect, and Press relies on that. The first match in the order
        // of the model is returned without a check, so there must be one that begins late enough.
        driver.Dispatch(CompetitionEvent::TOURNAMENTS);
        driver.Run(1);
        const auto isLater = [&](const auto& each) { return each->TimeToStart(driver.client.GetClock().Now()) > seconds; };
        return *std::ranges::find_if(driver.Shared<TournamentModel>().upcoming, isLater);
    }
    // Takes part in the next one, up to its waiting room.
    TournamentDetailPtr EnterNext() {
        // A minute is enough for the clicks below, which take about three seconds. The first press
        // on the row asks whether he wants to take part; the same button leads to the waiting room
        // once he is enrolled.
        const auto next = Find(60);
        Press(next);
        driver.Run(1);
        Confirm(); // the question
        Confirm(); // that worked
        Press(next);
        SkipTo(RoomType::TOURNAMENT_LOBBY);
        return next;
    }

    // The only state that the tests share with the fixture's methods: it holds both the client and
    // the service, made anew for each test.
    ClientDriver driver;
};

// So few players that everybody is paid.
struct SmallTournament : TournamentJourney {
    // Two computer players and the player himself make three, which is also the number of payouts
    // that the results must list at the end.
    SmallTournament() : TournamentJourney({.computerPlayers = 2}) {}
};

TEST_F(TournamentJourney, WhoStaysForDaysStillHearsOfThem) {
    // With the model emptied, the value can only show if opening the page brings new tournaments.
    driver.Shared<TournamentModel>().Reset(); // all that the login has told of is over
    driver.Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::COMPETITION);
    driver.WaitFor("Text_Win_Value");
}

TEST_F(TournamentJourney, WhoIsWarnedOfTheEndIsWarnedAgainAfterACutButNotAfterTheMatch) {
    EnterNext();
    // All thousand go out without a pause between them, and he must still get to his table
    // afterwards.
    for (int i = 0; i < 1000; ++i) // have waited for him, and hold up no match
        Me().Send(ServerCommandTypes::TOURNAMENT_LOBBY_USER_STATE, TypedArray{Utf("somebody"), Byte(0)});
    SkipTo(RoomType::GAME);
    Beginner beginner(driver.client.GetWorld());
    // Half a second a step and a move only at every twentieth, so one in ten seconds, for at most
    // 2999 steps or just under 25 minutes. Counting from 1 keeps him from moving at once, since 0
    // % 20 is 0 as well.
    for (int i = 1; i < 3000 && !driver.FindShown("Countdown"); ++i) { // he takes his time
        driver.client.Step(0.5);
        if (i % 20 != 0) continue;
        if (const auto wish = beginner.Next()) driver.ClickAt(wish->place);
    }
    driver.WaitFor("Countdown");
    driver.Shared<IServer>().KillConnection();
    // It must be gone first: otherwise the next line would be content with the countdown from
    // before the cut.
    driver.WaitUntilGone("Countdown");
    driver.WaitFor("Countdown", 10);
    driver.WaitFor("POPUP_MESSAGE");
    // He ends in the lobby, not in the waiting room, and the warning must not come after him.
    SkipTo(RoomType::LOBBY); // nobody has played for him
    EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE"));
}

// Enrolling, waiting, all matches, the prize, a second visit and the list of finished ones. Each
// part builds on the state that the one before has left, so the order cannot be changed.
TEST_F(SmallTournament, FromTheListToThePrize) {
    const auto next = Find(60);
    Press(next);
    driver.Run(1);
    // The button is shown, or WaitFor would not return it, but it has no place to click as long as
    // the question covers it.
    EXPECT_FALSE(driver.FindPlace(driver.WaitFor("POPUP_TOURNAMENT_MAIN/Button_Close"))) << "what lies behind a question waits";
    Confirm(); // the question
    Confirm(); // that worked
    Press(next);
    driver.WaitFor("Text_Begins_Value");
    driver.Run(2);
    EXPECT_EQ(Room(), RoomType::TOURNAMENT_LOBBY);
    // Before the first match nobody has a rank, and 0 stands for that; after each match it must be
    // greater.
    EXPECT_EQ(MyPlace().rank, 0);
    // A call to the tournament in whose waiting room he sits already must not raise a question.
    Me().Send(ServerCommandTypes::TOURNAMENT_JOIN, TypedArray{Int(next->id), Byte(0), Int(30)});
    driver.Run(1);
    EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE")) << "he is there";
    const std::size_t players = driver.Shared<TournamentLobby>().Players().size();
    // Handed straight to the client, as the service would not send it by itself here. An entry
    // with a known uid must not make the list longer.
    driver.Dispatch(ServerCommandTypes::TOURNAMENT_LOBBY_USER_ADD, TypedArray{Value(Me().Info(driver.client.GetClock())), Int(500)});
    EXPECT_EQ(driver.Shared<TournamentLobby>().Players().size(), players) << "the list has told of him already";
    const std::string first = driver.Shared<TournamentLobby>().Players()[0]->playerInfo->uid, mine = MyPlace().playerInfo->uid;
    // One message with a row for each player, and each row must find its own player by the uid: 90
    // is for the first on the list, 70 for him.
    driver.Dispatch(ServerCommandTypes::TOURNAMENT_LOBBY_USER_SCORE,
                    TypedArray().Add(TypedArray{first, Int(90), Short(1)}).Add(TypedArray{mine, Int(70), Short(1)}));
    EXPECT_EQ(MyPlace().score, 70);
    // The state is unknown to the client, but the time that comes with it still counts: 2000
    // seconds, give or take one for what passes until it is read.
    driver.Dispatch(ServerCommandTypes::TOURNAMENT_LOBBY_STATE_UPDATE, TypedArray{Byte(99), Int(2000)}); // of a newer service
    EXPECT_NEAR(driver.Shared<TournamentLobby>().GetCountDown(), 2000, 1);
    for (const Byte state : {1, 2}) driver.Dispatch(ServerCommandTypes::TOURNAMENT_LOBBY_STATE_UPDATE, TypedArray{state, Int(300)});
    EXPECT_EQ(TextOf("Text_Begins"), "Match 1 is being played. Time left") << "for whoever got no seat";
    // The scores, states and times above were made up on the client alone. This fetches the true
    // ones before the matches begin.
    driver.Dispatch(TournamentEvent::REQUEST_LOBBY_SYNC);
    driver.Run(1);

    for (int match = 1; match <= next->numMatches; ++match) {
        SkipTo(RoomType::GAME);
        EXPECT_TRUE(driver.Shared<ITournamentNews>().IsMatch());
        // Whether this is a match must depend neither on the room that he came from nor on the
        // waiting room's data being fresh. Both are spoilt here, one after the other, and the
        // answer has to stay the same.
        driver.Shared<RoomModel>().previousRoom = RoomType::LOBBY; // as when he was away for a while
        driver.Shared<TournamentLobby>().isUpToDate = false;       // ... or was called before he had heard of the room
        EXPECT_TRUE(driver.Shared<ITournamentNews>().IsMatch());
        if (match == 1) driver.Shared<IServer>().KillConnection(); // he comes back, and is not missed
        PlayMatch();
        EXPECT_EQ(MyPlace().status, TournamentPlayerStatus::IN_LOBBY);
        EXPECT_EQ(MyPlace().matchesPlayed, match);
        EXPECT_GT(MyPlace().rank, 0);
        // After the last match there is no next one to announce. With three matches the label is
        // read twice, for "Match 2 begins in" and "Match 3 begins in".
        if (match < next->numMatches) EXPECT_EQ(TextOf("Text_Begins"), "Match " + std::to_string(match + 1) + " begins in");
    }
    // Taken before the prizes come, so that the difference below is the payout and nothing else.
    const int before = driver.Shared<KavrinUser>().Chips();
    for (int i = 0; i < 600 && !driver.FindShown("POPUP_TOURNAMENT_WON"); ++i) driver.client.Step(1);
    driver.Run(1);
    // Kept as plain numbers, because they are compared with the popup, with the waiting room on
    // his second visit and with the list of results, long after this moment.
    const int score = MyPlace().score, payout = MyPlace().payout;
    EXPECT_GT(payout, 0);
    EXPECT_EQ(driver.Shared<KavrinUser>().Chips(), before + payout);
    EXPECT_EQ(TextOf("POPUP_TOURNAMENT_WON/Value_Score"), std::to_string(score));
    EXPECT_TRUE(driver.Shared<TournamentModel>().IsOver(next->id)) << "all have ended before their time";
    driver.Click("POPUP_TOURNAMENT_WON/Button_Close");
    // The first pass leaves and enters again, the second finds the same payout after the return
    // and leaves for good. Without the second visit only the state that never left the client
    // would be checked.
    for (const bool isBack : {false, true}) {
        driver.Run(2);
        EXPECT_EQ(MyPlace().payout, payout) << "the prizes stay in sight";
        driver.Click("Button_Close");
        driver.WaitFor("Button_Quickjoin", 20);
        driver.Run(1);
        if (!isBack) driver.Dispatch(TournamentEvent::ENTER, next->id);
    }
    if (driver.FindShown("POPUP_DECKS")) driver.Click("POPUP_DECKS/DECK_GENERIC"); // a newcomer's choice
    driver.Dispatch(CompetitionEvent::TOURNAMENTS);
    driver.Click("POPUP_TOURNAMENT_MAIN/Button_Finished");
    driver.Run(1);
    driver.Click("POPUP_TOURNAMENT_MAIN/Button_Enter");
    driver.WaitFor("POPUP_TOURNAMENT_RESULTS");
    driver.Run(1);
    std::vector<std::string> payouts;
    for (const auto* text : driver.WaitFor("POPUP_TOURNAMENT_RESULTS").GetAllInChildren<Text>(false))
        if (text->Object().Name() == "Text_Payout") payouts.push_back(text->GetText());
    // One for each of the three players, and his own must be the one that the waiting room has
    // shown.
    EXPECT_EQ(payouts.size(), 3u);
    EXPECT_NE(std::ranges::find(payouts, std::to_string(payout)), payouts.end());
}

TEST_F(SmallTournament, AMatchGivesTimeToReadItsResults) {
    EnterNext();
    SkipTo(RoomType::GAME);
    Beginner beginner(driver.client.GetWorld());
    // Like the condition in PlayMatch, but it stops at the result of the round. That is asked
    // before the beginner's wish, so that he does not click the result away himself.
    const auto isOver = [&] {
        if (driver.FindShown("POPUP_BID/Button_Pass")) driver.Click("POPUP_BID/Button_Pass");
        if (driver.FindShown("POPUP_ROUND_END")) return true;
        if (const auto wish = beginner.Next()) driver.ClickAt(wish->place), driver.Run(0.2);
        return false;
    };
    ASSERT_TRUE(driver.RunUntil(isOver, 400));
    // Fifteen seconds for one result and ten for the next: he takes 25 in all, and the match must
    // not have carried him off by then.
    driver.Run(15); // how the cards have counted
    driver.Click("POPUP_ROUND_END/Button_Continue");
    driver.Run(10); // who has won
    EXPECT_TRUE(driver.FindShown("POPUP_GAME_END"));
}

// Nobody loses his list or table for a tournament that does not let him in, or does not answer.
TEST_F(TournamentJourney, WhoIsNotLetInStaysWhereHeIs) {
    driver.Dispatch(CompetitionEvent::TOURNAMENTS);
    driver.Dispatch(TournamentEvent::ENTER, 1);
    driver.Run(1);
    Confirm();
    // The refusal was a message above the list, and with its confirmation the list must be there
    // as before.
    EXPECT_TRUE(driver.FindShown("POPUP_TOURNAMENT_MAIN"));
    driver.Service().Lobby().Open(Me(), {.rounds = 3, .seats = 3});
    SkipTo(RoomType::GAME);
    // Calls him away from a table, and lets him agree. The service falls silent only after the
    // question has reached him and speaks again after a second, so with isHeard false it is just
    // his answer that gets lost.
    const auto say = [&](bool isHeard) {
        Me().Send(ServerCommandTypes::TOURNAMENT_JOIN, TypedArray{Int(1), Byte(0), Int(60)});
        const SceneObject& yes = driver.WaitFor("POPUP_MESSAGE/Button_OK");
        // A click this soon after the question has appeared must not answer it: the check after
        // the click still reads the question's text, and Confirm still needs its button.
        driver.Run(0.4);
        driver.ClickAt(driver.client.GetWorld().System<Input>().PlaceOnScreen(yes)); // he was about to play a card
        EXPECT_TRUE(TextOf("POPUP_MESSAGE/Text_Message").ends_with("your share of finished games goes down.")) << "it has its price";
        driver.Service().switches.isGameSilent = !isHeard;
        Confirm();
        driver.Service().switches.isGameSilent = false;
    };
    say(true);
    EXPECT_EQ(TextOf("POPUP_MESSAGE/Text_Message"), "This tournament no longer exists.");
    Confirm();
    say(false);
    // A second after he has agreed he is told to wait, but his hand is still there and the
    // connection has not been given up.
    EXPECT_TRUE(driver.FindShown("POPUP_AWAITING_ROOM") && driver.FindShown("Hand_0") && !driver.FindShown("POPUP_CONNECTING"));
    driver.Run(15);
    EXPECT_EQ(TextOf("POPUP_MESSAGE/Text_Message"), "No answer came.");
    Confirm();
    driver.WaitFor("Hand_0", 10); // by a new connection: a ping had no answer either
}

// ... nor his login for a way back that gets no answer: a new connection leads there.
TEST_F(TournamentJourney, WhoLeavesWithoutAnAnswerComesBackByANewConnection) {
    // Leaves while the service is silent. After seven seconds the client must have given up
    // waiting and be connecting again; then the service speaks, and six seconds later he must
    // stand where he wanted to go. EnumValue lets the same steps take events of the tournament and
    // of the table.
    const auto leave = [&](EnumValue event, const char* next) {
        driver.Service().switches.isGameSilent = true;
        driver.Dispatch(event);
        driver.Run(7);
        EXPECT_TRUE(driver.FindShown("POPUP_CONNECTING"));
        driver.Service().switches.isGameSilent = false;
        driver.Run(6);
        EXPECT_TRUE(driver.FindShown(next) && !driver.FindShown("POPUP_CONNECTING")) << next;
    };
    const auto next = EnterNext();
    // The fault here hits the way out of a waiting room, below the way out of a table.
    leave(TournamentEvent::LEAVE_LOBBY, "Button_Quickjoin");
    const auto play = [&] {
        driver.Service().Lobby().Open(Me(), {.rounds = 3, .seats = 3});
        SkipTo(RoomType::GAME);
    };
    play();
    leave(GameEvent::BACK_TO_LOBBY, "Button_Quickjoin");
    play();
    // No time passes between the two events, so the call comes while his leaving is still
    // unanswered. The later wish must win: he ends in the waiting room, not in the lobby.
    driver.Dispatch(GameEvent::BACK_TO_LOBBY);
    driver.Dispatch(TournamentEvent::ENTER, next->id); // called on his way
    SkipTo(RoomType::TOURNAMENT_LOBBY);
}

// A lost connection ends the waiting, too: nothing covers the screen any more.
TEST_F(TournamentJourney, WhoLosesHisConnectionOnTheWayWaitsNoLonger) {
    // The switch stays on to the end, so it cannot be an answer that takes the popup away.
    driver.Service().switches.isGameSilent = true;
    driver.Dispatch(TournamentEvent::ENTER, 1);
    driver.Run(1);
    EXPECT_TRUE(driver.FindShown("POPUP_LOADING"));
    driver.Shared<IServer>().KillConnection();
    driver.Run(2);
    EXPECT_FALSE(driver.FindShown("POPUP_LOADING"));
}

// Also when he is called there from another one, which is then called off.
TEST_F(TournamentJourney, AWaitingRoomShowsItsOwnTournament) {
    const auto now = [&] { return driver.client.GetClock().Now(); };
    // One second more than the first one has left makes the search skip the first and find the
    // next after it.
    const auto first = Find(60), second = Find(first->TimeToStart(now()) + 1);
    for (const auto& each : {first, second}) {
        driver.Dispatch(TournamentEvent::ENROLL, TournamentDetailPtr(each));
        Confirm(); // the question
        Confirm(); // that worked
    }
    while (second->TimeToStart(now()) > 14 * 60) driver.client.Step(1);
    // Waiting rooms open 15 minutes ahead, and both begin within 14 minutes by now. The second
    // visit starts from the first one's room, so the id must change with it.
    for (const auto& each : {first, second}) {
        driver.Dispatch(TournamentEvent::ENTER, each->id);
        driver.Run(3);
        EXPECT_EQ(driver.Shared<TournamentLobby>().id, each->id);
    }
    // He waits for the second one and is called to the first: the question has to tell him that
    // these are two different ones.
    Me().Send(ServerCommandTypes::TOURNAMENT_JOIN, TypedArray{Int(first->id), Byte(0), Int(30)});
    EXPECT_TRUE(TextOf("POPUP_MESSAGE/Text_Message").ends_with("it belongs to another tournament.")) << "it is not the one that he waits for";
    driver.Run(1);
    driver.Click("POPUP_MESSAGE/Button_NO");
    driver.WaitUntilGone("POPUP_MESSAGE");
    // The order matters. Calling off the first leaves him in the second one's room; calling off
    // the second sends him to the lobby, after which there is no room left to test.
    for (const auto& [each, text, next] : {std::tuple(first, "Another tournament", RoomType::TOURNAMENT_LOBBY),
                                           std::tuple(second, "Too few players", RoomType::LOBBY)}) {
        auto& room = driver.Shared<TournamentLobby>();
        if (next == RoomType::LOBBY) room.id = first->id, room.isUpToDate = false; // as for whoever comes right before it
        Me().Send(ServerCommandTypes::TOURNAMENT_ABORTED, TypedArray{Int(each->id), Int(1234)});
        driver.Run(3);
        EXPECT_TRUE(TextOf("POPUP_MESSAGE/Text_Message").starts_with(text));
        Confirm();
        EXPECT_EQ(Room(), next);
    }
}

TEST_F(TournamentJourney, WhoGoesFromOneToTheNextPlaysTheNext) {
    const auto now = [&] { return driver.client.GetClock().Now(); };
    const auto first = Find(60), second = Find(first->TimeToStart(now()) + 1);
    auto& model = driver.Shared<TournamentModel>();
    // Only the client's model learns of this. It costs no chips and asks no questions, but the
    // service does not count him in.
    for (const auto& each : {first, second}) model.SetRegistered(each->id, true);
    while (second->TimeToStart(now()) > -5) driver.client.Step(1);
    // Both have begun, the second one five seconds ago. Until he chooses, the earlier one is his
    // current one; entering the second must change that.
    EXPECT_EQ(model.GetMyCurrentPreviewTournament()->id, first->id);
    driver.Dispatch(TournamentEvent::ENTER, second->id);
    EXPECT_EQ(model.GetMyCurrentPreviewTournament()->id, second->id);
}

// Late for the first match, cut off in the second, and gone before its end.
TEST_F(TournamentJourney, WhoMissesAMatchOrLeavesIt) {
    // The second one begins more than an hour from now, so that it is still ahead when it is
    // called off during the match.
    const auto next = Find(60), later = Find(3700);
    const int chips = driver.Shared<KavrinUser>().Chips();
    // He enrols in both and then cancels the later one, so only the next is left to play. Each
    // step has its question and its report.
    for (const auto& [event, tournament] : {std::pair(TournamentEvent::ENROLL, next), {TournamentEvent::ENROLL, later}, {TournamentEvent::CANCEL, later}}) {
        driver.Dispatch(event, TournamentDetailPtr(tournament));
        Confirm(); // the question
        Confirm(); // that worked
    }
    // Cancelling returns half the price, rounded down by the integer division. With prices of 100
    // and 250 he pays 350 and gets 125 back, so he has 225 less than before.
    EXPECT_EQ(driver.Shared<KavrinUser>().Chips(), chips - next->chips - later->chips + later->chips / 2);
    driver.Click("POPUP_TOURNAMENT_MAIN/Button_Close");
    // Runs until five seconds after the start, with a limit of 1300 steps. He has not gone to the
    // waiting room, so he must be asked.
    for (int i = 0; i < 1300 && next->TimeToStart(driver.client.GetClock().Now()) > -5; ++i) driver.client.Step(1);
    EXPECT_EQ(TextOf("POPUP_MESSAGE/Text_Message"), "Your tournament begins now. Do you want to go there?");
    driver.Dispatch(TournamentEvent::ENTER, next->id); // as from the list: the question came while he was on his way
    ASSERT_TRUE(driver.RunUntil([&] { return Room() == RoomType::GAME; }, 10)) << "whoever goes there at once plays";
    driver.WaitUntilGone("POPUP_MESSAGE");

    driver.Run(3);
    // A call to the tournament that he is playing must not warn him about leaving a game, as a
    // call from any other table does.
    Me().Send(ServerCommandTypes::TOURNAMENT_JOIN, TypedArray{Int(next->id), Byte(2), Int(45)});
    EXPECT_TRUE(TextOf("POPUP_MESSAGE/Text_Message").ends_with("Do you want to go there?")) << "it is the tournament that he plays";
    driver.Click("POPUP_MESSAGE/Button_NO");
    Me().Send(ServerCommandTypes::TOURNAMENT_ABORTED, TypedArray{Int(later->id), Int(1234)});
    EXPECT_TRUE(TextOf("POPUP_MESSAGE/Text_Message").starts_with("Another tournament"));
    Confirm();
    driver.Dispatch(GameEvent::LEAVE);
    // Position 0 means that the message begins with these words; what follows them is left open.
    EXPECT_EQ(TextOf("POPUP_MESSAGE_LEAVE_GAME/Text_Message").find("If you leave now, you are out of the tournament"), 0u);
    driver.Shared<IServer>().KillConnection();
    // Without waiting for the break, the next condition could be met by the old connection, and
    // the return would not be tested.
    ASSERT_TRUE(driver.RunUntil([&] { return !driver.Shared<IServer>().IsConnected(); }));
    // The service must have him at a table as well, not only the client, since the steps below
    // play on and leave there.
    ASSERT_TRUE(driver.RunUntil([&] { return driver.Shared<IServer>().IsConnected() && Room() == RoomType::GAME && Me().table; }, 20));
    driver.Run(3);

    // He may or may not be asked to bid after his return. If he is, he passes first.
    if (driver.FindShown("POPUP_BID")) driver.Click("POPUP_BID/Button_Pass");
    driver.Click("Button_Options");
    driver.Click("POPUP_OPTIONS/Button_Leave");
    driver.Click("POPUP_MESSAGE_LEAVE_GAME/Button_OK");
    driver.WaitFor("Button_Quickjoin", 20);
    driver.Run(1);
    // The result is dereferenced unchecked, so there must still be another tournament to preview
    // once he is out of this one.
    EXPECT_NE(driver.Shared<TournamentModel>().GetNextPreviewTournament()->id, next->id) << "he is out";
    driver.Dispatch(TournamentEvent::ENTER, next->id);
    driver.Run(1);
    EXPECT_EQ(TextOf("POPUP_MESSAGE/Text_Message"), "You are out of this tournament.");
    Confirm();
}

// Too slow at a table, and off to his tournament: in its waiting room "This game has just ended" would mean that one.
TEST_F(TournamentJourney, WhoHasMovedOnHearsNoMoreOfHisLastTable) {
    driver.Service().Lobby().Open(Me(), {.rounds = 3, .seats = 3});
    SkipTo(RoomType::GAME);
    // Taken while he sits there, since Me().table is about him and not about this table. The test
    // ends its game by hand after he has moved on.
    practice::Table& table = *Me().table;
    SkipTo(RoomType::LOBBY);
    driver.Service().PutIntoRoom(Me(), "tnmnt_77");
    Me().Send(ServerCommandTypes::TOURNAMENT_LOBBY_STATE_UPDATE, TypedArray{Byte(1), Int(300)}); // before the room is made
    SkipTo(RoomType::TOURNAMENT_LOBBY);
    // It was 300 when it was sent. More than 290 must be left, which shows that a message from
    // before the room existed was kept and not dropped.
    EXPECT_GT(driver.Shared<TournamentLobby>().GetCountDown(), 290);
    // Three seats with ten points each. The end of the old game must bring no message into the
    // waiting room.
    table.room->OnGameOver({std::vector<int>(3, 10)});
    driver.Run(1);
    EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE"));
}

// His table is gone when he is back.
TEST_F(TournamentJourney, WhoIsCutOffUntilTheMatchIsOverComesBackToTheWaitingRoom) {
    EnterNext();
    SkipTo(RoomType::GAME);
    practice::Table& table = *Me().table;
    driver.Shared<IServer>().KillConnection();
    // The round brackets make this one score of 10 for each seat; with braces it would be a list
    // of two numbers. No time passes after the cut, so the match ends while he is away.
    table.room->OnGameOver({std::vector<int>(std::size_t(table.terms.seats), 10)});
    ASSERT_TRUE(driver.RunUntil([&] { return Room() == RoomType::TOURNAMENT_LOBBY; }, 20));
    driver.Run(3);
    EXPECT_TRUE(driver.FindShown("Text_Begins_Value"));
    // He has missed the end, so his points can only have come with the state that he gets on his
    // return.
    EXPECT_EQ(MyPlace().score, 10);
}

// The table and the waiting room come in one breath, and the prizes before the standings.
TEST_F(TournamentJourney, WhoeverSleptThroughItFindsItsResult) {
    EnterNext();
    // The client stands still for two hours while the time goes on, so everything from the first
    // match to the prizes is over when it wakes.
    driver.Sleep(std::chrono::hours(2));
    driver.WaitFor("POPUP_TOURNAMENT_WON", 20);
    driver.Run(3);
    EXPECT_FALSE(driver.FindShown("Hand_0")) << "no table lies behind the waiting room";
    driver.Dispatch(TournamentEvent::LEAVE_LOBBY); // called away before he has read it
    driver.WaitFor("Button_Quickjoin", 20);
    // He has left with the popup still open, so it has to come up again in the lobby.
    driver.WaitFor("POPUP_TOURNAMENT_WON", 20);
}

TEST_F(TournamentJourney, WhoDoesNotWaitForThePrizesFindsThemLater) {
    const auto tournament = EnterNext();
    SkipTo(RoomType::GAME);
    // He plays no card, and so lands in the lobby instead of the waiting room, out of the
    // tournament.
    SkipTo(RoomType::LOBBY); // nobody has played for him
    while (!driver.Shared<TournamentModel>().IsOver(tournament->id)) driver.client.Step(1);
    driver.Run(2);
    // Entering a tournament that is over leads to its standings, and the result that he has not
    // seen comes with them.
    driver.Dispatch(TournamentEvent::ENTER, tournament->id);
    driver.WaitFor("POPUP_TOURNAMENT_WON", 10);
    ASSERT_TRUE(MyPlace().IsDisqualified());
    EXPECT_FALSE(driver.FindShown("POPUP_TOURNAMENT_WON/Text_Place")) << "the standings give him none, either";
}

// Enough to know what comes, wherever the player is.
TEST_F(TournamentJourney, RemindsOfWhatBeginsSoon) {
    driver.Dispatch(CompetitionEvent::TOURNAMENTS);
    driver.Run(1);
    auto& model = driver.Shared<TournamentModel>();
    // at() throws if the list has fewer than three, which is better than a test that reads past
    // its end.
    const auto tournament = model.upcoming.at(2); // in less than twenty minutes
    model.SetRegistered(tournament->id, true);
    driver.Click("POPUP_TOURNAMENT_MAIN/Button_Close");
    // Only the client's note of the room is changed, he does not really sit at a table. The
    // reminder is due at 15 minutes; at 14.8 it is twelve seconds late and must still be held
    // back.
    driver.Shared<RoomModel>().currentRoom = RoomType::GAME; // he hears of it when he is back
    while (tournament->TimeToStart(driver.client.GetClock().Now()) > 14.8 * 60) driver.client.Step(1);
    EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE"));
    driver.Shared<RoomModel>().currentRoom = RoomType::SLOTS; // a screen of the lobby
    driver.Run(3);
    EXPECT_EQ(TextOf("POPUP_MESSAGE/Text_Message"), "Your tournament begins in 15 minutes. The waiting room is open!");
    driver.Shared<RoomModel>().currentRoom = RoomType::LOBBY;
    driver.Click("POPUP_MESSAGE/Button_OK");
    driver.WaitUntilGone("POPUP_MESSAGE");

    auto entry = std::make_shared<GamelistEntry>(driver.client.GetWorld().GetClock(), "");
    // With a tournament this near, a wish to join a table must raise a question first instead of
    // leading there.
    driver.Dispatch(GamelistEntryViewEvent::JOIN_REQUEST, entry);
    EXPECT_TRUE(TextOf("POPUP_MESSAGE/Text_Message").starts_with("Your tournament begins in 15 minutes. Do you"));
    driver.Run(1);
    driver.Click("POPUP_MESSAGE/Button_NO");
    driver.WaitUntilGone("POPUP_MESSAGE");

    // By the device's clock it is over: who is called all the same must hear it.
    model.AddTournaments(TypedArray().Add(TypedArray{Int(7), Int(0), Int(60), Byte(1), Utf("MINI"), Int(5), Short(100), Int(0), Int(12)}));
    // He is called five seconds ahead and looks a minute later. The question must go by the time
    // at which it is read, so it says "has begun" and not how many seconds were left.
    Me().Send(ServerCommandTypes::TOURNAMENT_JOIN, TypedArray{Int(7), Byte(0), Int(5)});
    driver.Run(60); // he was not looking
    EXPECT_EQ(TextOf("POPUP_MESSAGE/Text_Message"), "Your tournament has begun. Do you want to go there?");
    driver.Click("POPUP_MESSAGE/Button_NO");
    driver.WaitUntilGone("POPUP_MESSAGE");

    // Who wants to go there may be asked once more.
    driver.Service().switches.isGameSilent = true;
    // This request gets no answer, so he is still on his way when the next call comes.
    driver.Dispatch(TournamentEvent::ENTER, 7);
    driver.Run(1);
    driver.Service().switches.isGameSilent = false;
    // The third value is the seconds left, 45, and the byte before it decides the words: 3 speaks
    // of the next match, while 0 further below speaks of the tournament.
    Me().Send(ServerCommandTypes::TOURNAMENT_JOIN, TypedArray{Int(7), Byte(3), Int(45)});
    EXPECT_EQ(TextOf("POPUP_MESSAGE/Text_Message"), "The next match of your tournament begins in 45 seconds. Do you want to go there?");
    driver.Run(1);
    // The newer call must take the place of the first question, not wait behind it: a single click
    // below has to lead to the answer of the service.
    Me().Send(ServerCommandTypes::TOURNAMENT_JOIN, TypedArray{Int(7), Byte(3), Int(0)}); // instead of the first call
    driver.Run(1);
    driver.Click("POPUP_MESSAGE/Button_OK"); // there is no such tournament
    driver.Run(2);
    EXPECT_EQ(TextOf("POPUP_MESSAGE/Text_Message"), "This tournament no longer exists.");
    driver.Click("POPUP_MESSAGE/Button_OK");
    driver.WaitUntilGone("POPUP_MESSAGE");

    Me().Send(ServerCommandTypes::TOURNAMENT_JOIN, TypedArray{Int(tournament->id), Byte(0), Int(30)});
    driver.WaitFor("POPUP_MESSAGE");
    // The reminder must not push away the more urgent call: the text still has the 30 seconds.
    driver.Dispatch(TournamentEvent::UPCOMING, model.GetMySoonTournament()); // who has just logged in would be reminded, too
    EXPECT_EQ(TextOf("POPUP_MESSAGE/Text_Message"), "Your tournament begins in 30 seconds. Do you want to go there?");
    Me().Send(ServerCommandTypes::TOURNAMENT_ABORTED, TypedArray{Int(tournament->id), Int(1234)});
    driver.Run(1);
    driver.Click("POPUP_MESSAGE/Button_OK"); // too few have come
    driver.WaitUntilGone("POPUP_MESSAGE"); // and nobody is called there any more
    // Once called off, it must also be gone from the model, or the list would go on offering it.
    EXPECT_EQ(std::ranges::count(model.upcoming, tournament), 0);
}

TEST_F(TournamentJourney, AnOpenListShowsWhatHasBegun) {
    driver.Dispatch(CompetitionEvent::TOURNAMENTS);
    driver.Run(1);
    // No text of the open list may be cut off on this narrow screen. Other kinds of flaws are not
    // asked for here.
    EXPECT_THAT(FindFlaws(driver.client.GetWorld()), testing::Not(testing::Contains(testing::StartsWith("cut off"))));
    // Counts the rows whose button cannot be pressed, which is how the list shows a tournament
    // that has begun.
    const auto running = [&] {
        const auto rows = driver.WaitFor("TOURNAMENT_UPCOMING").GetAllInChildren<TournamentItemView>(false);
        return std::ranges::count_if(rows, [](const TournamentItemView* row) {
            return !RequireChild(row->Object(), "Button_Enter").Require<Button>().IsInteractable();
        });
    };
    const auto before = running();
    // Ten minutes and one second: long enough for exactly one start, wherever in the ten minutes
    // the test begins.
    for (int i = 0; i < 601; ++i) driver.client.Step(1); // one begins every ten minutes
    EXPECT_EQ(running(), before + 1);
    driver.Dispatch(ServerEvent::RECONNECT); // has forgotten them: what the rows do from now on would not be seen there
    driver.Run(5);
    EXPECT_FALSE(driver.Shared<TournamentModel>().upcoming.empty());
}

// Lost or refused: the list says so, and the next answer fills it.
TEST_F(TournamentJourney, AListWithoutAnswerIsAskedForAgain) {
    auto& switches = driver.Service().switches;
    driver.Dispatch(CompetitionEvent::TOURNAMENTS);
    switches.isBackendSilent = true;
    driver.Click("POPUP_TOURNAMENT_MAIN/Button_Finished");
    // Longer than the list itself waits before it gives up, so the wait here cannot end first.
    driver.WaitFor("NO_ANSWER/Button_Again", longestListWait + 5);
    switches.isBackendSilent = false;
    // This error is used up by a single request, so it has to be set again before each one that
    // shall fail.
    switches.nextBackendError = int(BackendErrorType::ERROR_DATABASE);
    driver.Click("NO_ANSWER/Button_Again");
    driver.WaitFor("POPUP_MESSAGE_BACKEND_ERROR");
    switches.nextBackendError = int(BackendErrorType::ERROR_DATABASE);
    // The second refusal comes while the message about the first is still open. One click must be
    // enough to get rid of it, so the two may not pile up.
    driver.Dispatch(TournamentEvent::REQUEST_FINISHED); // as from a page with several lists
    driver.Run(1);
    driver.Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK");
    driver.WaitUntilGone("POPUP_MESSAGE_BACKEND_ERROR");
    driver.Click("NO_ANSWER/Button_Again");
    driver.WaitFor("TOURNAMENT_FINISHED/Text_No_Data");
    EXPECT_FALSE(driver.FindShown("NO_ANSWER"));
    driver.Click("POPUP_TOURNAMENT_MAIN/Button_Upcoming");
    driver.Run(1);
    // The page has been filled before, so only a new request can bring this error to the screen.
    switches.nextBackendError = int(BackendErrorType::ERROR_DATABASE);
    driver.Click("POPUP_TOURNAMENT_MAIN/Button_Finished");
    driver.WaitFor("POPUP_MESSAGE_BACKEND_ERROR"); // it is asked for each time that he comes to it
}

// Whoever switches faster than the service answers never sees another ranking below this one's name.
TEST_F(TournamentJourney, RankingsShowWhatTheirNameSays) {
    driver.Dispatch(CompetitionEvent::LEAGUE);
    driver.Run(2);
    // The reference is used to the end of the test, so the popup must stay open all the while.
    auto& view = *driver.WaitFor("POPUP_LEAGUE").GetInChildren<LeagueView>();
    EXPECT_GT(view.CellCount(), 5);
    driver.Click("POPUP_LEAGUE/Button_My_Rank"); // he has not played
    driver.Click("POPUP_MESSAGE/Button_OK");
    driver.WaitUntilGone("POPUP_MESSAGE");
    // What the service has filled in. The refusals and the answers that do not fit must leave this
    // number as it is.
    const int rows = view.CellCount();
    driver.Run(1); // the button waits for the list to stand still
    driver.Service().switches.nextBackendError = int(BackendErrorType::ERROR_DATABASE);
    driver.Click("POPUP_LEAGUE/Button_My_Rank"); // refused: what he reads stays
    driver.Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK");
    EXPECT_EQ(view.CellCount(), rows);
    // Builds an answer as the service would give it: the request that it belongs to, and as many
    // entries as wanted. The view compares that request with what the player has chosen, so mode
    // and page decide whether the answer counts.
    const auto page = [](LeagueMode mode, std::size_t count, int number = 0) {
        auto data = std::make_shared<LeagueData>();
        data->request = {.mode = mode, .page = number};
        data->items.resize(count);
        for (LeagueItem& item : data->items) item.player = std::make_shared<PlayerInfo>(), item.mode = mode;
        return std::shared_ptr<const LeagueData>(data);
    };
    // Two answers that do not fit: another ranking, and then the right ranking with page 1 instead
    // of page 0. Neither may replace the rows.
    view.SetData(page(LeagueMode::CHIPS, 2));
    view.SetData(page(LeagueMode::LEAGUE, 2, 1)); // a page that he has left
    EXPECT_EQ(view.CellCount(), rows);
    view.OnModeChanged(0);
    // An answer without entries is an answer all the same: the rows go, and the text for an empty
    // ranking comes.
    view.SetData(page(LeagueMode::LEAGUE, 0));
    EXPECT_EQ(view.CellCount(), 0);
    EXPECT_TRUE(driver.FindShown("POPUP_LEAGUE/Text_No_Data"));
    driver.Run(1); // the answer comes twice when he has chosen it twice
    EXPECT_EQ(view.CellCount(), 0);

    // One answer gets lost. The old rows must go at once and not wait for the new ones, as they
    // would stand below the wrong name.
    driver.Service().switches.nextFault = {"league/get_page", PracticeSwitches::Fault::ANSWER_LOST};
    view.OnModeChanged(1);
    EXPECT_EQ(view.CellCount(), 0);
    // The failure belongs to the ranking that he has just left, so it must not be reported for the
    // one that is still loading.
    view.OnRequestFailed({LeagueMode::LEAGUE}); // that he has left
    EXPECT_FALSE(driver.FindShown("NO_ANSWER"));
    driver.Click("NO_ANSWER/Button_Again", 17);
    EXPECT_TRUE(driver.RunUntil([&] { return view.CellCount() > 5; }));

    // The lambda returns data that cannot be changed, so a copy is made. With two pages in all
    // there is a next one to turn to.
    auto first = std::make_shared<LeagueData>(*page(LeagueMode::LEAGUE, 2));
    first->totalPages = 2;
    view.OnModeChanged(0);
    view.SetData(first);
    driver.Run(1);
    driver.Service().switches.nextFault = {"league/get_page", PracticeSwitches::Fault::ANSWER_LOST};
    driver.Click("POPUP_LEAGUE/Button_Right");
    // Here the old rows may stay, since they still belong to the ranking and page shown. The arrow
    // must work again, so that he can also repeat the step with it.
    driver.WaitFor("NO_NEXT_PAGE/Button_Again", 17); // what he reads stays
    EXPECT_EQ(view.CellCount(), 2);
    EXPECT_TRUE(driver.FindShown("POPUP_LEAGUE/Button_Right")->Require<Button>().IsInteractable());
}

// Uses no fixture, because each pass needs a new client and its own kind of screen.
TEST(Rankings, WhoScrollsToHisPlaceMayShareIt) {
    for (const char* name : {"PAGE_LEAGUE_SCREEN", "POPUP_LEAGUE"}) { // on desktops, on phones
        ClientDriver driver;
        // The second letter tells the names apart: 'A' in PAGE_LEAGUE_SCREEN gives the desktop,
        // 'O' in POPUP_LEAGUE the phone.
        driver.client.GetWorld().System<Screen>().SetMobile(name[1] == 'O');
        driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 10);
        driver.WaitFor("Button_Quickjoin", 20);
        driver.Dispatch(CompetitionEvent::LEAGUE);
        driver.Run(2);
        SceneObject& ranking = driver.WaitFor(name);
        auto page = std::make_shared<LeagueData>();
        page->request = {.mode = LeagueMode::LEAGUE};
        // Twenty entries, of which only the last, at index 19, is the player, so his place is out
        // of sight when the list stands at the top.
        for (int i = 0; i < 20; ++i) page->items.push_back({.player = std::make_shared<PlayerInfo>(), .isMe = i == 19});
        ranking.GetInChildren<LeagueView>()->OnModeChanged(0);
        ranking.GetInChildren<LeagueView>()->SetData(page);
        auto& list = *ranking.GetInChildren<RecyclingList>();
        list.JumpTo(0); // he holds it where he is
        driver.Run(1);
        const auto& share = RequireChild(ranking, "Button_Share").Require<Button>();
        EXPECT_FALSE(share.IsInteractable()) << name;
        // No time is run between the jump and the check, so the button has to follow the list at
        // once.
        list.JumpTo(19);
        EXPECT_TRUE(share.IsInteractable()) << name;
    }
}

TEST_F(TournamentJourney, APlaceInTheLeagueIsShared) {
    practice::Player& other = *driver.Service().House().people.Computers().front();
    // Thirty games that he wins by 70 points each, entered directly with the service. That puts
    // him at the top, as the message below expects.
    for (int i = 0; i < 30; ++i) // more often than anybody has won
        driver.Service().House().desk.GamePlayed({3, {{Me().account, 70, true}, {other.account, -70, false}}});
    auto& share = driver.client.GetWorld().System<KavrinShare>();
    KavrinShare::Shared shared;
    share.folder = testing::TempDir();
    // Takes the place of the real sharing: it keeps a copy for the checks, and the true after the
    // comma reports success.
    share.onShare = [&](const KavrinShare::Shared& picture) { return shared = picture, true; };
    driver.Dispatch(CompetitionEvent::LEAGUE);
    driver.Run(1);
    driver.Click("POPUP_LEAGUE/Button_My_Rank");
    driver.Run(2);
    driver.Click("POPUP_LEAGUE/Button_Share");
    driver.Run(3);
    EXPECT_EQ(shared.message, Me().Name() + " holds place 1 in the Pinochle league! - https://pinochle.example/en");
    // The message alone is not enough: the picture must have been written to the folder set above.
    EXPECT_TRUE(std::filesystem::exists(shared.image));
}

} // namespace
} // namespace pino
