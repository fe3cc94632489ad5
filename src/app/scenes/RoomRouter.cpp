#include "app/scenes/RoomRouter.h"

#include "base/Log.h"
#include "connection/server/IServer.h"
#include "connection/user/WelcomeData.h"
#include "core/config/AppConfig.h"
#include "core/popups/ErrorPopup.h"
#include "core/popups/MessagePopupView.h"
#include "core/popups/PopupAction.h"
#include "core/scenes/SceneLoader.h"
#include "core/screens/ScreenModel.h"
#include "core/screens/TransitionService.h"
#include "events/AppEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/LobbyEvent.h"
#include "events/ServerEvent.h"
#include "events/TableEvents.h"
#include "game/table/GameModel.h"
#include "protocol/ServerErrors.h"

namespace pino {

void RoomJoinedCommand::Execute() {
    router->Enter(ToRoomType(Data<SocketEventData>().room.name));
}

void RoomRouter::Enter(RoomType room) {
    // Whoever has left the slot machine before its room opened is on his way to the lobby's, unless he has left it twice.
    const bool hasLeftSlots = room == RoomType::SLOTS && screens->Screen() != AppScreen::SLOTMACHINE;
    if (!hasLeftSlots) rooms->isJoining = false;
    const bool hasMissedEnd = std::exchange(rooms->isMissed, false) && !table->HasReadEnd();
    rooms->Enter(room, server->RoomName());
    if (IsGameRoom(rooms->previousRoom)) dispatcher->Dispatch(GameEvent::CLOSE); // nobody may have asked him

    switch (room) {
    case RoomType::LOBBY:
        EnterLobby(hasMissedEnd);
        break;
    case RoomType::SLOTS:
        if (!hasLeftSlots) dispatcher->Dispatch(AppEvent::ENTERED_SLOTS);
        else dispatcher->Dispatch(ServerEvent::ENTER_LOBBY, EnterLobbyEventData{"RoomRouter"});
        break;
    case RoomType::TOURNAMENT_LOBBY:
        if (screens->Screen() != AppScreen::COMPETITION) screens->SetScreen(AppScreen::MENU);
        Start(ShowTournamentLobby());
        break;
    case RoomType::TRAINING:
    case RoomType::GAME:
        Start(ShowTable());
        break;
    case RoomType::NONE:
        break;
    }
}

void RoomRouter::EnterLobby(bool hasMissedEnd) {
    const bool isFromSlots = rooms->previousRoom == RoomType::SLOTS;
    // The last game has changed the chips. A daily reward is not to be seen before the player takes it.
    if (rooms->previousRoom == RoomType::GAME || welcome->dailyReward.loginRewardLevel == 0)
        server->Send(ServerCommandTypes::RELOAD_MY_USER);
    if (scenes->IsLoaded(Scenes::LOBBY_SCENE) && screens->isLobbyReady)
        dispatcher->Dispatch(AppEvent::ENTERED_LOBBY);
    else if (isFromSlots && scenes->IsLoaded(Scenes::TUTORIAL_SCENE))
        return; // he has left the machine for it
    else if (!isOnWayToLobby || !RoutineRunner::IsRunning(way))
        Start(ShowLobby(hasMissedEnd));
    // Nobody may have told him of the tables there: phones show his own one.
    if (isFromSlots && (!config->IsMobileFlow() || rooms->hasSeat)) dispatcher->Dispatch(LobbyEvent::GAMELIST_VISIBLE);
}

void RoomRouter::Start(Routine newWay) {
    world->Routines().Stop(way);
    isOnWayToLobby = false;
    way = world->Routines().Start(std::move(newWay));
}

Routine RoomRouter::ShowLobby(bool hasMissedEnd) {
    isOnWayToLobby = true;
    if (rooms->previousRoom == RoomType::NONE) {
        transition->FadeIn();
        co_await Seconds(0.5);
    }
    transition->InstantBlack(); // also after an error that has ended the fading
    if (server->IsConnected()) {
        Unload(Scenes::LOBBY_SCENE); // one that a restart has given up for another login
        Unload(Scenes::TOURNAMENT_SCENE);
        Unload(Scenes::TUTORIAL_SCENE);
        dispatcher->Dispatch(AppEvent::LOAD_SCENE, Scenes::LOBBY_SCENE);
        co_await Until([this] { return screens->isLobbyReady || !server->IsConnected(); }, lobbyTimeout);
    }
    if (screens->isLobbyReady) {
        dispatcher->Dispatch(AppEvent::ENTERED_LOBBY);
        transition->FadeOut();
        const auto wish = std::exchange(leftFor, {});
        if (wish && world->GetClock().FrameTime() < calledAt + 10) dispatcher->Dispatch(*wish);
        // Else he would look for his table.
        if (hasMissedEnd) ShowError(*world, ToTerm(ServerErrorType::GAME_ENDED)).destroyOnGameEntered = true;
        co_return;
    }
    // Never a black screen for ever. Whoever watches the connection speaks up when that is the reason.
    Unload(Scenes::LOBBY_SCENE);
    transition->InstantDefault();
    if (!server->IsConnected()) co_return;
    log::Error("the lobby did not get ready");
    dispatcher->Dispatch(ServerEvent::CONNECTION_ERROR);
}

void RoomRouter::NoteWish() {
    calledAt = world->GetClock().FrameTime();
    leftFor.reset();
    if (scenes->IsLoaded(Scenes::TUTORIAL_SCENE)) leftFor = PopupAction::TUTORIAL;
    else if (world->Find("PINO_POPUP_CREATE_TABLE") || world->Find("PINO_POPUP_CREATE_TABLE_DESKTOP")) leftFor = LobbyButtonEvent::TABLE_CREATE;
}

Routine RoomRouter::ShowTable() {
    transition->InstantBlack();
    NoteWish();
    dispatcher->Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::GAME);
    Unload(Scenes::LOBBY_SCENE);
    Unload(Scenes::TOURNAMENT_SCENE);
    Unload(Scenes::TUTORIAL_SCENE);
    dispatcher->Dispatch(AppEvent::ENTERED_GAME);
    co_await Seconds(0.5);
    transition->FadeOut();
    if (rooms->hasLeftTable) dispatcher->Dispatch(GameEvent::BACK_TO_LOBBY); // he was cut off on the way; it stays black
}

Routine RoomRouter::ShowTournamentLobby() {
    transition->InstantBlack();
    Unload(Scenes::LOBBY_SCENE);
    Unload(Scenes::TOURNAMENT_SCENE); // another tournament's, from which he was called away
    Unload(Scenes::TUTORIAL_SCENE);
    dispatcher->Dispatch(AppEvent::LOAD_SCENE, Scenes::TOURNAMENT_SCENE);
    dispatcher->Dispatch(AppEvent::ENTERED_TOURNAMENT);
    dispatcher->Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::TOURNAMENT);
    co_await Seconds(0.5);
    transition->FadeOut();
}

void RoomRouter::Unload(Scenes scene) {
    dispatcher->Dispatch(AppEvent::UNLOAD_SCENE, scene);
}

} // namespace pino
