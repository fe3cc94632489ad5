/*
 * Sends reports and letters to the support through a whole client and compares what the player
 * sees with what the practice service has kept in Complaints(). Each test starts a Talker that is
 * already in the lobby, then fills in a form by hand or dispatches the finished data as an event.
 * Where the way to the service is to fail, nextFault or isGameSilent is set before the request
 * leaves, since the request meets whatever is set by then. The later tests follow a letter that
 * fails: it has to come back to its writer, at a moment when he can read it, and to nobody else.
 */
#include "connection/server/IServer.h"
#include "core/assets/Library.h"
#include "core/screens/ScreenModel.h"
#include "events/LobbyButtonEvent.h"
#include "events/PlayerEvent.h"
#include "login/LoginErrors.h"
#include "people/chat/ChatModel.h"
#include "practice/Features.h"
#include "runtime/input/Button.h"
#include "runtime/input/InputField.h"
#include "social/Talker.h"
#include "social/support/SupportForms.h"

namespace pino {
namespace {

TEST(SupportTest, APlayerIsReported) {
    Talker driver;
    driver.Dispatch(PlayerEvent::PLAYER_REPORT_POPUP_REQUESTED, std::string("17"));
    driver.Click("POPUP_REPORT_PLAYER/Button_Blocking");
    driver.WaitUntilGone("POPUP_REPORT_PLAYER");
    driver.Click("POPUP_MESSAGE/Button_OK"); // once the service has it
    // What is kept of the choice is a number written as text: Button_Blocking arrives as "3",
    // beside the uid that the event carried.
    const auto& report = driver.Service().Features().reports.Complaints().back();
    EXPECT_EQ(report.about, "17");
    EXPECT_EQ(report.text, "3");

    // The first message has to be gone, or the check below would find it and take it for an answer
    // to the second report.
    driver.WaitUntilGone("POPUP_MESSAGE");
    driver.Service().switches.isGameSilent = true;
    driver.Dispatch(PlayerEvent::PLAYER_REPORTED, ReportPlayerData{"17", ReportPlayerType::BLOCKING});
    // Five seconds without an answer must show nothing yet, and the next ten must bring the
    // message. So the client may give up between 5 and 15 seconds after the report, neither sooner
    // nor later.
    driver.Run(5);
    EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE"));
    driver.WaitFor("POPUP_MESSAGE", 10); // that no answer came
}

TEST(SupportTest, ALetterGoesOutCompleteOrStaysOpen) {
    Talker driver;
    driver.Dispatch(LobbyButtonEvent::USER_REPORTING_POPUP);
    auto& form = driver.WaitFor("POPUP_USER_REPORTING").Require<UserReportingPopupView>();
    const auto field = [&](const char* name) -> InputField& { return form.Object().FindDeepChild(name)->Require<InputField>(); };
    // A reference to the service's own list, so that later reads see letters which have arrived in
    // the meantime.
    const auto& letters = driver.Service().Features().reports.Complaints();
    // Tries to send and confirms the complaint that follows. It is true only if the service has
    // received nothing and the form is still open. The wait for the message to go keeps the next
    // call from clicking on the old one.
    const auto isRefused = [&] {
        driver.Click("POPUP_USER_REPORTING/Button_Send");
        driver.Click("POPUP_MESSAGE/Button_OK");
        driver.WaitUntilGone("POPUP_MESSAGE");
        return letters.empty() && driver.FindShown("POPUP_USER_REPORTING");
    };
    field("InputField_Mail").SetText("no address");
    EXPECT_TRUE(isRefused());
    EXPECT_TRUE(field("InputField_Mail").IsSelected()) << "where it is wrong";
    field("InputField_Mail").SetText(" anna @example.org ");
    field("InputField_Body").SetText(std::string(19, 'x'));
    EXPECT_TRUE(isRefused());
    EXPECT_TRUE(field("InputField_Body").IsSelected());
    field("InputField_Body").SetText(std::string(20, 'x'));

    driver.Click("POPUP_USER_REPORTING/Button_Add_Attachment"); // opens the choice of a file
    // The choice needs a moment to open before Escape can close it. The form itself has to survive
    // that key, as it is used by reference from here on.
    driver.Run(0.5);
    driver.Press(Key::ESCAPE);
    // At most three pictures; each row takes its own away.
    for (int i = 0; i < 4; ++i) form.AddScreenshot({Pixels(2, 2), "cards"});
    // Four pictures were added and three rows exist, so the fourth was dropped without harm to the
    // others.
    const auto rows = form.Object().FindDeepChild("Container_Attachment_Prefabs")->Children();
    ASSERT_EQ(rows.size(), 3u);
    // The pictures were all added as "cards"; the second row shows a number after the name, which
    // tells them apart.
    EXPECT_EQ(rows[1]->FindDeepChild("Text_Attachment_Name")->Require<Text>().GetText(), "cards2.png") << "as he knows it";
    // Calls the handler of the first row's own button. Two of the three pictures remain, which is
    // the count that the letter must carry.
    rows[0]->FindDeepChild("Button_Remove")->Require<Button>().onClick.Dispatch();
    driver.Click("POPUP_USER_REPORTING/Button_Send");
    driver.WaitUntilGone("POPUP_USER_REPORTING");
    driver.Click("POPUP_MESSAGE/Button_OK");
    ASSERT_EQ(letters.size(), 1u);
    EXPECT_EQ(letters.back().mail, "anna@example.org");
    EXPECT_EQ(letters.back().pictures, 2);
    // The raw pixels have been encoded by the time they arrive: these four bytes open a PNG. The
    // escape ends before the P, which is no hex digit.
    EXPECT_TRUE(driver.Service().Features().reports.LastPictures().back().starts_with("\x89PNG"));
}

TEST(SupportTest, PicturesHaveTimeToArrive) {
    Talker driver;
    // The answer takes 60 seconds and the click below waits up to 70, so a client that gave up
    // within the minute would fail here. The count of one shows that the letter, with its picture
    // data of 1 << 20 bytes, was not sent a second time meanwhile.
    driver.Service().switches.nextFault = {.action = "support/report", .kind = PracticeSwitches::Fault::ANSWER_LATE, .seconds = 60};
    driver.Dispatch(LobbyButtonEvent::USER_REPORTING_MESSAGE,
                    UserReportingData{.body = "The cards look like this", .mail = "anna@example.org", .screenshots = {{"cards.png", std::string(1 << 20, 'A')}}});
    driver.Click("POPUP_MESSAGE/Button_OK", 70);
    EXPECT_EQ(driver.Service().Features().reports.Complaints().size(), 1u);
}

TEST(SupportTest, ALetterThatComesBackLeavesTheNextOneAlone) {
    Talker driver;
    driver.Service().switches.nextFault = {.action = "support/report", .kind = PracticeSwitches::Fault::REQUEST_LOST};
    driver.Dispatch(LobbyButtonEvent::USER_REPORTING_MESSAGE, UserReportingData{.body = "The first letter", .mail = "anna@example.org"});
    driver.Run(12);
    // Closing this popup ends only the waiting. The lost request still fails later, by which time
    // the player is in the middle of another letter.
    driver.Click("POPUP_LOADING/Button_Popup_Close");
    driver.Dispatch(LobbyButtonEvent::USER_REPORTING_POPUP);
    driver.Click("POPUP_USER_REPORTING/InputField_Body");
    driver.Type("The second letter");
    driver.Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK", 30);
    const auto textOf = [&](const char* field) { return driver.WaitFor(field).Require<InputField>().GetText(); };
    // The returned letter opens in a popup with a name of its own, so both forms exist side by
    // side. Closing the returned one must leave the words typed into the other.
    EXPECT_EQ(textOf("POPUP_USER_REPORTING_RETURNED/InputField_Body"), "The first letter");
    driver.Click("POPUP_USER_REPORTING_RETURNED/Button_Close");
    EXPECT_EQ(textOf("POPUP_USER_REPORTING/InputField_Body"), "The second letter");
}

TEST(SupportTest, WhoLogsInAgainBeforeTheAnswerGetsHisLetterBack) {
    for (const bool isAnotherPlayer : {false, true}) {
        Talker driver;
        driver.Service().switches.nextFault = {.action = "support/report", .kind = PracticeSwitches::Fault::REQUEST_LOST};
        driver.Dispatch(LobbyButtonEvent::USER_REPORTING_MESSAGE, UserReportingData{.body = "My line is bad", .mail = "anna@example.org"});
        // The connection breaks while the letter is still on its way, so its failure becomes known
        // only around the next login.
        driver.Shared<IServer>().KillConnection();
        driver.Click("POPUP_RECONNECT/Button_OK");
        // This makes the login that follows look like that of another player. It has to be changed
        // before the login, while the letter is still held for the former one.
        if (isAnotherPlayer) driver.Shared<ChatModel>().owner = "somebody else";
        driver.Click("POPUP_LOGIN/Button_Anonymous_Login", 10);
        driver.Click("POPUP_SAVE_ACCOUNT/Button_Cancel", 20);
        driver.Run(2);
        // Two bools have to differ: the letter is shown when the player is the same, and not shown
        // when he is another. The two seconds before give it time to appear, without which its
        // absence would prove nothing.
        EXPECT_NE(driver.FindShown("POPUP_USER_REPORTING_RETURNED") != nullptr, isAnotherPlayer);
    }
}

TEST(SupportTest, WhoIsBannedGetsHisLetterBackWithoutALobby) {
    Talker driver;
    ShowBan(driver.client.GetWorld(), nullptr, "lang/message/banned/banned_1", 3600);
    // With the lobby not ready, an answer would be held back, as the next test shows. A banned
    // player may never reach the lobby, so his letter has to come back all the same.
    driver.Shared<ScreenModel>().isLobbyReady = false;
    driver.Service().switches.nextFault = {.action = "support/report", .kind = PracticeSwitches::Fault::REQUEST_LOST};
    driver.Click("POPUP_BANNED/Button_Contact_Support");
    driver.Dispatch(LobbyButtonEvent::USER_REPORTING_MESSAGE, UserReportingData{.body = "Why am I banned?", .mail = "anna@example.org"});
    driver.Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK", 40);
    driver.WaitFor("POPUP_USER_REPORTING_RETURNED");
}

// As all that is asked for in the lobby and answered at the table, with what follows from the answer.
TEST(SupportTest, WhoPlaysWhenTheAnswerComesReadsItInTheLobby) {
    using enum PracticeSwitches::Fault::Kind;
    for (const auto fault : {ANSWER_LATE, ANSWER_LOST}) {
        Talker driver;
        driver.Service().switches.nextFault = {.action = "support/report", .kind = fault, .seconds = 3};
        driver.Dispatch(LobbyButtonEvent::USER_REPORTING_MESSAGE, UserReportingData{.body = "A question about my chips", .mail = "anna@example.org"});
        // A reference into the shared model: writing to it takes the player out of the lobby and
        // back without a round being played.
        bool& isInLobby = driver.Shared<ScreenModel>().isLobbyReady;
        isInLobby = false;
        // Neither the late answer, due after 3 seconds, nor the error for the lost one may show
        // during the whole 40 seconds. Back in the lobby, the one that fits the fault must appear
        // within 10.
        EXPECT_FALSE(driver.RunUntil([&] { return driver.FindShown("POPUP_MESSAGE") || driver.FindShown("POPUP_MESSAGE_BACKEND_ERROR"); }, 40));
        isInLobby = true;
        driver.Click(fault == ANSWER_LATE ? "POPUP_MESSAGE/Button_OK" : "POPUP_MESSAGE_BACKEND_ERROR/Button_OK", 10);
    }
}

TEST(SupportTest, AShortLetterTellsWhoWroteIt) {
    Talker driver;
    auto& form = Library::Make<CustomerSupportMessagePopupView>(TemplateId::POPUP_CUSTOMER_SUPPORT_MESSAGE, driver.client.GetWorld());
    driver.Run(0.5);
    const auto field = [&](const char* name) -> InputField& { return form.Object().FindDeepChild(name)->Require<InputField>(); };
    EXPECT_EQ(field("InputField_UID").GetText(), driver.Me().uid);
    field("InputField_Mail").SetText("anna@example.org ");
    field("InputField_Message").SetText("Wörter, die ankommen sollen.");
    driver.Click("POPUP_CUSTOMER_SUPPORT_MESSAGE/Button_Send");
    driver.WaitUntilGone("POPUP_CUSTOMER_SUPPORT_MESSAGE");
    driver.Click("POPUP_MESSAGE/Button_OK");
    const auto& letter = driver.Service().Features().reports.Complaints().back();
    EXPECT_EQ(letter.mail, "anna@example.org");
    // The address goes out twice, in its own field and at the head of the text, both times without
    // the blank typed after it. The umlaut has to arrive unchanged.
    EXPECT_EQ(letter.text, "My Email: anna@example.org\r\rWörter, die ankommen sollen.");
}

} // namespace
} // namespace pino
