/*
 * Drives a whole client through ClientDriver and checks which scene, screen and popup come of it.
 * Input arrives as dispatched events, as clicks on named buttons, or as rooms into which the
 * service puts the player. The tests on Rooms begin in the lobby, behind the profile question,
 * while the others work with a fresh driver. Results come with time, so a test lets the client run
 * before it looks: RunUntil for what has to come, a fixed Run for what must not.
 */
#include <gtest/gtest.h>

#include "base/Log.h"
#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/popups/PopupEvent.h"
#include "core/scenes/RoomModel.h"
#include "core/scenes/SceneLoader.h"
#include "core/screens/ScreenModel.h"
#include "core/screens/TransitionService.h"
#include "events/AppEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/ServerEvent.h"
#include "events/TournamentEvent.h"
#include "protocol/GameMessages.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

struct SceneContext : BaseContext {
    SceneContext() : BaseContext(ContextType::TEST) {}
};
// Counts how often a scene is really made. The counter is static and outlives a test, so whoever
// compares it sets it back first.
struct SceneRoot : BaseRoot {
    void OnInstantiate() override {
        ++made;
        StartContext<SceneContext>(*this);
    }
    static inline int made = 0;
};

TEST(Scenes, AreLoadedOnceInTheOrderOfTheRequests) {
    ClientDriver driver;
    auto& scenes = driver.Shared<SceneLoader>();
    scenes.Add<SceneRoot>(Scenes::LOBBY_SCENE);
    scenes.Add<SceneRoot>(Scenes::TUTORIAL_SCENE);
    SceneRoot::made = 0;

    // The tutorial is asked for twice and the lobby once in between. Together with the later
    // request for the loaded lobby that makes four requests, but only two roots.
    for (const Scenes scene : {Scenes::TUTORIAL_SCENE, Scenes::LOBBY_SCENE, Scenes::TUTORIAL_SCENE})
        driver.Dispatch(AppEvent::LOAD_SCENE, scene);
    EXPECT_TRUE(driver.RunUntil([&] { return scenes.IsLoaded(Scenes::TUTORIAL_SCENE); }));
    // Looked at in the moment the tutorial is there: the lobby was asked for later and must not
    // have come along with it.
    EXPECT_FALSE(scenes.IsLoaded(Scenes::LOBBY_SCENE));
    EXPECT_TRUE(driver.RunUntil([&] { return scenes.IsLoaded(Scenes::LOBBY_SCENE); }));
    driver.Dispatch(AppEvent::LOAD_SCENE, Scenes::LOBBY_SCENE);
    driver.Run(0.2);
    EXPECT_EQ(SceneRoot::made, 2);

    // Set by hand, because SceneRoot starts nothing but an empty context, and the unloading needs
    // something to clear.
    driver.Shared<ScreenModel>().isLobbyReady = true;
    driver.Dispatch(AppEvent::UNLOAD_SCENE, Scenes::LOBBY_SCENE);
    // No time runs between the event and these checks, so unloading has to be done when Dispatch
    // returns.
    EXPECT_FALSE(scenes.IsLoaded(Scenes::LOBBY_SCENE));
    EXPECT_FALSE(driver.Shared<ScreenModel>().isLobbyReady) << "the next lobby is waited for";
    driver.Dispatch(AppEvent::LOAD_SCENE, Scenes::LOBBY_SCENE);
    EXPECT_TRUE(driver.RunUntil([&] { return scenes.IsLoaded(Scenes::LOBBY_SCENE); }));
}

TEST(Scenes, RoomsAreKnownByTheirNames) {
    // "lobby2" is a table although it begins like the lobby, so that name has to match as a whole.
    // "tnmnt_17" shows that a tournament's number does not matter.
    const std::pair<const char*, RoomType> rooms[] = {
        {"lobby", RoomType::LOBBY},       {"lobby2", RoomType::GAME},
        {"slots", RoomType::SLOTS},       {"tnmnt_17", RoomType::TOURNAMENT_LOBBY},
        {"trng_lobby", RoomType::TRAINING}, {"pino_1", RoomType::GAME}};
    for (const auto& [name, type] : rooms) EXPECT_EQ(ToRoomType(name), type) << name;
}

// --- The game server puts the player into a room

struct Rooms : testing::Test {
    Rooms() {
        // Cancelling the profile question lets the start go on to the lobby, which has ten seconds
        // to appear.
        driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
        EXPECT_TRUE(driver.RunUntil([&] { return IsInLobby(); }, 10));
    }
    // The player is looked up by the name he has now and must be known to the service already,
    // since the result is dereferenced. The constructor sees to that by waiting for the lobby.
    void Put(const char* room) {
        driver.Service().PutIntoRoom(*driver.Service().FindPlayer(driver.Shared<KavrinUser>().Name()), room);
    }
    // Both are needed: the lobby can be ready while the screen is still covered by the transition.
    bool IsInLobby() {
        return driver.Shared<ScreenModel>().isLobbyReady && driver.Shared<TransitionService>().IsClear();
    }
    ClientDriver driver;
};

TEST_F(Rooms, TheLastOfManyDecides) {
    auto& scenes = driver.Shared<SceneLoader>();
    // A tenth of a second between the rooms lets the next one arrive while the client may still be
    // busy with the last.
    for (const char* room : {"pino_1", "lobby", "pino_1", "lobby"}) {
        Put(room);
        driver.Run(0.1);
    }
    EXPECT_TRUE(driver.RunUntil([&] { return IsInLobby(); }, 3));

    for (const char* room : {"pino_1", "lobby", "pino_1"}) {
        Put(room);
        driver.Run(0.1);
    }
    // Runs the full time instead of stopping at the first good moment, since a lobby that loads
    // late would otherwise go unnoticed.
    driver.Run(5);
    EXPECT_FALSE(scenes.IsLoaded(Scenes::LOBBY_SCENE)) << "over the running table";
    EXPECT_TRUE(driver.Shared<TransitionService>().IsClear());
}

// Whoever leaves a slot machine that never opened is there already.
TEST_F(Rooms, TheLobbyMissesNoAnswerToItsOwnRequest) {
    // With the game service silent, the request for the lobby gets no answer. The player is in the
    // lobby anyway, so neither a waiting sign nor the refusal that follows may trouble him.
    driver.Service().switches.isGameSilent = true;
    driver.Dispatch(ServerEvent::ENTER_LOBBY);
    driver.Run(10);
    EXPECT_FALSE(driver.FindShown("POPUP_CONNECTING"));
    driver.Dispatch(SocketEvent::ROOM_JOIN_ERROR, SocketEventData{});
    driver.Run(1);
    EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE_CONNECTION_ERROR"));
    // Here the player did ask for something, so the same event, now with an error code, has to
    // bring up a message that can be clicked away.
    driver.Dispatch(TournamentEvent::ENTER, 17);
    driver.Dispatch(SocketEvent::ROOM_JOIN_ERROR, SocketEventData{.errorCode = 20});
    driver.Click("POPUP_MESSAGE/Button_OK"); // nor is he left to wonder why nothing opens
    EXPECT_TRUE(IsInLobby());
}

TEST_F(Rooms, NoneIsBehindTheTutorial) {
    const auto& scenes = driver.Shared<SceneLoader>();
    for (const char* room : {"tnmnt_17", "lobby", "pino_1"}) {
        // Each room comes at two moments: right after the request for the tutorial, with no time
        // in between, and again a second later. The tutorial has to be gone both times.
        driver.Dispatch(AppEvent::LOAD_SCENE, Scenes::TUTORIAL_SCENE);
        Put(room); // in the moment in which it opens
        driver.Run(2);
        EXPECT_FALSE(scenes.IsLoaded(Scenes::TUTORIAL_SCENE)) << room;
        driver.Dispatch(AppEvent::LOAD_SCENE, Scenes::TUTORIAL_SCENE);
        driver.Run(1);
        Put(room);
        driver.Run(2);
        EXPECT_FALSE(scenes.IsLoaded(Scenes::TUTORIAL_SCENE)) << room;
    }
}

TEST_F(Rooms, ATableThatLetsSomebodyGoLeadsBackToWhatHeLeftItFor) {
    // A table and then the lobby, a second apart. Unlike a lobby that comes alone, this round trip
    // must bring back what was open or asked for before it.
    const auto goThere = [&] {
        for (const char* room : {"pino_1", "lobby"}) {
            driver.Run(1);
            Put(room);
        }
    };
    driver.Dispatch(LobbyButtonEvent::TABLE_CREATE);
    goThere();
    // The click needs the popup to be there after the round trip, and closing it clears the way
    // for the tutorial.
    driver.Click("PINO_POPUP_CREATE_TABLE_DESKTOP/Button_Close");
    driver.Dispatch(AppEvent::LOAD_SCENE, Scenes::TUTORIAL_SCENE);
    goThere();
    EXPECT_TRUE(driver.RunUntil([&] { return driver.Shared<SceneLoader>().IsLoaded(Scenes::TUTORIAL_SCENE); }, 2));
}

// The way back from the machine's room is told while the tutorial runs already.
TEST_F(Rooms, TheTutorialLeadsOutOfTheSlotMachine) {
    const auto room = [&] { return driver.Shared<RoomModel>().currentRoom; };
    driver.Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::SLOTMACHINE);
    Put("slots");
    // Asserted, because the rest says nothing unless the player really is in the machine's room.
    ASSERT_TRUE(driver.RunUntil([&] { return room() == RoomType::SLOTS; }, 2));
    driver.Dispatch(AppEvent::LOAD_SCENE, Scenes::TUTORIAL_SCENE);
    // Nobody calls Put here: the client itself has to ask for the lobby when the tutorial starts.
    EXPECT_TRUE(driver.RunUntil([&] { return room() == RoomType::LOBBY; }, 2));
    // Gives the news of the lobby time to take effect. It must neither close the tutorial nor load
    // the lobby's scene over it.
    driver.Run(2);
    EXPECT_TRUE(driver.Shared<SceneLoader>().IsLoaded(Scenes::TUTORIAL_SCENE));
    EXPECT_FALSE(driver.Shared<SceneLoader>().IsLoaded(Scenes::LOBBY_SCENE));
}

TEST_F(Rooms, EachEndsTheSignOfTheWayThere) {
    for (const char* room : {"tnmnt_17", "pino_1", "lobby"}) {
        // Made by hand, so that there is a sign to take away whichever way led to the room.
        Library::Instantiate(TemplateId::POPUP_CONNECTING, driver.client.GetWorld());
        Put(room);
        driver.Run(3);
        EXPECT_FALSE(driver.FindShown("POPUP_CONNECTING")) << room;
    }
}

// The new header shows the page that is open, so that its way back can be pressed.
TEST_F(Rooms, ATournamentLeadsBackToItsPage) {
    driver.Click("Button_Liga");
    driver.Click("Button_Tournaments");
    driver.Run(1);
    for (const char* room : {"tnmnt_17", "lobby"}) {
        Put(room);
        driver.Run(3);
    }
    driver.Click("Button_Back_Tournaments");
    driver.WaitFor("Button_Tournaments");
}

// What a message leads to is there once the player has left the table or the tutorial.
TEST_F(Rooms, MessagesCallNobodyAwayFromATable) {
    // Does what a pressed button in a message does, without needing the message itself, and leaves
    // a second for the effect.
    const auto answer = [&](PopupAction action) {
        driver.Dispatch(PopupEvent::ACTION, MessagePopupActionEventData{ToDeeplink(action), action});
        driver.Run(1);
    };
    const auto screen = [&] { return driver.Shared<ScreenModel>().Screen(); };
    Put("pino_1");
    driver.Run(1);
    // Asked for at the table, the tutorial waits: the screen stays GAME until the service puts the
    // player into the lobby.
    answer(PopupAction::TUTORIAL);
    EXPECT_EQ(screen(), AppScreen::GAME);
    Put("lobby");
    EXPECT_TRUE(driver.RunUntil([&] { return screen() == AppScreen::TUTORIAL; }, 10));
    answer(PopupAction::MINISLOTS);
    EXPECT_EQ(screen(), AppScreen::TUTORIAL);
    // The event names the menu as the next screen, but the slot machine asked for during the
    // tutorial goes first.
    driver.Dispatch(AppEvent::LEFT_TUTORIAL, AppScreen::MENU);
    EXPECT_TRUE(driver.RunUntil([&] { return screen() == AppScreen::SLOTMACHINE; }, 10));
    Put("tnmnt_17");
    driver.Run(1);
    answer(PopupAction::CHIPS);
    Put("lobby");
    EXPECT_TRUE(driver.RunUntil([&] { return screen() == AppScreen::SHOP; }, 10));
    Put("pino_1");
    driver.Run(1);
    answer(PopupAction::SHOW_UPCOMING_TOURNAMENTS);
    Put("lobby");
    // The tournaments are a page within a screen, so the sub-screen is compared here.
    EXPECT_TRUE(driver.RunUntil([&] { return driver.Shared<ScreenModel>().CompetitionScreen() == CompetitionSubScreen::TOURNAMENT; }, 10));
}

TEST_F(Rooms, ALobbyThatNeverComesLeadsBackToTheLogin) {
    log::SetListener([](auto...) {});
    // From now on the lobby's scene has a root that never reports the lobby as ready. The table
    // comes first because the real lobby is still loaded and has to go before the new root is
    // used.
    driver.Shared<SceneLoader>().Add<SceneRoot>(Scenes::LOBBY_SCENE);
    Put("pino_1");
    driver.Run(1);
    Put("lobby");
    driver.Run(8);
    // Eight seconds are not yet an error. The click then waits up to ten more for the popup.
    EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE_CONNECTION_ERROR"));
    driver.Click("POPUP_MESSAGE_CONNECTION_ERROR/Button_OK", 10);
    driver.WaitFor("POPUP_LOGIN");
    log::SetListener(nullptr);
}

TEST(Transition, CoversAndUncoversTheScreen) {
    ClientDriver driver;
    using State = TransitionService::State;
    auto& transition = driver.Shared<TransitionService>();

    transition.FadeIn();
    EXPECT_EQ(transition.GetState(), State::FADING_IN);
    driver.Run(2);
    EXPECT_EQ(transition.GetState(), State::BLACK);
    EXPECT_TRUE(driver.FindShown("Fader"));
    transition.FadeOut();
    driver.Run(1);
    EXPECT_EQ(transition.GetState(), State::DEFAULT);
    EXPECT_FALSE(driver.FindShown("Fader"));

    transition.FadeInOut();
    // Just past the fade to black, where the screen is still covered. The next second and a half
    // has to uncover it without a call to FadeOut.
    driver.Run(TransitionService::fadeSeconds + 0.1);
    EXPECT_EQ(transition.GetState(), State::BLACK);
    driver.Run(1.5);
    EXPECT_TRUE(transition.IsClear()) << "by itself";

    // Who waits for the black, such as a logout, is not forgotten for an error.
    int heard = 0;
    transition.onFadeInComplete.AddListener(&transition, [&] { ++heard; });
    transition.FadeIn();
    // Error mode breaks off a fade that is under way, yet the listener is called at once. In error
    // mode FadeInOut calls it straight away too, so the count reaches 2 without any time running.
    transition.SetErrorMode(true);
    EXPECT_EQ(heard, 1);
    transition.FadeInOut();
    EXPECT_EQ(heard, 2);
    transition.SetErrorMode(false);

    transition.InstantBlack();
    // Error mode lifts a black that is there already and refuses a new one until it is switched
    // off.
    transition.SetErrorMode(true);
    EXPECT_TRUE(transition.IsClear());
    transition.InstantBlack();
    EXPECT_TRUE(transition.IsClear()) << "an error's popup stays visible";
    transition.SetErrorMode(false);
    transition.InstantBlack();
    EXPECT_EQ(transition.GetState(), State::BLACK);
}

} // namespace
} // namespace pino
