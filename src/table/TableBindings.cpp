#include "table/TableBindings.h"

#include "core/assets/Library.h"
#include "game/commands/ShowEvent.h"
#include "table/GameMediator.h"
#include "table/GameUserInterface.h"
#include "table/seats/ActiveIndicatorView.h"
#include "table/seats/BetTextView.h"
#include "table/seats/BiddingReachedView.h"
#include "table/seats/PlayersView.h"
#include "wiring/BaseContext.h"
#include "wiring/Command.h"

namespace pino {

namespace {

template <TemplateId id>
class ShowCommand : public Command {
    Inject<World> world{this};

public:
    void Execute() override { Library::Instantiate(id, *world); }
};

} // namespace

void MapTableViews(BaseContext& context) {
    context.commandBinder.Bind(ShowEvent::TABLE_INTERFACE).To<ShowCommand<TemplateId::GAME_UI>>();
    context.commandBinder.Bind(ShowEvent::TABLE).To<ShowCommand<TemplateId::GAME_VIEW>>();

    auto& binder = context.mediationBinder;
    binder.Bind<GameView>().To<GameMediator>();
    binder.Bind<GameUserInterfaceView>().To<GameUserInterfaceMediator>();
    binder.Bind<PlayersView>().To<PlayersMediator>();
    binder.Bind<ActiveIndicatorView>().To<ActiveIndicatorMediator>();
    binder.Bind<BiddingReachedView>().To<BiddingReachedMediator>();
    binder.Bind<BetTextView>().To<BetTextMediator>();
}

} // namespace pino
