#include "legal/LegalPopup.h"

#include "app/AppContext.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/views/PopupContainer.h"
#include "events/LobbyButtonEvent.h"
#include "game/table/GameConfig.h"
#include "legal/UrlPopup.h"
#include "runtime/templates/ComponentTypes.h"
#include "runtime/text/Localisation.h"

namespace pino {

template <>
inline constexpr EnumName<LegalEvent> enumNames<LegalEvent>[] = {
    {"eula", LegalEvent::EULA}, {"privacy", LegalEvent::PRIVACY}, {"imprint", LegalEvent::IMPRINT}};

namespace {

constexpr LegalEvent pages[] = {LegalEvent::EULA, LegalEvent::PRIVACY, LegalEvent::IMPRINT};

} // namespace

void LegalButtonView::OnInstantiate() {
    ButtonView::OnInstantiate();
    onClick.AddListener(this, [this] { dispatcher->Dispatch(page); });
}

void LegalPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::APP);
}

void LegalPopupMediator::UpdateListeners(bool toAdd) {
    for (const LegalEvent page : pages) dispatcher->UpdateListener(toAdd, page, this, &LegalPopupMediator::OnChosen);
}

void OpenLegalUrlCommand::Execute() {
    const EnumValue event = TriggeringEvent().Key();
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
    for (const LegalEvent page : pages) commandBinder.Bind(page).To<OpenLegalUrlCommand>();
}

void RegisterLegalTypes(ComponentTypes& types) {
    types.Register<LegalButtonView>("LegalButton").Attribute("page", &LegalButtonView::page);
    types.Register<LegalPopupView>("LegalPopupView");
    types.Register<UrlPopupView>("UrlPopupView");
}

} // namespace pino
