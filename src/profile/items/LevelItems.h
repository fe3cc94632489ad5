#pragma once
#include "profile/items/ItemGrid.h"
#include "profile/levels/Leveling.h"
#include "wiring/BaseMediator.h"

namespace pino {

// Something that a level unlocks, in a grid.
struct LevelTile : ChoiceTile {
    LevelTile(LevelItem anItem, SpritePtr aPicture, bool isToChoose)
        : item(std::move(anItem)), picture(std::move(aPicture)), isChoice(isToChoose) {}
    bool IsChosen() const override { return isChoice && item.isSelected; }
    LevelItem item;
    SpritePtr picture; // or none
    bool isChoice;     // else it is only shown
};

// TemplateId::LEVEL_ITEM. A press chooses it.
class LevelItemView : public BaseView, public IDataItemView {
public:
    void OnInstantiate() override;
    void SetData(DataItemPtr newItem) override;
    DataItemPtr GetData() const override { return item; }

private:
    void Choose();
    std::shared_ptr<const LevelTile> item;
};

// All items of a kind. They are asked for when it appears.
class LevelItemsView : public ItemGridView {
public:
    void SetKind(const std::string& name);
    LevelItemType kind = LevelItemType::ALL;
    bool isChoice = true;
};

class LevelItemsMediator : public BaseMediator<LevelItemsView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void Refresh();
    Inject<Leveling> leveling{this};
};

} // namespace pino
