#include "shop/rewards/RewardBindings.h"

#include "events/RewardEvent.h"
#include "runtime/templates/ComponentTypes.h"
#include "shop/rewards/KavrinItem.h"
#include "wiring/BaseContext.h"

namespace pino {

void MapRewards(BaseContext& context) {
    auto& commands = context.commandBinder;
    commands.Bind(RewardEvent::ITEM_RECEIVED).To<KavrinItemCommand>();
    commands.Bind(RewardEvent::GIFT_OPENED).To<KavrinItemCommand>();
}

void RegisterRewardTypes(ComponentTypes& types) { types.Register<KavrinItemView>("KavrinItemView"); }

} // namespace pino
