/*
 * Wanders through the client by pressing what can be pressed, while connections, logins and
 * answers fail around it. Step makes trouble by chance, presses something and waits until there is
 * something to press again. ReachLobby and ReachTable go the other way: they clear the trouble and
 * then press with a purpose, ReachTable by way of ReachLobby. All choices come from one seeded
 * random source, so adding or moving a draw changes every walk after it. The history notes presses
 * and troubles for the failure message.
 */
#include "soak/Wanderer.h"

#include "connection/server/IServer.h"
#include "core/popups/BasePopupView.h"
#include "core/popups/MessageCommands.h"
#include "events/AppEvent.h"
#include "practice/Player.h"
#include "runtime/input/Selectable.h"

namespace pino {

namespace {

// The name goes into the history. As begin is a plain function pointer, the lambdas below can
// capture nothing and get all they need as arguments.
struct Trouble {
    const char* name;
    void (*begin)(ClientDriver& driver, PracticeSwitches& switches);
};

void CutOff(ClientDriver& driver, PracticeSwitches&) { driver.Shared<IServer>().KillConnection(); }

// Each of the ten is equally likely; with the odds in MakeTrouble that is 1 in 150 for each step.
const Trouble troubles[] = {
    {"the connection is cut", CutOff},
    {"the connection is cut, and the next login refused",
     [](ClientDriver& driver, PracticeSwitches& switches) {
         // Set before the cut, so that the login which follows already meets it.
         switches.nextLoginError = "1";
         CutOff(driver, switches);
     }},
    {"the next login is refused", [](ClientDriver&, PracticeSwitches& switches) { switches.nextLoginError = "nonsense"; }},
    {"the next login is refused silently", [](ClientDriver&, PracticeSwitches& switches) { switches.nextLoginError = "4"; }},
    {"the player is banned",
     [](ClientDriver& driver, PracticeSwitches& switches) {
         switches.nextLoginError = "0,3600,2";
         CutOff(driver, switches);
     }},
    {"the game server refuses something",
     [](ClientDriver& driver, PracticeSwitches&) {
         // While he is logged out there is no such player, and this trouble does nothing.
         if (practice::Player* player = driver.Service().FindPlayer(driver.Shared<IServer>().MyName()))
             player->SendError(ServerErrorType::GAME_ENDED);
     }},
    {"the backend refuses something", [](ClientDriver&, PracticeSwitches& switches) { switches.nextBackendError = 10019; }},
    {"the backend is silent", [](ClientDriver&, PracticeSwitches& switches) { switches.isBackendSilent = true; }},
    {"the game server is silent", [](ClientDriver&, PracticeSwitches& switches) { switches.isGameSilent = true; }},
    {"something fails",
     [](ClientDriver& driver, PracticeSwitches&) { driver.Dispatch(AppEvent::GENERIC_ERROR, AppErrorType::UNKNOWN); }},
};

} // namespace

bool Wanderer::IsIn(RoomType room) {
    // A room without a connection does not count as reached.
    return driver.Shared<RoomModel>().currentRoom == room && driver.Shared<IServer>().IsConnected();
}

bool Wanderer::SeesSomething() {
    const auto& input = driver.client.GetWorld().System<Input>();
    for (const auto& root : driver.client.GetWorld().Roots())
        for (const Selectable* each : root->GetAllInChildren<Selectable>(false))
            if (each->IsRunning() && each->IsInteractable() && input.IsReachable(each->Object())) return true;
    return false;
}

void Wanderer::MakeTrouble() {
    auto& switches = driver.Service().switches;
    // Cleared before new trouble is drawn, otherwise a fresh one could be gone at once. A backend
    // that falls silent thus stays so for about five steps on average.
    if (random.Below(5) == 0) switches = {};
    // Goes on for 0 alone, so in one step of 15.
    if (random.Below(15)) return;
    const Trouble& trouble = troubles[random.Below(std::size(troubles))];
    history.Note(trouble.name);
    trouble.begin(driver, switches);
}

void Wanderer::PressAny(bool isPolite) {
    std::vector<SceneObject*> inDialogs, all;
    for (const auto& root : driver.client.GetWorld().Roots()) {
        for (const Selectable* each : root->GetAllInChildren<Selectable>(false)) {
            if (!each->IsRunning() || !each->IsInteractable()) continue;
            all.push_back(&each->Object());
            if (each->Object().GetInParents<BasePopupView>()) inDialogs.push_back(&each->Object());
        }
    }
    // A polite press falls back on everything when no dialog has a target.
    auto& targets = isPolite && !inDialogs.empty() ? inDialogs : all;
    std::ranges::shuffle(targets, random.Engine());
    // The first in shuffled order that has a place to click is taken; covered ones are passed
    // over. The pointers stay good because nothing runs between collecting and clicking.
    for (const SceneObject* target : targets) {
        const auto place = driver.FindPlace(*target);
        if (!place) continue;
        history.Note("", *target);
        return driver.ClickAt(*place);
    }
    history.Note("nothing");
}

bool Wanderer::Step() {
    MakeTrouble();
    PressAny(false);
    driver.Run(2 * random.Unit());
    return driver.RunUntil([this] { return SeesSomething(); }, 15);
}

// --- On purpose

std::optional<Vec2> Wanderer::FindQuickPlay() {
    // A button that is shown but has no place to click counts as not found, so ReachLobby goes on
    // clearing the way.
    const SceneObject* button = IsIn(RoomType::LOBBY) ? driver.FindShown("Button_Quickjoin") : nullptr;
    return button ? driver.FindPlace(*button) : std::nullopt;
}

bool Wanderer::ReachLobby() {
    history.Note("back to the lobby");
    driver.Service().switches = {};
    // Each try lasts 0.5 to 1.5 s, so he gives up after some 150 to 450 s.
    for (int tries = 0; tries < 300; ++tries) {
        if (FindQuickPlay()) return true;
        const SceneObject* guest = driver.FindShown("POPUP_LOGIN/Button_Anonymous_Login");
        if (const auto place = guest ? driver.FindPlace(*guest) : std::nullopt) driver.ClickAt(*place); // he knows no password
        else if (random.Below(2)) driver.Press(Key::ESCAPE);
        else PressAny(true);
        driver.Run(0.5 + random.Unit());
    }
    return false;
}

bool Wanderer::ReachTable() {
    for (int tries = 0; tries < 5 && ReachLobby(); ++tries) {
        history.Note("to a table");
        // There is a place for sure: ReachLobby has just found it, and no frame has run since.
        driver.ClickAt(*FindQuickPlay());
        if (driver.RunUntil([this] { return IsIn(RoomType::GAME); }, 60)) return true;
    }
    return false;
}

} // namespace pino
