#pragma once
#include "core/legal/LegalEvent.h"
#include "core/popups/PopupMediator.h"
#include "wiring/Command.h"

namespace pino {

// Offers the terms of use, the privacy page and the imprint; TemplateId::POPUP_LEGAL.
class LegalPopupView : public BasePopupView {
public:
    Signal<LegalEvent> onChosen;
    void OnInstantiate() override;
};

class LegalPopupMediator : public PopupMediator<LegalPopupView> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void OnChosen(LegalEvent page);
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

} // namespace pino
