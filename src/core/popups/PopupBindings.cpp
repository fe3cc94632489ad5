#include "core/popups/PopupBindings.h"

#include "core/popups/IconView.h"
#include "core/popups/MessagePopupMediator.h"
#include "core/popups/PopupCommands.h"
#include "core/popups/PopupModel.h"
#include "wiring/BaseContext.h"

namespace pino {

void MapPopups(BaseContext& context) {
    context.RegisterCrossContextEvents<PopupEvent>();
    context.BindCrossContextSingleton<PopupModel>();
    context.commandBinder.Bind(PopupEvent::SHOW).To<ShowPopupCommand>();
    context.commandBinder.Bind(PopupEvent::CLOSED).To<ClosedPopupCommand>();
    context.commandBinder.Bind(PopupEvent::CLICKED_BLOCKER).To<ClosePopupCommand>();
    context.mediationBinder.Bind<MessagePopupView>().To<MessagePopupMediator>();
}

void RegisterPopupTypes(ComponentTypes& types) {
    types.Register<MessagePopupView>("MessagePopupView");
    types.Register<IconView>("IconView");
}

} // namespace pino
