/*
 * Shows the player's consumable items in two places: as a scrolling grid in a popup and as a
 * single line inside another container. Both mediators hand the inventory's consumables to their
 * view once, on registering. A press on a tile dispatches its item, and the command for it opens a
 * yes/no popup.
 */
#include "profile/inventory/InventoryPopup.h"

#include "core/assets/Library.h"
#include "core/popups/MessagePopupView.h"
#include "events/InventoryEvent.h"
#include "runtime/draw/Image.h"
#include "runtime/input/Button.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"

namespace pino {

void InventoryView::Show(const std::vector<InventoryItem>& consumables) {
    Init(TemplateId::INVENTORY_ITEM);
    // UpdateItems leaves the grid as it is for an empty list, so it takes this label to say that
    // there is nothing.
    RequireChild(Object(), "Text_No_Data").SetActive(consumables.empty());
    UpdateItems(ToItems(consumables));
}

void InventoryMediator::OnRegister() { view->Show(inventory->GetConsumableItems()); }

void ProfileContainerInventoryView::OnInstantiate() {
    OnClick(*this, "Button_Show_More", [this] {
        Library::Instantiate(TemplateId::POPUP_INVENTORY, GetWorld());
    });
}

void ProfileContainerInventoryView::Show(const std::vector<InventoryItem>& consumables) {
    // Kept, because a change of size draws the line again from here.
    items = ToItems(consumables);
    Refresh();
}

void ProfileContainerInventoryView::Refresh() {
    constexpr float tileWidth = 88; // the least
    // A width of 400 gives 4 columns (400 / 88, cut off); one of 100 would give 1 and is raised to
    // 2.
    const int columns = std::max(2, int(Object().Size().x / tileWidth));
    FillLine(RequireChild(Object(), "Container_Items"), TemplateId::INVENTORY_ITEM, columns, items, 0);
    RequireChild(Object(), "Button_Show_More").Require<Button>().SetInteractable(int(items.size()) > columns);
}

void ProfileContainerInventoryMediator::OnRegister() { view->Show(inventory->GetConsumableItems()); }

void InventoryItemView::OnInstantiate() {
    OnClick(*this, "Button_Item", [this] {
        dispatcher->Dispatch(InventoryEvent::ITEM_CLICKED, Value());
    });
}

void InventoryItemView::Show(const InventoryItem& shown) {
    RequireChild(Object(), "Image_Item").Require<Image>().SetSprite(ToInventoryIcon(shown, GetWorld()));
    SetLabelTerm(Object(), "Text_Item", shown.NameTerm());
}

void UseInventoryItemCommand::Execute() {
    const auto& item = Data<InventoryItem>();
    auto& popup = ShowMessagePopup(*world, MessagePopupMode::YES_NO, IconType::POSITIVE, item.NameTerm(), "lang/inventory/popup_inventory/headline");
    popup.SetIcon(ToInventoryIcon(item, *world));
    popup.SetButtonTerm("lang/generic/use");
    popup.SetNoButtonTerm("lang/generic/cancel");
}

} // namespace pino
