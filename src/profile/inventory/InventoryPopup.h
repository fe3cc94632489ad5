#pragma once
#include "profile/inventory/Inventory.h"
#include "profile/items/ItemGrid.h"
#include "ui/lists/ItemOf.h"
#include "wiring/BaseMediator.h"
#include "wiring/Command.h"

namespace pino {

// What the player has and uses up, in TemplateId::POPUP_INVENTORY.
class InventoryView : public ItemGridView {
public:
    void Show(const std::vector<InventoryItem>& items);
};

class InventoryMediator : public BaseMediator<InventoryView> {
public:
    void OnRegister() override;

private:
    Inject<Inventory> inventory{this};
};

// The first of them in a line, inside something else; the rest is in the popup. TemplateId::CONTAINER_INVENTORY
class ProfileContainerInventoryView : public BaseView {
public:
    void OnInstantiate() override;
    void OnRectChanged() override { Refresh(); }
    void Show(const std::vector<InventoryItem>& items);

private:
    void Refresh();
    std::vector<DataItemPtr> items;
};

class ProfileContainerInventoryMediator : public BaseMediator<ProfileContainerInventoryView> {
public:
    void OnRegister() override;

private:
    Inject<Inventory> inventory{this};
};

// TemplateId::INVENTORY_ITEM. A press offers to use it.
class InventoryItemView : public RowOf<InventoryItem> {
public:
    void OnInstantiate() override;

private:
    void Show(const InventoryItem& item) override;
};

// For InventoryEvent::ITEM_CLICKED: asks whether to use it. No service takes such items yet, so the answer goes nowhere.
class UseInventoryItemCommand : public Command {
    void Execute() override;
    Inject<World> world{this};
};

} // namespace pino
