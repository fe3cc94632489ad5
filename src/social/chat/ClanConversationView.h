#pragma once
#include "people/Clan.h"
#include "ui/lists/ItemOf.h"
#include "wiring/BaseView.h"

namespace pino {

class ChatModel;

using ClanConversationItem = ItemOf<ClanMembershipPtr>;

// One of the user's clans in a list of chats.
class ClanConversationView : public BaseView, public IDataItemView {
public:
    void SetData(DataItemPtr newItem) override; // none: an empty row
    DataItemPtr GetData() const override { return item; }
    void UpdateListeners(bool toAdd) override;
    void OnInstantiate() override;

private:
    ClanMembershipPtr Clan() const;
    void ShowUnread();
    void OnUnread(const std::string& chatId);
    void OnChatClicked();

    Inject<ChatModel> chat{this};
    DataItemPtr item;
};

} // namespace pino
