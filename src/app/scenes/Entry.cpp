/*
 * Binds two login events to chains of commands: the first leads from a finished login request
 * through the server connection to the lobby or table, the second refreshes what depends on a
 * login.
 */
#include "app/AppBindings.h"

#include "events/LoginEvent.h"
#include "login/Consent.h"
#include "login/LobbyEntry.h"
#include "login/ServerLogin.h"
#include "marketing/measuring/TrackingCommands.h"
#include "marketing/messages/ContentCards.h"
#include "profile/decks/DeckCommands.h"
#include "wiring/BaseContext.h"

namespace pino {

// To the lobby, or to the table that waits. Every way to log in ends here.
void MapEntry(BaseContext& context) {
    // The order counts: the connection has to stand before the server login is requested, and a
    // step that fails holds back the rest.
    context.commandBinder.Bind(LoginEvent::STANDALONE_REQUEST_COMPLETE)
        .To<WelcomeDataRequestCommand>()
        .To<ConnectToServerCommand>()
        .To<ServerLoginRequestCommand>()
        .To<AddAdvertiserDataCommand>()
        .To<ResetContentCardsCommand>()
        .To<InitCloudMessagingCommand>()
        .To<CheckConsentFlowCommand>()
        .To<FadeFromLoginCommand>()
        .To<SendAbTestValuesCommand>()
        .InSequence();
    // GO_ON lets the later steps run although one has failed.
    context.commandBinder.Bind(LoginEvent::LOGIN_SUCCESS) // also after each reconnection
        .To<LoginSuccessTrackingCommand>()
        .To<InitProductsCommand>()
        .To<LoginCustomerMessagingCommand>()
        .To<LoadDeckCommand>()
        .To<TrackDeviceInfoCommand>()
        .To<TrackRequestTimeCommand>()
        .To<RequestPlayerProfileCommand>()
        .InSequence(OnFailure::GO_ON);
}

} // namespace pino
