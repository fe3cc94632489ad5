/*
 * Plays tables through their interface and checks that menus, messages and questions to the player
 * share the screen without getting in each other's way. A TablePlayer runs the table up to a phase
 * or popup, then presses buttons by name or dispatches events directly. ClickAt presses a bare
 * spot instead, which imitates a press meant for something that lay there a moment ago. FindShown
 * asks what can be seen, Find what exists, so a popup that is merely hidden still counts for Find.
 * The waits between steps matter, since several tests press within half a second of a dialog's
 * arrival.
 */
#include "core/assets/Library.h"
#include "events/PlayerEvent.h"
#include "people/chat/ChatModel.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Text.h"
#include "table/phases/TableDialog.h"
#include "table/phases/TablePlayer.h"

namespace pino {
namespace {

// The way from a running table: options, a pause, and out.
TEST(TableOptions, PauseAndLeave) {
    TablePlayer player(3, "1");
    player.PlayUntil([&] { return player.Table().Phase() == GamePhase::PLAYING; });
    player.Click("Button_Options");
    player.Click("POPUP_OPTIONS/Button_Pause");
    player.WaitFor("POPUP_MESSAGE_PAUSE");
    EXPECT_TRUE(player.Table().paused);
    EXPECT_EQ(player.Table().pausesLeft, 2);
    player.Click("POPUP_MESSAGE_PAUSE/Button_OK");
    // With the pause in force no turn may run out, so he must still be in the game room
    // afterwards.
    player.Run(100); // longer than any turn
    EXPECT_EQ(player.Shared<RoomModel>().currentRoom, RoomType::GAME);
    player.Click("Button_Options");
    // The spot is taken while the button to continue is there. Once the table goes on, that button
    // may be gone, and a press on the same spot must not pause the table again.
    const Vec2 place = player.GetWorld().System<Input>().PlaceOnScreen(player.WaitFor("POPUP_OPTIONS/Button_Continue"));
    player.Run(1);
    player.Dispatch(GameEvent::CONTINUE);
    EXPECT_TRUE(player.RunUntil([&] { return !player.Table().paused; }));
    player.ClickAt(place);
    player.Run(1);
    EXPECT_FALSE(player.Table().paused) << "somebody else was a moment earlier";
    player.Click("POPUP_OPTIONS/Button_Close");

    // The button appears only after a trick is complete, so the table has to play on first.
    player.PlayUntil([&] { return player.FindShown("Button_Last_Trick"); });
    player.Click("Button_Last_Trick");
    // One card from each of the three players makes up a trick.
    EXPECT_EQ(player.WaitFor("POPUP_SHOW_LAST_TRICK").GetAllInChildren<CardView>().size(), 3u);
    player.Click("POPUP_SHOW_LAST_TRICK/Button_Close");

    player.Click("Button_Options");
    player.Click("POPUP_OPTIONS/Button_Info");
    // The rule opens a message on top of the table's information. Its OK has to end both, not lead
    // back to the information.
    player.Click("POPUP_TABLE_INFO/Table_Rule");
    player.Click("POPUP_MESSAGE/Button_OK");
    EXPECT_FALSE(player.FindShown("POPUP_TABLE_INFO"));

    player.Click("Button_Options");
    player.Click("POPUP_OPTIONS/Button_Leave");
    player.WaitFor("POPUP_MESSAGE_LEAVE_GAME");
    // The warning is open when leaving becomes free of cost, so it has to close by itself.
    player.Dispatch(GameEvent::LEAVE_POSSIBLE);
    player.Run(0.5);
    EXPECT_FALSE(player.FindShown("POPUP_MESSAGE_LEAVE_GAME")) << "it warns of what leaving no longer costs";
    player.Dispatch(GameEvent::LEAVE);
    // The dialog has been open for 0.4 seconds at most when the bare spot is pressed, which is too
    // soon to count as an answer. The later Click on the same button does count and leads to the
    // lobby.
    player.Run(0.4);
    player.ClickAt(player.GetWorld().System<Input>().PlaceOnScreen(player.WaitFor("POPUP_MESSAGE_LEAVE_GAME/Button_OK")));
    EXPECT_TRUE(player.FindShown("POPUP_MESSAGE_LEAVE_GAME")) << "a slow second press on what asked leaves the game";
    player.Click("POPUP_MESSAGE_LEAVE_GAME/Button_OK");
    EXPECT_TRUE(player.RunUntil([&] { return player.Shared<RoomModel>().currentRoom == RoomType::LOBBY; }, 60));
}

TEST(TableOptions, TheRulesStayWhereTheyOpenWhileCardsAreDealt) {
    TablePlayer player(3, "1");
    // Nothing is pressed here: the information opens by itself at the start of the table, within
    // 20 seconds.
    const SceneObject& ok = player.WaitFor("POPUP_TABLE_INFO/Button_Close_Lower", 20);
    player.Run(0.2);
    // The place is taken soon after the opening and compared exactly 1.2 seconds later, so even a
    // small shift of the button while cards are dealt fails the test.
    const Vec2 place = player.GetWorld().System<Input>().PlaceOnScreen(ok);
    player.Run(1.2);
    EXPECT_EQ(player.GetWorld().System<Input>().PlaceOnScreen(ok), place);
}

TEST(TableOptions, DialogsCoverWholeNamesAndGiveThemBack) {
    TablePlayer player(4, "");
    player.GetWorld().System<Screen>().SetMobile(true);
    player.GetWorld().System<Screen>().SetSize({320, 568});
    // Tells which name plates can be seen, as the digits of their seats: "13" would mean that only
    // the second is hidden. The second of running time lets fades end, since a plate with any
    // alpha above 0 counts as visible.
    const auto names = [&] {
        player.Run(1);
        std::string shown;
        // Index 12 is the digit at the end of "Player_View_1". The seat itself has to be shown, as
        // the result of FindShown is used without a check.
        for (const char* seat : {"Player_View_1", "Player_View_2", "Player_View_3"})
            if (player.FindShown(seat)->GetInChildren<NamePlate>()->Alpha() > 0) shown += seat[12];
        return shown;
    };
    player.PlayUntil([&] { return player.FindShown("POPUP_SHOW_MELDS"); });
    EXPECT_EQ(names(), "2");
    // The pause takes the melds out of sight, so the names they covered return. When the table
    // goes on, the melds are back and cover the first and third name again.
    player.Dispatch(GameEvent::PAUSE);
    player.Click("POPUP_MESSAGE_PAUSE/Button_OK");
    EXPECT_EQ(names(), "123");
    player.Click("Button_Options");
    player.Click("POPUP_OPTIONS/Button_Continue");
    EXPECT_TRUE(player.RunUntil([&] { return !player.Table().paused; }));
    EXPECT_EQ(names(), "2");

    player.PlayUntil([&] { return player.Table().Phase() == GamePhase::PLAYING; });
    EXPECT_EQ(names(), "123");
    player.Click("Button_Options");
    EXPECT_EQ(names(), "2");
    player.Click("POPUP_OPTIONS/Button_Info");
    EXPECT_EQ(names(), "");
    // All names are back, so closing the information does not bring back the menu it was opened
    // from.
    player.Click("POPUP_TABLE_INFO/Button_Close");
    EXPECT_EQ(names(), "123");
}

// There lie the cards that the declarer has laid away.
TEST(TableOptions, TheScoreLeavesTheMiddleOfTheTableFree) {
    for (const Vec2 screen : {Vec2(390, 844), Vec2(1280, 720)}) {
        TablePlayer player(3, "");
        // The upright screen, 390 by 844, is played as a phone, the wide one, 1280 by 720, as a
        // desktop.
        player.GetWorld().System<Screen>().SetMobile(screen.x < screen.y);
        player.GetWorld().System<Screen>().SetSize(screen);
        player.PlayUntil([&] { return player.FindShown("POPUP_ROUND_END"); });
        player.Click("POPUP_ROUND_END/Button_Continue");
        const SceneObject& dialog = player.WaitFor("POPUP_INTERMEDIATE_SCORE");
        player.Run(1);
        const float top = player.GetWorld().System<Input>().PlaceOnScreen(dialog, {0, dialog.LocalRect().Top()}).y;
        const Vec3 middle = player.GetWorld().Find("Dabb")->WorldPosition();
        // Screen heights grow upwards, so a smaller y means that the dialog's upper edge lies
        // below the middle of the table.
        EXPECT_LT(top, player.GetWorld().System<Drawing>().MainCamera()->ToScreen(middle).y) << screen.x;
    }
}

TEST(TableOptions, TheReminderStaysInSight) {
    TablePlayer player(3, "");
    player.GetWorld().System<Screen>().SetMobile(true);
    player.GetWorld().System<Screen>().SetSize({390, 844});
    // It has to be his own turn: the reminder comes because he reads the help for 12 seconds
    // instead of playing.
    player.PlayUntil([&] { return player.Table().Phase() == GamePhase::PLAYING && player.Table().activePlayer->isMe; });
    player.Click("Button_Options");
    player.Click("POPUP_OPTIONS/Button_Help");
    player.Run(12);
    const auto height = [&](const char* name) { return player.GetWorld().System<Input>().PlaceOnScreen(player.WaitFor(name)).y; };
    EXPECT_NEAR(height("GAME_HINT/Text_Message"), height("POPUP_HELP/Button_Close"), 2) << "in its header";
    // On a low, wide screen there is no room above the dialog, so the reminder has to move to the
    // left of the tabs. The sizes change while both are open, which tests the move and not just
    // the first layout.
    player.GetWorld().System<Screen>().SetSize({568, 320});
    player.Run(0.5);
    const auto end = [&](const SceneObject& part, float x) { return player.GetWorld().System<Input>().PlaceOnScreen(part, {x, 0}).x; };
    // The parent of the text is measured, since it is the whole hint that must not reach the tabs.
    const SceneObject& hint = *player.WaitFor("GAME_HINT/Text_Message").Parent();
    const SceneObject& tab = player.WaitFor("POPUP_HELP/Button_Welcome");
    EXPECT_LT(end(hint, hint.LocalRect().Right()), end(tab, tab.LocalRect().x)) << "beside its tabs";
    player.GetWorld().System<Screen>().SetSize({390, 844});
    player.Click("POPUP_HELP/Button_Close");
    player.Click("Player_View_1/Avatar");
    player.Run(1);
    EXPECT_LT(height("GAME_HINT/Text_Message"), height("POPUP_PLAYER_INFO/Button_Ignore")) << "below a dialog that reaches the upper edge";
    EXPECT_EQ(player.WaitFor("GAME_HINT").Require<Canvas>().GetLayer(), Layer::APP_POPUP) << "in front of a dialog";
    player.Click("POPUP_PLAYER_INFO/Button_Close");
    player.Click("Button_Options");
    player.Run(1);
    EXPECT_EQ(player.WaitFor("GAME_HINT").Require<Group>().Alpha(), 1) << "on the table's menu";
}

TEST(TableOptions, WhatWasOnlyReadDoesNotComeBackAfterAQuestion) {
    TablePlayer player(3, "");
    player.WaitFor("Button_Options", 60);
    // The profile and the rule have to be open before the question for the bid arrives. If it were
    // there already, the test would prove nothing.
    ASSERT_FALSE(player.GetWorld().Find("POPUP_BID"));
    player.Click("Player_View_1/Name_Plate");
    player.WaitFor("POPUP_PLAYER_INFO");
    player.Run(0.5);
    player.Dispatch(GameEvent::HELP_SPECIAL_RULE, int(PinoRule::AMERICAN));
    const SceneObject& pass = player.WaitFor("POPUP_BID/Button_Pass", 60);
    // Half a second after the question appears, neither a press on its button nor Escape may
    // answer it. The Click further down comes later and passes.
    player.Run(0.5);
    player.ClickAt(player.GetWorld().System<Input>().PlaceOnScreen(pass)); // it was meant for the "OK" that lay there
    player.Press(Key::ESCAPE); // as was this
    EXPECT_TRUE(player.FindShown("POPUP_BID"));
    player.Click("POPUP_BID/Button_Pass");
    player.Run(1);
    // Find is used because a popup that was hidden behind the question and kept for later would be
    // a failure too.
    for (const char* read : {"POPUP_PLAYER_INFO", "POPUP_MESSAGE"}) EXPECT_FALSE(player.GetWorld().Find(read)) << read;
}

TEST(TableOptions, WhatLiesBehindAReportWaitsForTheAnswer) {
    TablePlayer player(3, "");
    player.WaitFor("Button_Options", 60);
    player.Click("Player_View_1/Name_Plate");
    player.Click("POPUP_PLAYER_INFO/Button_Report");
    player.Click("POPUP_REPORT_PLAYER/Button_Cheating");
    EXPECT_FALSE(player.FindShown("POPUP_PLAYER_INFO")) << "it would flash up";
    player.Click("POPUP_MESSAGE/Button_OK");
    player.WaitFor("POPUP_PLAYER_INFO");
}

TEST(TableOptions, AChatWithoutAWordDoesNotComeBackOverTheCards) {
    TablePlayer player(3, "");
    player.WaitFor("Button_Options", 60);
    player.Shared<ChatModel>().OpenChat(ChatPartner(player.Table().localPlayers[1]->info));
    // The chat is opened directly, without a way through the partners' list. Nothing is written in
    // it, so there is nothing to keep when the question comes.
    Library::Instantiate(TemplateId::POPUP_CHAT, player.GetWorld());
    player.Click("POPUP_BID/Button_Pass", 60);
    player.Run(1);
    for (const char* chat : {"POPUP_CHAT", "POPUP_CHAT_PARTNERS"}) EXPECT_FALSE(player.GetWorld().Find(chat)) << chat;
}

// Opens the popup anew in each frame, so that the last one comes just before the question for the bid.
bool OpenUntilAsked(TablePlayer& player, const char* popup, const std::function<void()>& open) {
    player.WaitFor("Button_Options", 60);
    // The order matters: the question is looked for before the popup is renewed. When it is found,
    // the popup from the frame before is still there, and no newer one is laid on top of the
    // question.
    const auto isAsked = [&] {
        if (player.GetWorld().Find("POPUP_BID")) return true;
        if (SceneObject* last = player.GetWorld().Find(popup)) last->Destroy();
        open();
        return false;
    };
    const bool wasAsked = player.RunUntil(isAsked, 60);
    // Gives the question and the popup time to settle which of them stays in front. If no question
    // came within the 60 seconds, the caller gets false.
    player.Run(1);
    return wasAsked;
}

TEST(TableOptions, ARuleOpenedJustThenDoesNotHideTheQuestion) {
    TablePlayer player(3, "");
    ASSERT_TRUE(OpenUntilAsked(player, "POPUP_MESSAGE",
                               [&] { player.Dispatch(GameEvent::HELP_SPECIAL_RULE, int(PinoRule::AMERICAN)); }));
    EXPECT_TRUE(player.FindShown("POPUP_BID"));
}

TEST(TableOptions, AProfileOpenedJustThenDoesNotWaitForTheNextQuestion) {
    TablePlayer player(3, "");
    ASSERT_TRUE(OpenUntilAsked(player, "POPUP_PLAYER_INFO",
                               [&] { player.Dispatch(PlayerEvent::PLAYER_CLICKED, player.Table().localPlayers[1]->info); }));
    EXPECT_TRUE(player.GetWorld().Find("POPUP_PLAYER_INFO")) << "he has not seen it yet";
    // A popup that he had no time to read outlives one question, but not the next. The second
    // question is made by hand, since the game would not ask it at this point.
    Library::Instantiate(TemplateId::POPUP_GIVE_UP, player.GetWorld());
    player.Run(1);
    EXPECT_FALSE(player.GetWorld().Find("POPUP_PLAYER_INFO"));
}

TEST(TableOptions, TheDabbEndsWhatWasRead) {
    TablePlayer player(3, "");
    // An empty dabb has no first card, so that is checked before its face. The help is then opened
    // between the showing of the cards and the question about them.
    player.PlayUntil([&] { return !player.Table().dabb.IsEmpty() && player.Table().dabb.GetCards()[0]->IsKnown(); });
    player.Click("Button_Options");
    player.Click("POPUP_OPTIONS/Button_Help");
    player.WaitFor("POPUP_DABB", 20);
    EXPECT_FALSE(player.GetWorld().Find("POPUP_HELP_DESKTOP"));
    player.Click("Button_Options"); // now he has seen what he is asked
    player.Click("POPUP_OPTIONS/Button_Help");
    // The same button works once the question has been seen: only what was open before it arrived
    // is removed. Without SetMobile the help has the name POPUP_HELP_DESKTOP, with it POPUP_HELP.
    player.WaitFor("POPUP_HELP_DESKTOP");
}

TEST(TableOptions, WhatWasOpenedInTheLastTrickGivesWayToTheResult) {
    for (const auto& [button, popup] : {std::pair("Button_Options", "POPUP_OPTIONS"), {"Button_Last_Trick", "POPUP_SHOW_LAST_TRICK"}, {"Player_View_1/Avatar", "POPUP_PLAYER_INFO"}}) {
        TablePlayer player(3, "");
        // An empty hand while the phase is still PLAYING means that his last card is on the table
        // and the result is near. Each way to open something gets a table of its own.
        player.PlayUntil([&] { return player.Table().Phase() == GamePhase::PLAYING && player.Table().hands[0].IsEmpty(); });
        player.Click(button);
        player.WaitFor(popup);
        player.WaitFor("POPUP_ROUND_END", 30);
        EXPECT_FALSE(player.GetWorld().Find(popup)) << "it would come back in the next round";
    }
}

TEST(TableOptions, TheMenuGivesWayToMelds) {
    TablePlayer player(3, "");
    player.PlayUntil([&] { return player.Table().Phase() == GamePhase::MELDING && !player.Table().activePlayer->isMe; });
    player.Dispatch(GameEvent::SETTINGS);
    player.Run(1);
    // This wait is the check: the melds have to appear although nobody closes the menu.
    player.WaitFor("POPUP_SHOW_MELDS", 20);
}

TEST(TableOptions, AQuestionBehindTheMenuGoesBeforeWhatIsChosenThere) {
    TablePlayer player(3, "");
    player.WaitFor("Button_Options", 60);
    ASSERT_FALSE(player.GetWorld().Find("POPUP_BID"));
    player.Click("Button_Options");
    // Find notices the question while the menu still covers it; waiting for it to be shown would
    // not do here.
    ASSERT_TRUE(player.RunUntil([&] { return player.GetWorld().Find("POPUP_BID"); }, 60));
    player.Click("POPUP_OPTIONS/Button_Chat");
    player.Click("POPUP_BID/Button_Pass");
    EXPECT_FALSE(player.FindShown("POPUP_CHAT_PARTNERS"));
}

// A dialog keeps its question until the table goes on, and leaves the way to the menu free.
TEST(TableOptions, DialogsWaitForTheEndOfAPause) {
    TablePlayer player(3, "");
    player.WaitFor("POPUP_BID/Button_Pass", 60);
    // The limit of 1 keeps the wait short, as the press is expected to fail.
    EXPECT_THROW(player.Click("Button_Options", 1), std::runtime_error) << "dimmed";
    player.Dispatch(GameEvent::PAUSE);
    player.Click("POPUP_MESSAGE_PAUSE/Button_OK");
    player.Run(1);
    EXPECT_THROW(player.Click("POPUP_BID/Button_Pass", 1), std::runtime_error) << "out of sight";
    EXPECT_TRUE(player.FindShown("Badge_Paused"));

    player.Click("Button_Options");
    player.Click("POPUP_OPTIONS/Button_Settings");
    // Gives the position of the first card of a suit in the hand. For a suit that he does not hold
    // it gives the size of the hand, so both suits are needed for a true comparison.
    const auto place = [&](CardSuit suit) {
        const Cards& hand = player.Table().hands[0].GetCards();
        return std::ranges::find(hand, suit, [](const CardPtr& card) { return card->Face().suit; }) - hand.begin();
    };
    EXPECT_LT(place(CardSuit::SPADES), place(CardSuit::HEARTS));
    player.Click("POPUP_SETTINGS_DESKTOP/Button_Sort_2");
    EXPECT_GT(place(CardSuit::SPADES), place(CardSuit::HEARTS)) << "at once";
    player.Dispatch(GameEvent::CONTINUE); // somebody else does, while he is still there
    player.Click("POPUP_BID/Button_Pass");
    EXPECT_FALSE(player.FindShown("POPUP_BID"));
}

TEST(TableOptions, WhoThinksForTooLongIsTold) {
    TablePlayer player(3, "");
    player.PlayUntil([&] { return player.Table().Phase() == GamePhase::PLAYING; });
    // He does nothing in his turn, so the message has to come by itself; 200 leaves time for the
    // others to play first.
    const SceneObject& no = player.WaitFor("POPUP_MESSAGE_TIME_EXPIRED/Button_NO", 200);
    player.Run(0.4);
    player.ClickAt(player.GetWorld().System<Input>().PlaceOnScreen(no)); // the card that he was about to play lay there
    EXPECT_TRUE(player.RunUntil([&] { return player.Shared<RoomModel>().currentRoom == RoomType::LOBBY; }));
    // The message has to outlast the early press and the change to the lobby, where he still has
    // to learn why he is there.
    player.Run(3);
    EXPECT_TRUE(player.FindShown("POPUP_MESSAGE_TIME_EXPIRED"));
}

} // namespace
} // namespace pino
