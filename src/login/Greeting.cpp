#include "login/Greeting.h"

#include "connection/user/KavrinUser.h"
#include "core/popups/PopupModel.h"
#include "core/scenes/RoomModel.h"
#include "core/screens/ScreenModel.h"
#include "core/views/PopupContainer.h"
#include "runtime/World.h"
#include "runtime/draw/Canvas.h"
#include "runtime/motion/Tweens.h"
#include "runtime/templates/Templates.h"
#include "ui/Labels.h"

namespace pino {

namespace {

// Popups come first: it waits until nothing lies over the lobby. Who goes to a table or to another screen meanwhile has other
// things to read, and to press, where it hangs.
Routine Show(Ref<SceneObject> greeting, PopupModel& popups, const ScreenModel& screens) {
    constexpr float fading = 0.4f, shown = 2.6f; // seconds
    Group& group = greeting->AddComponent<Group>();
    group.SetAlpha(0);
    const auto hasLeft = [&] { return screens.Screen() != AppScreen::MENU; };
    const auto isHidden = [&] { return greeting && group.Alpha() == 0 && popups.Top() && !hasLeft(); };
    for (float left = shown; left > 0;) {
        co_await Seconds(0, [&] { return !isHidden(); });
        if (!greeting) co_return;
        if (hasLeft()) break;
        const auto passed = static_cast<float>(greeting->GetWorld().GetClock().FrameDelta());
        const bool isFree = !popups.Top();
        if (!isFree && group.Alpha() == 1) break; // it was seen, and behind the popup he may get another name
        group.SetAlpha(std::clamp(group.Alpha() + (isFree ? passed : -passed) / fading, 0.0f, 1.0f));
        if (isFree) left -= passed;
    }
    co_await Tweens(*greeting).Fade(0, fading).End();
    if (greeting) greeting->Destroy();
}

} // namespace

void WelcomeByNameCommand::Execute() {
    if (rooms->currentRoom != RoomType::LOBBY || user->Name().empty()) return;
    SceneObject* parent = FindPopupContainer(*world, PopupContainer::APP_PERMANENT_OVERLAY);
    if (SceneObject* waiting = world->Find("Greeting")) waiting->Destroy(); // of a login shortly before
    SceneObject* greeting =
        world->System<Templates>().Instantiate("Login_Popups/Greeting", parent, "Greeting");
    if (!greeting) return;
    const bool isNew = user->RoundsPlayed() == 0;
    SetLabelTerm(*greeting, "Text",
                 isNew ? "lang/login/greeting/welcome" : "lang/login/greeting/welcome_back", {user->Name()});
    world->Routines().Start(Show(greeting, *popups, *screens));
}

} // namespace pino
