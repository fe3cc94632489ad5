#pragma once
#include <concepts>
#include <vector>

#include "ui/lists/DataItem.h"
#include "wiring/BaseView.h"

namespace pino {

// Any value as an item of a list:
//
//     page.SetData(ToItems(clans), TemplateId::CLAN_ITEM);
//     class ClanItemView : public RowOf<ClanMembershipPtr> { void Show(const ClanMembershipPtr& clan) override; };
//
// Values that are made anew for each answer have a function AreSame beside them, by which a list finds them again.
template <class T>
struct ItemOf : IDataItem {
    explicit ItemOf(T aValue) : value(std::move(aValue)) {}
    bool IsSame(const IDataItem& other) const override {
        const auto* item = dynamic_cast<const ItemOf*>(&other);
        if constexpr (requires { AreSame(value, value); }) return item && AreSame(item->value, value);
        else if constexpr (std::equality_comparable<T>) return item && item->value == value;
        else return this == item;
    }
    T value;
};

template <class T>
std::vector<DataItemPtr> ToItems(const std::vector<T>& values) {
    std::vector<DataItemPtr> items;
    for (const T& value : values) items.push_back(std::make_shared<ItemOf<T>>(value));
    return items;
}

// The component of its row. A row shows one after the other: Show must leave nothing of the last one.
template <class T>
class RowOf : public BaseView, public IDataItemView {
public:
    void SetData(DataItemPtr newItem) final {
        item = std::move(newItem);
        Show(Value());
    }
    DataItemPtr GetData() const final { return item; }

protected:
    virtual void Show(const T& value) = 0;
    const T& Value() const { return dynamic_cast<const ItemOf<T>&>(*item).value; }

private:
    DataItemPtr item;
};

} // namespace pino
