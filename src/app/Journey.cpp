/*
 * Plays a new user's whole path through the client by script and reports how his game ended.
 * PlayJourney listens to the log, starts the client and lets Journey::Run go through the stages in
 * order; a stage that does not come in its time ends the run with an exception. The driver finds
 * and clicks things and moves time through `step`, while the beginner says what to press next in
 * the lobby and at the table. Joining and playing share a list of the steps already taken, so that
 * what repeats is pictured once.
 */
#include "app/Journey.h"

#include <fmt/format.h>
#include <stdexcept>

#include "app/Client.h"
#include "app/PictureTool.h"
#include "base/Log.h"
#include "core/popups/IPopup.h"
#include "core/popups/PopupModel.h"
#include "core/scenes/RoomModel.h"
#include "devtools/Beginner.h"
#include "devtools/Driver.h"
#include "game/table/GameModel.h"

namespace pino {

namespace {

// Needs a client that has been started: the constructor takes references to the room and popup
// models from its context and keeps them for the whole run.
class Journey {
public:
    Journey(Client& aClient, const std::filesystem::path& aFolder, std::function<void(double)> step)
        : client(aClient), folder(aFolder), driver(client.GetWorld(), std::move(step)),
          rooms(*client.Context().GetInstance<RoomModel>()), popups(*client.Context().GetInstance<PopupModel>()) {}

    std::string Run() {
        driver.WaitFor("POPUP_ASK_FOR_PROFILE", 10);
        driver.Run(1);
        Take("start");
        driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
        // The room alone is not enough: the lobby counts as reached once the chips are on the
        // screen too.
        Expect("the lobby", 30, [&] { return rooms.currentRoom == RoomType::LOBBY && driver.FindShown("Text_Chips"); });
        driver.Run(1);
        if (driver.FindShown("POPUP_WELCOME")) {
            Take("welcome");
            driver.Click("POPUP_WELCOME/Button_Close");
            driver.Run(1);
        }
        Take("menu");
        for (const char* button : menuDialogs) LookAt(button);
        OpenTables();
        Take("tables");
        for (const char* button : tablesDialogs) LookAt(button);
        if (driver.FindShown("POPUP_GAMELIST")) driver.Click("POPUP_GAMELIST/Button_Back");
        driver.Run(1);
        LookAt("Button_Quickjoin");
        // The table that was found at once may begin in spite of a late "cancel".
        Expect("a table to join", 120, [&] { return rooms.currentRoom == RoomType::GAME || JoinTable(); });
        Take("joined");
        // JoinTable is also content with "Waiting" on the screen, so the game itself is awaited
        // apart.
        Expect("the game", 120, [&] { return rooms.currentRoom == RoomType::GAME; });
        Expect("the result", 6000, [&] { return Play(); });
        driver.Run(4);
        Take("result");
        // Read while the result is still shown, before the clicks below lead back to the lobby.
        const std::string result = fmt::format("place {}, {} points", Game().myPlayer->rank, Game().myPlayer->points);
        driver.Click("POPUP_GAME_END/Button_Continue");
        driver.Run(4);
        Take("experience");
        driver.Click("POPUP_GAME_END/Button_Continue");
        driver.Run(0.5);
        Take("another_game");
        driver.Click("POPUP_RESTART_TABLE/Button_No");
        driver.Click("POPUP_RESTART_TABLE/Button_Continue");
        Expect("the way back to the lobby", 60,
               [&] { return rooms.currentRoom == RoomType::LOBBY && driver.FindShown("Text_Chips"); });
        driver.Run(1);
        Take("lobby");
        return result;
    }

private:
    // Buttons that open a dialog: whoever adds one adds its button here. Some belong to phones or desktops only.
    static constexpr const char* menuDialogs[] = {"Button_Settings", "Button_Legal", "Privacy_Policy", "Button_Help", "Button_Logout",
                                                  "My_Picture", "Button_Chat_Partners"};
    static constexpr const char* tablesDialogs[] = {"Button_Create_Table", "Container_Elements"};
    static constexpr const char* tableDialogs[] = {"Button_Info", "Button_Help", "Button_Settings", "Button_Chat", "Button_Leave"};

    void LookAt(const std::string& button) {
        if (!driver.FindShown(button)) return;
        // By name: a new popup may lie where the old one was in memory.
        const auto top = [&] { return popups.Top() ? popups.Top()->Go().Name() : std::string(); };
        const std::string before = top();
        driver.Click(button);
        // An empty name does not count: the old popup may go before the new one comes.
        Expect(button.c_str(), 5, [&] { return !top().empty() && top() != before; });
        driver.Run(1);
        const std::string name = popups.Top()->Go().Name();
        Take(name);
        // Only the first way out that is shown gets clicked: with both Cancel and Back there, it
        // is Cancel. Without any of the four the run fails, so a dialog that holds the player is
        // noticed.
        for (const char* way : {"/Button_Close", "/Button_Cancel", "/Button_NO", "/Button_Back"}) {
            if (!driver.FindShown(name + way)) continue;
            driver.Click(name + way);
            driver.WaitUntilGone(name);
            return driver.Run(1);
        }
        throw std::runtime_error(name + " has no way back");
    }

    // Once, in the player's own time.
    void LookAround() {
        driver.Click("Button_Options");
        driver.Run(0.5);
        Take("table_menu");
        driver.Click("POPUP_OPTIONS/Button_Close");
        for (const char* entry : tableDialogs) {
            driver.Click("Button_Options");
            LookAt(std::string("POPUP_OPTIONS/") + entry);
        }
        driver.Click("Button_Options");
        driver.Click("POPUP_OPTIONS/Button_Pause");
        driver.Click("POPUP_MESSAGE_PAUSE/Button_OK");
        driver.Run(1);
        Take("paused");
        driver.Click("Button_Options");
        driver.Click("POPUP_OPTIONS/Button_Continue");
        // Play must find the game running again before it picks a card.
        Expect("the end of the pause", 5, [&] { return !Game().paused; });
    }

    // The condition may act as well as look: JoinTable and Play click and move time themselves,
    // and return true once the goal is reached.
    void Expect(const char* what, double seconds, const std::function<bool()>& isThere) {
        if (!driver.RunUntil(isThere, seconds)) throw std::runtime_error(fmt::format("{} did not come", what));
    }

    // Exists once the table's scene is loaded.
    GameModel& Game() const { return *client.Context().GetInstance<GameModel>(); }

    // Phones have a popup for them.
    void OpenTables() {
        if (!driver.FindShown("List")) driver.Click("Button_Gamelist");
        driver.Run(1);
    }

    bool JoinTable() {
        const auto wish = beginner.Next();
        if (!wish) return false;
        if (wish->what == "JOIN") TakeFirst("lobby");
        driver.ClickAt(wish->place);
        driver.Run(1);
        return driver.FindShown("Waiting") != nullptr || rooms.currentRoom == RoomType::GAME;
    }

    // One step, with a picture of each kind and a look around in the first trick. True at the end.
    bool Play() {
        if (driver.FindShown("POPUP_GAME_END")) return true;
        // Asked twice: the first answer only tells that there is something to press, the second,
        // after 0.3 seconds, what and where it is now.
        if (!beginner.Next()) return false;
        driver.Run(0.3); // what has just come stands still
        const auto wish = beginner.Next();
        if (!wish) return false;
        if (wish->what == "CARD" && Game().Phase() == GamePhase::PLAYING) {
            // LookAround has to come before TakeFirst puts "play" on the list: the other way round
            // it would never run.
            if (std::ranges::find(taken, "play") == taken.end()) LookAround();
            TakeFirst("play");
            if (driver.FindShown("Button_Last_Trick") && std::ranges::find(taken, "last_trick") == taken.end()) {
                LookAt("Button_Last_Trick");
                // Marked by hand, as LookAt names its picture after the popup. Until the button
                // has been shown once, each card tries again.
                taken.push_back("last_trick");
            }
        } else if (wish->what != "CARD") {
            TakeFirst(wish->what);
        }
        if (const auto now = beginner.Next()) driver.ClickAt(now->place); // looking around takes time
        driver.Run(0.3);
        return false;
    }

    void TakeFirst(const std::string& step) {
        if (std::ranges::find(taken, step) != taken.end()) return;
        taken.push_back(step);
        Take(step);
    }
    void Take(const std::string& step) {
        if (folder.empty()) return;
        // Numbers follow the order of the run: the first picture is 01_start.png.
        if (!WriteScreen(client.GetWorld(), folder / fmt::format("{:02}_{}.png", ++pictures, step)))
            throw std::runtime_error("the pictures cannot be written");
    }

    Client& client;
    std::filesystem::path folder;
    Driver driver;
    RoomModel& rooms;
    PopupModel& popups;
    std::vector<std::string> taken;
    Beginner beginner{client.GetWorld()};
    int pictures = 0;
};

} // namespace

std::string PlayJourney(Client& client, const std::filesystem::path& pictures, std::function<void(double)> step) {
    if (!step) step = [&](double seconds) { client.Step(seconds); };
    if (!pictures.empty()) std::filesystem::create_directories(pictures);
    // What fails inside the client is logged there, and the client goes on.
    std::string fault;
    // Only the first error is kept, and it is thrown after the run, so the journey still goes to
    // its end.
    log::SetListener([&](LogLevel level, std::string_view text) {
        if (level >= LogLevel::ERROR && fault.empty()) fault = text;
    });
    // A shared pointer made with a deleter calls it even when it holds null, so the listener is
    // taken away on every way out, exceptions included. Declared after `fault`, it is destroyed
    // first, while the text the listener writes to still exists.
    const std::shared_ptr<void> atEnd(nullptr, [](void*) { log::SetListener({}); });
    client.Start();
    std::string result = Journey(client, pictures, std::move(step)).Run();
    if (!fault.empty()) throw std::runtime_error(fault);
    return result;
}

} // namespace pino
