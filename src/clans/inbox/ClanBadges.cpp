/*
 * Keeps two badges up to date, one for open answers and one for unread clan talk. Both take their
 * number anew from the user or the chats on registering and on the events they listen to, and
 * never add up changes themselves.
 */
#include "clans/inbox/ClanBadges.h"

#include "clans/ClanRules.h"
#include "connection/user/KavrinUser.h"
#include "core/text/Numbers.h"
#include "events/ChatEvent.h"
#include "events/ClanEvent.h"
#include "people/chat/ChatModel.h"
#include "runtime/input/Button.h"
#include "ui/Labels.h"

namespace pino {

namespace {

void ShowNews(const SceneObject& badge, const char* label, int count) {
    SceneObject& text = RequireChild(badge, label);
    // At 0 the label's parent is switched off, so the number and what surrounds it go together.
    text.Parent()->SetActive(count > 0);
    SetLabelText(text, WriteCount(count));
}

} // namespace

void ClanInboxCounterView::UpdateListeners(bool toAdd) {
    using enum ClanEvent;
    for (const ClanEvent event :
         {INVITATION_UPDATED, APPLICATIONS_RECEIVED, APPLICATION_RESPONSE, MEMBER_ROLE_CHANGE, APPLICATION_REMOVE, DATA_CHANGED})
        dispatcher->UpdateListener(toAdd, event, this, &ClanInboxCounterView::Count);
    dispatcher->UpdateListener(toAdd, MEMBERSHIP_SELECTION, this, &ClanInboxCounterView::OnSelection);
    if (toAdd) Count();
}

void ClanInboxCounterView::OnSelection(const ClanMembershipPtr& shown) {
    membership = shown;
    Count();
}

void ClanInboxCounterView::Count() {
    // Applications count only while the clan shown is his own and he may invite; invitations
    // always count. With 3 applications and 2 invitations the badge says 5, with another clan
    // shown 2.
    const bool isOwn = membership && membership == user->MyClan();
    const int applications = isOwn && MayInviteMembers(*membership) ? membership->clanData.numApplications : 0;
    ShowNews(Object(), "Text_New_Message_Info_Clans", applications + int(user->ClanInvitations().size()));
}

// Whoever goes there reads it.
void ClanNewMessageInfoView::OnInstantiate() {
    SetUnreadText(0);
    Object().GetInParents<Button>()->onClick.AddListener(this, [this] { SetUnreadText(0); });
}

void ClanNewMessageInfoView::UpdateListeners(bool toAdd) {
    for (const ChatEvent event : {ChatEvent::CHAT_MESSAGE_UNREAD_UPDATE, ChatEvent::UNREAD_CHANGED})
        dispatcher->UpdateListener(toAdd, event, this, &ClanNewMessageInfoView::Count);
    if (toAdd) Count();
}

void ClanNewMessageInfoView::SetMembership(ClanMembershipPtr newMembership) {
    membership = std::move(newMembership);
    // Before the view is wired there is no dispatcher, and the clan is only kept: UpdateListeners
    // counts later.
    if (dispatcher) Count();
}

void ClanNewMessageInfoView::Count() {
    SetUnreadText(membership ? chats->GetUnreadMessagesFromPlayer(membership->ChatId()) : 0);
}

void ClanNewMessageInfoView::SetUnreadText(int count) { ShowNews(Object(), "Text_New_Message_Info", count); }

} // namespace pino
