#pragma once
#include "core/popups/PopupMediator.h"
#include "people/chat/ChatPartner.h"
#include "ui/lists/FoldOutPage.h"

namespace pino {

class ChatModel;
class Contacts;
class KavrinUser;

enum class ChatPartnerType { CLAN, PLAYER };

// Everybody who can be written to, in the order of the conversations.
class ChatPartnersView : public FoldOutPage {
public:
    void SetChatPartners(const std::vector<ChatPartner>& partners);
    void OnInstantiate() override;

private:
    int Columns() const override { return 1; }
};

// TemplateId::POPUP_CHAT_PARTNERS
class ChatPartnersPopupView : public BasePopupView {
public:
    ChatPartnersView* partners = nullptr;
    Signal<> onShown;
    void OnInstantiate() override;
    void OnShown() override { onShown.Dispatch(); }
};

// Much may change at once: the list follows every half second.
class ChatPartnersPopupMediator : public PopupMediator<ChatPartnersPopupView> {
public:
    void OnInstantiate() override { BecomePage(); }
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void Request();
    void OnFriends();
    void AddPartners();
    void OnClans();
    void OnFailure();
    void SetDirty() { isDirty = true; }
    // For the chat, or what it asks first. That may take a while, in which the lobby would show through.
    void MakeRoom() { makesRoom = true; }
    void OnPopup() {
        if (makesRoom) Leave();
    }
    void Follow() { StartRoutine(Refresh()); } // until another page hides it
    Routine Refresh();

    Inject<ChatModel> chat{this};
    Inject<Contacts> contacts{this};
    Inject<KavrinUser> user{this};
    bool areFriendsKnown = false, isAnswered = false, isDirty = false, makesRoom = false;
};

} // namespace pino
