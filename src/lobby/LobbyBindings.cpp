/*
 * Connects the lobby's parts by binding events and server messages to commands, views to their
 * mediators, and template names to component types. MapLobbyNews binds what must work before the
 * lobby exists, MapLobby what belongs to the lobby itself. From then on an event or message runs
 * its command, and a mediator stands between its view and the rest. A view that comes from a
 * template also needs its name in RegisterLobbyTypes, so a new one usually means a change in two
 * places.
 */
#include "lobby/LobbyBindings.h"

#include "core/popups/PopupAction.h"
#include "events/AppEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/LobbyEvent.h"
#include "events/LoginEvent.h"
#include "events/ProductCategory.h"
#include "events/ShopEvent.h"
#include "lobby/champions/ChampionCommands.h"
#include "lobby/champions/CyclerView.h"
#include "lobby/create/CreateCommands.h"
#include "lobby/create/CreateTablePopup.h"
#include "lobby/create/FirstTablePopup.h"
#include "lobby/entry/EntryCommands.h"
#include "lobby/frame/DesktopButtons.h"
#include "lobby/frame/Footer.h"
#include "lobby/frame/FrameViews.h"
#include "lobby/frame/SubHeaders.h"
#include "lobby/frame/UserBar.h"
#include "lobby/privategames/PrivateGameCommands.h"
#include "lobby/privategames/PrivateGameNotification.h"
#include "lobby/quickplay/QuickJoinPopup.h"
#include "lobby/quickplay/QuickPlayCommands.h"
#include "lobby/screens/LobbyScreens.h"
#include "lobby/screens/NavigateRightLeftCommand.h"
#include "lobby/start/MessageOfTheDay.h"
#include "lobby/start/RatePopups.h"
#include "lobby/start/WelcomePopup.h"
#include "lobby/tables/GamelistCommands.h"
#include "lobby/tables/GamelistPopup.h"
#include "lobby/tables/PrerequisitesPopup.h"
#include "runtime/templates/ComponentTypes.h"
#include "wiring/BaseContext.h"
#include "wiring/TellCommand.h"

namespace pino {

void MapLobbyNews(BaseContext& context) {
    // Shared across contexts because the login's answer fills it before there is a lobby;
    // CyclerMediator later reads the same object.
    context.Bind<CyclerSlots>().ToSingleton().CrossContext();
    context.BindCrossContextSingleton<ScreenNews>();
    // The first of two messages the carousel needs. CyclerSlots reports itself ready only after
    // LIVE_AWARDS has come as well, in either order.
    context.commandBinder.Bind(LoginEvent::SERVER_DATA_RECEIVED).To<ChampionsCommand>();
    context.commandBinder.Bind(ServerCommandTypes::LIVE_AWARDS).To<LiveAwardsCommand>();
    // The blog post is picked by language when a message is read, so a new language means reading
    // the kept messages again.
    context.commandBinder.Bind(AppEvent::LANGUAGE_CHANGED).To<RefreshCyclerCommand>(); // also at a table
    // MapLobby binds the same message to EndJoiningCommand: here the player is told, there his
    // attempt to sit down ends.
    context.commandBinder.Bind(ServerCommandTypes::NOT_ENOUGH_CHIPS).To<NotEnoughChipsPopupCommand>(); // also for another game
    context.commandBinder.Bind(ServerCommandTypes::MESSAGE_OF_THE_DAY).To<MessageOfTheDayCommand>();
    context.commandBinder.Bind(AppEvent::GOOGLE_PLAY_REVIEW).To<GooglePlayReviewCommand>();
    context.commandBinder.Bind(AppEvent::IOS_REVIEW).To<IosReviewCommand>();
}

void MapLobby(BaseContext& context) {
    auto& commands = context.commandBinder;
    auto& mediators = context.mediationBinder;
    // Both kinds of event are registered as cross-context, so they are not confined to the context
    // that dispatches them.
    context.RegisterCrossContextEvents<GamelistEvent>();
    context.RegisterCrossContextEvents<GamelistEntryViewEvent>();

    // The lobby's starting point: the context's START event builds the screens. The views made
    // there need the mediators bound further down, so START must not be dispatched before MapLobby
    // is through.
    commands.Bind(ContextEvent::START).To<CreateLobbyScreensCommand>();
    commands.Bind(LobbyEvent::RATE_POPUP).To<RateUsPopupCommand>();
    // No command is needed here: the popup binder leads from the event straight to a template.
    context.popupBinder.Bind(LobbyEvent::MORE_GAMES_POPUP).To(TemplateId::POPUP_MORE_GAMES);
    commands.Bind(LobbyButtonEvent::RATE_ANSWER).To<RateUsPopupResultCommand>();
    commands.Bind(LobbyButtonEvent::RATE_REACTION).To<RateReactionCommand>();
    mediators.Bind<WelcomePopupView>().To<WelcomePopupMediator>();

    // The screens side by side, and what surrounds them
    commands.Bind(ScreenEvent::SCREEN_LEFT_RIGHT).To<NavigateRightLeftCommand>();
    // TellCommand passes on the event given as its template argument, so translating one event
    // into another needs no class of its own.
    commands.Bind(PopupAction::MINISLOTS).To<TellCommand<LobbyButtonEvent::SLOTMACHINE>>();
    mediators.Bind<LobbyScreensView>().To<LobbyScreensMediator>();
    mediators.Bind<FrameView>().To<FrameMediator>();
    mediators.Bind<LobbyFooterView>().To<LobbyFooterMediator>();
    mediators.Bind<LobbyFrameNavButtonView>().To<LobbyFrameNavButtonMediator>();
    mediators.Bind<LobbyHeaderView>().To<LobbyHeaderMediator>();
    mediators.Bind<CompetitionHeaderView>().To<CompetitionHeaderMediator>();
    mediators.Bind<FriendsHeaderView>().To<FriendsHeaderMediator>();
    // Checked once, while binding: in a world without a shop page, CHIPS gets no command here, as
    // there would be no category to jump to.
    if (HasPage(context.GetWorld(), AppScreen::SHOP))
        commands.Bind(LobbyButtonEvent::CHIPS).To<TellCommand<ShopEvent::JUMP_TO_CATEGORY, ProductCategory::CHIP>>();
    commands.Bind(LobbyButtonEvent::PREMIUM).To<PremiumButtonCommand>();
    mediators.Bind<PlayerStatusView>().To<PlayerStatusMediator>();
    mediators.Bind<PremiumView>().To<PremiumMediator>();
    mediators.Bind<RoomVariablesView>().To<RoomVariablesMediator>();
    mediators.Bind<SlideStatsView>().To<SlideStatsMediator>();
    mediators.Bind<UserBarView>().To<UserBarMediator>();
    mediators.Bind<WalletView>().To<WalletMediator>();
    mediators.Bind<WaitingTableView>().To<WaitingTableMediator>();

    // Champions
    mediators.Bind<CyclerView>().To<CyclerMediator>();

    // The list of tables
    context.Bind<GamelistModel>().ToSingleton();
    // The model bound above is a singleton of this context only, unlike CyclerSlots, so the tables
    // of one visit don't turn up in the next.
    mediators.Bind<GamelistView>().To<GamelistMediator>();
    mediators.Bind<GamelistEntryView>().To<GamelistEntryMediator>();
    mediators.Bind<GamelistPopupView>().To<GamelistPopupMediator>();
    commands.Bind(LobbyButtonEvent::MOBILE_MENU_GAMELIST).To<GamelistPopupCommand>();
    // This binding and the next belong together: what is subscribed when the list comes into sight
    // has to be given up when it goes, so change them as a pair.
    commands.Bind(LobbyEvent::GAMELIST_VISIBLE).To<GamelistSubscribeCommand>();
    commands.Bind(LobbyEvent::GAMELIST_INVISIBLE).To<GamelistUnsubscribeCommand>();
    commands.Bind(ServerCommandTypes::GAMELIST).To<GamelistReceivedCommand>();
    // Pooled commands are kept and used again instead of being made for each message. A field set
    // during one run can still hold its value in the next, so such a command must not rely on
    // fresh members.
    commands.Bind(ServerCommandTypes::GAME_LIST_ADD).To<GamelistAddCommand>().Pooled();
    commands.Bind(ServerCommandTypes::GAME_LIST_UPDATE).To<GamelistUpdateCommand>().Pooled();
    commands.Bind(ServerCommandTypes::PLAYER_JOINED).To<PlayerJoinedCommand>().Pooled();
    commands.Bind(ServerCommandTypes::PLAYER_LEFT).To<PlayerLeftCommand>();
    commands.Bind(ServerCommandTypes::REQUEST_USERS_STATUS).To<PlayerChangedCommand>();
    commands.Bind(ServerCommandTypes::RULES_UPDATE).To<UpdateRulesCommand>().Pooled();
    commands.Bind(ServerCommandTypes::UPDATE_ROUNDS).To<UpdateRoundsCommand>().Pooled();
    // The answer to somebody who asked for a seat at a private table; the host's side of it is
    // bound further down, with the tables of one's own.
    commands.Bind(ServerCommandTypes::PRIVATE_GAME_RESPONSE).To<PrivateGameResponseCommand>();
    commands.Bind(GamelistEvent::VISIBILITY_CHANGED).To<VisibilityChangedCommand>();

    // Sitting down, and up again
    commands.Bind(GamelistEntryViewEvent::JOIN_REQUEST).To<JoinRequestCommand>();
    // A click on the prerequisites opens an explanation and is kept apart from JOIN_REQUEST, so
    // reading the conditions doesn't ask for a seat.
    commands.Bind(GamelistEntryViewEvent::ON_PREREQUESITES_CLICKED).To<PrerequesitesPopupCommand>().Pooled();
    commands.Bind(LobbyButtonEvent::TABLE_LEAVE).To<LeaveWaitingTableCommand>();
    // Entering the tutorial gives up the waiting table just as the button does, through the same
    // command.
    commands.Bind(AppEvent::ENTERED_TUTORIAL).To<LeaveWaitingTableCommand>();
    // The events come from three different enums. An initializer list needs a single type, hence
    // the EnumValue around each.
    for (const EnumValue end : {EnumValue(ServerCommandTypes::ERROR), EnumValue(ServerCommandTypes::NOT_ENOUGH_CHIPS), EnumValue(SocketEvent::CONNECTION_LOST),
                                EnumValue(ShopEvent::PURCHASE_REQUEST)}) // who buys takes back that he asked for a seat
        commands.Bind(end).To<EndJoiningCommand>();
    commands.Bind(ServerCommandTypes::USER_RELATIONSHIP).To<ReceiveUserRelationshipCommand>();
    // Too little experience and too little trust share one command, while a ban has its own.
    commands.Bind(ServerCommandTypes::NOT_ENOUGH_EXPERIENCE).To<RefusedCommand>();
    commands.Bind(ServerCommandTypes::NOT_ENOUGH_TRUST).To<RefusedCommand>();
    commands.Bind(ServerCommandTypes::BANNED_FROM_NEW_GAME).To<BannedFromNewGameCommand>();
    mediators.Bind<PrerequisitesesPopupView>().To<PrerequisitesPopupMediator>();

    // "Play now"
    commands.Bind(LobbyButtonEvent::QUICKJOIN).To<CheckQuickJoinCommand>();
    commands.Bind(PopupAction::TABLE_QUICKJOIN).To<CheckQuickJoinCommand>();
    commands.Bind(LobbyEvent::QUICK_JOIN_VISIBLE).To<QuickPlaySubscribeCommand>();
    mediators.Bind<QuickJoinPopupView>().To<QuickJoinPopupMediator>();

    // Tables of one's own; at private ones the host decides who sits down
    commands.Bind(LobbyButtonEvent::TABLE_CREATE)
        .To<LeaveWaitingTableCommand>()
        .To<CreateTablePopupCommand>()
        .InSequence();
    // TABLE_CREATE above makes no table yet: it leaves the waiting table and then opens the popup,
    // and InSequence keeps these two in that order. The table itself is asked for by TABLE_OPEN.
    commands.Bind(LobbyButtonEvent::TABLE_OPEN).To<TableCreateCommand>();
    commands.Bind(GamelistEvent::MY_ENTRY_CHANGED).To<FirstTableCommand>();
    // The host's side of a private table: the request comes in here, and his decision goes out
    // through the next binding.
    commands.Bind(ServerCommandTypes::PRIVATE_GAME_REQUEST).To<PrivateGameRequestCommand>().Pooled();
    commands.Bind(GamelistEvent::PRIVATE_REQUEST_RESPONSE).To<SendPrivateGameResponseCommand>().Pooled();
    mediators.Bind<PinoCreateTablePopupView>().To<PinoCreateTablePopupMediator>();
    mediators.Bind<PrivateGameNotificationView>().To<PrivateGameNotificationMediator>();
}

// The strings are the names under which templates ask for these components, so renaming one here
// means renaming it in the templates, too. Renaming a class alone changes nothing for them.
void RegisterLobbyTypes(ComponentTypes& types) {
    types.Register<GamelistScrollView>("GamelistScrollView");
    types.Register<GamelistView>("GamelistView");
    // An attribute ties a name in the template to a member of the view, so that two templates can
    // use one class with different settings.
    types.Register<GamelistEntryView>("GamelistEntryView")
        .Attribute("explainsItself", &GamelistEntryView::explainsItself);
    // The name need not be that of the class: this one, RequestsOverPages and PremiumTooltip are
    // shorter.
    types.Register<GamelistTooltipCreatorView>("GamelistTooltip");
    types.Register<GamelistPopupView>("GamelistPopupView");
    types.Register<PinoCreateTablePopupView>("PinoCreateTablePopupView");
    types.Register<FirstTimeTableCreationPopupView>("FirstTimeTableCreationPopupView");
    types.Register<PrerequisitesesPopupView>("PrerequisitesesPopupView");
    types.Register<PrivateGameNotificationView>("PrivateGameNotificationView");
    types.Register<RequestsOverPagesView>("RequestsOverPages");
    types.Register<QuickJoinPopupView>("QuickJoinPopupView");
    types.Register<CyclerView>("CyclerView");
    types.Register<CyclerSlotView>("CyclerSlotView");
    types.Register<FrameView>("FrameView");
    types.Register<PageButton>("PageButton").Attribute("address", &PageButton::address);
    types.Register<SlideStatsView>("SlideStatsView");
    types.Register<MainMenuOnlyView>("MainMenuOnlyView");
    types.Register<VersionButtonView>("VersionButtonView");
    // Attribute calls can be chained, and each adds one more name to the type just registered.
    types.Register<HidesWhenLow>("HidesWhenLow")
        .Attribute("below", &HidesWhenLow::below)
        .Attribute("names", &HidesWhenLow::names);
    types.Register<LobbyFooterView>("LobbyFooterView");
    // Here the attribute leads to a method and not to a field, so the view can act on the value
    // when it is set.
    types.Register<LobbyFrameNavButtonView>("LobbyFrameNavButtonView").Attribute("side", &LobbyFrameNavButtonView::SetSide);
    types.Register<LobbyHeaderView>("LobbyHeaderView");
    types.Register<CompetitionHeaderView>("CompetitionHeaderView");
    types.Register<FriendsHeaderView>("FriendsHeaderView");
    types.Register<LobbyScreensView>("LobbyScreensView");
    types.Register<PlayerStatusView>("PlayerStatusView");
    types.Register<PremiumView>("PremiumView");
    types.Register<PremiumTooltipCreatorView>("PremiumTooltip");
    types.Register<PremiumTooltipView>("PremiumTooltipView");
    types.Register<RateUsPopupView>("RateUsPopupView");
    types.Register<RateUsQuestionPopupView>("RateUsQuestionPopupView");
    types.Register<RoomVariablesView>("RoomVariablesView");
    types.Register<UserBarView>("UserBarView");
    types.Register<WalletView>("WalletView");
    types.Register<WaitingTableView>("WaitingTableView").Attribute("instead", &WaitingTableView::instead);
    types.Register<WelcomePopupView>("WelcomePopupView");
}

} // namespace pino
