#pragma once
#include "people/RequestedPlayer.h"
#include "ui/lists/DataItem.h"
#include "wiring/BaseView.h"

namespace pino {

class ChatModel;
class KavrinUser;

// A player in a list, with what he does and how many of his messages wait: one can write to him, or look at him. For a
// PlayerItem. It stands in every scene, and a mediator in each would do nothing but pass things on.
class FriendView : public BaseView, public IDataItemView {
public:
    void SetData(DataItemPtr newItem) override; // none: an empty row
    DataItemPtr GetData() const override { return item; }
    void UpdateListeners(bool toAdd) override;
    void OnInstantiate() override;

private:
    const RequestedPlayer* Player() const;
    void Follow(std::shared_ptr<PlayerStatus> newStatus);
    void ShowPlayerStatus();
    void ShowUnread();
    void OnUnread(const std::string& chatId);
    void OnChatClicked();
    void OnPlayerClicked();

    Inject<ChatModel> chat{this};
    Inject<KavrinUser> user{this};
    DataItemPtr item;
    std::shared_ptr<PlayerStatus> status;
};

} // namespace pino
