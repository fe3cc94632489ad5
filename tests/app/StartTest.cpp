/*
 * Starts whole clients under poor conditions and checks that the player still gets on, or is told
 * what is wrong. Templates are missing, the disk refuses to store, the device speaks other
 * languages, or the backend is silent. Preferences are written on another thread, so AwaitDisk
 * waits for them in real time, while the driver moves the client's own time. A test therefore
 * waits for the disk first and looks for the message afterwards.
 */
#include <fstream>
#include <gtest/gtest.h>
#include <thread>

#include "base/Log.h"
#include "connection/backend/IBackend.h"
#include "connection/preferences/PreferenceStore.h"
#include "core/assets/AssetIds.h"
#include "core/scenes/RoomModel.h"
#include "core/sound/SoundService.h"
#include "events/SettingsEvent.h"
#include "practice/Features.h"
#include "runtime/templates/Templates.h"
#include "runtime/text/Localisation.h"
#include "runtime/text/Text.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

TEST(Start, NeedsNoDecoration) {
    for (const TemplateId lost : {TemplateId::TIP_OF_THE_DAY, TemplateId::CAMERA_SYSTEM}) {
        SCOPED_TRACE(InfoOf(lost).path);
        // The client is put together by hand because the template has to be lost before Start
        // runs.
        Client client;
        client.GetWorld().System<Templates>().Lose(std::string(InfoOf(lost).path));
        client.Start();
        Driver driver(client.GetWorld(), [&](double seconds) { client.Step(seconds); });
        driver.WaitFor("POPUP_ASK_FOR_PROFILE");
    }
}

// It is written beside the main thread.
static void AwaitDisk(ClientDriver& driver, bool isFailing) {
    while (driver.Shared<IPreferenceStore>().isFailing != isFailing) std::this_thread::yield();
}

TEST(Start, GoesOnWhenTheDeviceKeepsNothing) {
    // The process number keeps test runs that go on side by side out of each other's folder.
    const auto folder = std::filesystem::temp_directory_path() / ("pino-start-" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    // Serves twice: as a file in the way of every folder below it, and as an accounts file that
    // holds no accounts.
    std::ofstream(folder / "file") << std::string(5000, 'x');
    const std::filesystem::path nowhere = folder / "file" / "folder"; // nothing can be written below a file
    // Each case spoils one thing and leaves the other path empty. The preferences come last,
    // because their case removes the file which the others need.
    const struct {
        std::filesystem::path preferences, accounts;
        const char* term;
    } cases[]{
        {{}, nowhere / "practice.db", "lang/message/misc/temporary_accounts"},
        {{}, folder / "file", "lang/message/misc/lost_accounts"},
        {nowhere, {}, "lang/message/misc/nothing_stored"},
    };
    for (const auto& [preferences, accounts, term] : cases) {
        SCOPED_TRACE(term);
        ClientDriver driver({.userFolder = preferences}, {.accounts = accounts});
        AwaitDisk(driver, !preferences.empty());
        // The expected text comes from the client's own translation, so the test holds in whatever
        // language it starts.
        EXPECT_EQ(driver.WaitFor("POPUP_MESSAGE").FindDeepChild("Text_Message")->Require<Text>().GetText(),
                  driver.client.GetWorld().System<Localisation>().Translate(term));
        driver.Click("POPUP_MESSAGE/Button_OK");
        driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
        EXPECT_TRUE(driver.RunUntil([&] { return driver.Shared<RoomModel>().currentRoom == RoomType::LOBBY; }, 20));
        // Only a client with a folder for its preferences has something to catch up on.
        if (preferences.empty()) continue;
        std::filesystem::remove(folder / "file"); // there is room again
        // No setting is changed here: within this minute the store has to try again by itself, and
        // to make the missing folder too.
        driver.Run(61);
        AwaitDisk(driver, false);
        EXPECT_TRUE(std::filesystem::exists(preferences / "preferences.json"));
    }
    std::filesystem::remove_all(folder);
}

TEST(Start, WhoseDiskFillsUpWhileHePlaysIsTold) {
    const auto folder = std::filesystem::temp_directory_path() / ("pino-full-" + std::to_string(getpid()));
    for (const bool isBeforeLogin : {true, false}) {
        SCOPED_TRACE(isBeforeLogin);
        // The round before has left a file where the folder belongs.
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        ClientDriver driver({.userFolder = folder});
        const auto fill = [&] {
            // A stream cannot open a path that is a folder. If the writer makes the folder again
            // between the removal and the opening, the loop starts over until the file stands in
            // its place.
            do std::filesystem::remove_all(folder);
            while (!(std::ofstream(folder) << "no folder")); // what is just being written makes it anew
        };
        driver.WaitFor("POPUP_ASK_FOR_PROFILE");
        // Lets the client settle first, so that the disk fills up after the start and not during
        // it.
        driver.Run(1);
        if (isBeforeLogin) fill();
        driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
        driver.WaitFor("Button_Quickjoin", 20);
        if (!isBeforeLogin) fill();
        // A changed setting has to be stored, and that is how the client notices the full disk.
        driver.Dispatch(SettingsEvent::CHANGE_SOUND, SoundSetting::MUTE);
        AwaitDisk(driver, true);
        EXPECT_EQ(driver.WaitFor("POPUP_MESSAGE").FindDeepChild("Text_Message")->Require<Text>().GetText(),
                  driver.client.GetWorld().System<Localisation>().Translate("lang/message/misc/nothing_stored"));
    }
    std::filesystem::remove_all(folder);
}

TEST(Start, SpeaksWhatTheOwnerOfTheDeviceReadsBest) {
    // The first language the client has wins, whatever its region: Polish is passed over, and
    // en-GB counts as "en" before the German behind it. With nothing that fits, or no language at
    // all, it is "de".
    for (const auto& [device, language] : {std::pair("pl-PL,en-GB,de", "en"), {"pl", "de"}, {"", "de"}}) {
        ClientDriver driver({.deviceLanguages = device});
        driver.WaitFor("POPUP_ASK_FOR_PROFILE");
        EXPECT_EQ(driver.client.GetWorld().System<Localisation>().Language(), language) << device;
    }
}

// Operators hear of errors, but a client without a connection does not report its reports.
TEST(ErrorReports, AreSentOnce) {
    ClientDriver driver;
    driver.Run(1);
    const auto count = [&](const std::string& words) {
        return std::ranges::count_if(driver.Service().Features().reports.Log(), [&](const auto& entry) {
            return entry.trace.find(words) != std::string::npos;
        });
    };
    const auto all = [&] { return driver.Service().Features().reports.Log().size(); };
    // Taken after a second of running, so that reports from the start do not count.
    const auto before = all();
    // Three equal errors make one report, and the value of the session must not be in it.
    for (int i = 0; i < 3; ++i) log::Error("the card room is on fire, session=Xyz123");
    driver.Run(1);
    EXPECT_EQ(count("on fire"), 1);
    EXPECT_EQ(count("Xyz123"), 0);
    EXPECT_EQ(all(), before + 1);

    driver.Service().switches.isBackendSilent = true;
    log::Error("no connection");
    // Long enough for the report to fail. Neither that failure nor the report itself may turn up
    // once the backend answers again, and the player sees no error either.
    driver.Run(100);
    driver.Service().switches.isBackendSilent = false;
    driver.Run(5);
    EXPECT_EQ(all(), before + 1);
    EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE_BACKEND_ERROR"));
}

} // namespace
} // namespace pino
