#include "tournaments/TournamentBindings.h"

#include "core/popups/PopupAction.h"
#include "events/CompetitionEvent.h"
#include "runtime/templates/ComponentTypes.h"
#include "tournaments/competition/CompetitionScreen.h"
#include "tournaments/leagues/LeagueView.h"
#include "wiring/BaseContext.h"
#include "wiring/TellCommand.h"

namespace pino {

void MapTournaments(BaseContext& context) {
    context.commandBinder.Bind(PopupAction::SHOW_UPCOMING_TOURNAMENTS).To<TellCommand<CompetitionEvent::TOURNAMENTS>>();
}

void MapCompetition(BaseContext& context) {
    auto& commands = context.commandBinder;
    auto& mediators = context.mediationBinder;
    commands.Bind(CompetitionEvent::MAIN).To<CompetitionScreenCommand>();
    commands.Bind(CompetitionEvent::LEAGUE).To<LeagueScreenCommand>();
    mediators.Bind<CompetitionDesktopScreenView>().To<CompetitionDesktopScreenMediator>();
    mediators.Bind<CompetitionLeagueView>().To<CompetitionLeagueMediator>();

    // Rankings
    commands.Bind(LeagueEvent::LEAGUE_MODE_CHANGED).To<LeagueRequestCommand>();
    commands.Bind(LeagueEvent::REQUESTED_MY_PAGE).To<LeagueRequestCommand>();
    commands.Bind(LeagueEvent::NOT_RANKED).To<LeagueNotRankedCommand>();
    commands.Bind(LeagueEvent::CLAN_NOT_RANKED).To<LeagueNotRankedCommand>();
    mediators.Bind<LeagueView>().To<LeagueMediator>();
}

void RegisterTournamentTypes(ComponentTypes& types) {
    types.Register<CompetitionDesktopScreenView>("CompetitionDesktopScreenView");
    types.Register<CompetitionLeagueView>("CompetitionLeagueView");
    types.Register<LeagueView>("LeagueView");
    types.Register<LeagueItemView>("LeagueItemView");
}

} // namespace pino
