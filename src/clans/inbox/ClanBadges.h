#pragma once
#include "people/ClanMembership.h"
#include "wiring/BaseView.h"

namespace pino {

class ChatModel;
class KavrinUser;

// How many applications and invitations wait for an answer: a badge around "Text_New_Message_Info_Clans".
class ClanInboxCounterView : public BaseView {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void Count();
    void OnSelection(const ClanMembershipPtr& shown);
    ClanMembershipPtr membership; // which the clan area shows
    Inject<KavrinUser> user{this};
};

// How much of the clan's talk is new: a badge around "Text_New_Message_Info", on the button that leads there.
class ClanNewMessageInfoView : public BaseView {
public:
    void OnInstantiate() override;
    void UpdateListeners(bool toAdd) override;
    void SetMembership(ClanMembershipPtr newMembership);

private:
    void Count();
    void SetUnreadText(int count);
    ClanMembershipPtr membership;
    Inject<ChatModel> chats{this};
};

} // namespace pino
