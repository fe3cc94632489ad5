/*
 * Keeps the badge for unread people current: it is drawn once as the listeners are added, then
 * again on UNREAD_CHANGED, with 0 if there is no chat model.
 */
#include "social/chat/ChatButtons.h"

#include "events/ChatEvent.h"
#include "people/chat/ChatModel.h"
#include "social/chat/Unread.h"
#include "ui/Labels.h"

namespace pino {

void ChatUnreadInfoView::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, ChatEvent::UNREAD_CHANGED, this, &ChatUnreadInfoView::ShowUnread);
    if (toAdd) ShowUnread();
}

void ChatUnreadInfoView::ShowUnread() {
    ShowUnreadCount(RequireChild(Object(), "Text_New_Message_Info"), chat ? chat->GetUnreadPlayers() : 0);
}

} // namespace pino
