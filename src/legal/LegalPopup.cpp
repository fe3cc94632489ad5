/*
 * Shows the choice of legal pages and opens the chosen one. A choice is an event with two effects:
 * LegalPopupMediator closes the popup, and OpenLegalUrlCommand builds the address and makes the
 * popup for the page.
 */
#include "legal/LegalPopup.h"

#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/views/PopupContainer.h"
#include "legal/UrlPopup.h"
#include "runtime/text/Localisation.h"

namespace pino {

void LegalPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::LOBBY);
}

void LegalPopupMediator::UpdateListeners(bool toAdd) {
    for (const LegalEvent page : legalPages) dispatcher->UpdateListener(toAdd, page, this, &LegalPopupMediator::OnChosen);
}

void OpenLegalUrlCommand::Execute() {
    const EnumValue event = TriggeringEvent().Key();
    // Whatever is neither EULA nor PRIVACY ends as the imprint, so a further page without a case
    // here would show that.
    const auto [page, headline] = event == LegalEvent::EULA      ? std::pair("eula", "lang/legal/eula")
                                  : event == LegalEvent::PRIVACY ? std::pair("datapolicy", "lang/legal/privacy")
                                                                 : std::pair("imprint", "lang/legal/imprint");
    // The game's number is the end of the address.
    const std::string address = localisation->Translate(std::string("game/links/legal_app/") + page);
    // If the translated address were "x/imprint/" and the game's number 7, the popup would get
    // "x/imprint/7".
    Library::Make<UrlPopupView>(config->ForFlow(TemplateId::POPUP_URL, TemplateId::POPUP_URL_DESKTOP), *world)
        .Init(address + std::to_string(int(AppConfig::gameId)), headline);
}

} // namespace pino
