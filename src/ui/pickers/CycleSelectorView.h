#pragma once
#include <vector>

#include "base/Signal.h"
#include "runtime/Component.h"

namespace pino {

// Items that go round through a few places side by side; the one at the selection's place is chosen. Children: "Slots"
// with the places, a hidden "Items" for those that have none, and the buttons "Button_Cycle_Left" and "Button_Cycle_Right".
class CycleSelectorView : public Component {
public:
    enum class Direction { RIGHT = 1, LEFT = -1 }; // in which the items move

    float animationTime = 0.25f;
    int selectionSlot = -1; // the middle one

    Signal<> onSelectionChanged;

    // They belong to the selector from now on. The first one goes to the first place.
    void FillItems(const std::vector<SceneObject*>& newItems);
    void Clear();
    SceneObject* CurrentSelection() const;
    void SetSelection(const SceneObject& item); // tells nobody
    void CycleLeft() { Cycle(Direction::LEFT); }
    void CycleRight() { Cycle(Direction::RIGHT); }

    void OnInstantiate() override;

private:
    static constexpr int hidden = -1;
    struct Item {
        Ref<SceneObject> object;
        int slot = hidden;
    };
    void Cycle(Direction direction);
    void Arrange(bool isAnimated);
    void Place(Item& item, int slot, bool isAnimated);
    int SelectionSlot() const;

    std::vector<SceneObject*> slots;
    SceneObject* hiddenContainer = nullptr;
    std::vector<Item> items;
    int selected = 0; // among the items
};

} // namespace pino
