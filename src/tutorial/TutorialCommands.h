#pragma once
#include "connection/user/KavrinUser.h"
#include "core/scenes/SceneLoader.h"
#include "core/screens/ScreenModel.h"
#include "core/screens/TransitionService.h"
#include "wiring/Command.h"

namespace pino {

struct TutorialProgress;

// They do nothing while there is no tutorial.
class TutorialCommand : public Command {
protected:
    bool IsRunning() const { return scenes->IsLoaded(Scenes::TUTORIAL_SCENE); }
    void Unload();
    Inject<SceneLoader> scenes{this};
    Inject<ScreenModel> screenModel{this};
    Inject<TransitionService> transition{this};
    Inject<World> world{this};
};

// PopupAction::TUTORIAL: at once in the lobby. Whoever plays or waits somewhere else finds the tutorial when he is back.
class OpenTutorialCommand : public TutorialCommand {
public:
    void Execute() override;

private:
    Inject<class IDeeplinkService> links{this};
};

// AppEvent::LEFT_TUTORIAL: to the AppScreen that it names, or to the menu, after a question while something is left to learn.
class LeavingTutorialCommand : public TutorialCommand {
public:
    void Execute() override;

private:
    void OnClick() { RetainFor(SwitchToLobby()); }
    Routine SwitchToLobby();
    AppScreen targetScreen = AppScreen::MENU;
    Inject<TutorialProgress> progress{this};
};

// ShopEvent::JUMP_TO_CATEGORY: the shop, which is made anew, hears of it once more.
class InstantLeaveTutorialCommand : public TutorialCommand {
public:
    void Execute() override;

private:
    Routine GoToShelf();
};

class RestartTutorialCommand : public TutorialCommand {
public:
    void Execute() override;
};

// The connection is lost, or the player logs out; whoever does that shows what comes next. The welcome offers the tutorial
// once more.
class ErrorAbortTutorialCommand : public TutorialCommand {
public:
    void Execute() override {
        if (!IsRunning()) return;
        Unload();
        user->seenWelcomePopup = false;
    }

private:
    Inject<KavrinUser> user{this};
};

} // namespace pino
