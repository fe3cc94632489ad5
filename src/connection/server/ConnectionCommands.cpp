#include "connection/server/ConnectionCommands.h"

#include "connection/server/ConnectionPopups.h"
#include "connection/server/IServer.h"
#include "connection/server/Pinger.h"
#include "core/assets/Library.h"
#include "core/popups/ErrorPopup.h"
#include "core/popups/MessagePopupView.h"
#include "core/scenes/RoomModel.h"
#include "core/screens/ScreenModel.h"
#include "core/screens/TransitionService.h"
#include "events/AppEvent.h"
#include "events/LobbyEvent.h"
#include "events/ProfileEvent.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "protocol/ServerErrors.h"
#include "runtime/SceneObject.h"

namespace pino {

// Only one, however often it is asked for.
static void ShowBadConnection(World& world) {
    if (!world.Find("POPUP_BAD_CONNECTION")) Library::Instantiate(TemplateId::POPUP_BAD_CONNECTION, world);
}

void StartPingerCommand::Execute() {
    pinger->Start();
}

void StopPingerCommand::Execute() {
    pinger->Stop();
}

// --- Lost

void ReconnectCommand::Execute() {
    constexpr int mostReconnects = 3;
    pinger->Stop();
    server->BufferReset();
    const bool isAtTable = rooms->currentRoom == RoomType::GAME;
    const bool isKicked = Data<SocketEventData>().reason == "kick";
    if (isAtTable && !isKicked && server->reconnects < mostReconnects) {
        ++server->reconnects;
        ShowBadConnection(*world);
        dispatcher->Dispatch(ServerEvent::RECONNECT);
    } else {
        GiveUp();
    }
    if (isAtTable)
        analytics->Track(AnalyticsEventType::GAME_TABLE_LEAVE,
                         {{TrackingGenericParameter::REASON, "BY_CONNECTION_LOST"}});
}

void ReconnectCommand::GiveUp() {
    server->reconnects = 0;
    screens->SetScreen(AppScreen::MENU);
    dispatcher->Dispatch(AppEvent::UNLOAD_SCENE, Scenes::TUTORIAL_SCENE);
    auto& popup = ShowError(*world, "lang/login/login_popup/error");
    popup.Object().SetName("POPUP_RECONNECT");
    popup.onConfirm.AddListener(this, &ReconnectCommand::OnConfirm);
}

void ReconnectCommand::OnConfirm() {
    dispatcher->Dispatch(ProfileEvent::LOGOUT);
}

// --- Another room

void RoomRequestCommand::AwaitRoom() {
    rooms->isJoining = true;
    Retain(Until::CONNECTION);
    StartRoutine(Wait());
}

Routine RoomRequestCommand::Wait() {
    constexpr double unnoticed = 0.4; // what takes no longer shows nothing
    const double start = world->GetClock().RealTime();
    const auto isOver = [=, this](double seconds) { return !rooms->isJoining || world->GetClock().RealTime() >= start + seconds; };
    co_await Until([=] { return isOver(unnoticed); });
    Ref<SceneObject> connecting;
    if (rooms->isJoining && !world->Find("POPUP_CONNECTING")) connecting = Library::Instantiate(TemplateId::POPUP_CONNECTING, *world);
    co_await Until([=] { return isOver(timeout); });
    if (connecting) connecting->Destroy();
    if (std::exchange(rooms->isJoining, false)) dispatcher->Dispatch(ServerEvent::CONNECTION_ERROR);
    Release();
}

// --- Refused

void RoomJoinErrorCommand::Execute() {
    rooms->isJoining = false;
    dispatcher->Dispatch(ServerEvent::CONNECTION_ERROR);
}

void ServerErrorPopupCommand::Execute() {
    HandleError(ServerErrorType(Data<TypedArray>().Get<Short>(0)));
}

void ServerErrorPopupCommand::HandleError(ServerErrorType error) {
    auto& popup = ShowError(*world, ToTerm(error));
    if (error == ServerErrorType::NOT_ENOUGH_CHIPS) popup.SetIcon(IconType::POSITIVE);
    if (error == ServerErrorType::CHAT_FORBIDDEN_FOR_NEW_USERS)
        dispatcher->Dispatch(ProfileEvent::CHAT_FORBIDDEN);
    if (error >= ServerErrorType::QUICK_PLAY_INVALID_REQUEST &&
        error <= ServerErrorType::QUICK_PLAY_NOT_ENOUGH_CHIPS)
        dispatcher->Dispatch(LobbyEvent::QUICK_JOIN_FAILED);
}

// --- Silent

void CreateBadConnectionPopupCommand::Execute() {
    ShowBadConnection(*world);
}

void LoginNoConnectionCommand::Execute() {
    if (!world->Find("POPUP_NO_CONNECTION")) Library::Instantiate(TemplateId::POPUP_NO_CONNECTION, *world);
}

} // namespace pino
