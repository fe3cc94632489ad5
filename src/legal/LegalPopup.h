/*
 * Declares the popup that offers the legal pages and the command that opens one. Both work from
 * the same events, so the popup needs to know nothing of addresses.
 */
#pragma once
#include "core/popups/PopupMediator.h"
#include "events/LegalEvent.h"
#include "wiring/Command.h"

namespace pino {

// MapLegal binds commands from this list and LegalPopupMediator listens by it, which keeps the two
// in step.
constexpr LegalEvent legalPages[] = {LegalEvent::EULA, LegalEvent::PRIVACY, LegalEvent::IMPRINT};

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
    Inject<class Localisation> localisation{this};
    Inject<World> world{this};
};

} // namespace pino
