#include "login/Greeting.h"

#include "connection/user/KavrinUser.h"
#include "core/scenes/RoomModel.h"
#include "core/views/PopupContainer.h"
#include "runtime/World.h"
#include "runtime/draw/Canvas.h"
#include "runtime/motion/Tweens.h"
#include "runtime/templates/Templates.h"
#include "ui/Labels.h"

namespace pino {

namespace {

Routine Show(Ref<SceneObject> greeting) {
    constexpr double fading = 0.4, shown = 2.6;
    greeting->AddComponent<Group>().SetAlpha(0);
    co_await Tweens(*greeting).Fade(1, fading).End();
    co_await Seconds(shown);
    if (greeting) co_await Tweens(*greeting).Fade(0, fading).End();
    if (greeting) greeting->Destroy();
}

} // namespace

void WelcomeByNameCommand::Execute() {
    if (rooms->currentRoom != RoomType::LOBBY || user->Name().empty()) return;
    SceneObject* parent = FindPopupContainer(*world, PopupContainer::APP_PERMANENT_OVERLAY);
    SceneObject* greeting =
        world->System<Templates>().Instantiate("Login_Popups/Greeting", parent, "Greeting");
    if (!greeting) return;
    const bool isNew = user->RoundsPlayed() == 0;
    SetLabelTerm(*greeting, "Text",
                 isNew ? "lang/login/greeting/welcome" : "lang/login/greeting/welcome_back", {user->Name()});
    world->Routines().Start(Show(greeting));
}

} // namespace pino
