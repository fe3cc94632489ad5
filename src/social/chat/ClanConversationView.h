#pragma once
#include "people/Clan.h"
#include "ui/lists/DataItem.h"
#include "wiring/BaseView.h"

namespace pino {

class ChatModel;

struct ClanConversationItem : IDataItem {
    explicit ClanConversationItem(ClanMembershipPtr clan) : membership(std::move(clan)) {}
    bool IsSame(const IDataItem& other) const override {
        const auto* item = dynamic_cast<const ClanConversationItem*>(&other);
        return item && item->membership == membership;
    }
    ClanMembershipPtr membership;
};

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
