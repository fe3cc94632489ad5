/*
 * Turns the Pager of the friends' screen to the page that a lobby event names, unless that is the
 * search page and it is already open.
 */
#include "social/friends/FriendsScreen.h"

#include "events/LobbyButtonEvent.h"
#include "runtime/SceneObject.h"
#include "ui/pickers/Pager.h"

namespace pino {

void FriendsScreenView::SetPage(FriendPage page) {
    auto& pager = Object().Require<Pager>();
    const bool isTyped = page == FriendPage::SEARCH && pager.pageIndex == int(page); // its tab looks like the button that searches
    if (!isTyped) pager.SetPage(int(page));
}

void FriendsScreenMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, LobbyButtonEvent::PAGE_FRIENDS, this, &FriendsScreenMediator::OnPage);
}

} // namespace pino
