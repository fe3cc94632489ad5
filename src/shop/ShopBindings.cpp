#include "shop/ShopBindings.h"

#include "core/popups/PopupAction.h"
#include "events/ProductCategory.h"
#include "events/ShopEvent.h"
#include "wiring/BaseContext.h"
#include "wiring/TellCommand.h"

namespace pino {

void MapShop(BaseContext& context) {
    using enum ProductCategory;
    constexpr auto open = ShopEvent::JUMP_TO_CATEGORY;
    auto& commands = context.commandBinder;
    commands.Bind(PopupAction::PREMIUM).To<TellCommand<open, PREMIUM>>();
    commands.Bind(PopupAction::BUY_WITH_CHIPS).To<TellCommand<open, PREMIUM>>();
    commands.Bind(PopupAction::SALE).To<TellCommand<open, SPECIAL>>();
    commands.Bind(PopupAction::CHIPS).To<TellCommand<open, CHIP>>();
}

} // namespace pino
