#pragma once
#include "people/RequestedPlayer.h"
#include "runtime/Component.h"
#include "ui/lists/DataItem.h"

namespace pino {

// A player in a list.
struct PlayerItem : IDataItem {
    explicit PlayerItem(RequestedPlayer aPlayer) : player(std::move(aPlayer)) {}
    RequestedPlayer player;
};

// TemplateId::FRIENDS_BROWSER_FRIEND
class PlayerItemView : public Component, public IDataItemView {
public:
    void SetData(DataItemPtr newItem) override;
    DataItemPtr GetData() const override { return item; }

private:
    DataItemPtr item;
};

} // namespace pino
