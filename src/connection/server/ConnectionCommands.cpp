#include "connection/server/ConnectionCommands.h"

#include <algorithm>

#include "connection/server/IServer.h"
#include "connection/server/Pinger.h"
#include "core/assets/Library.h"
#include "core/popups/ErrorPopup.h"
#include "core/popups/LoadingPopup.h"
#include "core/popups/MessagePopupView.h"
#include "core/popups/PopupModel.h"
#include "core/scenes/RoomModel.h"
#include "core/screens/ScreenModel.h"
#include "events/AppEvent.h"
#include "events/LobbyEvent.h"
#include "events/LoginEvent.h"
#include "events/ProfileEvent.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "protocol/ServerErrors.h"
#include "runtime/SceneObject.h"
#include "ui/Labels.h"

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

void DisconnectCommand::Execute() {
    if (!std::exchange(rooms->isReconnecting, true)) rooms->reconnectsUntil = clock->FrameTime() + patience;
    server->Disconnect();
}

void ReconnectCommand::Execute() {
    constexpr int mostReconnects = 3;
    constexpr double longEnough = 20; // between two of them: a train goes through many tunnels
    const double now = world->GetClock().RealTime();
    if (now - std::exchange(server->lostAt, now) > longEnough) server->reconnects = 0;
    pinger->Stop();
    server->BufferReset();
    const bool isAtTable = rooms->currentRoom == RoomType::GAME;
    const bool isKicked = Data<SocketEventData>().reason == "kick";
    const bool isReading = std::exchange(rooms->isResultOpen, false) && !rooms->isJoining;
    if (isAtTable)
        analytics->Track(AnalyticsEventType::GAME_TABLE_LEAVE,
                         {{TrackingGenericParameter::REASON, "BY_CONNECTION_LOST"}});
    if (!(isAtTable || rooms->isReconnecting) || isKicked) return GiveUp();
    if (isReading) return; // he connects anew when he goes on
    if (server->reconnects >= mostReconnects) return GiveUp();
    ++server->reconnects;
    rooms->isMissed |= isAtTable && !rooms->isJoining; // who is on his way to the lobby knows why
    ShowBadConnection(*world);
    dispatcher->Dispatch(ServerEvent::RECONNECT);
}

void ReconnectCommand::GiveUp() {
    server->reconnects = 0;
    screens->SetScreen(AppScreen::MENU);
    // Whom the server sent away, with a reason, may be playing on another device.
    const bool isSentAway = !Data<SocketEventData>().reason.empty();
    if (!isSentAway && world->Find("POPUP_NO_CONNECTION")) return; // he reads it already
    auto& popup = ShowError(*world, isSentAway ? "lang/login/login_popup/error" : "lang/errors/no_connection/lost");
    popup.SetButtonTerm("lang/errors/no_connection/reconnect");
    popup.Object().SetName("POPUP_RECONNECT");
    popup.priority = PopupPriority::OFFLINE;
    popup.onConfirm.AddListener(this, &ReconnectCommand::OnConfirm);
    popup.endsAt = {LoginEvent::LOGIN_SUCCESS}; // with the account that he has just made
}

void ReconnectCommand::OnConfirm() {
    dispatcher->Dispatch(ProfileEvent::LOGOUT);
}

// --- Another room

namespace {

// Over with the routine that waits, also when a lost connection ends that.
struct Cover {
    std::shared_ptr<AnswerProgress> progress = std::make_shared<AnswerProgress>();
    ~Cover() { progress->isDone = true; }
};

} // namespace

void RoomRequestCommand::AwaitRoom(bool hasLeft) {
    rooms->isJoining = true;
    Retain(Until::CONNECTION);
    StartRoutine(Wait(hasLeft));
}

SceneObject* RoomRequestCommand::ShowSign(bool hasLeft) {
    if (rooms->currentRoom == RoomType::LOBBY) return nullptr; // covered already, or he is back before he was away
    if (hasLeft) return IsConnecting(*world) ? nullptr : Library::Instantiate(TemplateId::POPUP_CONNECTING, *world);
    if (!IsGameRoom(rooms->currentRoom)) return nullptr;
    // He still plays: some words beside the players.
    SceneObject& sign = *Library::Instantiate(TemplateId::POPUP_BAD_CONNECTION, *world);
    sign.SetName("POPUP_AWAITING_ROOM");
    RequireChild(sign, "Sign").SetActive(false);
    RequireChild(sign, "Line").SetActive(true);
    return &sign;
}

// Whoever leaves the slot machine sees the page that he wanted, and goes on from there: the server hears it all in this order.
bool RoomRequestCommand::IsPassing() const {
    return rooms->isJoining && rooms->currentRoom == RoomType::SLOTS && screens->Screen() != AppScreen::SLOTMACHINE;
}

Routine RoomRequestCommand::Wait(bool hasLeft) {
    constexpr double unnoticed = 0.4; // what takes no longer shows nothing
    // Who comes from a room has logged in, and does so anew. A login itself would only be repeated.
    const bool canReconnect = hasLeft && rooms->currentRoom != RoomType::NONE;
    const auto isOver = [this] { return !rooms->isJoining; };
    const Cover cover;
    if (IsPassing()) co_await Until([this] { return !IsPassing(); }, unnoticed);
    if (!hasLeft && rooms->isJoining) dispatcher->Dispatch<std::shared_ptr<IProgress>>(AppEvent::LOAD_GENERIC, cover.progress);
    co_await Until(isOver, unnoticed);
    const Ref<SceneObject> sign = rooms->isJoining ? ShowSign(hasLeft) : nullptr;
    co_await Until(isOver, (canReconnect ? reconnectAfter : timeout) - unnoticed);
    cover.progress->isDone = true;
    // Some servers have nothing to say to whoever asks for the lobby from within it.
    const bool isThere = hasLeft && rooms->currentRoom == RoomType::LOBBY;
    const bool isUnanswered = std::exchange(rooms->isJoining, false) && !isThere;
    if (isUnanswered && canReconnect) {
        dispatcher->Dispatch(ServerEvent::RECONNECT); // under the same sign
    } else {
        if (sign) sign->Destroy();
        if (isUnanswered && hasLeft) dispatcher->Dispatch(ServerEvent::TIME_OUT);
        else if (isUnanswered) ShowError(*world, "lang/generic/no_answer");
    }
    Release();
}

// --- Refused

void RoomJoinErrorCommand::Execute() {
    if (!std::exchange(rooms->isJoining, false)) return;
    if (rooms->currentRoom != RoomType::LOBBY) return dispatcher->Dispatch(ServerEvent::CONNECTION_ERROR);
    // He goes on in the lobby. Unless he has asked for just that he hears that nothing opens.
    const bool isThere = Data<SocketEventData>().errorCode == Short(ServerInternalErrorType::USER_ALREADY_JOINED_ROOM);
    if (!isThere) ShowError(*world, "lang/login/login_popup/error");
}

void ServerErrorPopupCommand::Execute() {
    HandleError(ServerErrorType(Data<TypedArray>().Get<Short>(0)));
}

// Whoever writes or asks several times in a row is refused as often, and reads why once.
bool ServerErrorPopupCommand::IsTold(const std::string& message) const {
    return std::ranges::any_of(popups->OpenPopups(), [&](const IPopup* popup) {
        const auto* view = popup->Go().Get<MessagePopupView>();
        return view && view->isError && view->Config().messageTerm == message;
    });
}

void ServerErrorPopupCommand::HandleError(ServerErrorType error) {
    using enum ServerErrorType;
    // Whoever asked for another seat while his own table began plays by now. What he lacks for another game, chips or a
    // ticket, he hears at the table.
    const bool isForLobby = error == GAME_SEAT_RESERVED || error == IP_PROBLEM ||
                            (error >= CLAN_INTERNAL_LEAGUE_DIFFERENT_CLAN && error <= NOT_ENOUGH_TRUST) ||
                            (error >= TOO_MANY_JOIN_ATTEMPTS && error <= STARTING_TABLE_FAILED);
    if (isForLobby && IsGameRoom(rooms->currentRoom)) return;
    // Whoever waits in the lobby for the way back to his table has come too late.
    if (error == GAME_ENDED && rooms->currentRoom == RoomType::LOBBY) rooms->isJoining = false;
    // He may look again when all is over: then this is the first that he hears of it.
    const bool isPutOut = error == GAME_ENDED && std::exchange(rooms->isPutOut, false);
    const std::string message = isPutOut ? "lang/message/misc/time_expired_over" : ToTerm(error);
    const bool isForQuickPlay = error >= QUICK_PLAY_INVALID_REQUEST && error <= QUICK_PLAY_NOT_ENOUGH_CHIPS;
    if (!IsTold(message)) {
        auto& popup = ShowError(*world, message);
        popup.destroyOnGameEntered = isForLobby || isForQuickPlay || error == GAME_ENDED;
        if (error == NOT_ENOUGH_CHIPS) popup.SetIcon(IconType::POSITIVE);
    }
    if (error == CHAT_FORBIDDEN_FOR_NEW_USERS || error == CHAT_REQUIRES_VERIFIED_PROFILE)
        dispatcher->Dispatch(ProfileEvent::CHAT_FORBIDDEN, ToTerm(error));
    if (isForQuickPlay) dispatcher->Dispatch(LobbyEvent::QUICK_JOIN_FAILED);
}

// --- Silent

void CreateBadConnectionPopupCommand::Execute() {
    ShowBadConnection(*world);
}

void LoginNoConnectionCommand::Execute() {
    // Another network leaves the old line silent, and a train goes through many tunnels.
    const bool isOnWay = rooms->isReconnecting && world->GetClock().FrameTime() < rooms->reconnectsUntil;
    if (server->IsConnected() && (isOnWay || rooms->currentRoom == RoomType::GAME)) {
        server->reconnects = 0;
        return server->KillConnection();
    }
    if (server->IsConnected() && server->MyName().empty()) server->Disconnect(); // a login's late answer would come between
    if (!world->Find("POPUP_NO_CONNECTION")) Library::Instantiate(TemplateId::POPUP_NO_CONNECTION, *world);
}

} // namespace pino
