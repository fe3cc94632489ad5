#include "login/ConnectingPopup.h"

#include "connection/backend/BackendResponseEvent.h"
#include "core/scenes/RoomModel.h"
#include "core/views/PopupContainer.h"
#include "events/AppEvent.h"
#include "events/LoginEvent.h"
#include "events/ProfileEvent.h"
#include "events/ScreenEvent.h"
#include "events/ShopEvent.h"
#include "protocol/GameMessages.h"
#include "ui/Labels.h"

namespace pino {

namespace {

constexpr float stepLength = 1 / 5.3f; // five steps nearly fill the bar
constexpr float creepPerSecond =
    0.06f; // between two steps it moves on a little, so that it never looks frozen

} // namespace

void ConnectingPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetStretchedPopupParent(Object(), PopupContainer::LOGIN);
    bar = &RequireChild(Object(), "Image_Bar");
    spinner = &RequireChild(Object(), "Spinner");
    cancel = &RequireChild(Object(), "Button_Cancel");
    cancel->Require<Button>().onClick.AddListener(&onCancel, &Signal<>::Dispatch);
}

// What covers it, such as a question about advertisements, may be read for longer than a login takes.
void ConnectingPopupView::OnShown() {
    lastStep = GetWorld().GetClock().FrameTime();
    start += lastStep - hidden;
}

void ConnectingPopupView::OnHidden() { hidden = GetWorld().GetClock().FrameTime(); }

void ConnectingPopupView::OnStep() {
    fill = float(++steps) * stepLength;
    lastStep = GetWorld().GetClock().FrameTime();
    isPlayerAsked = false;
}

float ConnectingPopupView::Limit() const {
    return steps == 0 ? 0 : float(steps + 1) * stepLength - 0.01f;
}

void ConnectingPopupView::OnFrame() {
    spinner->SetRotation({0, 0, -float(std::fmod(GetWorld().GetClock().FrameTime(), 1.0)) * 360});
    fill =
        std::max(fill, std::min(Limit(), fill + creepPerSecond * float(GetWorld().GetClock().FrameDelta())));
    RectSettings place = RectSettings::Stretched();
    place.anchorMax.x = std::min(fill, 1.f);
    bar->SetRectangle(place);
    bar->SetActive(fill > 0);
    if (GetWorld().GetClock().FrameTime() - start > patience) cancel->SetActive(true);
    if (isPlayerAsked || GetWorld().GetClock().FrameTime() - lastStep < longestStep) return;
    onStuck.Dispatch();
}

void ConnectingPopupMediator::OnInstantiate() {
    isFullScreen = true;
    isClosable = false;
    hasBlocker = false;
}

void ConnectingPopupMediator::UpdateListeners(bool toAdd) {
    view->onStuck.UpdateListener(toAdd, this, &ConnectingPopupMediator::OnStuck);
    view->onCancel.UpdateListener(toAdd, this, &ConnectingPopupMediator::OnCancel);
    for (const LoginEvent step :
         {LoginEvent::SALT_REQUEST_COMPLETE, LoginEvent::STANDALONE_REQUEST_COMPLETE,
          LoginEvent::IP_REQUEST_COMPLETE, LoginEvent::CONNECT_TO_SERVER_COMPLETE, LoginEvent::LOGIN_SUCCESS})
        dispatcher->UpdateListener(toAdd, step, view, &ConnectingPopupView::OnStep);
    for (const EnumValue end : std::initializer_list<EnumValue>{
             ShopEvent::PURCHASE_COMPLETE, ServerCommandTypes::ERROR, LoginEvent::LOGIN_ERROR,
             LoginEvent::SALT_REQUEST_ERROR, ProfileEvent::LOGOUT, ScreenEvent::SCREEN_READY,
             AppEvent::ENTERED_LOBBY, AppEvent::ENTERED_TOURNAMENT, AppEvent::ENTERED_GAME})
        dispatcher->UpdateListener(toAdd, end, this, &ConnectingPopupMediator::Remove);
    dispatcher->UpdateListener(toAdd, BackendResponseEvent::ERROR, this, &ConnectingPopupMediator::OnBackendError);
}

// Who is on the way back to a table waits for a network as long as that takes, or turns back himself.
void ConnectingPopupMediator::OnStuck() {
    if (!rooms->isReconnecting) GiveUp(ServerEvent::TIME_OUT);
}

// On the way back to a table it is about something that was asked for before the connection was lost.
void ConnectingPopupMediator::OnBackendError() {
    if (!rooms->isReconnecting) Remove();
}

void ConnectingPopupMediator::GiveUp(EnumValue consequence) {
    Remove();
    if (!view->isClaim) dispatcher->Dispatch(consequence);
}

void CloseConnecting(World& world) {
    if (SceneObject* popup = world.Find("POPUP_CONNECTING")) popup->Destroy();
}

} // namespace pino
