/*
 * Offers three legal pages and opens the chosen one. A button in the view dispatches a LegalEvent
 * through onChosen, the mediator passes it to the dispatcher and destroys the popup, and
 * OpenLegalUrlCommand turns the event into an address and a headline for a UrlPopupView. MapLegal
 * makes the bindings that join these steps.
 */
#include "core/legal/LegalPopup.h"

#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/context/AppContext.h"
#include "core/legal/UrlPopup.h"
#include "core/views/PopupContainer.h"
#include "game/table/GameConfig.h"
#include "lobby/LobbyButtonEvent.h"
#include "runtime/text/Localisation.h"
#include "ui/KavrinButton.h"
#include "ui/Labels.h"

namespace pino {

void LegalPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::APP);
    // The first pair gives the list its type; the braces after it are converted to that.
    for (const auto& [name, page] : {std::pair("Button_Eula", LegalEvent::EULA),
                                     {"Button_Privacy", LegalEvent::PRIVACY},
                                     {"Button_Imprint", LegalEvent::IMPRINT}})
        RequireChild(Object(), name).Require<KavrinButton>().onLinkClick.AddListener(this, [this, page] {
            // `page` is captured as a copy, for the list is gone by the time of a click.
            onChosen.Dispatch(page);
        });
}

void LegalPopupMediator::UpdateListeners(bool toAdd) {
    view->onChosen.UpdateListener(toAdd, this, &LegalPopupMediator::OnChosen);
}

void LegalPopupMediator::OnChosen(LegalEvent page) {
    dispatcher->Dispatch(page);
    Object().Destroy();
}

void OpenLegalUrlCommand::Execute() {
    // One command serves all three pages, so the event that triggered it has to tell which is
    // meant.
    const EnumValue event = TriggeringEvent().Key();
    // Whatever is neither EULA nor PRIVACY becomes the imprint, so a further page bound in
    // MapLegal needs a branch of its own here.
    const auto [page, headline] = event == LegalEvent::EULA      ? std::pair("eula", "lang/legal/eula")
                                  : event == LegalEvent::PRIVACY ? std::pair("datapolicy", "lang/legal/privacy")
                                                                 : std::pair("imprint", "lang/legal/imprint");
    // The game's number is the end of the address.
    const std::string address = localisation->Translate(std::string("game/links/legal_app/") + page);
    Library::Make<UrlPopupView>(config->ForFlow(TemplateId::POPUP_URL, TemplateId::POPUP_URL_DESKTOP), *world)
        .Init(address + std::to_string(int(game->gameId)), headline);
}

void AppContext::MapLegal() {
    RegisterCrossContextEvents<LegalEvent>();
    mediationBinder.Bind<LegalPopupView>().To<LegalPopupMediator>();
    mediationBinder.Bind<UrlPopupView>().To<UrlPopupMediator>();
    popupBinder.Bind(LobbyButtonEvent::LEGAL).To(TemplateId::POPUP_LEGAL);
    for (const LegalEvent page : {LegalEvent::EULA, LegalEvent::PRIVACY, LegalEvent::IMPRINT})
        commandBinder.Bind(page).To<OpenLegalUrlCommand>();
}

} // namespace pino
