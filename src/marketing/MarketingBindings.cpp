#include "marketing/MarketingBindings.h"

#include "events/AdEvent.h"
#include "events/AppEvent.h"
#include "events/DeeplinkEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/LobbyEvent.h"
#include "events/LoginEvent.h"
#include "events/PlayerEvent.h"
#include "events/ServerEvent.h"
#include "events/ShopEvent.h"
#include "events/UserEvent.h"
#include "marketing/ads/AdCommands.h"
#include "marketing/links/DeeplinkService.h"
#include "marketing/links/LinkCommands.h"
#include "marketing/measuring/AnalyticsService.h"
#include "marketing/measuring/PerformanceTracker.h"
#include "marketing/measuring/TrackingCommands.h"
#include "marketing/measuring/TrackingModel.h"
#include "marketing/measuring/TrackingService.h"
#include "marketing/messages/ContentCards.h"
#include "marketing/messages/MessagingCommands.h"
#include "protocol/ServerCommandTypes.h"
#include "wiring/BaseContext.h"
#include "wiring/TellCommand.h"

namespace pino {

void MapMarketing(BaseContext& context) {
    auto& commands = context.commandBinder;

    // Measuring: nothing leaves that the player does not allow
    context.Bind<IAnalyticsService, AnalyticsService>().To<AnalyticsService>().ToSingleton().CrossContext();
    context.Bind<TrackingService>().ToSingleton().CrossContext();
    context.Bind<TrackingModel>().ToSingleton().CrossContext();
    context.BindCrossContextSingleton<CloudMessaging>();
    commands.Bind(ServerEvent::CONNECTION_QUALITY_CHANGED).To<TrackConnectionQualityCommand>();
    commands.Bind(UserEvent::ROUNDSPLAYED_CHANGED).To<TrackingRoundsCommand>();
    commands.Bind(AppEvent::TRACK_LOADING_TIME).To<TrackLoadingTimeCommand>();
    commands.Bind(AppEvent::PERFORMANCE_SAMPLE).To<TrackPerformanceCommand>();

    // Advertisements
    commands.Bind(LoginEvent::WELCOME_DATA_RECEIVED).To<InitAdsCommand>();
    commands.Bind(AdEvent::ERROR_NO_FILL).To<AdErrorCommand>();
    commands.Bind(AdEvent::ERROR_UNKNOWN).To<AdErrorCommand>();
    commands.Bind(AdEvent::PAID).To<SendAdImpressionCommand>();
    for (const ShopEvent received : {ShopEvent::OWN_PURCHASE_COMPLETE, ShopEvent::FROM_A_FRIEND})
        commands.Bind(received).To<RequestAdProviderDataCommand>();
    commands.Bind(UserEvent::PREMIUM_CHANGED).To<PremiumEndsAdsCommand>();
    commands.Bind(ServerCommandTypes::GAME_RESULT).To<LoadInterstitialCommand>();

    // Links
    context.BindCrossContextSingleton<IDeeplinkService, DeeplinkService>();
    commands.Bind(DeeplinkEvent::GOTO).To<GotoSceneDeeplinkCommand>();
    commands.Bind(DeeplinkEvent::INVITE).To<TellCommand<PlayerEvent::INVITE_FRIENDS>>();
    commands.Bind(DeeplinkEvent::LINK).To<OpenUrlDeeplinkCommand>();
    commands.Bind(DeeplinkEvent::QUICKJOIN).To<TellCommand<LobbyButtonEvent::QUICKJOIN>>();
    commands.Bind(DeeplinkEvent::RESTART).To<TellCommand<AppEvent::RESTART>>();
    commands.Bind(DeeplinkEvent::TRIGGER).To<TriggerEventDeeplinkCommand>();
    commands.Bind(DeeplinkEvent::CONSENT).To<ConsentDeeplinkCommand>();

    // Messages from the operators
    context.Bind<MessageWriter>().ToSingleton();
    context.BindCrossContextSingleton<ContentCardModel>();
    commands.Bind(LobbyEvent::CONTENT_CARD_CONSUMED).To<ConsumeContentCardCommand>();
    commands.Bind(ServerEvent::ENTER_LOBBY).To<EnterLobbyTrackingCommand>();
}

} // namespace pino
