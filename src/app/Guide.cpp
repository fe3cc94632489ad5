#include "app/Guide.h"

#include "base/Log.h"
#include "connection/server/IServer.h"
#include "core/popups/PopupModel.h"
#include "core/scenes/RoomModel.h"
#include "core/scenes/SceneLoader.h"
#include "core/screens/ScreenModel.h"
#include "core/screens/TransitionService.h"
#include "events/ProfileEvent.h"
#include "events/ServerEvent.h"
#include "runtime/World.h"
#include "runtime/input/Input.h"
#include "wiring/Command.h"

namespace pino {

void Guide::OnFrame() {
    if (scenes->IsLoaded(Scenes::LOGIN_SCENE) && HasNews() && !RoutineRunner::IsRunning(look)) look = StartRoutine(LookAround());
}

// At the end of a frame all that is new lies in its place, and what answers is the very picture that will be shown.
Routine Guide::LookAround() {
    do {
        co_await EndOfFrame();
        Look();
        co_await Seconds(0.25, [this] { return !isOnWay || HasNews(); });
    } while (!isOnWay);
}

bool Guide::HasNews() const { return !isOnWay || !wayOn || !wayOn->IsInteractable() || seen != GetWorld().Changes(); }

void Guide::Look() {
    const double now = GetWorld().GetClock().FrameTime();
    const bool wasOnWay = std::exchange(isOnWay, HasWayOn());
    seen = GetWorld().Changes();
    if (isOnWay) attempts = 0;
    if (wasOnWay || isOnWay || HasNewCover()) lastWay = lastWork = now;
    if (isOnWay) return;
    if (IsUnderWay()) lastWork = now;
    if (now - lastWork < idleSeconds && now - lastWay < longestWait) return;
    lastWay = lastWork = now;
    LeadOn();
}

bool Guide::HasWayOn() {
    const Input& input = GetWorld().System<Input>();
    const auto isOne = [&](const Selectable& each) {
        return each.IsRunning() && each.IsInteractable() && input.IsInFront(each.Object()); // also if it has only just come
    };
    if (wayOn && isOne(*wayOn)) return true;
    for (const auto& root : GetWorld().Roots()) {
        for (Selectable* each : root->GetAllInChildren<Selectable>(false)) {
            if (!isOne(*each)) continue;
            wayOn = each;
            return true;
        }
    }
    return false;
}

// On a slow line several follow one another, and each lets the player turn back only after a while of its own.
bool Guide::HasNewCover() {
    SceneObject* found = GetWorld().Find("POPUP_CONNECTING");
    if (!found) found = GetWorld().Find("POPUP_LOADING");
    if (found && !found->IsRunning()) found = nullptr; // that while begins once it can be seen
    return std::exchange(cover, found) != found && found;
}

bool Guide::IsUnderWay() const {
    const bool awaitsTable = server && server->IsConnected() && rooms->currentRoom > RoomType::LOBBY;
    return awaitsTable || !commands->IsEmpty() || !popups->IsFree(GetWorld()) || !transition->IsClear();
}

void Guide::LeadOn() {
    // Where the game server has put him: that is tried once. The second time he reads why he comes to the login.
    const RoomType room = server && server->IsConnected() ? rooms->currentRoom : RoomType::NONE;
    log::Info("there is nothing to press: room {}, after {} attempts", int(room), attempts);
    if (room == RoomType::NONE || attempts == 2) return dispatcher->Dispatch(ProfileEvent::LOGOUT);
    if (++attempts == 2) return dispatcher->Dispatch(ServerEvent::CONNECTION_ERROR);
    if (room > RoomType::LOBBY) return dispatcher->Dispatch(ServerEvent::TIME_OUT); // the table has not come
    screens->SetScreen(AppScreen::MENU);
    dispatcher->Dispatch(ServerEvent::ENTER_LOBBY, EnterLobbyEventData{"Guide"});
}

} // namespace pino
