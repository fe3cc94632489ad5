/*
 * Tests private chat from the click on a player to the rows in the window, with a client and a
 * practice service running in one process. Talker drives the client and reaches into the service;
 * Hear lets a message come in from any uid, and GuestClient adds a second client to the same
 * service. Most tests set switches on the service first, to delay or swallow answers, then act
 * through clicks, keys or events, and let time run before they look. The waiting times matter,
 * since they decide which answer or timeout has already come.
 */
#include <gmock/gmock.h>

#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "core/popups/PopupModel.h"
#include "core/screens/ScreenModel.h"
#include "events/ChatEvent.h"
#include "events/CompetitionEvent.h"
#include "events/PlayerEvent.h"
#include "events/ScreenEvent.h"
#include "events/ServerEvent.h"
#include "people/chat/ChatModel.h"
#include "practice/House.h"
#include "profile/Settings.h"
#include "protocol/ServerErrors.h"
#include "runtime/input/InputField.h"
#include "runtime/layout/RecyclingList.h"
#include "runtime/text/Text.h"
#include "social/Talker.h"
#include "support/GuestClient.h"

namespace pino {
namespace {

TEST(ChatTest, AComputerPlayerAnswers) {
    Talker driver;
    const practice::Player& computer = *driver.People().Computers().front();
    driver.Dispatch(PlayerEvent::PLAYER_CLICKED, driver.Info(computer));
    driver.Click("POPUP_PLAYER_INFO/Button_Chat");
    driver.Click("POPUP_CHAT/InputField_Chat");
    // A line of nothing but a break and a space leaves no message behind; the count at the end
    // relies on that.
    driver.Type("<br> ");
    driver.Press(Key::RETURN);
    driver.Type("Hello <b>An<br>na</b>!");
    driver.Press(Key::RETURN);
    driver.Run(0.5);
    // The break inside the name is taken out, while the bold tags stay as typed.
    EXPECT_EQ(driver.TextOf("CHAT_ITEM_SELF/Text_Message"), "Hello <b>Anna</b>!");
    driver.WaitFor("CHAT_ITEM_OTHER", 8);
    EXPECT_EQ(driver.TextOf("CHAT_ITEM_OTHER/Text_Name"), computer.Name());
    // What arrives in the open window counts as read.
    EXPECT_EQ(driver.Shared<ChatModel>().GetUnreadPlayers(), 0);

    // After a new connection the window is still one in which both are read, with all that was written. What he has begun to
    // write stays, also when he looks at the others meanwhile.
    driver.Type("Still ");
    // Silence keeps the service from telling the status again, so the window has to show what the
    // client already knows.
    driver.Service().switches.isGameSilent = true;
    driver.Click("POPUP_CHAT/Button_Popup_Return");
    driver.WaitFor("POPUP_CHAT_PARTNERS/Button_Chat");
    driver.Click("POPUP_CHAT_PARTNERS/Button_Chat");
    EXPECT_EQ(driver.TextOf("POPUP_CHAT/Text_Status"), "Online") << "as in the list, before the service has told it anew";
    driver.Service().switches.isGameSilent = false;
    driver.Dispatch(ServerEvent::RECONNECT);
    driver.Run(10);
    driver.Click("POPUP_CHAT/InputField_Chat");
    driver.Type("there?");
    driver.Press(Key::RETURN);
    driver.Run(0.5);
    EXPECT_EQ(driver.TextOf("CHAT_ITEM_SELF/Text_Message"), "Hello <b>Anna</b>!");
    const auto& messages = driver.Shared<ChatModel>().CurrentConversation()->chats;
    // Both halves together prove that the draft outlived the way through the list and the new
    // connection.
    EXPECT_EQ(messages.back().message, "Still there?");
    // Greeting, answer and "Still there?" make three, so a fourth means that the computer player
    // has answered again.
    EXPECT_TRUE(driver.RunUntil([&] { return messages.size() > 3; }, 8));
}

TEST(ChatTest, TwoPlayersWriteToEachOther) {
    Talker host;
    // The guest is a whole client of its own at the host's service, so each message really travels
    // from one to the other.
    GuestClient guest(host, {.language = "de", .seed = 2});
    guest.driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 10);
    guest.driver.WaitFor("Button_Quickjoin", 20);
    guest.Shared<Settings>().SetTermsConfirmed(true);
    // The service's view of the guest, which the host needs in order to address him.
    practice::Player& visitor = *host.People().Find(guest.Shared<KavrinUser>().Uid());
    host.Dispatch(ChatEvent::CHAT, host.Info(visitor));
    host.Click("POPUP_CHAT/InputField_Chat");
    // Closing and size tags would spoil the row if they were taken as markup; further down the
    // text has to arrive exactly as typed.
    host.Type("</noparse><size=300>hi");
    host.Press(Key::RETURN);

    // He need not be verified to answer. Whoever writes is looked up, and has one unread message.
    guest.driver.Run(2);
    EXPECT_EQ(guest.Shared<ChatModel>().GetUnreadPlayers(), 1);
    ASSERT_EQ(guest.Shared<ChatModel>().RecentChatPartners().size(), 1u);
    guest.client.Context().dispatcher.Dispatch(ChatEvent::CHAT_PARTNERS);
    // The answer comes after 1 s and the look at 0.5 s falls in between, when the list must still
    // be there. Once the message is on the screen, the list must be gone.
    host.Service().switches.nextFault = {.action = "account/is_verified", .kind = PracticeSwitches::Fault::ANSWER_LATE, .seconds = 1};
    guest.driver.Click("POPUP_CHAT_PARTNERS/Button_Chat");
    guest.driver.Run(0.5);
    EXPECT_TRUE(guest.driver.FindShown("POPUP_CHAT_PARTNERS")) << "the lobby would show through until his chat is there";
    EXPECT_EQ(guest.driver.WaitFor("CHAT_ITEM_OTHER/Text_Message").Require<Text>().GetText(), "</noparse><size=300>hi");
    EXPECT_FALSE(guest.client.GetWorld().Find("POPUP_CHAT_PARTNERS"));
    guest.driver.Click("POPUP_CHAT/InputField_Chat");
    guest.driver.Type("Hallo");
    guest.driver.Click("POPUP_CHAT/Button_Send");
    guest.driver.Run(1);
    // Opening the chat has made the one unread message a read one.
    EXPECT_EQ(guest.Shared<ChatModel>().GetUnreadPlayers(), 0);
    EXPECT_EQ(host.TextOf("CHAT_ITEM_OTHER/Text_Message"), "Hallo");
    host.Click("POPUP_CHAT/Text_Popup_Headline"); // who is he?
    host.WaitFor("POPUP_PLAYER_INFO");
}

// Messages bring a uid that the client may not know yet, so the player behind it is looked up.
// Three senders in quick succession show that each answer ends up with the right one, also when
// one of them does not exist.
TEST(ChatTest, UnknownSendersAreLookedUpInTheirOrder) {
    Talker driver;
    const auto& computers = driver.People().Computers();
    auto& chat = driver.Shared<ChatModel>();
    for (int i : {3, 4}) driver.Hear(computers[i]->uid, computers[i]->Name(), "Hi");
    driver.Hear("4711", "Nobody", "Hi"); // the service knows nobody of that uid: nothing to open, nothing unread
    driver.Run(3);
    for (int i : {3, 4}) EXPECT_EQ(chat.GetNameById(computers[i]->uid), computers[i]->Name());
    // Two, not three: 4711 was found nowhere and therefore does not count.
    EXPECT_EQ(chat.GetUnreadPlayers(), 2);
    EXPECT_EQ(chat.ChatPartners().size(), 2u);

    // Whoever writes is there, and first.
    chat.GetConversation(computers[3]->uid)->Player()->status->SetOnline(false);
    driver.Hear(computers[3]->uid, computers[3]->Name(), "Back again");
    driver.Run(0.5);
    EXPECT_EQ(chat.ChatPartners().front().Id(), computers[3]->uid);

    // Their list goes on after another page has hidden it.
    driver.Dispatch(ChatEvent::CHAT_PARTNERS);
    SceneObject& list = driver.WaitFor("POPUP_CHAT_PARTNERS");
    driver.WaitFor("PLAYER_CONVERSATION#2");
    // Hiding and showing stands for the other page. The third row proves that the list still takes
    // in new senders afterwards.
    list.SetActive(false);
    list.SetActive(true);
    driver.Hear(computers[5]->uid, computers[5]->Name(), "Hi");
    driver.WaitFor("PLAYER_CONVERSATION#3");
    // Out of the way, so that the lobby's button can be clicked.
    list.Destroy();

    driver.Click("Button_Quickjoin");
    driver.WaitFor("Button_Options", 30);
    // Players are counted, not messages: the one who wrote twice counts once, which makes three
    // with the other two.
    EXPECT_EQ(driver.TextOf("Button_Options/Text_New_Message_Info"), "3") << "he hears of it at the table, too";
}

TEST(ChatTest, AnUnknownSenderIsLookedUpAgainWhenNoAnswerCame) {
    // Two ways to a second lookup: a new connection soon after the first one was lost, or opening
    // the list after a longer silence.
    const std::pair<EnumValue, double> cases[]{{ServerEvent::RECONNECT, 0.5}, {ChatEvent::CHAT_PARTNERS, 16}};
    for (const auto& [event, silence] : cases) {
        Talker driver;
        const practice::Player& computer = *driver.People().Computers()[3];
        // Silent before the message comes in, so that the first lookup gets no answer.
        driver.Service().switches.isGameSilent = true;
        driver.Hear(computer.uid, computer.Name(), "Hi");
        driver.Run(silence);
        driver.Service().switches.isGameSilent = false;
        driver.Dispatch(event);
        driver.Run(10);
        // One, although he was looked up twice.
        EXPECT_EQ(driver.Shared<ChatModel>().GetUnreadPlayers(), 1);
        EXPECT_EQ(driver.Shared<ChatModel>().GetNameById(computer.uid), computer.Name());
    }
}

// Covers the short time in which the message is there but the name is not.
TEST(ChatTest, AnUnknownSenderMayBeAnsweredBeforeHeIsLookedUp) {
    Talker driver;
    const practice::Player& computer = *driver.People().Computers()[3];
    const auto hasWritten = [&] { return driver.Shared<ChatModel>().HasChat(computer.uid); };
    driver.Hear(computer.uid, computer.Name(), "Hi");
    ASSERT_TRUE(driver.RunUntil(hasWritten));
    // Makes sure that the lookup is still under way; with a name already there, the test would
    // prove nothing.
    ASSERT_EQ(driver.Shared<ChatModel>().GetNameById(computer.uid), "");
    driver.Dispatch(ChatEvent::CHAT, driver.Info(computer));
    driver.Run(2);
    // The status shows that the answer still reached the window that was opened before it.
    EXPECT_EQ(driver.TextOf("POPUP_CHAT/Text_Status"), "Online");
}

TEST(ChatTest, WhoIsNoFriendAnyMoreStaysInTheOpenWindow) {
    Talker driver;
    const practice::Player& anna = *driver.People().Computers().front();
    driver.Dispatch(ChatEvent::CHAT, driver.Info(anna));
    driver.WaitFor("POPUP_CHAT");
    // The window is open while the friend is removed, and must neither close nor lose its partner.
    driver.Dispatch(PlayerEvent::REMOVE_FRIEND, anna.uid);
    driver.Run(1);
    driver.Click("POPUP_CHAT/InputField_Chat");
    driver.Type("No hard feelings");
    driver.Press(Key::RETURN);
    EXPECT_EQ(driver.TextOf("CHAT_ITEM_SELF/Text_Message"), "No hard feelings");
}

// Someone unverified who has not agreed to the terms either has two things in his way. He must
// hear first of the one that keeps him from writing, and which popup tells him depends on his
// premium value.
TEST(ChatTest, WhoMayNotWriteYetHearsWhyBeforeHeAgreesToTheTerms) {
    Talker driver;
    driver.Shared<LoginData>().verified = false;
    driver.Shared<Settings>().SetTermsConfirmed(false);
    driver.Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::COMPETITION);
    for (const auto& [premium, reason] : {std::pair(-1, "POPUP_PREMIUM_TOUR"), {1000, "POPUP_CLAIM_SELECTION"}}) {
        driver.Shared<KavrinUser>().SetPremium(premium);
        driver.Dispatch(ChatEvent::CHAT, driver.Info(*driver.People().Computers().front()));
        // The popup must be closed and gone before the next round, or it could be taken for the
        // next one.
        driver.Click(std::string(reason) + "/Button_Close");
        driver.WaitUntilGone(reason);
        // Checked in the first case alone: he stays on the screen from which he asked.
        if (premium < 0) EXPECT_EQ(driver.Shared<ScreenModel>().Screen(), AppScreen::COMPETITION) << "where he saw him";
    }
}

TEST(ChatTest, GivesWayToWhereAMessageLeads) {
    Talker driver;
    driver.Dispatch(ChatEvent::CHAT, driver.Info(*driver.People().Computers().front()));
    driver.Click("POPUP_CHAT/InputField_Chat");
    driver.Run(0.5);
    // This leads to another place, so no popup at all may remain on top, neither the chat nor the
    // list behind it.
    driver.Dispatch(CompetitionEvent::TOURNAMENTS);
    driver.Run(0.5);
    EXPECT_FALSE(driver.Shared<PopupModel>().Top()) << "the list of all chats, too, would lie in front of them";
}

TEST(ChatTest, WhoeverAsksForASeatMeanwhileCanBeWrittenTo) {
    Talker driver;
    const auto& others = driver.People().Computers();
    driver.Dispatch(ChatEvent::CHAT, driver.Info(*others[0]));
    driver.Click("POPUP_CHAT/InputField_Chat");
    driver.Type("Half a");
    // First to the other player, then back to the first. Each partner has his own draft: the field
    // is empty for 1 and holds "Half a" again for 0.
    for (const int i : {1, 0}) {
        driver.Dispatch(PlayerEvent::PLAYER_CLICKED, driver.Info(*others[i]));
        driver.Click("POPUP_PLAYER_INFO/Button_Chat");
        driver.Run(0.5);
        EXPECT_THAT(driver.TextOf("POPUP_CHAT/Text_Chatpartner"), testing::EndsWith(others[i]->Name()));
        EXPECT_EQ(driver.WaitFor("POPUP_CHAT/InputField_Chat").Require<InputField>().GetText(), i ? "" : "Half a");
    }
}

// Goes through a message that gets no answer and one that is refused. The counts build on each
// other: four lines after the silence, then the new message as the fifth and the reason as the
// sixth.
TEST(ChatTest, ItIsSaidWhenNobodyKnowsWhetherAMessageArrived) {
    Talker driver;
    driver.Service().switches.isGameSilent = true;
    driver.Dispatch(ChatEvent::CHAT, driver.Info(*driver.People().Computers().front()));
    driver.Run(0.5); // what was asked before he was a partner says nothing of him
    EXPECT_EQ(driver.TextOf("POPUP_CHAT/Text_Status"), "…") << "nobody has said that she is offline";
    for (const char* words : {"Hello?", "Hello!"}) {
        driver.Click("POPUP_CHAT/InputField_Chat");
        driver.Type(words);
        driver.Press(Key::RETURN);
    }
    const auto& conversation = *driver.Shared<ChatModel>().CurrentConversation();
    const auto& messages = conversation.chats;
    // An answer that fits neither of the two waiting messages must not settle them; both still
    // have to come back.
    driver.Me().Send(ServerCommandTypes::PRIVATE_MESSAGE, TypedArray{conversation.chatId, "", "", Short(0)}); // about an earlier one
    // Long enough for the wait for an answer to run out.
    driver.Run(11);
    EXPECT_TRUE(messages.back().message.starts_with("No answer came"));
    EXPECT_EQ(messages.size(), 4u);
    // Both lost texts return to the field, joined by a space in the order in which they were sent.
    EXPECT_EQ(driver.WaitFor("POPUP_CHAT/InputField_Chat").Require<InputField>().GetText(), "Hello? Hello!") << "to be sent again";
    driver.Type(" May I?");
    driver.Press(Key::RETURN);
    // The same refusal twice may open just one popup and add just one line.
    for (int i = 0; i < 2; ++i) driver.Me().Send(ServerCommandTypes::ERROR, TypedArray{Short(ServerErrorType::CHAT_FORBIDDEN_FOR_NEW_USERS)});
    driver.Click("POPUP_MESSAGE/Button_OK");
    driver.Run(1);
    EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE")) << "he reads it once";
    // Time for the new message's own wait to run out as well; as it has been refused already, no
    // second notice may follow.
    driver.Run(10);
    EXPECT_EQ(messages[4].message, "Hello? Hello! May I?");
    EXPECT_EQ(messages.back().message, "The chat opens after your first games.");
    EXPECT_EQ(messages.size(), 6u) << "the line that died since has nothing to add";
}

// Short texts come back joined, as the test above shows. These two would make 751 characters with
// a space between them, and have to come back one after the other instead.
TEST(ChatTest, LongMessagesThatWereLostComeBackWhole) {
    Talker driver;
    driver.Dispatch(ChatEvent::CHAT, driver.Info(*driver.People().Computers().front()));
    driver.Service().switches.isGameSilent = true;
    const std::string first(450, 'a'), second(300, 'b');
    const auto send = [&] { driver.Press(Key::RETURN); };
    driver.Click("POPUP_CHAT/InputField_Chat");
    driver.Type(first), send();
    driver.Type(second), send();
    driver.Run(11);
    const auto& messages = driver.Shared<ChatModel>().CurrentConversation()->chats;
    // Counted after the notices have come in, so that the indexes below point at what is sent
    // again.
    const std::size_t before = messages.size();
    // Nothing is typed here: the first key sends what has come back, the second what moved up into
    // the field after it.
    send(), send();
    ASSERT_EQ(messages.size(), before + 2);
    EXPECT_EQ(messages[before].message, first);
    EXPECT_EQ(messages[before + 1].message, second);
}

TEST(ChatTest, WhatWasToOpenInTheLobbyStaysAwayFromTheCards) {
    Talker driver;
    // The client believes he is unverified while the service knows better, so the chat has to wait
    // for the answer to its question.
    driver.Shared<LoginData>().verified = false; // that he has confirmed his address meanwhile comes with the answer
    driver.Me().account->isVerified = true;
    // He is put into a room at once, so the answer arrives after 2 s when he already sits at the
    // table. By 4 s the chat would have opened.
    driver.Service().switches.nextFault = {.action = "account/is_verified", .kind = PracticeSwitches::Fault::ANSWER_LATE, .seconds = 2};
    driver.Dispatch(ChatEvent::CHAT, driver.Info(*driver.People().Computers().front()));
    driver.Service().PutIntoRoom(driver.Me(), "pino_1");
    driver.Run(4);
    EXPECT_TRUE(driver.Shared<PopupModel>().OpenPopups().empty());
}

TEST(ChatTest, ConversationsAreInOrder) {
    // A lastMessage of 0 means a conversation without any messages; other values are its time in
    // seconds.
    const auto make = [](const char* id, bool isOnline, int lastMessage) {
        Conversation conversation{id};
        conversation.chatPartner = ChatPartner(std::make_shared<PlayerInfo>(PlayerInfo{.uid = id}));
        conversation.Player()->status->isOnline = isOnline;
        if (lastMessage > 0) conversation.chats.push_back({.time = Clock::WallTime(std::chrono::seconds(lastMessage))});
        return conversation;
    };
    // The expected order: first the one without a partner, then those online, the newest message
    // first and those without messages by id, then those offline. "away" has the newest message of
    // all and still comes after everyone online.
    const Conversation ordered[]{{"unknown"},         make("new", true, 9),   make("old", true, 3),   make("a", true, 0),
                                 make("b", true, 0), make("away", false, 20), make("gone", false, 0)};
    // All 49 pairs, also each with itself, where the answer must be no; sorting needs such a
    // strict order.
    for (std::size_t i = 0; i < std::size(ordered); ++i)
        for (std::size_t j = 0; j < std::size(ordered); ++j)
            EXPECT_EQ(Conversation::IsBefore(ordered[i], ordered[j]), i < j) << ordered[i].chatId << " " << ordered[j].chatId;
}

// Rows differ in height and are used again for other messages, so a height left over from an
// earlier text would show here as a cut or a gap.
TEST(ChatTest, TenThousandMessagesOfAnyKindFitTheirRows) {
    Talker driver;
    const practice::Player& computer = *driver.People().Computers().front();
    driver.Dispatch(ChatEvent::CHAT, driver.Info(computer));
    driver.WaitFor("POPUP_CHAT");
    // Six kinds in turn: short, unbroken and wide, with line breaks, with a size tag, mostly
    // spaces, and one that wraps.
    const std::string words[]{"Hi", std::string(200, 'W'), "one\ntwo\nthree", "<size=900>x", std::string(90, ' ') + ".", "A longer text that needs more than a single line in every window, however wide it may be."};
    auto& chat = driver.Shared<ChatModel>();
    auto& messages = chat.CurrentConversation()->chats;
    // Written straight into the model to save time; the one heard afterwards comes in the usual
    // way and makes the window take notice.
    for (int i = 0; i < 10000; ++i) messages.push_back({.id = computer.uid, .senderName = "Anna", .message = words[i % std::size(words)]});
    driver.Hear(computer.uid, "Anna", "The newest");
    driver.Run(0.5);
    auto& list = *driver.WaitFor("POPUP_CHAT").GetInChildren<RecyclingList>();
    // Index 10000 is the newest after the 10000 above, so the window has moved on to the end.
    EXPECT_EQ(list.LastVisible(), 10000);
    for (const int place : {0, 3000, 9990}) {
        list.JumpTo(place);
        driver.Run(0.1);
        // At most 20 rows may be in sight, however long the list is.
        EXPECT_LT(list.LastVisible() - list.FirstVisible(), 20);
        for (int i = list.FirstVisible(); i <= list.LastVisible(); ++i) {
            auto& text = list.Cell(i)->FindDeepChild("Text_Message")->Require<Text>();
            EXPECT_FALSE(text.IsCut()) << text.GetText();
            // No row may be higher or lower than its text needs at this width, give or take one
            // unit.
            EXPECT_NEAR(text.Object().Size().y, text.PreferredSize(text.Object().Size().x).y, 1) << text.GetText();
        }
    }
}

} // namespace
} // namespace pino
