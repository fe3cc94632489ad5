/*
 * Plays a whole client against a practice service and checks that settings and language, once
 * changed, take effect at once and reach the account. Changes are made by clicks and keys or by
 * events sent directly; time passes only when the driver runs. What the client believes is read
 * from Settings and Localisation, what the service knows from the stored account, and a change has
 * arrived when both agree. A fault has to be set before the change that sends the request it is to
 * spoil. Some tests log out, or close the program, with a change still on its way.
 */
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include "base/Crypto.h"
#include "connection/user/KavrinUser.h"
#include "core/scenes/RoomModel.h"
#include "events/AppEvent.h"
#include "events/ProfileEvent.h"
#include "events/ScreenEvent.h"
#include "practice/Accounts.h"
#include "practice/House.h"
#include "practice/Player.h"
#include "profile/Settings.h"
#include "runtime/layout/Screen.h"
#include "runtime/sound/RecordingSoundDevice.h"
#include "runtime/sound/SoundPlayer.h"
#include "runtime/text/Localisation.h"
#include "runtime/text/Text.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

// Home goes to the first option, so the result does not depend on what was chosen before. Options
// count from zero: for option 2, Down is pressed twice.
void Choose(ClientDriver& driver, const std::string& list, int option) {
    driver.Click(list);
    driver.Press(Key::HOME);
    for (int i = 0; i < option; ++i) driver.Press(Key::DOWN);
    driver.Press(Key::RETURN);
}

// Also when the service does not hear of it.
TEST(SettingsPopup, ANewLanguageWritesAllNumbersAnew) {
    ClientDriver driver{{.language = "de"}};
    driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
    driver.WaitFor("Button_Quickjoin", 20);
    driver.Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::SHOP);
    driver.Run(2);
    // Looks the object up anew at each call, so it does not matter whether the change of language
    // fills the old one or builds another.
    const auto textOf = [&](const char* name) { return driver.WaitFor(name).Require<Text>().GetText(); };
    EXPECT_EQ(textOf("Text_Chips"), "2.000");
    EXPECT_EQ(textOf("Text_Price"), "0,99€");
    // The first request to store the language is lost. The numbers on the screen must change all
    // the same, both the chips and the price.
    driver.Service().switches.nextFault = {"account/update_lang", PracticeSwitches::Fault::REQUEST_LOST};
    driver.Dispatch(AppEvent::LANGUAGE_SELECTED, std::string("en"));
    driver.Run(32);
    EXPECT_EQ(textOf("Text_Chips"), "2,000");
    EXPECT_EQ(textOf("Text_Price"), "0.99€");
}

TEST(SettingsPopup, ALanguageStaysThatTheServiceHearsAtTheNextLogin) {
    ClientDriver driver;
    driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
    driver.WaitFor("Button_Quickjoin", 20);
    // Asks the service's own account and not the client, and by the name of the user who is logged
    // in at that moment.
    const auto stored = [&] { return driver.Service().FindPlayer(driver.Shared<KavrinUser>().Name())->account->language; };
    enum Way { AT_LOGIN, IN_LOBBY, AT_LOGIN_BEFORE_A_LATE_ANSWER };
    for (const Way way : {AT_LOGIN, IN_LOBBY, AT_LOGIN_BEFORE_A_LATE_ANSWER}) {
        // Always picks the language that is not stored, so a round cannot pass by doing nothing.
        // The rounds share one client, and each starts from what the last one left.
        const std::string before = stored(), other = before == "de" ? "en" : "de";
        const auto choose = [&](const std::string& code) { driver.Dispatch(AppEvent::LANGUAGE_SELECTED, code), driver.Run(1); };
        // A reference into the service: an assignment to it below sets the next fault there.
        auto& fault = driver.Service().switches.nextFault;
        if (way == IN_LOBBY) {
            fault = {"account/update_lang", PracticeSwitches::Fault::REQUEST_LOST};
            choose(other);
        } else if (way == AT_LOGIN_BEFORE_A_LATE_ANSWER) {
            fault = {"account/update_lang", PracticeSwitches::Fault::ANSWER_LATE};
            // Both choices are made before the logout. The second returns to the old language
            // while the answer to the first is still due.
            choose(other), choose(before);
        }
        driver.Dispatch(ProfileEvent::LOGOUT);
        driver.WaitFor("POPUP_LOGIN/Button_Anonymous_Login", 10);
        // In the lobby the choice was already made and lost. In the other two ways it is made
        // here, while nobody is logged in, and has to wait for the login.
        if (way != IN_LOBBY) choose(other);
        // Gives the late answer time to arrive between the new choice and the login; it must not
        // push that choice aside.
        if (way == AT_LOGIN_BEFORE_A_LATE_ANSWER) driver.Run(10);
        driver.Click("POPUP_LOGIN/Button_Anonymous_Login");
        driver.WaitFor("Button_Quickjoin", 20);
        driver.Run(1);
        // The client must still show the choice after the login, and the service must have learned
        // of it.
        EXPECT_EQ(driver.client.GetWorld().System<Localisation>().Language(), other) << way;
        EXPECT_EQ(stored(), other) << way;
    }
}

TEST(SettingsPopup, ChangesCountAtOnceAndStay) {
    ClientDriver driver{{.language = "en"}};
    const auto isInLobby = [&] { return driver.Shared<RoomModel>().currentRoom == RoomType::LOBBY; };
    driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
    ASSERT_TRUE(driver.RunUntil(isInLobby, 10));
    driver.Click("Button_Settings", 10);
    Choose(driver, "Dropdown_Sound", 1);
    driver.Click("Button_Sort_2");
    Choose(driver, "Dropdown_Language", 0);
    driver.Run(0.5);
    // Read again after the logouts further down, so the Settings object has to live through them.
    const auto& settings = driver.Shared<Settings>();
    EXPECT_EQ(settings.Sound(), SoundSetting::MUTE);
    EXPECT_EQ(settings.SortMode(), CardSortMode::ALTERNATE_COLORS);
    EXPECT_EQ(driver.client.GetWorld().System<Localisation>().Language(), "de");
    for (const char* code : {"en", "de"}) driver.Dispatch(AppEvent::LANGUAGE_SELECTED, std::string(code));
    driver.Run(0.5);
    EXPECT_EQ(driver.client.GetWorld().System<Localisation>().Language(), "de"); // the last press counts
    driver.Click("POPUP_SETTINGS_DESKTOP/Button_Close");
    driver.Run(0.5);
    const auto storedSound = [&] {
        const practice::Player& player = *driver.Service().FindPlayer(driver.Shared<KavrinUser>().Name());
        // A missing entry reads as -1, so it cannot be taken for a stored choice.
        return Json::parse(player.account->settings).value("desktopSoundSetting", -1);
    };
    EXPECT_EQ(storedSound(), int(SoundSetting::MUTE));

    // The first one never arrives.
    driver.Service().switches.nextFault = {"user/settings_update", PracticeSwitches::Fault::REQUEST_LOST};
    // Both are sent without time passing between them. The second must arrive although the request
    // of the first is lost.
    for (const SoundSetting sound : {SoundSetting::SOUND_ONLY, SoundSetting::VIBRATION}) driver.Dispatch(SettingsEvent::CHANGE_SOUND, sound);
    driver.Run(32);
    EXPECT_EQ(storedSound(), int(SoundSetting::VIBRATION));
    driver.Service().switches.nextFault = {"user/settings_update", PracticeSwitches::Fault::REQUEST_LOST};
    driver.Dispatch(SettingsEvent::CHANGE_SOUND, SoundSetting::MUTE); // no later one takes it along
    // With no later change to carry it, the lost one has to be sent again by itself, and the test
    // gives it twice as long.
    driver.Run(65);
    EXPECT_EQ(storedSound(), int(SoundSetting::MUTE));

    // The service is slow: one after the other, so that the last one stays.
    driver.Service().switches.nextFault = {"user/settings_update", PracticeSwitches::Fault::ANSWER_LATE, 1};
    for (const SoundSetting sound : {SoundSetting::SOUND_ONLY, SoundSetting::MUTE}) driver.Dispatch(SettingsEvent::CHANGE_SOUND, sound);
    driver.Run(0.5);
    // After half a second the service knows the first change and not yet the second, which waits
    // for the answer to the first. Were both sent at once, a slow first one could arrive last and
    // undo the second.
    EXPECT_EQ(storedSound(), int(SoundSetting::SOUND_ONLY));
    driver.Run(1);
    EXPECT_EQ(storedSound(), int(SoundSetting::MUTE));

    driver.Dispatch(ProfileEvent::LOGOUT);
    driver.Click("Button_Anonymous_Login", 10);
    ASSERT_TRUE(driver.RunUntil(isInLobby, 10));
    // The login reads the settings from the account, and they must be the ones left behind.
    EXPECT_EQ(settings.Sound(), SoundSetting::MUTE);
    EXPECT_EQ(settings.SortMode(), CardSortMode::ALTERNATE_COLORS);

    // A new login does not take back what the service has not heard yet, nor what he has changed elsewhere since.
    driver.Service().switches.nextFault = {"user/settings_update", PracticeSwitches::Fault::REQUEST_LOST};
    driver.Dispatch(SettingsEvent::CHANGE_SOUND, SoundSetting::VIBRATION);
    driver.Dispatch(SettingsEvent::CHANGE_QUICK_PLAY_CUSTOM_RULES, true);
    driver.Dispatch(ProfileEvent::LOGOUT);
    driver.Run(1);
    // Plays a change made on another device while he is logged out. It touches one entry and
    // leaves the rest of the stored settings as they are.
    driver.Service().House().database.Run("UPDATE accounts SET settings = json_set(settings, '$.quickPlayMaxBet', 50)");
    driver.Click("Button_Anonymous_Login", 10);
    driver.Run(65);
    // Both sides have to survive: the 50 comes from the service, the sound and the custom rules
    // from changes it had not heard of. Sending all the settings instead of the changed ones would
    // overwrite the 50.
    EXPECT_EQ(settings.QuickPlayMaxBet(), 50);
    EXPECT_TRUE(settings.QuickPlayAllowsCustomRules());
    EXPECT_EQ(settings.Sound(), SoundSetting::VIBRATION);
    EXPECT_EQ(storedSound(), int(SoundSetting::VIBRATION));
}

TEST(SettingsPopup, ATypedNumberCountsThoughEscapeClosesThem) {
    ClientDriver driver;
    driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
    driver.Click("Button_Settings", 20);
    driver.Click("Container_Input/Input");
    driver.Type("50");
    // Return is never pressed: closing the popup has to take over what stands in the field.
    driver.Press(Key::ESCAPE);
    driver.WaitUntilGone("POPUP_SETTINGS_DESKTOP");
    EXPECT_EQ(driver.Shared<Settings>().QuickPlayMaxBet(), 50);
}

TEST(SettingsPopup, WhatWasChangedRightBeforeALogoutIsKept) {
    ClientDriver driver;
    driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
    driver.Click("My_Picture", 20);
    driver.WaitFor("POPUP_PROFILE_DESKTOP");
    // Taken while he is logged in, for the account is looked up by it after the logout.
    const int uid = std::stoi(driver.Shared<KavrinUser>().Uid());
    driver.Dispatch(SettingsEvent::CHANGE_USE_HOST_SKIN, false);
    // Follows in the same moment, so the change cannot have been answered yet.
    driver.Dispatch(ProfileEvent::LOGOUT);
    driver.Run(1);
    // A missing entry reads as 1, so the check fails if the change was never stored.
    EXPECT_EQ(Json::parse(driver.Service().House().accounts.Find(uid)->settings).value("showHostSkin", 1), 0);
}

// Also when the service does not hear of it.
TEST(SettingsPopup, ChangesOutliveAProgramThatIsClosedOverIt) {
    const auto folder = std::filesystem::temp_directory_path() / SecureRandom::Letters(12);
    std::filesystem::create_directories(folder);
    for (const int start : {0, 1, 2, 3}) {
        // The user folder and the accounts file are the same for all four starts; nothing else is
        // carried over. At the end of a round the driver is destroyed, which closes the program
        // while the last changes are under way.
        ClientDriver driver({.userFolder = folder}, {.accounts = folder / "practice.db"});
        const bool isChangedElsewhere = start == 3;
        // Happens before the client has reached the lobby, so the login already finds the 50.
        if (isChangedElsewhere) driver.Service().House().database.Run("UPDATE accounts SET settings = json_set(settings, '$.quickPlayMaxBet', 50)");
        if (start == 0) driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
        ASSERT_TRUE(driver.RunUntil([&] { return driver.Shared<RoomModel>().currentRoom == RoomType::LOBBY; }, 20));
        // Each start checks what the one before left. Start 0 finds the defaults and switches the
        // custom rules on, start 1 finds them on and switches them off, and they stay off. The
        // sound is VIBRATION from start 1 on, as each round ends with it.
        EXPECT_EQ(driver.Shared<Settings>().QuickPlayAllowsCustomRules(), start == 1);
        EXPECT_EQ(driver.Shared<Settings>().QuickPlayMaxBet(), isChangedElsewhere ? 50 : 10);
        EXPECT_EQ(driver.Shared<Settings>().Sound(), start == 0 ? SoundSetting::SOUND_ONLY : SoundSetting::VIBRATION);
        using enum PracticeSwitches::Fault::Kind;
        // A lost request never reached the service; with a lost answer the service has the change
        // but the client cannot know. In both cases the next start has to end up with the last
        // choice.
        if (start > 0) driver.Service().switches.nextFault = {"user/settings_update", start == 1 ? REQUEST_LOST : ANSWER_LOST};
        driver.Dispatch(SettingsEvent::CHANGE_SOUND, start == 1 ? SoundSetting::BOTH : SoundSetting::MUTE);
        driver.Run(1); // the service may have heard this one
        driver.Dispatch(SettingsEvent::CHANGE_QUICK_PLAY_CUSTOM_RULES, start == 0);
        driver.Dispatch(SettingsEvent::CHANGE_SOUND, SoundSetting::VIBRATION); // still on its way
    }
    std::filesystem::remove_all(folder);
}

TEST(SettingsPopup, AsksForVibrationWhereThereIsOne) {
    ClientDriver driver{{.language = "en"}};
    driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
    driver.WaitFor("Button_Quickjoin", 20);
    driver.Dispatch(SettingsEvent::CHANGE_SOUND, SoundSetting::BOTH);
    driver.Click("Button_Settings");
    // Without a device that can vibrate, the list offers no such choice, and BOTH simply reads as
    // on.
    EXPECT_EQ(driver.WaitFor("Dropdown_Sound/Text").Require<Text>().GetText(), "ON");
    driver.Click("POPUP_SETTINGS_DESKTOP/Button_Close");
    // The device is exchanged while the popup is closed, and the popup is opened again to find it.
    driver.client.GetWorld().System<SoundPlayer>().SetDevice(std::make_unique<RecordingSoundDevice>());
    driver.Click("Button_Settings");
    const auto& settings = driver.Shared<Settings>();
    // Each setting differs from the one before, beginning with BOTH from above, so no check passes
    // on an old value. With vibration, an option's place in the list is the number of its setting.
    for (const SoundSetting setting : {SoundSetting::VIBRATION, SoundSetting::BOTH, SoundSetting::MUTE, SoundSetting::SOUND_ONLY}) {
        Choose(driver, "Dropdown_Sound", int(setting));
        EXPECT_EQ(settings.Sound(), setting);
    }
}

TEST(SettingsPopup, SuitsThePhone) {
    ClientDriver driver{{.language = "en"}};
    driver.client.GetWorld().System<Screen>().SetMobile(true);
    driver.client.GetWorld().System<Screen>().SetSize({390, 844});
    driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
    driver.Click("Button_Settings", 10);
    // Lets the layout follow without any time passing.
    driver.Run(0);
    EXPECT_EQ(driver.WaitFor("CONTAINER_CARDS").Size().y, 255) << "four decks a row";
    driver.client.GetWorld().System<Screen>().SetSize({844, 390});
    driver.Run(0);
    EXPECT_EQ(driver.WaitFor("CONTAINER_CARDS").Size().y, 185) << "nine";
    // On the phone the languages are no list in the popup but a popup of their own, opened by a
    // button.
    EXPECT_FALSE(driver.FindShown("Dropdown_Language"));
    driver.Click("Button_Language");
    driver.Click("POPUP_LANGUAGE_SELECTION/LANGUAGE_SELECTION_ITEM");
    driver.WaitUntilGone("POPUP_LANGUAGE_SELECTION");
    driver.Run(1);
    EXPECT_EQ(driver.client.GetWorld().System<Localisation>().Language(), "de");
    // Choosing a language closes only the upper popup; the settings beneath stay open.
    EXPECT_TRUE(driver.FindShown("POPUP_SETTINGS"));
}

} // namespace
} // namespace pino
