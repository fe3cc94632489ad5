/*
 * Puts two connection popups in their places and takes them away when an event shows that they are
 * out of date. The views attach the objects to their containers; the mediators listen to the
 * dispatcher and destroy them. The way on from the second one is a logout, which is also among the
 * events that remove it.
 */
#include "connection/server/ConnectionPopups.h"

#include "core/views/PopupContainer.h"
#include "events/LoginEvent.h"
#include "events/ProfileEvent.h"
#include "events/ServerEvent.h"
#include "protocol/GameMessages.h"
#include "runtime/SceneObject.h"
#include "ui/OnClick.h"

namespace pino {

// --- Poor

void BadConnectionPopupView::OnInstantiate() {
    SetStretchedPopupParent(Object(), PopupContainer::APP_PERMANENT_OVERLAY);
}

void BadConnectionPopupMediator::UpdateListeners(bool toAdd) {
    // Adding and removing run through the same list, so what was added is also taken off. The
    // events come from several enums and are held as EnumValue.
    for (const EnumValue event :
         std::initializer_list<EnumValue>{ProfileEvent::LOGOUT, LoginEvent::CONNECT_TO_SERVER_COMPLETE,
                                          ServerEvent::GOOD_PING, ServerEvent::TIME_OUT})
        dispatcher->UpdateListener(toAdd, event, this, &BadConnectionPopupMediator::Remove);
}

void BadConnectionPopupMediator::Remove() {
    Object().Destroy();
}

// --- Gone

void NoConnectionPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::APP);
    OnClick(*this, "Button_Reconnect", onReconnectClicked);
}

void NoConnectionPopupMediator::OnInstantiate() {
    isClosable = false;
    priority = PopupPriority::URGENT;
}

// Signs that the server answers again end the popup without a click.
void NoConnectionPopupMediator::UpdateListeners(bool toAdd) {
    view->onReconnectClicked.UpdateListener(toAdd, this, &NoConnectionPopupMediator::OnReconnect);
    for (const EnumValue event : std::initializer_list<EnumValue>{
             ServerEvent::GOOD_PING, SocketEvent::ROOM_JOIN, LoginEvent::SALT_REQUEST_COMPLETE, LoginEvent::CONNECT_TO_SERVER_COMPLETE,
             ProfileEvent::LOGOUT})
        dispatcher->UpdateListener(toAdd, event, this, &NoConnectionPopupMediator::Remove);
}

// Also what Close does. The popup is not destroyed here: LOGOUT comes back to Remove.
void NoConnectionPopupMediator::OnReconnect() {
    dispatcher->Dispatch(ProfileEvent::LOGOUT);
}

void NoConnectionPopupMediator::Remove() {
    Object().Destroy();
}

} // namespace pino
