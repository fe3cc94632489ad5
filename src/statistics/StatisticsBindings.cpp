/*
 * Ties the statistics to the rest of the application. MapStatistics binds events to the commands
 * that answer them and popup views to their mediators; RegisterStatisticsTypes gives the
 * components the names under which they are registered.
 */
#include "statistics/StatisticsBindings.h"

#include "events/StatisticEvent.h"
#include "runtime/templates/ComponentTypes.h"
#include "statistics/GeneralStatisticView.h"
#include "statistics/PieStatisticViews.h"
#include "statistics/Replay.h"
#include "statistics/RoundViews.h"
#include "statistics/StatisticCommands.h"
#include "statistics/StatisticPopup.h"
#include "statistics/TableStatisticPopup.h"
#include "wiring/BaseContext.h"

namespace pino {

void MapStatistics(BaseContext& context) {
    auto& commands = context.commandBinder;
    // STATISTICS opens a popup for a player, while STATISTIC_REQUESTED only fetches a page for one
    // that is open. STATISTIC_RECEIVED has no command here: the popup's mediator listens to it.
    commands.Bind(StatisticEvent::STATISTICS).To<CreateStatisticPopupCommand>();
    commands.Bind(StatisticEvent::STATISTIC_REQUESTED).To<RequestStatisticCommand>();
    commands.Bind(StatisticEvent::STATISTIC_NO_DATA).To<NoStatisticsDataPopupCommand>();
    commands.Bind(StatisticEvent::TABLE_STATISTIC_REQUESTED).To<CreateTableStatisticPopupCommand>();

    commands.Bind(StatisticEvent::REPLAY_REQUESTED).To<OpenReplayCommand>();
    commands.Bind(StatisticEvent::SHARE_REPLAY).To<ShareReplayCommand>();

    auto& mediators = context.mediationBinder;
    // The popups get mediators; StatisticPlayerView does without one and dispatches by itself.
    mediators.Bind<ReplayPopupView>().To<ReplayPopupMediator>();
    mediators.Bind<GenericStatisticPopupView>().To<GenericStatisticPopupMediator>();
    mediators.Bind<TableStatisticPopupView>().To<TableStatisticPopupMediator>();
}

void RegisterStatisticsTypes(ComponentTypes& types) {
    // The text is independent of the C++ name, so renaming a class does not rename it here.
    // BaseStatisticView is not in the list: it is abstract and cannot be made.
    types.Register<GenericStatisticPopupView>("GenericStatisticPopupView");
    types.Register<GeneralStatisticView>("GeneralStatisticView");
    types.Register<StatisticItemView>("StatisticItemView");
    types.Register<PinoGamesStatisticView>("PinoGamesStatisticView");
    types.Register<PinoColorsStatisticView>("PinoColorsStatisticView");
    types.Register<PinoCardStatisticView>("PinoCardStatisticView");
    types.Register<PinoGameTypeIconView>("PinoGameTypeIconView");
    types.Register<ReplayPopupView>("ReplayPopupView");
    types.Register<StatisticPlayerView>("StatisticPlayerView");
    types.Register<TableStatisticPopupView>("TableStatisticPopupView");
}

} // namespace pino
