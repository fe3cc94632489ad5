#include "core/context/AppContext.h"
#include "core/popups/BlockerView.h"
#include "core/popups/IconView.h"
#include "core/popups/MessagePopupMediator.h"
#include "core/popups/PopupCommands.h"
#include "core/popups/PopupLayers.h"
#include "core/popups/PopupModel.h"
#include "core/popups/PopupTypes.h"

namespace pino {

void AppContext::MapPopups() {
    RegisterCrossContextEvents<PopupEvent>();
    BindCrossContextSingleton<PopupModel>();
    commandBinder.Bind(PopupEvent::SHOW).To<ShowPopupCommand>();
    commandBinder.Bind(PopupEvent::CLOSED).To<ClosedPopupCommand>();
    commandBinder.Bind(PopupEvent::CLICKED_BLOCKER).To<ClosePopupCommand>();

    mediationBinder.Bind<BlockerView>().To<BlockerMediator>();
    mediationBinder.Bind<MessagePopupView>().To<MessagePopupMediator>();

    BlockerView::AddTo(*Root());
    AddPopupLayer(*Root(), {PopupContainer::APP_STRETCH, PopupContainer::APP}, Layer::APP_POPUP);
    AddPopupLayer(*Root(), {PopupContainer::APP_TOOLTIP}, Layer::TOOLTIP);
    AddPopupLayer(*Root(), {PopupContainer::APP_PERMANENT_OVERLAY}, Layer::OVERLAY);
}

void RegisterPopupTypes(ComponentTypes& types) {
    types.Register<IconView>("IconView");
    types.Register<MessagePopupView>("MessagePopupView");
}

} // namespace pino
