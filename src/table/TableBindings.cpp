#include "table/TableBindings.h"

#include "core/backgrounds/BackgroundView.h"
#include "game/commands/ShowEvent.h"
#include "table/GameMediator.h"
#include "table/GameUserInterface.h"
#include "table/ShowTemplateCommand.h"
#include "table/seats/ActiveIndicatorView.h"
#include "table/seats/BetTextView.h"
#include "table/seats/BiddingReachedView.h"
#include "table/seats/BubbleView.h"
#include "table/seats/PlayersView.h"
#include "wiring/BaseContext.h"

namespace pino {

void MapTableViews(BaseContext& context) {
    context.commandBinder.Bind(ShowEvent::TABLE_INTERFACE).To<ShowTemplateCommand<TemplateId::GAME_UI>>();
    context.commandBinder.Bind(ShowEvent::TABLE).To<ShowTemplateCommand<TemplateId::GAME_VIEW>>();

    auto& binder = context.mediationBinder;
    binder.Bind<GameBackgroundView>().To<GameBackgroundMediator>();
    binder.Bind<GameView>().To<GameMediator>();
    binder.Bind<GameUserInterfaceView>().To<GameUserInterfaceMediator>();
    binder.Bind<PlayersView>().To<PlayersMediator>();
    binder.Bind<ActiveIndicatorView>().To<ActiveIndicatorMediator>();
    binder.Bind<BiddingReachedView>().To<BiddingReachedMediator>();
    binder.Bind<BubbleView>().To<BubbleMediator>();
    binder.Bind<BetTextView>().To<BetTextMediator>();
}

} // namespace pino
