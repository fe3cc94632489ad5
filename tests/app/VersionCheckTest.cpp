// The start goes on only with a service that accepts this client, and whatever the service says leaves a way on.
#include <gtest/gtest.h>

#include "base/Log.h"
#include "core/config/AppVersions.h"
#include "core/links/WebService.h"
#include "runtime/text/Text.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

// Answer sets what the service says from then on, so a test calls it before it lets the client run
// or ask again. Message waits for the popup, and so also proves that there is one.
struct VersionCheck : testing::Test {
    VersionCheck() {
        log::SetListener([](auto...) {}); // the failures are wanted
        // Notes the addresses that the client wants to open, so that a test can count them.
        driver.client.GetWorld().System<WebService>().onOpen = [this](const std::string& url) { opened.push_back(url); };
    }
    // The listener belongs to the whole program and would silence the tests that follow.
    ~VersionCheck() override { log::SetListener(nullptr); }
    void Answer(PracticeSwitches::Version version) { driver.Service().switches.version = version; }
    std::string Message() { return driver.WaitFor("POPUP_MESSAGE/Text_Message").Require<Text>().GetText(); }
    bool IsAtLogin() { return driver.FindShown("POPUP_ASK_FOR_PROFILE") || driver.FindShown("POPUP_LOGIN"); }

    // Compared word for word, which is why the driver's language is fixed to English.
    const std::string failure = "The service cannot be reached right now. Please check your connection and try again.";
    ClientDriver driver{{.language = "en"}};
    std::vector<std::string> opened;
};

TEST_F(VersionCheck, EveryBadAnswerAsksAgain) {
    Answer(PracticeSwitches::FAILING);
    EXPECT_EQ(Message(), failure);
    driver.Press(Key::ESCAPE); // opens the question whether to quit, and closes nothing
    driver.Click("Button_NO");

    // Every round sets the next answer before the click, because OK is what asks the service
    // again.
    Answer(PracticeSwitches::BROKEN); // a hotel's sign-in page, with status 200
    driver.Click("POPUP_MESSAGE/Button_OK");
    // Leaves time for the old message to go, so that the next one read belongs to the new answer.
    driver.Run(0.5);
    EXPECT_EQ(Message(), failure);

    Answer(PracticeSwitches::SILENT);
    driver.Click("POPUP_MESSAGE/Button_OK");
    // After ten seconds the client still waits, after thirteen it has given up: the limit lies
    // between them.
    driver.Run(10);
    EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE")) << "a slow network has its time";
    EXPECT_TRUE(driver.FindShown("POPUP_LOADING")) << "and says that it goes on";
    driver.Run(3);
    EXPECT_EQ(Message(), failure);

    Answer(PracticeSwitches::MAINTENANCE);
    driver.Click("POPUP_MESSAGE/Button_OK");
    driver.Run(0.5);
    // Maintenance has words of its own, but does not let anybody through either.
    EXPECT_NE(Message(), failure);
    EXPECT_FALSE(IsAtLogin());

    Answer(PracticeSwitches::CURRENT);
    driver.Click("POPUP_MESSAGE/Button_OK");
    EXPECT_TRUE(driver.RunUntil([&] { return IsAtLogin(); }));
}

TEST_F(VersionCheck, GoesOnByItselfWhenTheServiceIsBack) {
    Answer(PracticeSwitches::FAILING);
    driver.WaitFor("POPUP_MESSAGE");
    driver.Run(20);
    EXPECT_EQ(Message(), failure);
    Answer(PracticeSwitches::CURRENT);
    // Nobody presses OK: the client has to ask again within six seconds and take its message away
    // itself.
    EXPECT_TRUE(driver.RunUntil([&] { return IsAtLogin() && !driver.FindShown("POPUP_MESSAGE"); }, 6));
}

TEST_F(VersionCheck, AnOldClientIsSentToTheStoreAndStaysThere) {
    Answer(PracticeSwitches::OUTDATED);
    // OK opens the store each time and the message stays or returns, so the count goes from 1 to
    // 2.
    for (int times = 1; times <= 2; ++times) {
        driver.Click("POPUP_MESSAGE/Button_OK");
        driver.Run(1);
        EXPECT_EQ(opened.size(), times);
    }
    driver.WaitFor("POPUP_MESSAGE");
    EXPECT_FALSE(IsAtLogin());
}

TEST(VersionCheckOfAPage, GoesOnWhateverTheVersion) {
    // A page starts even when the service calls it outdated, and no message is clicked on the way.
    ClientDriver driver{{.language = "en", .isPage = true}};
    driver.Service().switches.version = PracticeSwitches::OUTDATED;
    driver.WaitFor("POPUP_ASK_FOR_PROFILE", 10);
}

TEST(AppVersions, AStoreWithoutOneTakesAnyClient) {
    AppVersions versions;
    // The entry for the desktop is absent in one document and empty in the other. Both are read as
    // valid and demand nothing that this program lacks.
    for (const char* document : {R"({"version": "3.2.0", "version_gp": "9.0"})", R"({"version": "3.2.0", "version_desktop": ""})"}) {
        EXPECT_TRUE(versions.Read(document, ClientPlatform::DESKTOP)) << document;
        EXPECT_GE(Version::OfThisProgram(), versions.required);
    }
    // Without "version" the document is refused, even though the desktop's own entry is there.
    EXPECT_FALSE(versions.Read(R"({"version_desktop": "1.0"})", ClientPlatform::DESKTOP)) << "no answer of the service";
}

TEST(AppVersions, OlderIsWhoHasLessOrLacksANumber) {
    const auto version = [](const char* text) { return Version::Parse(text).value(); };
    // A missing number is less than a zero. The parts are compared as numbers: as text, "1.10"
    // would come before "1.9".
    EXPECT_LT(version("3.2"), version("3.2.0"));
    EXPECT_LT(version("1.9"), version("1.10"));
    EXPECT_GE(version("3.2.1"), version("3.2.0"));
    // One number is too few and five are too many, and every part has to consist of digits.
    for (const char* text : {"", "3", "3.", "3.x", "-1.0", "1.2.3.4.5"}) EXPECT_FALSE(Version::Parse(text)) << text;
}

} // namespace
} // namespace pino
