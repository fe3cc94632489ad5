/*
 * Shows the tables as a full-screen popup in the lobby and keeps a strip of it free for a banner.
 * The command first waits out a pending change of rooms and then creates the popup from its
 * template. Whenever the popups or the orientation change, the mediator decides whether a banner
 * is due and hands its height in pixels to the view. The view keeps the pixels, because it has to
 * convert them again each time its own size changes.
 */
#include "lobby/tables/GamelistPopup.h"

#include "core/assets/Library.h"
#include "core/popups/PopupEvent.h"
#include "core/popups/PopupModel.h"
#include "core/scenes/RoomModel.h"
#include "core/views/PopupContainer.h"
#include "events/AppEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/LobbyEvent.h"
#include "events/ShopEvent.h"
#include "integrations/ads/IAdService.h"
#include "runtime/World.h"
#include "runtime/layout/LayoutElement.h"
#include "runtime/layout/Screen.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"

namespace pino {

void GamelistPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetStretchedPopupParent(Object(), PopupContainer::LOBBY_PAGE);
    OnClick(*this, "Button_Back", &GamelistPopupView::OnClickClose);
}

void GamelistPopupView::SetBannerHeight(float pixels) {
    bannerHeight = pixels;
    MakeRoom();
}

void GamelistPopupView::MakeRoom() {
    const Vec2 screen = GetWorld().System<Screen>().Size();
    // Pixels become units of the page: a banner of 100 pixels on a screen 1600 high takes 50 units
    // of a page 800 high.
    const float height = bannerHeight * Object().Size().y / screen.y; // the page fills the screen
    if (SceneObject* room = Object().FindDeepChild("Banner_Room")) room->Require<LayoutElement>().SetPreferredHeight(height);
}

void GamelistPopupMediator::OnInstantiate() {
    isFullScreen = true;
    isExclusive = hasBlocker = false;
    priority = PopupPriority::GREETING;
}

void GamelistPopupMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, PopupEvent::CHANGE, this, &GamelistPopupMediator::OnPopupsChanged);
    view->GetWorld().System<Screen>().onOrientationChanged.UpdateListener(toAdd, this, &GamelistPopupMediator::OnPopupsChanged);
    dispatcher->UpdateListener(toAdd, AppEvent::ENTERED_TUTORIAL, this, &GamelistPopupMediator::Close);
    dispatcher->UpdateListener(toAdd, AppEvent::ENTERED_SLOTS, this, &GamelistPopupMediator::Close);
    dispatcher->UpdateListener(toAdd, ShopEvent::JUMP_TO_CATEGORY, this, &GamelistPopupMediator::Close);
    dispatcher->UpdateListener(toAdd, LobbyButtonEvent::PREMIUM, this, &GamelistPopupMediator::Close);
    dispatcher->UpdateListener(toAdd, LobbyEvent::QUICK_JOIN_VISIBLE, this, &GamelistPopupMediator::Close);
    dispatcher->UpdateListener(toAdd, LobbyButtonEvent::TABLE_LEAVE, view, &GamelistPopupView::TakeBannerRoom);
    dispatcher->UpdateListener(toAdd, ScreenEvent::SCREEN_REQUEST, this, &GamelistPopupMediator::OnScreenRequested);
}

void GamelistPopupMediator::OnPopupsChanged() {
    // Beneath another popup the banner goes, but its room stays as it was, so the list keeps its
    // height. When that popup closes, the lines below work out both anew.
    if (popups->OpenPopups().size() > 1) return ads->HideBanner();
    const bool isOffered = ads->IsDue(AdId::SELECT_TABLE) && view->GetWorld().System<Screen>().IsPortrait();
    if (isOffered) ads->ShowBanner({});
    else ads->HideBanner();
    view->SetBannerHeight(isOffered ? ads->BannerHeight() : 0);
}

void GamelistPopupMediator::OnRemove() { ads->HideBanner(); }

void GamelistPopupMediator::OnScreenRequested(AppScreen screen) {
    if (screen != AppScreen::MENU) Close();
}

Routine GamelistPopupCommand::Open() {
    co_await EndOfFrame();
    // Whoever has just left the slot machine is still on his way from its room.
    co_await Until([this] { return rooms->currentRoom != RoomType::SLOTS || !rooms->isJoining; });
    // The wait ends in two ways: he is out of the slots' room, or he is still in it and no longer
    // joining another. In the second case no popup opens.
    if (rooms->currentRoom != RoomType::SLOTS) Library::Instantiate(TemplateId::POPUP_GAMELIST, *world);
}

} // namespace pino
