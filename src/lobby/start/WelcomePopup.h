#pragma once
#include "core/popups/PopupMediator.h"
#include "wiring/Command.h"

namespace pino {

struct GameConfig;
class KavrinUser;
class SceneLoader;
class ScreenModel;
class Settings;
class Toggle;
class World;

// Greets the player and offers the tutorial: TemplateId::POPUP_WELCOME.
class WelcomePopupView : public BasePopupView {
public:
    void OnInstantiate() override;
    void Init(bool hasPlayed, bool hasTutorial);
    bool HidesNextTime() const;
    Signal<> onTutorialClicked, onRulesClicked;

private:
    Toggle* checkbox = nullptr;
};

class WelcomePopupMediator : public PopupMediator<WelcomePopupView> {
public:
    void OnInstantiate() override { priority = PopupPriority::GREETING; } // leads to the tutorial: nothing else may be waiting then
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void OnTutorial();
    void OnRules();
    void OnScreenChanged();
    void Remember(); // whether to ask again

    Inject<GameConfig> config{this};
    Inject<KavrinUser> user{this};
    Inject<SceneLoader> scenes{this};
    Inject<ScreenModel> screens{this};
    Inject<Settings> settings{this};
};

// After the login, until he has answered it; after the next start again, unless he has had enough of it.
class WelcomePopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<KavrinUser> user{this};
    Inject<Settings> settings{this};
    Inject<World> world{this};
};

} // namespace pino
