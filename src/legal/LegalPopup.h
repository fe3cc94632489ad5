#pragma once
#include "core/popups/PopupMediator.h"
#include "events/LegalEvent.h"
#include "ui/ButtonViews.h"
#include "wiring/Command.h"

namespace pino {

class ComponentTypes;

// On a button: opens one of the pages.
class LegalButtonView : public ButtonView {
public:
    LegalEvent page = LegalEvent::EULA;
    void OnInstantiate() override;
};

// Offers all of them; TemplateId::POPUP_LEGAL.
class LegalPopupView : public BasePopupView {
public:
    void OnInstantiate() override;
};

class LegalPopupMediator : public PopupMediator<LegalPopupView> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void OnChosen() { Object().Destroy(); }
};

// For LegalEvent::EULA, PRIVACY and IMPRINT.
class OpenLegalUrlCommand : public Command {
public:
    void Execute() override;

private:
    Inject<class AppConfig> config{this};
    Inject<struct GameConfig> game{this};
    Inject<class Localisation> localisation{this};
    Inject<World> world{this};
};

void RegisterLegalTypes(ComponentTypes& types);

} // namespace pino
