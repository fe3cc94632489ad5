/*
 * Wires up the popups when a context is built. MapPopups binds events to commands and views to
 * mediators, and adds the shared services and the layers to the root; RegisterPopupTypes gives the
 * components the names by which templates know them. An answer in a MessagePopupView thus goes
 * through its mediator and PopupEvent::ACTION to PopupActionCommand.
 */
#include "core/popups/PopupBindings.h"

#include "core/assets/ImageService.h"
#include "core/files/ImageFileDialog.h"
#include "core/files/ImageUploadService.h"
#include "core/popups/BlockerView.h"
#include "core/popups/CmpMotivationPopup.h"
#include "core/popups/Drafts.h"
#include "core/popups/IconView.h"
#include "core/popups/LoadingPopup.h"
#include "core/popups/MessageCommands.h"
#include "core/popups/MessagePopupMediator.h"
#include "core/popups/NewsService.h"
#include "core/popups/PopupCommands.h"
#include "core/popups/PopupLayers.h"
#include "core/popups/PopupModel.h"
#include "core/popups/PopupView.h"
#include "core/popups/ScrollableTextPopup.h"
#include "core/views/DeviceEvents.h"
#include "events/AppEvent.h"
#include "events/ProfileEvent.h"
#include "protocol/ServerCommandTypes.h"
#include "runtime/templates/ComponentTypes.h"
#include "wiring/BaseContext.h"

namespace pino {

// The containers by name. APP_PAGE, APP_TOOLTIP and APP_PERMANENT_OVERLAY get layers below but
// have no name here. C++ wants this specialization before its first use, so it stands above the
// functions.
template <>
inline constexpr EnumName<PopupContainer> enumNames<PopupContainer>[] = {
    {"app", PopupContainer::APP},     {"login", PopupContainer::LOGIN},           {"lobby", PopupContainer::LOBBY},
    {"game", PopupContainer::GAME},   {"lobby-page", PopupContainer::LOBBY_PAGE}, {"tutorial", PopupContainer::TUTORIAL},
    {"tournament", PopupContainer::TOURNAMENT}};

void MapPopups(BaseContext& context) {
    auto& commands = context.commandBinder;
    auto& mediators = context.mediationBinder;
    context.RegisterCrossContextEvents<PopupAction>();
    context.RegisterCrossContextEvents<PopupEvent>();
    context.BindCrossContextSingleton<PopupModel>();
    context.BindCrossContextSingleton<NewsService>();
    context.BindCrossContextSingleton<Drafts>();
    commands.Bind(PopupEvent::SHOW).To<ShowPopupCommand>();
    commands.Bind(PopupEvent::CLOSED).To<ClosedPopupCommand>();
    commands.Bind(PopupEvent::CLICKED_BLOCKER).To<ClosePopupCommand>();
    // The event carries a deeplink and an action, either of which may be empty or NONE.
    commands.Bind(PopupEvent::ACTION).To<PopupActionCommand>();
    commands.Bind(AppEvent::LOAD_GENERIC).To<LoadingPopupCommand>();
    // EnumValue is written out because the list mixes AppEvent and ProfileEvent, and a braced list
    // in a loop needs one type.
    for (const EnumValue gone : {EnumValue(AppEvent::ENTERED_GAME), EnumValue(AppEvent::ENTERED_TOURNAMENT), EnumValue(ProfileEvent::LOGOUT),
                                 EnumValue(AppEvent::SWITCH_GAME), EnumValue(AppEvent::RESTARTED_AUTO_LOGIN)})
        commands.Bind(gone).To<UncoverCommand>();
    commands.Bind(AppEvent::GENERIC_ERROR).To<ErrorPopupCommand>();
    commands.Bind(ServerCommandTypes::MESSAGE_POPUP).To<MessagePopupCommand>();
    context.BindCrossContextSingleton<ImageService>();
    context.BindCrossContextSingleton<ImageUploadService>();

    mediators.Bind<BlockerView>().To<BlockerMediator>();
    mediators.Bind<CmpMotivationPopupView>().To<CmpMotivationPopupMediator>();
    mediators.Bind<ImageFileDialogView>().To<ImageFileDialogMediator>();
    // Without this pair, answers would reach only those who listen to the view itself, and its
    // action or deeplink would not be sent on.
    mediators.Bind<MessagePopupView>().To<MessagePopupMediator>();
    mediators.Bind<ScrollableTextPopupView>().To<ScrollableTextPopupMediator>();

    SceneObject& root = *context.Root();
    root.AddComponent<DeviceEvents>();
    BlockerView::AddTo(root);
    AddPopupLayer(root, {PopupContainer::APP_PAGE}, Layer::POPUP, -3); // behind the blocker, and what calls him back to the table
    // MessagePopupView puts itself here in OnInstantiate, and NewsService::Delay looks here for
    // popups that an answer has opened.
    AddPopupLayer(root, {PopupContainer::APP}, Layer::APP_POPUP);
    AddPopupLayer(root, {PopupContainer::APP_TOOLTIP}, Layer::TOOLTIP);
    AddPopupLayer(root, {PopupContainer::APP_PERMANENT_OVERLAY}, Layer::OVERLAY);
}

// The names are plain text, so the compiler does not notice when one no longer fits a template.
// They need not match the class: DraftView is "Draft" and PopupView is "Popup".
void RegisterPopupTypes(ComponentTypes& types) {
    types.Register<CmpMotivationPopupView>("CmpMotivationPopupView");
    types.Register<DraftView>("Draft");
    types.Register<FileItem>("FileItem");
    types.Register<IconView>("IconView");
    types.Register<ImageFileDialogView>("ImageFileDialogView");
    types.Register<LoadingPopupView>("LoadingPopupView");
    types.Register<MessagePopupView>("MessagePopupView");
    // Each attribute is tied to a member whose name may differ: "blocker" stands for hasBlocker,
    // "fullScreen" for isFullScreen. Renaming the member leaves templates alone; renaming the
    // attribute does not.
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
