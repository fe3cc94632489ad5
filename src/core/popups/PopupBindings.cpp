#include "app/AppContext.h"
#include "app/PopupActionCommand.h"
#include "core/assets/ImageService.h"
#include "core/popups/BlockerView.h"
#include "core/popups/IconView.h"
#include "core/popups/LoadingPopup.h"
#include "core/popups/MessageCommands.h"
#include "core/popups/MessagePopupMediator.h"
#include "core/popups/PopupCommands.h"
#include "core/popups/PopupLayers.h"
#include "core/popups/PopupModel.h"
#include "core/popups/PopupTypes.h"
#include "core/popups/PopupView.h"
#include "core/popups/ScrollableTextPopup.h"
#include "core/views/DeviceEvents.h"
#include "events/AppEvent.h"
#include "protocol/ServerCommandTypes.h"

namespace pino {

template <>
inline constexpr EnumName<PopupContainer> enumNames<PopupContainer>[] = {
    {"app", PopupContainer::APP},     {"login", PopupContainer::LOGIN},           {"lobby", PopupContainer::LOBBY},
    {"game", PopupContainer::GAME},   {"lobby-page", PopupContainer::LOBBY_PAGE}, {"tutorial", PopupContainer::TUTORIAL},
    {"tournament", PopupContainer::TOURNAMENT}};

void AppContext::MapPopups() {
    RegisterCrossContextEvents<PopupEvent>();
    BindCrossContextSingleton<PopupModel>();
    commandBinder.Bind(PopupEvent::SHOW).To<ShowPopupCommand>();
    commandBinder.Bind(PopupEvent::CLOSED).To<ClosedPopupCommand>();
    commandBinder.Bind(PopupEvent::CLICKED_BLOCKER).To<ClosePopupCommand>();
    commandBinder.Bind(PopupEvent::ACTION).To<PopupActionCommand>();
    commandBinder.Bind(AppEvent::LOAD_GENERIC).To<LoadingPopupCommand>();
    commandBinder.Bind(AppEvent::GENERIC_ERROR).To<ErrorPopupCommand>();
    commandBinder.Bind(ServerCommandTypes::MESSAGE_POPUP).To<MessagePopupCommand>();
    BindCrossContextSingleton<ImageService>();

    mediationBinder.Bind<BlockerView>().To<BlockerMediator>();
    mediationBinder.Bind<MessagePopupView>().To<MessagePopupMediator>();
    mediationBinder.Bind<ScrollableTextPopupView>().To<ScrollableTextPopupMediator>();

    Root()->AddComponent<DeviceEvents>();
    BlockerView::AddTo(*Root());
    AddPopupLayer(*Root(), {PopupContainer::APP_STRETCH, PopupContainer::APP}, Layer::APP_POPUP);
    AddPopupLayer(*Root(), {PopupContainer::APP_TOOLTIP}, Layer::TOOLTIP);
    AddPopupLayer(*Root(), {PopupContainer::APP_PERMANENT_OVERLAY}, Layer::OVERLAY);
}

void RegisterPopupTypes(ComponentTypes& types) {
    types.Register<IconView>("IconView");
    types.Register<LoadingPopupView>("LoadingPopupView");
    types.Register<MessagePopupView>("MessagePopupView");
    types.Register<PopupView>("Popup")
        .Attribute("place", &PopupView::place)
        .Attribute("priority", &PopupView::priority)
        .Attribute("fullScreen", &PopupView::isFullScreen)
        .Attribute("exclusive", &PopupView::isExclusive)
        .Attribute("blocker", &PopupView::hasBlocker)
        .Attribute("closable", &PopupView::isClosable)
        .Attribute("additionalMinheight", &PopupView::additionalMinheight);
    types.Register<ScrollableTextPopupView>("ScrollableTextPopupView");
}

} // namespace pino
