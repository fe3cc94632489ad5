#pragma once
#include "core/popups/PopupMediator.h"
#include "wiring/Command.h"

namespace pino {

class PopupModel;
class Settings;

// Comes before whatever publishes something that the player has made, in a sequence: once he must accept the terms.
// Without that the sequence stops.
class TermsConfirmedCheckCommand : public Command {
public:
    void Execute() override;

private:
    void OnConfirmed();
    void OnGone();
    Inject<PopupModel> popups{this};
    Inject<Settings> settings{this};
    Inject<World> world{this};
};

// TemplateId::POPUP_GOOGLE_PLAY_POLICY
class GooglePlayPolicyPopupView : public BasePopupView {
public:
    Signal<> onConfirmButton;
    Signal<> onGone; // after that or without it, unless everything ends: then nobody is left to answer
    void OnInstantiate() override;
    void OnDestroyed() override;
};

class GooglePlayPolicyPopupMediator : public PopupMediator<GooglePlayPolicyPopupView> {
public:
    void UpdateListeners(bool toAdd) override;
};

} // namespace pino
