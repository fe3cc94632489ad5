#pragma once
#include "core/popups/PopupMediator.h"
#include "core/popups/TabPopupView.h"
#include "events/HelpSection.h"
#include "wiring/Command.h"

namespace pino {

class AppConfig;

// The manual: how to play, the rules, questions and answers, about the game.
// TemplateId::POPUP_HELP or POPUP_HELP_DESKTOP.
class HelpPopupView : public TabPopupView {
public:
    void Init(HelpSection section);
    void OnInstantiate() override;

protected:
    void OnPageMade(int index, SceneObject& page) override;

private:
    HelpSection helpSection = HelpSection::NONE;
};

class HelpPopupMediator : public PopupMediator<HelpPopupView> {
public:
    void OnInstantiate() override;
    void UpdateListeners(bool toAdd) override;
};

// GameEvent::HELP, with a HelpSection or without; GameEvent::HELP_RULE; SettingsEvent::QUICK_PLAY_HELP.
class HelpPopupCommand : public Command {
public:
    void Execute() override;

private:
    Inject<AppConfig> config{this};
    Inject<World> world{this};
};

} // namespace pino
