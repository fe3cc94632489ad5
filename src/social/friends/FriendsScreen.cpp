#include "social/friends/FriendsScreen.h"

#include "events/LobbyButtonEvent.h"
#include "runtime/SceneObject.h"
#include "ui/pickers/Pager.h"

namespace pino {

void FriendsScreenView::SetPage(FriendPage page) { Object().Require<Pager>().SetPage(int(page)); }

void FriendsScreenMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, LobbyButtonEvent::PAGE_FRIENDS, this, &FriendsScreenMediator::OnPage);
}

} // namespace pino
