#include "lobby/tables/GamelistPopup.h"

#include "core/assets/Library.h"
#include "core/scenes/RoomModel.h"
#include "core/views/PopupContainer.h"
#include "events/AppEvent.h"
#include "events/ShopEvent.h"
#include "runtime/World.h"

namespace pino {

void GamelistPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetStretchedPopupParent(Object(), PopupContainer::LOBBY_PAGE);
    Object().FindDeepChild("Button_Back")->Require<Button>().onClick.AddListener(this, &GamelistPopupView::OnClickClose);
}

void GamelistPopupMediator::OnInstantiate() {
    isFullScreen = true;
    isExclusive = hasBlocker = false;
    priority = 0;
}

void GamelistPopupMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, AppEvent::ENTERED_TUTORIAL, this, &GamelistPopupMediator::Close);
    dispatcher->UpdateListener(toAdd, AppEvent::ENTERED_SLOTS, this, &GamelistPopupMediator::Close);
    dispatcher->UpdateListener(toAdd, ShopEvent::JUMP_TO_CATEGORY, this, &GamelistPopupMediator::Close);
    dispatcher->UpdateListener(toAdd, ScreenEvent::SCREEN_REQUEST, this, &GamelistPopupMediator::OnScreenRequested);
}

void GamelistPopupMediator::OnScreenRequested(AppScreen screen) {
    if (screen != AppScreen::MENU) Close();
}

Routine GamelistPopupCommand::Open() {
    co_await EndOfFrame();
    if (rooms->currentRoom != RoomType::SLOTS) Library::Instantiate(TemplateId::POPUP_GAMELIST, *world);
}

} // namespace pino
