#pragma once
#include "core/popups/PopupMediator.h"
#include "wiring/Command.h"

namespace pino {

class IAdService;
class World;

// Part of each login: asks for the consent that advertisements need, where one is required.
class CheckConsentFlowCommand : public Command {
public:
    static constexpr double longestWait = 10; // for the framework's answer; then the next login asks
    void Execute() override;

private:
    Routine Ask();
    void ShowForm();

    Inject<IAdService> ads{this};
    Inject<World> world{this};
};

// Explains the form that follows.
class CmpMotivationPopupView : public BasePopupView {
public:
    Signal<> onContinue;
    void OnInstantiate() override;

private:
    void Continue();
};

class CmpMotivationPopupMediator : public PopupMediator<CmpMotivationPopupView> {
public:
    void OnInstantiate() override { isClosable = false; }
};

} // namespace pino
