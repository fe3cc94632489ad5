/*
 * Follows the developer console from a typed line to its effect. The first tests need no client:
 * they check how text becomes a command, which cheat values are valid and which pictures the
 * command line gives out. The others start a client through ConsoleDriver and reach the console by
 * keys, by its cells or by sending AppEvent::CONSOLE_COMMAND directly. What they look at
 * afterwards is the popup model, the commands sent, or the account kept by the service, depending
 * on which end of the path is tested.
 */
#include <gtest/gtest.h>

#include "app/Options.h"
#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "core/config/AppConfig.h"
#include "core/popups/PopupModel.h"
#include "devtools/console/Cheats.h"
#include "devtools/console/ConsoleBindings.h"
#include "devtools/console/ConsoleCommand.h"
#include "devtools/console/ConsoleViews.h"
#include "events/AppEvent.h"
#include "people/PlayerNews.h"
#include "practice/Features.h"
#include "runtime/input/Toggle.h"
#include "support/ClientDriver.h"
#include "ui/KavrinButton.h"

namespace pino {
namespace {

TEST(Console, ReadsWhatIsTyped) {
    using enum ConsoleCommandType;
    // Upper and lower case are alike and a number can stand for the word, but a shortened word
    // gives NONE. Parameters are split at every single space, so the two spaces in "admin a  b"
    // leave an empty one between "a" and "b".
    const std::tuple<const char*, ConsoleCommandType, std::vector<std::string>> cases[]{
        {"kill", KILL, {}},       {"KILL", KILL, {}}, {"1", KILL, {}},
        {"kil", NONE, {}},        {"", NONE, {}},     {"admin a  b", ADMIN, {"a", "", "b"}},
        {"Quality 2", QUALITY, {"2"}},
    };
    for (const auto& [text, type, parameters] : cases) {
        const auto command = ConsoleCommand::FromString(text);
        EXPECT_EQ(command.type, type) << text;
        EXPECT_EQ(command.parameters, parameters) << text;
    }
}

TEST(Console, KnowsWhatMayBeChanged) {
    using enum CheatDatabaseType;
    // The cases sit on the edges: level 100 is the last valid one, and time goes up to 59m, 22h
    // and 29d. A bare "0" is valid while a bare "5" lacks its unit, and "min" lacks its number. XP
    // may be negative, chips may not.
    const std::tuple<CheatDatabaseType, const char*, bool> cases[]{
        {XP, "-5", true},             {XP, "many", false},
        {LEVEL, "100", true},         {LEVEL, "101", false},        {CHIPS, "-1", false},         {CHIPS, "", false},
        {PREMIUM_TIME, "59m", true},  {PREMIUM_TIME, "22h", true},  {PREMIUM_TIME, "29d", true},  {PREMIUM_TIME, "0", true},
        {PREMIUM_TIME, "60m", false}, {PREMIUM_TIME, "23h", false}, {PREMIUM_TIME, "30d", false}, {PREMIUM_TIME, "5", false},
        {PREMIUM_TIME, "5min", true}, {PREMIUM_TIME, "min", false}, {PREMIUM_TIME, "0s", true},
    };
    for (const auto& [type, value, isValid] : cases)
        EXPECT_EQ((CheatDatabaseData{type, value}.IsValid()), isValid) << value;
}

TEST(Console, IsDrawnForDevelopersAlone) {
    // The names differ in kind on purpose: a template in capitals, one with its folder, a single
    // button and a test scene. Each must be refused as long as --developer is missing.
    for (const char* name : {"POPUP_CHEATS_DB", "Application_Popups/Popup_Admin_Console", "BUTTON_ADMIN", "test/console"})
        EXPECT_THROW(Options::Parse({"--picture", name, "file.png"}), std::invalid_argument) << name;
    EXPECT_NO_THROW(Options::Parse({"--developer", "--picture", "POPUP_CHEATS_DB", "file.png"}));
    EXPECT_NO_THROW(Options::Parse({"--picture", "POPUP_BID", "file.png"}));
}

// A started client past its first questions. Without a developer no console is bound at all,
// rather than one that is hidden. `hasAdmins` goes to the service and is independent of that.
struct ConsoleDriver : ClientDriver {
    ConsoleDriver(bool isDeveloper, bool hasAdmins)
        : ClientDriver({.bindConsole = isDeveloper ? MapConsole : nullptr}, {.hasAdmins = hasAdmins}) {
        // The question for a profile has to be answered before the lobby can be used. The chips
        // showing up is the sign that tests may begin.
        Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
        WaitFor("Text_Chips", 30);
        Run(1);
    }
    // Opens the console, types into its field and sends, the way a developer does. It starts with
    // F12 each time, so it counts on the console having closed after the last command.
    void Enter(const std::string& text) {
        Press(Key::F12);
        Click("POPUP_ADMIN_CONSOLE_CONTAINER/Input");
        Type(text);
        Press(Key::RETURN);
        Run(0.5);
    }
};

TEST(Console, OpensForDevelopersAlone) {
    ConsoleDriver player(false, false);
    player.Press(Key::F12);
    // Sends the command past the console, so this also shows that nothing listens for it in a
    // player's client: the connection checked below still stands.
    player.Dispatch(AppEvent::CONSOLE_COMMAND, ConsoleCommand{ConsoleCommandType::KILL});
    player.Run(0.5);
    EXPECT_FALSE(player.FindShown("POPUP_ADMIN_CONSOLE_CONTAINER"));
    EXPECT_TRUE(player.Shared<IServer>().IsConnected());

    ConsoleDriver developer(true, true);
    const auto& presets = developer.client.GetWorld().System<AppConfig>().serverPresets;
    for (const auto type : {ServerType::LOCAL, ServerType::MIRROR, ServerType::DEV, ServerType::FAIL})
        EXPECT_EQ(presets.at(type).port, 9933);
    developer.Enter("nonsense");
    // An unknown word becomes a command of type NONE, and that opens no popup, not even one that
    // complains.
    EXPECT_EQ(developer.Shared<PopupModel>().Top(), nullptr);
    developer.Enter("marketing true");
    // `me` is a copy, because ApplyTo changes the info it is given. Comparing it with the
    // untouched original shows that the own name stays, while the name of the other player is
    // replaced.
    PlayerInfo me = *developer.Shared<KavrinUser>().Info(), other{.uid = "4711", .name = "secret"};
    for (PlayerInfo* shown : {&me, &other}) developer.client.GetWorld().System<PlayerNews>().ApplyTo(*shown);
    EXPECT_EQ(me.name, developer.Shared<KavrinUser>().Info()->name);
    EXPECT_NE(other.name, "secret");
    developer.Enter("banner"); // there are none, and it says so
    developer.Click("POPUP_MESSAGE/Button_OK");
    // The second way in: after F11 the text is typed without a click into the field first.
    developer.Press(Key::F11);
    developer.Run(0.5);
    developer.Type("avatars");
    developer.Press(Key::RETURN);
    developer.Run(0.5);
    EXPECT_FALSE(developer.FindShown("POPUP_ADMIN_CONSOLE"));
    EXPECT_EQ(developer.Shared<PopupModel>().Top(), nullptr) << "it lies over everything, and takes no part in what else is open";
    developer.Click("POPUP_AVATAR_ATLAS/Button_Close");
}

TEST(Console, WhatACellSendsClosesIt) {
    ConsoleDriver driver(true, false);
    std::vector<ConsoleCommand> commands;
    // Listens beside the client's own handling, so the commands are recorded and still carried
    // out.
    driver.client.Context().dispatcher.AddListener(
        AppEvent::CONSOLE_COMMAND, &driver, [&](const Event& event) { commands.push_back(event.Data<ConsoleCommand>()); });
    // Gives back a newly opened console with all its foldouts open, since the cells used below are
    // picked by their place in the whole list.
    const auto open = [&]() -> SceneObject& {
        driver.Press(Key::F12);
        driver.Run(0.5);
        SceneObject& console = *driver.client.GetWorld().Find("POPUP_ADMIN_CONSOLE_CONTAINER");
        for (Foldout* foldout : console.GetAllInChildren<Foldout>()) foldout->Open();
        driver.Run(0.5);
        return console;
    };
    // Fires the button directly, so it need not be scrolled into view. The console must be gone
    // afterwards, and the cell with it, which is why each press starts from a new open().
    const auto press = [&](const BaseView& cell) {
        cell.Object().GetInChildren<KavrinButton>()->onClick.Dispatch();
        driver.Run(0.5);
        EXPECT_FALSE(driver.client.GetWorld().Find("POPUP_ADMIN_CONSOLE_CONTAINER"));
    };
    press(*open().GetAllInChildren<AdminDropdown>()[1]);
    press(*open().GetAllInChildren<AdminButton>()[1]); // cheats_game
    driver.Click("POPUP_CHEATS_GAME/Button_Close");
    const auto server = [](const std::string& text) { return ConsoleCommand{ConsoleCommandType::SERVER, {text}}; };
    // "live" is chosen at first. Switching on the second toggle makes the group send "local",
    // which `server` wraps into a command; that is the parameter checked for commands[2].
    auto& choice = open().Require<AdminConsolePopupContainerView>().AddRadioGropup("", server, "live", {"live", "local"});
    driver.Run(0.1);
    choice.Object().GetAllInChildren<Toggle>()[1]->SetOn(true);
    press(choice);
    // Ends the test if a command is missing or doubled, because the lines below index into the
    // list.
    ASSERT_EQ(commands.size(), 3u);
    EXPECT_EQ(commands[0].type, ConsoleCommandType::DEEPLINK);
    EXPECT_EQ(commands[0].parameters, std::vector<std::string>{"dl://?action=goto&scene=TOURNAMENT"});
    EXPECT_EQ(commands[1].type, ConsoleCommandType::CHEATS_GAME);
    EXPECT_EQ(commands[2].parameters, std::vector<std::string>{"local"});
}

TEST(Console, RestartsAfterATimeOut) {
    ConsoleDriver driver(true, false);
    // Sends the parsed text without opening the console, so it works the same while the popup
    // about the lost connection is up.
    const auto enter = [&](const std::string& text) {
        driver.Dispatch(AppEvent::CONSOLE_COMMAND, ConsoleCommand::FromString(text));
    };
    driver.Run(10); // until answers count as good: another good one would close it anyway
    enter("time_out");
    driver.WaitFor("POPUP_NO_CONNECTION");
    enter("restart");
    driver.Run(5);
    EXPECT_FALSE(driver.FindShown("POPUP_NO_CONNECTION"));
    EXPECT_TRUE(driver.FindShown("Text_Chips"));
}

// The service decides, whatever the client offers.
TEST(Console, CheatsAreForAdministrators) {
    ConsoleDriver driver(true, false);
    const auto account = driver.Service().FindPlayer(driver.Shared<IServer>().MyName())->account;
    const int before = account->chips;
    // The refused round has to come first: chips keep the value from before. Then the account is
    // appointed, and the very same requests set 77777 chips and the next line.
    for (const bool isAdmin : {false, true}) {
        if (isAdmin) driver.Service().Features().admin.Appoint(*account);
        driver.Dispatch(CheatEvent::DATABASE, CheatDatabaseData{CheatDatabaseType::CHIPS, "77777"});
        driver.Dispatch(AppEvent::CONSOLE_COMMAND, ConsoleCommand::FromString("slotmachine_set_result III"));
        driver.Run(1);
        EXPECT_EQ(driver.Service().Features().slots.switches.nextLine, isAdmin ? "III" : "");
        EXPECT_EQ(account->chips, isAdmin ? 77777 : before);
    }
    // Still runs as administrator from the round above. The time is set and not added up: three
    // entries of 300 seconds in a row leave 300, not 900, and "0" takes it away. The margin of 5
    // covers the time that runs between sending and reading.
    for (const auto& [time, seconds] : {std::pair("5min", 300), {"min", 300}, {"5", 300}, {"0", 0}}) {
        driver.Dispatch(CheatEvent::DATABASE, CheatDatabaseData{CheatDatabaseType::PREMIUM_TIME, time});
        driver.Run(0.5);
        const auto left = account->premiumUntil - driver.Service().House().clock.Now();
        EXPECT_NEAR(double(std::chrono::duration_cast<std::chrono::seconds>(left).count()), seconds, 5) << time;
    }
}

} // namespace
} // namespace pino
