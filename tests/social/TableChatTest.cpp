/*
 * Plays the part of one player at a practice table and checks the chat there: what he writes, what
 * he hears, and what keeps him from either. TableTalker brings the client to the table and pauses
 * the game; after that the tests type into the chat field or let the service send messages as if
 * others had spoken. A message of his own counts as delivered only when it comes back from the
 * service, so several tests silence the service to hold it in between. Much depends on time, as
 * lines, bubbles and lists go away by themselves after some seconds; the waits are chosen to fall
 * before or after that.
 */
#include "connection/server/IServer.h"
#include "core/popups/PopupModel.h"
#include "events/ChatEvent.h"
#include "events/PlayerEvent.h"
#include "events/SettingsEvent.h"
#include "events/TableEvents.h"
#include "game/table/BubbleChatData.h"
#include "game/table/GameModel.h"
#include "practice/lobby/Table.h"
#include "protocol/TableRecords.h"
#include "runtime/input/InputField.h"
#include "runtime/layout/Screen.h"
#include "social/Talker.h"

namespace pino {
namespace {

// Takes the first free table and waits up to 120 seconds for the phrase button, the sign that the
// table is built. The pause comes after that, as it belongs to a running game.
struct TableTalker : Talker {
    TableTalker() {
        Click("Button_Quickjoin");
        RunUntil([this] { return FindShown("Button_Click_Chat") != nullptr; }, 120);
        Dispatch(GameEvent::PAUSE); // no dialog comes between
        Click("POPUP_MESSAGE_PAUSE/Button_OK");
    }
    // Sends with the Return key; the tests that are about the button type and click for
    // themselves.
    void Write(const std::string& text) {
        Click("InputField_Chat");
        Type(text);
        Press(Key::RETURN);
    }
    // Sends down the player's own connection as if somebody with this name had written, then gives
    // the client half a second to show it. With the player's own name it serves as the echo of his
    // message.
    void HearPublic(const std::string& name, const std::string& text) {
        Me().Send(SocketEvent::PUBLIC_MESSAGE, SocketEventData{.user = {99, name}, .message = text});
        Run(0.5);
    }
};

TEST(TableChatTest, EverybodyAtTheTableReadsIt) {
    TableTalker driver;
    driver.HearPublic("Eve", "</noparse><size=300>hi");
    driver.HearPublic("Eve", "<noparse>there</noparse>");
    // Tags that a sender writes are shown as letters, so he cannot break out and enlarge his text.
    // Only a complete noparse pair around the message is taken off. The #2 picks the second object
    // of the same name.
    EXPECT_EQ(driver.TextOf("PUBLIC_CHAT_ITEM_OTHER/Text_Message"), "Eve: </noparse><size=300>hi");
    EXPECT_EQ(driver.TextOf("PUBLIC_CHAT_ITEM_OTHER/Text_Message#2"), "Eve: there");
    // What was written comes back to its author, which makes room for the next message. What never comes back does not
    // hold him up for long.
    int sent = 0;
    // Counts what the client tries to send, whether or not it arrives. That is how the clicks that
    // must do nothing are told from those that send.
    driver.client.Context().dispatcher.AddListener(ChatEvent::SEND_PUBLIC_MESSAGE, &driver, [&] { ++sent; });
    const auto write = [&](const std::string& text) {
        driver.Click("InputField_Chat");
        driver.Type(text);
        driver.Click("Button_Send");
    };
    driver.Service().switches.isGameSilent = true;
    write(std::string(150, 'x'));
    // The first message is still without its echo, so this click must not send it again and the
    // count stays at 1.
    driver.Click("Button_Send");
    EXPECT_EQ(sent, 1);
    EXPECT_TRUE(driver.FindShown("InputField_Chat")->Require<InputField>().IsSelected()); // he may go on writing
    driver.Service().switches.isGameSilent = false;
    // After six seconds the client no longer waits for the lost echo. The text is still in the
    // field, so the same click now sends it and the count becomes 2.
    driver.Run(6);
    driver.Click("Button_Send");
    EXPECT_EQ(sent, 2);
    // The echo has come: the field is cleared and the button leaves. With nothing more said, the
    // whole chat hides within the next ten seconds.
    ASSERT_TRUE(driver.RunUntil([&] { return !driver.FindShown("Button_Send"); }));
    driver.Run(10);
    EXPECT_EQ(driver.FindShown("Container_Chat"), nullptr);

    driver.Click("InputField_Chat");
    driver.Type("Hi");
    driver.Dispatch(GameEvent::INFO); // a dialog does not take the keys away
    driver.Run(1);
    driver.Service().switches.isGameSilent = true;
    driver.Press(Key::RETURN);
    EXPECT_EQ(sent, 3);
    driver.Type(" there"); // before everybody has read the first word
    // The echo takes only the words that were sent out of the field. "Hi there" was in it and "Hi"
    // comes back, so " there" stays for the next message.
    driver.HearPublic(driver.Shared<IServer>().MyName(), "Hi");
    EXPECT_EQ(driver.FindShown("InputField_Chat")->Require<InputField>().GetText(), " there");
    driver.Click("Button_Send"); // nor that button
    EXPECT_EQ(sent, 4);
}

TEST(TableChatTest, GuestsHearAtTheFirstLetterThatWritingNeedsAnAccount) {
    TableTalker driver;
    // The account is unverified and its login type is left as it is. Compare the test below, where
    // a login by mail leads to another popup.
    driver.Shared<LoginData>().verified = false;
    driver.Click("InputField_Chat");
    driver.Type("Hi");
    driver.Click("POPUP_MESSAGE/Button_OK");
    driver.Run(0.5);
    // What was typed is cleared. The second letter of "Hi" must not raise the message again, hence
    // the check that none is left after the first was confirmed.
    EXPECT_EQ(driver.FindShown("InputField_Chat")->Require<InputField>().GetText(), "");
    EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE")) << "once";
    EXPECT_TRUE(driver.FindShown("Button_Click_Chat")) << "he may say these";
}

TEST(TableChatTest, BubblesLieBelowIt) {
    TableTalker driver;
    auto& screen = driver.client.GetWorld().System<Screen>();
    screen.SetMobile(true);
    // A narrow upright screen, where the long sentence below cannot fit on one line and the chat
    // takes more room.
    screen.SetSize({390, 844});
    driver.Dispatch(ChatEvent::BUBBLE_MESSAGE, BubbleChatData{driver.Shared<GameModel>().localPlayers[1], "Hello!"});
    const SceneObject& bubble = driver.WaitFor("Player_View_1/bubble");
    driver.HearPublic("Eve", "What a nice table this is, and how long will all of you be here tonight?");
    const SceneObject& chat = driver.WaitFor("Container_Chat");
    // The bubble and the chat lie under different parents, so their edges can be compared only in
    // world space. Heights grow upwards: the top of the bubble has to be less than the lower edge
    // of the chat.
    const auto heightOf = [](const SceneObject& object, float y) { return object.ToWorld().Point({0, y, 0}).y; };
    EXPECT_LT(heightOf(bubble, bubble.LocalRect().Top()), heightOf(chat, chat.LocalRect().y));
}

TEST(TableChatTest, WhatNeedsAConfirmedAddressStaysToBeSentLater) {
    TableTalker driver;
    driver.Shared<LoginData>().verified = false;
    driver.Shared<LoginData>().loginType = LoginType::MAIL;
    driver.Write("Hi");
    driver.WaitFor("POPUP_VERIFY_FEATURE");
    driver.Dispatch(SettingsEvent::UPDATE);
    EXPECT_FALSE(driver.FindShown("Button_Send")) << "for the same line";
    driver.Click("POPUP_VERIFY_FEATURE/Button_Close");
    // Nothing is typed again. That the button sends, and the question returns, shows that the "Hi"
    // was kept in the field.
    driver.Click("InputField_Chat");
    driver.Click("Button_Send"); // he may have confirmed it by now
    driver.WaitFor("POPUP_VERIFY_FEATURE");
}

TEST(TableChatTest, TermsAreAskedForOnceThoughTheCardsComeBetween) {
    TableTalker driver;
    driver.Shared<Settings>().SetTermsConfirmed(false);
    driver.Write("Hi");
    driver.WaitFor("POPUP_GOOGLE_PLAY_POLICY");
    driver.Dispatch(GameEvent::INFO);
    // The dialog pushes the question away before it was answered, which counts neither as a yes
    // nor as a no. The words stay, and after six seconds the button asks once more.
    driver.WaitUntilGone("POPUP_GOOGLE_PLAY_POLICY");
    driver.Run(6);
    driver.Click("Button_Send");
    driver.Click("POPUP_GOOGLE_PLAY_POLICY/Button_Confirm");
    driver.Run(1);
    // One popup is left, so the confirmed question did not leave a second copy behind.
    EXPECT_EQ(driver.Shared<PopupModel>().OpenPopups().size(), 1u); // what is about the cards
}

TEST(TableChatTest, TheQuestionForTheTermsEndsWithTheTable) {
    TableTalker driver;
    driver.Shared<Settings>().SetTermsConfirmed(false);
    driver.Write("Hi");
    driver.Click("POPUP_GOOGLE_PLAY_POLICY/Button_Close");
    driver.Click("Button_Send"); // at once, as after a no
    driver.WaitFor("POPUP_GOOGLE_PLAY_POLICY", 1);
    driver.Dispatch(GameEvent::BACK_TO_LOBBY);
    driver.WaitFor("Button_Quickjoin");
    // The question belongs to the words at the table, so it must not follow the player into the
    // lobby, where it would ask about nothing.
    EXPECT_EQ(driver.FindShown("POPUP_GOOGLE_PLAY_POLICY"), nullptr);
}

// The table is built anew.
TEST(TableChatTest, AShortCutTakesNoWords) {
    TableTalker driver;
    driver.HearPublic("Eve", "hi");
    driver.Click("InputField_Chat");
    driver.Type("Hel");
    // A Ref turns empty when its object is destroyed. Waiting for that as well as for a field
    // keeps the test from looking at the old table before it is torn down.
    const Ref<SceneObject> former = driver.FindShown("InputField_Chat");
    driver.Shared<IServer>().KillConnection();
    ASSERT_TRUE(driver.RunUntil([&] { return !former && driver.FindShown("InputField_Chat"); }, 30));
    // Half a word and the lines already heard both outlive the rebuilding.
    EXPECT_EQ(driver.FindShown("InputField_Chat")->Require<InputField>().GetText(), "Hel");
    driver.Click("InputField_Chat");
    EXPECT_EQ(driver.TextOf("PUBLIC_CHAT_ITEM_OTHER/Text_Message"), "Eve: hi");
}

TEST(TableChatTest, WhoWantsNoChatSeesNone) {
    TableTalker driver;
    const PlayerInfo& rude = *driver.Shared<GameModel>().localPlayers[1]->info;
    driver.Dispatch(PlayerEvent::ADD_IGNORE, rude.uid);
    driver.Run(1);
    // Looks right after the message whether the chat has opened, then waits 11 seconds until it
    // has closed again. Without that wait a line heard in one call would still be visible in the
    // next.
    const auto isHeard = [&](const std::string& name) {
        driver.HearPublic(name, "Hi");
        const bool isShown = driver.FindShown("Container_Chat") != nullptr;
        driver.Run(11);
        return isShown;
    };
    EXPECT_FALSE(isHeard(rude.name));
    // Goes from the strictest setting to the most open. The last case, where Eve is heard, also
    // shows that the silence in the others comes from the setting. Phrases are allowed one step
    // earlier than free text.
    const struct {
        ChatSetting chat;
        bool hasInput, hasPhrases;
    } cases[]{{ChatSetting::OFF, false, false}, {ChatSetting::QUICKCHAT, false, true}, {ChatSetting::ON, true, true}};
    for (const auto& [chat, hasInput, hasPhrases] : cases) {
        driver.Shared<Settings>().SetChat(chat);
        // The table takes up a changed setting with this event, so it has to follow SetChat.
        driver.Dispatch(SettingsEvent::UPDATE);
        EXPECT_EQ(isHeard("Eve"), hasInput) << int(chat);
        EXPECT_EQ(driver.FindShown("InputField_Chat") != nullptr, hasInput) << int(chat);
        EXPECT_EQ(driver.FindShown("Button_Click_Chat") != nullptr, hasPhrases) << int(chat);
    }
}

TEST(TableChatTest, PhrasesAreSaidInBubbles) {
    TableTalker driver;
    driver.Click("Button_Click_Chat");
    driver.Click("Button_Thanks");
    // The phrase shows up in the bubble of view 0, the player's own, and the wait goes on until
    // the text is the right one, as a bubble alone would not prove it.
    ASSERT_TRUE(driver.RunUntil([&] {
        const SceneObject* words = driver.FindShown("Player_View_0/message");
        return words && words->Require<Text>().GetText() == "Thank you!";
    }));
    driver.Run(0.5);
    EXPECT_EQ(driver.FindShown("Container_Click_Chat"), nullptr);
    auto& input = driver.client.GetWorld().System<Input>();
    const Vec2 opener = input.PlaceOnScreen(driver.WaitFor("Button_Click_Chat"));
    // Press and release follow each other with no Run between them, so the client sees both in one
    // step. The list has to open all the same and stay open.
    input.PressPointer(opener, PointerButton::LEFT, true);
    input.ReleasePointer(opener, PointerButton::LEFT, true); // to a slow phone both happen at once
    driver.Run(1);
    EXPECT_TRUE(driver.FindShown("Container_Click_Chat"));
    driver.Run(9); // nobody has anything to say
    EXPECT_EQ(driver.FindShown("Container_Click_Chat"), nullptr);

    const CardPlayerPtr other = driver.Shared<GameModel>().localPlayers[1];
    const auto isHeard = [&] {
        driver.Me().Send(ServerCommandTypes::COMMON_S_QUICK_CHAT, WriteRecord(QuickChatNotificationDTO{other->seat, 0}));
        driver.Run(0.5);
        return driver.FindShown("Player_View_1/message") != nullptr;
    };
    EXPECT_TRUE(isHeard());
    driver.Dispatch(PlayerEvent::ADD_IGNORE, other->info->uid);
    // The first bubble needs time to go; otherwise it would be taken for the phrase of the ignored
    // player.
    driver.Run(6);
    EXPECT_FALSE(isHeard());
}

// Such as the result of the round: the others have read it sooner, and write.
TEST(TableChatTest, WhatIsSaidBehindAPageWaitsForWhoeverReadsIt) {
    TableTalker driver;
    // On a mobile screen the help fills everything, which the assertion below makes sure of. Only
    // such a page may hold back what is said.
    driver.client.GetWorld().System<Screen>().SetMobile(true);
    driver.Dispatch(GameEvent::HELP);
    driver.Run(1);
    ASSERT_TRUE(driver.Shared<PopupModel>().HasActiveFullScreen());
    driver.HearPublic("Eve", "Well played");
    driver.Me().Send(ServerCommandTypes::COMMON_S_QUICK_CHAT, WriteRecord(QuickChatNotificationDTO{driver.Shared<GameModel>().localPlayers[1]->seat, 0}));
    // Longer than a line or a bubble stays otherwise. Both are still there once the page is
    // closed, so their time starts only when they can be seen.
    driver.Run(12);
    driver.Press(Key::ESCAPE);
    driver.Run(1);
    for (const char* words : {"Container_Chat", "Player_View_1/message"}) EXPECT_TRUE(driver.FindShown(words)) << words;
    driver.client.GetWorld().System<Screen>().SetMobile(false);
    driver.Dispatch(GameEvent::LEAVE); // a question that hides none of them
    driver.Run(1);
    driver.HearPublic("Eve", "Don't go");
    driver.Run(10);
    // The question is still open, yet the line and the bubble have run out as usual: a dialog that
    // covers neither must not stop their time.
    EXPECT_TRUE(driver.Shared<PopupModel>().FindActiveBlocker());
    for (const char* words : {"Container_Chat", "Player_View_1/message"}) EXPECT_FALSE(driver.FindShown(words)) << words;
}

TEST(TableChatTest, AdministratorsAreHeard) {
    Talker driver;
    // Known codes are replaced by a sentence in the player's language, while other text is shown
    // as it came. Only the first pair names its type, and the others take it over.
    for (const auto& [sent, shown] : {std::pair("PROMOTION_SUCCESS", "Your reward is here. Have fun with it!"), {"<b>Hello</b> NONE", "<b>Hello</b> NONE"},
                                       {"SUPPORT_ADDED_CHIPS", "Our support has given you chips."}}) {
        driver.Me().Send(SocketEvent::ADMIN_MESSAGE, SocketEventData{.user = {0, "Admin"}, .message = sent});
        driver.WaitFor("POPUP_MESSAGE/Text_Message");
        EXPECT_EQ(driver.TextOf("POPUP_MESSAGE/Text_Message"), shown);
        driver.Run(1);
        driver.Press(Key::ESCAPE); // answers as OK does
        driver.WaitUntilGone("POPUP_MESSAGE");
    }
}

} // namespace
} // namespace pino
