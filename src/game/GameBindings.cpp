#include "game/GameBindings.h"

#include "connection/user/WelcomeData.h"
#include "events/LoginEvent.h"
#include "game/round/Anouncing.h"
#include "game/round/Bidding.h"
#include "game/round/Calling.h"
#include "game/round/CardSelection.h"
#include "game/round/Melding.h"
#include "game/round/Playing.h"
#include "game/round/TeamScore.h"
#include "game/table/FeatureFlags.h"
#include "game/table/GameConfig.h"
#include "game/table/GameHintModel.h"
#include "game/table/GameModel.h"
#include "game/table/PlayerTime.h"
#include "game/table/RestartTableModel.h"
#include "game/table/RuleSelector.h"
#include "wiring/BaseContext.h"
#include "wiring/Command.h"

namespace pino {

class ReadFeatureFlagsCommand : public Command {
    Inject<PinoFeatureFlags> flags{this};

public:
    void Execute() override { flags->FromJson(Data<WelcomeAnswer>().Root()); }
};

void MapTableModels(BaseContext& context) {
    context.RegisterCrossContextEvents<PinoEvent>();
    context.BindCrossContextSingleton<GameConfig>();
    context.BindCrossContextSingleton<PlayerTime>();
    context.BindCrossContextSingleton<RuleSelector>();
    context.Bind<GameHintModel>().ToSingleton().CrossContext();
    context.Bind<GameModel>().ToSingleton().CrossContext();
    context.Bind<RestartTableModel>().ToSingleton().CrossContext();
    context.Bind<PinoFeatureFlags>().ToSingleton().CrossContext();

    context.commandBinder.Bind(LoginEvent::WELCOME_DATA_RECEIVED).To<ReadFeatureFlagsCommand>();

    context.Bind<Anouncing>().ToSingleton();
    context.Bind<Bidding>().ToSingleton();
    context.Bind<Calling>().ToSingleton();
    context.Bind<Dabb>().ToSingleton();
    context.Bind<Melding>().ToSingleton();
    context.Bind<Playing>().ToSingleton();
    context.Bind<TeamScore>().ToSingleton();
    context.Bind<Trading>().ToSingleton();
}

} // namespace pino
