/*
 * Moves a ring of items through a row of slots. `selected` is the index of the item at the
 * selection's slot; FillItems, SetSelection and Cycle change it and then call Arrange, which works
 * out a slot for each item and has Place put it there or into the hidden container. Cycle alone
 * animates and dispatches onSelectionChanged.
 */
#include "ui/pickers/CycleSelectorView.h"

#include <algorithm>

#include "runtime/SceneObject.h"
#include "runtime/motion/Tweens.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"

namespace pino {

void CycleSelectorView::OnInstantiate() {
    slots = RequireChild(Object(), "Slots").Children();
    hiddenContainer = &RequireChild(Object(), "Items");
    hiddenContainer->SetActive(false);
    OnClick(*this, "Button_Cycle_Left", &CycleSelectorView::CycleLeft);
    OnClick(*this, "Button_Cycle_Right", &CycleSelectorView::CycleRight);
    if (hiddenContainer->ChildCount() > 0) FillItems(hiddenContainer->Children()); // the template's own
}

int CycleSelectorView::SelectionSlot() const {
    const int count = int(slots.size());
    return selectionSlot >= 0 && selectionSlot < count ? selectionSlot : count / 2;
}

// --- Items

void CycleSelectorView::Clear() {
    for (const Item& item : std::exchange(items, {}))
        if (item.object) item.object->Destroy();
    selected = 0;
}

void CycleSelectorView::FillItems(const std::vector<SceneObject*>& newItems) {
    // Items handed in again are taken off the old list first, or Clear would destroy them.
    std::erase_if(items, [&](const Item& item) { return std::ranges::count(newItems, item.object.Get()) > 0; });
    Clear();
    for (SceneObject* item : newItems) {
        item->SetParent(hiddenContainer);
        items.push_back({item});
    }
    // Five slots and five items give 2, and Arrange then puts item 0 into slot 0.
    if (!items.empty()) selected = SelectionSlot() % int(items.size());
    Arrange(false);
}

SceneObject* CycleSelectorView::CurrentSelection() const {
    return items.empty() ? nullptr : items[std::size_t(selected)].object.Get();
}

void CycleSelectorView::SetSelection(const SceneObject& item) {
    const auto found = std::ranges::find(items, &item, [](const Item& i) { return i.object.Get(); });
    if (found == items.end()) return;
    selected = int(found - items.begin());
    Arrange(false);
}

void CycleSelectorView::Cycle(Direction direction) {
    if (items.size() < 2) return;
    const int count = int(items.size());
    // Items that move right bring the left neighbour to the selection: of five, RIGHT leads from 0
    // to 4 and LEFT from 0 to 1. Adding count keeps the left side of % from going negative.
    selected = (selected - int(direction) + count) % count;
    Arrange(true);
    onSelectionChanged.Dispatch();
}

// --- Places

// The places beside the selection get its neighbours, the nearest first: where there are more places than items, the
// outer ones stay empty.
void CycleSelectorView::Arrange(bool isAnimated) {
    const int count = int(items.size()), middle = SelectionSlot();
    std::vector<int> slotOf(items.size(), hidden);
    for (int distance = 0; distance < int(slots.size()); ++distance)
        for (const int slot : {middle + distance, middle - distance}) {
            if (slot < 0 || slot >= int(slots.size()) || distance >= count) continue;
            // The item as far from `selected` as the slot is from the middle, counted round the
            // ring: with four items, `selected` 0 and the middle at 2, slot 1 gets item 3.
            int& place = slotOf[std::size_t((selected + slot - middle + count) % count)];
            // An item keeps the first slot it gets, and the right side is asked first: two items
            // in three slots leave the left one empty.
            if (place == hidden) place = slot;
        }
    for (std::size_t i = 0; i < items.size(); ++i) Place(items[i], slotOf[i], isAnimated);
}

void CycleSelectorView::Place(Item& item, int slot, bool isAnimated) {
    const int before = std::exchange(item.slot, slot);
    if (!item.object) return;
    SceneObject& moved = *item.object;
    Tweens(moved).Cancel();
    if (slot == hidden) return moved.SetParent(hiddenContainer);
    // One that comes round the corner doesn't fly through the others.
    if (isAnimated && before != hidden && std::abs(slot - before) <= 1) {
        moved.SetParent(slots[std::size_t(slot)], true);
        Tweens(moved).Move({}, animationTime).With(Ease::OUT_CUBIC);
        Tweens(moved).Scale(1, animationTime).With(Ease::OUT_CUBIC);
        return;
    }
    moved.SetParent(slots[std::size_t(slot)]);
    moved.SetPosition({});
    moved.SetScale({1, 1, 1});
}

} // namespace pino
