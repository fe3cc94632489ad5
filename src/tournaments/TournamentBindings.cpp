/*
 * Connects the events of tournaments and leagues with the code that answers them. Three of the
 * functions fill a context's binders: commands for events, mediators for views, and in one case a
 * popup template. The fourth registers the view types by name. The models are bound in
 * MapTournaments, while the commands that show the screens and keep the waiting room up to date
 * are bound in the other two, so those build on it. Nothing runs here beyond the binding itself.
 */
#include "tournaments/TournamentBindings.h"

#include "core/popups/PopupAction.h"
#include "events/AppEvent.h"
#include "events/ClanEvent.h"
#include "events/CompetitionEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/LoginEvent.h"
#include "events/ServerEvent.h"
#include "events/TournamentEvent.h"
#include "runtime/templates/ComponentTypes.h"
#include "tournaments/commands/EnrolmentCommands.h"
#include "tournaments/commands/NoticeCommands.h"
#include "tournaments/competition/CompetitionScreen.h"
#include "tournaments/competition/TournamentTile.h"
#include "tournaments/leagues/ClanLeague.h"
#include "tournaments/leagues/LeagueSharing.h"
#include "tournaments/lists/ResultPopup.h"
#include "tournaments/lists/TournamentPages.h"
#include "tournaments/model/TournamentNews.h"
#include "tournaments/waitingroom/LobbyViews.h"
#include "tournaments/waitingroom/RoomCommands.h"
#include "wiring/BaseContext.h"
#include "wiring/TellCommand.h"

namespace pino {

using enum ServerCommandTypes;

void MapTournaments(BaseContext& context) {
    auto& commands = context.commandBinder;
    // One instance of each, shared across contexts, so the lobby and the waiting room work on the
    // same model.
    context.Bind<TournamentModel>().ToSingleton().CrossContext();
    context.Bind<TournamentLobby>().ToSingleton().CrossContext();
    context.BindCrossContextSingleton<ITournamentNews, TournamentNews>();
    // The command carries its event as a template argument. What that event leads to is bound in
    // MapCompetition, as TournamentScreenCommand.
    commands.Bind(PopupAction::SHOW_UPCOMING_TOURNAMENTS).To<TellCommand<CompetitionEvent::TOURNAMENTS>>();

    // From the login
    commands.Bind(LoginEvent::STANDALONE_REQUEST_COMPLETE).To<ClearTournamentModelCommand>();
    // The same command as after the login, so a change to it affects both ways in.
    commands.Bind(ServerEvent::RECONNECT).To<ClearTournamentModelCommand>();
    // Two messages with a command each. Nothing here fixes which of them comes first, so neither
    // command may count on the other.
    commands.Bind(LoginEvent::WELCOME_DATA_RECEIVED).To<ReadMyTournamentsCommand>();
    commands.Bind(LoginEvent::SERVER_DATA_RECEIVED).To<ReadTournamentsCommand>();

    // The waiting room's tables and the lists ask for these, too
    commands.Bind(TournamentEvent::REQUEST_FINISHED).To<TournamentFinishedCommand>();
    commands.Bind(TournamentEvent::GAME_RULES).To<TournamentShowGameRulesCommand>();
    // Names without a scope, here and below, are from ServerCommandTypes through the `using enum`
    // above. They share the binder with the app's own events, which are written with their enum.
    commands.Bind(TOURNAMENT_JOIN).To<TournamentJoinCommand>();
    commands.Bind(TournamentEvent::ENTER).To<TournamentEnterCommand>();
    // An AppEvent, not the TournamentEvent::ENTER of the line before: each has its own command.
    commands.Bind(AppEvent::ENTERED_TOURNAMENT).To<TournamentEnteredCommand>();
    commands.Bind(TOURNAMENT_JOIN_FAILED).To<TournamentJoinFailedCommand>();
    commands.Bind(TOURNAMENT_ABORTED).To<TournamentAbortedCommand>();
    commands.Bind(TOURNAMENT_TIMEOUT_WARNING).To<TournamentTimeoutWarningCommand>();
    // Goes through the popup binder: the event leads to a template id, with no command class in
    // between.
    context.popupBinder.Bind(TournamentEvent::RULES).To(TemplateId::POPUP_TOURNAMENT_RULES);
}

void MapCompetition(BaseContext& context) {
    auto& commands = context.commandBinder;
    auto& mediators = context.mediationBinder;
    // The pages of one screen, each opened by its own event. The views below get their mediators
    // separately, so a new page needs a line in both groups and its type in
    // RegisterTournamentTypes.
    commands.Bind(CompetitionEvent::MAIN).To<CompetitionScreenCommand>();
    commands.Bind(CompetitionEvent::LEAGUE).To<LeagueScreenCommand>();
    commands.Bind(CompetitionEvent::TOURNAMENTS).To<TournamentScreenCommand>();
    mediators.Bind<CompetitionDesktopScreenView>().To<CompetitionDesktopScreenMediator>();
    mediators.Bind<CompetitionLeagueView>().To<CompetitionLeagueMediator>();
    mediators.Bind<CompetitionTournamentView>().To<CompetitionTournamentMediator>();

    // Rankings
    commands.Bind(LeagueEvent::LEAGUE_MODE_CHANGED).To<LeagueRequestCommand>();
    // The player's and the clan's case end in one command, which therefore has to cope with both.
    commands.Bind(LeagueEvent::NOT_RANKED).To<LeagueNotRankedCommand>();
    commands.Bind(LeagueEvent::CLAN_NOT_RANKED).To<LeagueNotRankedCommand>();
    // The two SHARE_LEAGUE are values of different enums and so different keys. Each button needs
    // its own line, though the command is the same.
    commands.Bind(LobbyButtonEvent::SHARE_LEAGUE).To<SharingLeagueResultCommand>();
    commands.Bind(ClanEvent::SHARE_LEAGUE).To<SharingLeagueResultCommand>();
    mediators.Bind<LeagueView>().To<LeagueMediator>();
    // Shares its mediator with LeagueView, so whatever LeagueMediator uses must work for both
    // views.
    mediators.Bind<ClanLeagueView>().To<LeagueMediator>();
    commands.Bind(ClanEvent::LEAGUE_SUBSCRIPTION).To<ClanLeagueSubscriptionCommand>();
    commands.Bind(ClanEvent::LEAGUE_UNSUBSCRIPTION).To<ClanLeagueUnsubscriptionCommand>();

    // Tournaments
    commands.Bind(TournamentEvent::REQUEST_UPCOMING).To<TournamentRequestUpcommingCommand>();
    commands.Bind(TOURNAMENT_LIST_UPCOMING).To<TournamentReceiveUpcomingCommand>();
    commands.Bind(TournamentEvent::ENROLL).To<TournamentEnrollCommand>();
    commands.Bind(TournamentEvent::CANCEL).To<TournamentCancelCommand>();
    commands.Bind(TournamentEvent::RESULTS).To<TournamentResultCommand>();
    // Not to be confused with REQUEST_UPCOMING above: this one leads to a popup, not to the list.
    commands.Bind(TournamentEvent::UPCOMING).To<TournamentSoonPopupCommand>();
    mediators.Bind<TournamentItemView>().To<TournamentItemMediator>();
    mediators.Bind<TournamentUpcomingView>().To<TournamentUpcomingMediator>();
    mediators.Bind<TournamentFinishedView>().To<TournamentFinishedMediator>();
    mediators.Bind<TournamentMainView>().To<TournamentMainMediator>();
    mediators.Bind<TournamentMainPopupView>().To<TournamentMainPopupMediator>();
    mediators.Bind<TournamentResultPopupView>().To<TournamentResultPopupMediator>();
}

void MapWaitingRoom(BaseContext& context) {
    auto& commands = context.commandBinder;
    auto& mediators = context.mediationBinder;
    // Bound to the start of the context, unlike the rest here, which waits for messages or for the
    // player.
    commands.Bind(ContextEvent::START).To<TournamentInitLobbyCommand>();
    // One command template serves these seven messages, with the method of TournamentLobby as its
    // argument. A new message of this kind needs a method there and a line here, but no class of
    // its own. TournamentLobby itself is bound in MapTournaments.
    commands.Bind(TOURNAMENT_LOBBY_SYNC).To<ApplyToLobbyCommand<&TournamentLobby::Sync>>();
    commands.Bind(TOURNAMENT_LOBBY_STATE_UPDATE).To<ApplyToLobbyCommand<&TournamentLobby::UpdateState>>();
    commands.Bind(TOURNAMENT_LOBBY_USER_ADD).To<ApplyToLobbyCommand<&TournamentLobby::AddPlayer>>();
    commands.Bind(TOURNAMENT_LOBBY_USER_REMOVE).To<ApplyToLobbyCommand<&TournamentLobby::Remove>>();
    commands.Bind(TOURNAMENT_LOBBY_USER_UPDATE).To<ApplyToLobbyCommand<&TournamentLobby::UpdateUser>>();
    commands.Bind(TOURNAMENT_LOBBY_USER_STATE).To<ApplyToLobbyCommand<&TournamentLobby::UpdateUserState>>();
    commands.Bind(TOURNAMENT_LOBBY_USER_SCORE).To<ApplyToLobbyCommand<&TournamentLobby::UpdateUserScores>>();
    // A command of its own, as the payout is not handed to a method of TournamentLobby.
    commands.Bind(TOURNAMENT_CHIPS_PAYOUT).To<TournamentChipsPayoutCommand>();
    commands.Bind(TournamentEvent::REQUEST_LOBBY_SYNC).To<TournamentRequestLobbySyncCommand>();
    commands.Bind(TournamentEvent::LEAVE_LOBBY).To<TournamentLeaveCommand>();
    commands.Bind(TournamentEvent::SCHEDULE).To<TournamentSchedulePopupCommand>();
    mediators.Bind<TournamentLobbyHeaderView>().To<TournamentLobbyHeaderMediator>();
    mediators.Bind<TournamentLobbyView>().To<TournamentLobbyMediator>();
}

// Each text is the name a type is looked up by, so it must stay the same when a class is renamed.
// The views that get a mediator above are all listed here; some, such as LeagueItemView and
// TournamentPlayerView, are registered without one in these functions.
void RegisterTournamentTypes(ComponentTypes& types) {
    types.Register<CompetitionDesktopScreenView>("CompetitionDesktopScreenView");
    types.Register<CompetitionLeagueView>("CompetitionLeagueView");
    types.Register<CompetitionTournamentView>("CompetitionTournamentView");
    types.Register<LeagueView>("LeagueView");
    // The only type here with an attribute that can be set from outside.
    types.Register<LeagueItemView>("LeagueItemView").Attribute("narrowSize", &LeagueItemView::narrowSize);
    types.Register<ClanLeagueView>("ClanLeagueView");
    types.Register<SharingLeagueResultView>("SharingLeagueResultView");
    types.Register<TournamentGameRulePopupView>("TournamentGameRulePopupView");
    types.Register<TournamentItemView>("TournamentItemView");
    types.Register<TournamentUpcomingView>("TournamentUpcomingView");
    types.Register<TournamentFinishedView>("TournamentFinishedView");
    types.Register<TournamentMainView>("TournamentMainView");
    types.Register<TournamentMainPopupView>("TournamentMainPopupView");
    types.Register<TournamentResultPopupView>("TournamentResultPopupView");
    types.Register<TournamentLobbyHeaderView>("TournamentLobbyHeaderView");
    types.Register<TournamentLobbyView>("TournamentLobbyView");
    types.Register<TournamentPlayerView>("TournamentPlayerView");
}

} // namespace pino
