/*
 * Connects the legal pages and the privacy settings to a context. Events either open a popup
 * template or run a command, and each popup view bound here gets its mediator. MapLegal calls
 * MapLegalPopup itself, while MapPrivacy stands on its own.
 */
#include "legal/LegalBindings.h"

#include "core/assets/AssetIds.h"
#include "events/LobbyButtonEvent.h"
#include "legal/LegalPopup.h"
#include "legal/PrivacyCommands.h"
#include "legal/PrivacyPopups.h"
#include "legal/UrlPopup.h"
#include "runtime/templates/ComponentTypes.h"
#include "wiring/BaseContext.h"

namespace pino {

void MapLegal(BaseContext& context) {
    context.popupBinder.Bind(LobbyButtonEvent::LEGAL).To(TemplateId::POPUP_LEGAL);
    // One command serves all of these events and tells them apart by the event that triggered it,
    // so a page added to legalPages also needs its own case in OpenLegalUrlCommand::Execute.
    for (const LegalEvent page : legalPages) context.commandBinder.Bind(page).To<OpenLegalUrlCommand>();
    MapLegalPopup(context);
    context.mediationBinder.Bind<UrlPopupView>().To<UrlPopupMediator>();
}

void MapLegalPopup(BaseContext& context) {
    context.mediationBinder.Bind<LegalPopupView>().To<LegalPopupMediator>();
}

void MapPrivacy(BaseContext& context) {
    auto& commands = context.commandBinder;
    context.popupBinder.Bind(LegalEvent::PRIVACY_SETTINGS).To(TemplateId::POPUP_PRIVACY_SETTINGS);
    context.popupBinder.Bind(LegalEvent::LOAD_DATA).To(TemplateId::POPUP_LOAD_DATA);
    // This event has to carry the e-mail address as a string, because the command reads it as its
    // data.
    commands.Bind(LegalEvent::LOAD_DATA_SEND).To<DataSendMailCommand>();
    // Deletes nothing yet: the command asks the player first.
    commands.Bind(LegalEvent::CLEAR_DATA).To<DeleteDataPopupCommand>();
    commands.Bind(LegalEvent::TRACKING_SETTING).To<ConfigureTrackingPopupCommand>();
    commands.Bind(LegalEvent::UMP_ADS_CONSENT).To<OpenConsentSettingsCommand>();
    context.mediationBinder.Bind<DataSendMailPopupView>().To<DataSendMailPopupMediator>();
    context.mediationBinder.Bind<PrivacySettingsPopupView>().To<PrivacySettingsPopupMediator>();
}

void RegisterLegalTypes(ComponentTypes& types) {
    types.Register<DataSendMailPopupView>("DataSendMailPopupView");
    types.Register<PrivacySettingsPopupView>("PrivacySettingsPopupView");
    types.Register<LegalPopupView>("LegalPopupView");
    types.Register<UrlPopupView>("UrlPopupView");
}

} // namespace pino
