#include "legal/LegalBindings.h"

#include "core/assets/AssetIds.h"
#include "events/LobbyButtonEvent.h"
#include "legal/LegalPopup.h"
#include "legal/UrlPopup.h"
#include "runtime/templates/ComponentTypes.h"
#include "wiring/BaseContext.h"

namespace pino {

void MapLegal(BaseContext& context) {
    context.popupBinder.Bind(LobbyButtonEvent::LEGAL).To(TemplateId::POPUP_LEGAL);
    for (const LegalEvent page : legalPages) context.commandBinder.Bind(page).To<OpenLegalUrlCommand>();
    context.mediationBinder.Bind<LegalPopupView>().To<LegalPopupMediator>();
    context.mediationBinder.Bind<UrlPopupView>().To<UrlPopupMediator>();
}

void RegisterLegalTypes(ComponentTypes& types) {
    types.Register<LegalPopupView>("LegalPopupView");
    types.Register<UrlPopupView>("UrlPopupView");
}

} // namespace pino
