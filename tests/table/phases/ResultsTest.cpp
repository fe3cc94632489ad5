/*
 * Checks how the end of a round or game is told: the items that make up a score, the sound for a
 * place, the popups with chips and experience, the vote on another game, and the speech bubbles at
 * the seats. The first tests call plain functions. The others share a fixture with a table for
 * four, where a test sets the client's model, dispatches an event or a server command, lets the
 * driver run for a while and then reads what is shown. The model has to be filled before the
 * event, as some events carry no data of their own.
 */
#include <gmock/gmock.h>

#include "core/assets/Library.h"
#include "core/popups/PopupModel.h"
#include "devtools/Flaws.h"
#include "events/ChatEvent.h"
#include "events/ServerEvent.h"
#include "game/commands/ShowEvent.h"
#include "game/round/RoundEndData.h"
#include "game/table/BubbleChatData.h"
#include "game/table/RestartTableModel.h"
#include "profile/ProfileBindings.h"
#include "profile/levels/LevelBarView.h"
#include "profile/levels/Leveling.h"
#include "runtime/input/Button.h"
#include "runtime/text/Text.h"
#include "table/TableBindings.h"
#include "table/TableStage.h"
#include "table/phases/GameEndPopup.h"
#include "table/phases/PlayerResultView.h"
#include "table/phases/RoundEndItems.h"
#include "table/sharing/SharingViews.h"

namespace pino {
namespace {

// "overbid: [bidValue 200, points 180]"
std::string Write(const std::vector<RoundEndItem>& items) {
    // Flattens the items into one line, so that a whole list can be compared at once.
    std::string text;
    for (const RoundEndItem& item : items) {
        if (!text.empty()) text += ", ";
        // Keeps what follows the last slash of a term. Without a slash rfind gives npos, and npos
        // + 1 wraps around to 0, so the whole term stays.
        text += item.term.substr(item.term.rfind('/') + 1);
        // The cells of a grid are items themselves and are written by the same function, within
        // brackets; a grid without cells gives "[]".
        if (item.type == RoundEndItem::Type::GRID) text += "[" + Write(item.cells) + "]";
        if (item.type == RoundEndItem::Type::MELD) text += "meld" + std::to_string(int(item.meld));
        if (item.type == RoundEndItem::Type::CARD) text += std::to_string(item.count) + " " + std::string(ValueName(item.cardValue));
        // A value of 0 is left out, so "4 ace 44" becomes "4 ace" in a game where cards have no
        // points.
        if (item.value) text += " " + std::to_string(item.value);
    }
    return text;
}

TEST(RoundEndItems, TellWhatTheScoreIsMadeOf) {
    RoundEndPlayerData team;
    team.isBiddingWinner = team.lastTrickWinner = true;
    team.playerNum = 3;
    team.bidValue = 200;
    team.score = 276;
    team.gameType = PinoGameType::HEARTS;
    team.melds = {MeldingType::RUN_HEARTS};
    // Four aces, three tens, two kings, a queen and two jacks make 44 + 30 + 8 + 3 + 4 = 89. The
    // seven has no points and is not listed.
    team.trickCards = Faces("AS AH AC AD TS TH TC KS KH QS JS JH 7S");
    team.dabbCards = Faces("AD TD KD JD");
    const std::string cards = "card, [4 ace 44, 3 ten 30, 2 king 8, 1 queen 3, 2 jack 4]";
    EXPECT_EQ(Write(ListRoundEndItems(team, true)), "meld, [meld1 150], " + cards + ", dabb 27, last_trick 10");
    // The parts add up: 150 for the meld, 89 for the cards, 27 for the dabb (11 + 10 + 4 + 2) and
    // 10 for the last trick.
    EXPECT_EQ(team.GetPointSum(), 276);
    EXPECT_EQ(Write(ListRoundEndItems(team, false)), "meld, [meld1 150], " + cards + ", last_trick 10");

    // The same cards now fall short of the bid, 276 against 300, and the score is minus twice the
    // bid. The list then begins with this comparison, and the other items follow as before.
    team.score = -600;
    team.bidValue = 300;
    EXPECT_TRUE(Write(ListRoundEndItems(team, true)).starts_with("overbid, [bidValue 300, points 276], meld, "));
    // In this game the run counts 100 instead of 150, cards are counted without points, and
    // neither the dabb, the last trick nor the overbid is listed.
    team.gameType = PinoGameType::DURCH;
    EXPECT_EQ(Write(ListRoundEndItems(team, true)), "meld, [meld1 100], card, [4 ace, 3 ten, 2 king, 1 queen, 2 jack]");
    team.gameType = PinoGameType::ABGEHEN_HEARTS;
    EXPECT_EQ(Write(ListRoundEndItems(team, true)), "gaveUp, bidValue 300");

    RoundEndPlayerData opponents;
    // The other side is not the bidding winner, so it is told its bonus where the declarer is told
    // the bid.
    opponents.gameType = PinoGameType::ABGEHEN_HEARTS;
    opponents.score = opponents.bonus = 30;
    EXPECT_EQ(Write(ListRoundEndItems(opponents, true)), "gaveUp, bonus 30");
    // Without a bonus the cards are listed even though the game type is still the same. Three
    // sevens have no points, which leaves an empty grid.
    opponents.bonus = 0;
    opponents.trickCards = Faces("7S 7H 7C");
    EXPECT_EQ(Write(ListRoundEndItems(opponents, true)), "card, []");
}

TEST(GameEnd, EachPlaceHasItsSound) {
    using enum GameEndPopupView::WinSoundType;
    // Third place is still copper among three players, and a place beyond it is a loss. Among
    // four, second and third place sound alike, and silver does not occur.
    const struct {
        int place, players;
        GameEndPopupView::WinSoundType sound;
    } cases[] = {{1, 3, GOLD}, {2, 3, SILVER}, {3, 3, COPPER}, {4, 3, LOSS}, {1, 4, GOLD}, {2, 4, COPPER}, {3, 4, COPPER}};
    for (const auto& each : cases) EXPECT_EQ(GameEndPopupView::WinSound(each.place, each.players), each.sound);
}

// A table for four with the popups and the level bar mapped, so that events can open them, and
// with helpers to read the chips and to build a result.
struct ResultsTest : TableStage {
    void SetUp() override {
        Start(4);
        MapTablePopups(client->GetContext());
        MapLevelBar(client->GetContext());
        client->room.currentRoom = RoomType::GAME;
    }
    // Gives one text for each row that exists so far, in the order of the rows, and "-" where the
    // chips are hidden. The popup has to be shown, as it is used without a check.
    std::vector<std::string> Chips() {
        std::vector<std::string> all;
        for (const auto* row : driver->FindShown("POPUP_GAME_END")->GetAllInChildren<PlayerResultView>()) {
            const SceneObject& chips = *row->Object().FindDeepChild("Chips_Container");
            all.push_back(chips.IsActive() ? chips.GetInChildren<Text>()->GetText() : "-");
        }
        return all;
    }
    // The local player ends second; seat 0 wins what seat 1 loses, and the other two have no
    // entry. With 50 the rows show "+50", "-50", "0" and "0"; with 0 they show no chips at all.
    GameResult Result(int won) {
        GameResult result;
        result.players = client->model->serverPlayers;
        result.place = 2;
        result.chips = {{0, won}, {1, -won}};
        return result;
    }
};

TEST_F(ResultsTest, TheGamesEndIsCompleteAlsoAfterAnInterruption) {
    LevelProgress progress;
    progress.xpVictory = 7;
    progress.completion = 500;
    client->Get<Leveling>().AddProgress(progress);
    client->Dispatcher().Dispatch(ShowEvent::GAME_RESULT, Result(50));
    driver->Run(0.4);
    // The rows come one after another, so after 0.4 seconds some are still missing. That makes
    // sure the interruption below falls into the middle of the animation.
    EXPECT_LT(Chips().size(), 4u);
    SceneObject& popup = *driver->FindShown("POPUP_GAME_END");
    EXPECT_EQ(driver->FindShown("POPUP_GAME_END/Text_Popup_Headline")->GetInChildren<Text>()->GetText(), "Your team has lost.");
    popup.SetActive(false); // as by a message in front of it
    driver->Run(3);
    // Whatever the interruption cut short has to be made up for: all four rows are there and the
    // medal has its full size.
    popup.SetActive(true);
    driver->Run(1);
    EXPECT_EQ(Chips(), (std::vector<std::string>{"+50", "-50", "0", "0"}));
    EXPECT_EQ(popup.FindDeepChild("Place_Medal")->Scale().x, 1);
    const auto& picture = *popup.GetInChildren<PlayerResultView>()->Object().GetInChildren<Button>();
    EXPECT_FALSE(picture.IsInteractable()) << "the experience comes first";

    // Leads on to the experience, which is interrupted in the same way before its count can end.
    driver->Click("POPUP_GAME_END/Button_Continue");
    driver->Run(0.5);
    popup.SetActive(false);
    driver->Run(1);
    popup.SetActive(true);
    driver->Run(5);
    EXPECT_EQ(driver->FindShown("Container_Exp/Text_Placing")->Require<Text>().GetText(), "+7");
    EXPECT_TRUE(driver->FindShown("Container_Exp/Sub_Header_Label")) << "only half of it counted, for no stake either";
    EXPECT_TRUE(picture.IsInteractable() && picture.Object().IsRunning());
    // The first popup has to be gone before the second result, or Chips() could read the old rows.
    // The references to it and to the picture are not used after this.
    popup.Destroy();
    driver->Run(0);
    client->Dispatcher().Dispatch(ShowEvent::GAME_RESULT, Result(0));
    driver->Run(2);
    EXPECT_EQ(Chips(), (std::vector<std::string>(4, "-"))) << "nobody played for chips";
}

TEST_F(ResultsTest, AResultNamesASeatThatSomebodyHasLeft) {
    StartRound("AS TH KS QS AD");
    const auto declarer = client->model->serverPlayers[1];
    // The seat is emptied after the round began, but the result still points to the same player.
    // Both the verdict and the picture for sharing have to find a name for him.
    declarer->info = PlayerInfo::FreeSeat();
    const RoundEndPlayerData team{.players = {declarer}, .score = 250, .isBiddingWinner = true, .bidValue = 240};
    client->model->roundEndData = std::make_shared<RoundEndData>(RoundEndData{.declarer = declarer, .playerDataList = {team}});
    client->Dispatcher().Dispatch(ShowEvent::ROUND_RESULT);
    driver->Run(0.1);
    EXPECT_EQ(driver->WaitFor("Text_Verdict").Require<Text>().GetText(), "Free seat made the bid of 240.");
    auto& picture = Library::Make<SharingGameResultView>(TemplateId::SHARING_SCREEN_GAMERESULT, client->GetWorld());
    picture.Init({declarer}, 0);
    driver->Run(0.1);
    EXPECT_EQ(picture.Object().FindDeepChild("Text_Name")->Require<Text>().GetText(), "Free seat");
}

TEST_F(ResultsTest, LeadsToTheVoteTheTableOrTheLobby) {
    enum class Vote { NONE, RUNS, REFUSED };
    bool hasLeft = false;
    client->Dispatcher().AddListener(ServerEvent::ENTER_LOBBY, this, [&](const Event&) { hasLeft = true; });
    // Sends the state of the vote as the server would. In these tests a result of 0 means that it
    // still runs, 1 that the game is repeated and 2 that it is refused.
    const auto tellVotes = [&](int yes, int result) {
        const VoteRestartDTO votes{.roundsLimit = 3, .numberOfYesVotes = yes, .numberOfRequiredVotes = 2, .voteResultIndex = result};
        client->Dispatcher().Dispatch(ServerCommandTypes::COMMON_S_VOTE_RESTART, WriteRecord(votes));
        driver->Run(0.3);
    };
    const auto isVoting = [&] { return driver->FindShown("POPUP_RESTART_TABLE") != nullptr; };
    // Each case gives the state of the vote while he reads the result, whether he closes the popup
    // or goes on through it, and what follows. Closing keeps him at the table, going on leads to
    // the lobby, but a running vote asks him in both cases.
    const struct {
        Vote vote;
        bool closes, asks, leaves;
    } cases[] = {{Vote::NONE, true, false, false},    {Vote::RUNS, true, true, false},
                 {Vote::RUNS, false, true, false},    {Vote::REFUSED, true, false, false},
                 {Vote::REFUSED, false, false, true}, {Vote::NONE, false, false, true}};
    for (const auto& each : cases) {
        SCOPED_TRACE(fmt::format("vote {}, closes {}", int(each.vote), each.closes));
        // All cases share one table, so what the last one left behind is reset first; otherwise an
        // old vote or departure would decide the next case.
        hasLeft = false;
        client->model->gameEnd = true;
        client->room.hasLeftTable = false; // the last case may have ended so
        client->Get<RestartTableModel>().Reset();
        client->Dispatcher().Dispatch(ShowEvent::GAME_RESULT, Result(50));
        if (each.vote != Vote::NONE) tellVotes(0, 0);
        if (each.vote == Vote::REFUSED) tellVotes(0, 2);
        // Going on takes two presses, one for the page with the chips and one for the experience.
        // Closing ends the popup from its first page.
        if (!each.closes) driver->Click("POPUP_GAME_END/Button_Continue");
        driver->Run(0.3);
        driver->Click(each.closes ? "POPUP_GAME_END/Button_Close" : "POPUP_GAME_END/Button_Continue");
        driver->Run(0.3);
        EXPECT_FALSE(driver->FindShown("POPUP_GAME_END"));
        EXPECT_EQ(isVoting(), each.asks);
        EXPECT_EQ(hasLeft, each.leaves);
        if (!each.asks) continue;
        EXPECT_FALSE(client->Get<PopupModel>().FindActiveBlocker()) << "nobody could thank the others";

        // He hears the answer also when he no longer looks, and goes when he likes.
        driver->Click("POPUP_RESTART_TABLE/Button_Yes");
        // The count is 0 although he has just agreed. This message must not stand in the way of
        // closing the question.
        tellVotes(0, 0); // somebody has gone before it arrived
        driver->Click("POPUP_RESTART_TABLE/Button_Close");
        driver->Run(0.3);
        EXPECT_FALSE(isVoting());
        // The refusal opens the popup again, although he had closed it. The late count that
        // follows still says that the vote runs and must not take the refusal back.
        tellVotes(1, 2);
        tellVotes(2, 0); // one that was on its way
        // He is not taken to the lobby by himself, however long he waits; only his own press does
        // that.
        driver->Run(5);
        EXPECT_FALSE(hasLeft);
        driver->Click("POPUP_RESTART_TABLE/Button_Continue");
        driver->Run(0.3);
        EXPECT_TRUE(!isVoting() && hasLeft);
    }
}

TEST_F(ResultsTest, AGameThatWasCalledOffTakesNoMoreCards) {
    StartRound("AS TH KS QS AD");
    // It is his turn, so the card could be played if the game had not been called off.
    SetTurn(GamePhase::PLAYING, 0);
    client->Receive(ServerCommandTypes::GAME_RESULT, {true, Utf("Mia"), Int(0), TypedArray()});
    driver->Run(3);
    driver->Click("POPUP_GAME_END/Button_Close");
    driver->Run(0.5);
    ClickCard("KS");
    driver->Run(0.5);
    EXPECT_EQ(Played(), 0);
}

TEST_F(ResultsTest, WhoHasAgreedToAnotherGameDoesNotRefuseItByClosingTheQuestion) {
    client->model->gameEnd = true;
    client->Dispatcher().Dispatch(ShowEvent::REPLAY_VOTE);
    driver->Run(1);
    driver->Click("POPUP_RESTART_TABLE/Button_Yes");
    client->Dispatcher().Dispatch(ServerCommandTypes::COMMON_S_VOTE_RESTART,
                                  WriteRecord(VoteRestartDTO{.roundsLimit = 3, .numberOfYesVotes = 1, .numberOfRequiredVotes = 1, .voteResultIndex = 1}));
    driver->Run(0.3);
    // The vote is already decided when he closes the question, so this press must not send a no
    // after his yes.
    driver->Click("POPUP_RESTART_TABLE/Button_Okay");
    EXPECT_EQ(client->Sent(ServerCommandTypes::COMMON_C_VOTE_YES), 1);
    EXPECT_EQ(client->Sent(ServerCommandTypes::COMMON_C_VOTE_NO), 0);
    // Since another game is agreed, leaving now asks for confirmation first.
    client->Dispatcher().Dispatch(GameEvent::LEAVE);
    driver->Run(0.3);
    EXPECT_TRUE(driver->FindShown("POPUP_MESSAGE_LEAVE_GAME")) << "his stake is on the table already";
}

TEST_F(ResultsTest, WhoReadsTheResultWhileTheOthersAgreeToAnotherGameDoesNotLeaveIt) {
    client->Receive(ServerCommandTypes::GAME_RESULT, {false, Utf("Mia"), Int(0), TypedArray()});
    driver->Run(3);
    // The others agree while the result is still open. Without this message, going on through the
    // popup would lead to the lobby, as in the case without a vote above.
    client->Dispatcher().Dispatch(ServerCommandTypes::COMMON_S_VOTE_RESTART,
                                  WriteRecord(VoteRestartDTO{.roundsLimit = 3, .numberOfYesVotes = 2, .numberOfRequiredVotes = 2, .voteResultIndex = 1}));
    bool hasLeft = false;
    client->Dispatcher().AddListener(ServerEvent::ENTER_LOBBY, this, [&](const Event&) { hasLeft = true; });
    // Goes on through one or two pages, whichever the popup has; the limit keeps a popup that
    // never closes from looping forever.
    for (int page = 0; page < 2 && driver->FindShown("POPUP_GAME_END"); ++page) {
        driver->Click("POPUP_GAME_END/Button_Continue");
        driver->Run(0.5);
    }
    EXPECT_FALSE(driver->FindShown("POPUP_GAME_END"));
    EXPECT_FALSE(hasLeft);
}

// Somebody else's no comes just before he presses: the way to the lobby lies where he would have agreed.
TEST_F(ResultsTest, AYesThatComesTooLateDoesNotLeadAwayFromTheTable) {
    client->model->gameEnd = true;
    client->Dispatcher().Dispatch(ShowEvent::REPLAY_VOTE);
    driver->Run(1);
    // The place of the yes is noted before the refusal arrives, since the button to the lobby then
    // takes its spot. Pressing there 0.3 seconds later must not count.
    const Vec2 yes = *driver->FindPlace(driver->WaitFor("POPUP_RESTART_TABLE/Button_Yes"));
    client->Dispatcher().Dispatch(ServerCommandTypes::COMMON_S_VOTE_RESTART,
                                  WriteRecord(VoteRestartDTO{.roundsLimit = 3, .numberOfRequiredVotes = 2, .voteResultIndex = 2}));
    driver->Run(0.3);
    driver->ClickAt(yes);
    driver->Run(0.3);
    EXPECT_TRUE(driver->FindShown("POPUP_RESTART_TABLE/Button_Continue"));
}

TEST_F(ResultsTest, BubblesSpeakForTheGameFirst) {
    const auto say = [&](const char* text, BubbleType type) {
        client->Dispatcher().Dispatch(ChatEvent::BUBBLE_MESSAGE, BubbleChatData{client->model->localPlayers[1], text, type});
        driver->Run(0.1);
    };
    const auto heard = [&] {
        const SceneObject* message = driver->FindShown("Player_View_1/message");
        return message ? message->Require<Text>().GetText() : "";
    };
    // The user's words wait while the system's are shown, but a newer message from the system
    // replaces the older one at once. After a little more than 5 seconds "160" is gone and "Hello"
    // gets its turn.
    say("150", BubbleType::SYSTEM);
    say("Hello", BubbleType::USER);
    EXPECT_EQ(heard(), "150");
    say("160", BubbleType::SYSTEM);
    EXPECT_EQ(heard(), "160");
    driver->Run(5.2);
    EXPECT_EQ(heard(), "Hello");
    EXPECT_EQ(driver->FindShown("Player_View_2/message"), nullptr);
    // A press on the bubble ends it early, and nothing else is left waiting at this seat.
    driver->Click("Player_View_1/bubble");
    driver->Run(0.4);
    EXPECT_EQ(heard(), "");
}

TEST_F(ResultsTest, BubblesStayInSightOnATurnedPhone) {
    // Starts again on a wide screen, as the bubble has to be laid out there before the phone is
    // turned.
    Start(4, {}, {844, 390});
    client->Dispatcher().Dispatch(ChatEvent::BUBBLE_MESSAGE, BubbleChatData{client->model->localPlayers[1], "What was that trick?", BubbleType::SYSTEM});
    driver->Run(0.5);
    client->GetWorld().System<Screen>().SetSize({390, 844});
    driver->Run(0.1);
    const SceneObject& words = driver->WaitFor("Player_View_1/message");
    // The left edge of the words has to stay within the screen, whose left border is at 0.
    EXPECT_GT(words.ToWorld().Point(words.LocalRect().Min()).x, 0);
    EXPECT_THAT(FindFlaws(client->GetWorld()), testing::IsEmpty()) << "the player beside him lies over it";
}

TEST_F(ResultsTest, BubblesLieBesideTheMenuOfAPhoneWithANotch) {
    Start(4, {}, {844, 390});
    // The insets push the content inwards from both sides, which brings the bubble and the menu
    // closer together.
    client->GetWorld().System<Screen>().SetSafeInsets({.left = 47, .right = 47});
    driver->Run(0.1);
    client->Dispatcher().Dispatch(ChatEvent::BUBBLE_MESSAGE, BubbleChatData{client->model->localPlayers[3], "I call:\nTen of hearts", BubbleType::SYSTEM});
    driver->Run(0.5);
    const SceneObject &words = driver->WaitFor("Player_View_3/message"), &menu = driver->WaitFor("Button_Options");
    // Compares the right edge of the words with the left edge of the menu's button, so that not
    // even a part of the text lies under it.
    EXPECT_LT(words.ToWorld().Point({words.LocalRect().Right(), 0}).x, menu.ToWorld().Point(menu.LocalRect().Min()).x);
}

} // namespace
} // namespace pino
