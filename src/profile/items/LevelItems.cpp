/*
 * Shows the items that levels unlock as tiles in a grid, to choose from or just to look at. The
 * mediator builds the tiles from Leveling when it registers and again after a change of items,
 * atlas or selection. A press does not alter the tile: it dispatches SELECT_ITEM, and the mark
 * moves when ITEM_SELECTED leads to new tiles.
 */
#include "profile/items/LevelItems.h"

#include "events/LevelEvent.h"
#include "runtime/draw/Image.h"
#include "runtime/input/Button.h"
#include "ui/Labels.h"
#include "ui/lists/Waiting.h"

namespace pino {

namespace {

// Those without a name of their own are numbered.
void ShowItemName(SceneObject& label, const LevelItem& item) {
    if (label.GetWorld().System<Localisation>().Has(item.NameTerm())) return SetLabelTerm(label, item.NameTerm());
    // Whatever is neither table nor card back counts as a frame here.
    const std::string kind = item.type == LevelItemType::TABLE       ? "table"
                           : item.type == LevelItemType::CARD_BACK ? "card_back"
                                                                   : "frame";
    SetLabelTerm(label, "lang/items/" + kind, TextValues{item.Number()});
}

} // namespace

// --- A tile

void LevelItemView::OnInstantiate() {
    auto& button = Object().Require<Button>();
    button.onClick.AddListener(this, &LevelItemView::Choose);
    button.disabledTint = {}; // where nothing can be chosen, only locked ones are dim
}

void LevelItemView::SetData(DataItemPtr newItem) {
    item = std::dynamic_pointer_cast<const LevelTile>(newItem);
    // Bound by position: the names must follow the order of LevelItem's fields, or one flag would
    // silently take the meaning of another.
    const auto& [id, type, level, isSecret, isUnlocked, isNew, isSelected] = item->item;
    // Tiles are reused for other items, so each part is set either way and not only switched on.
    const auto show = [&](const char* name, bool isShown) { RequireChild(Object(), name).SetActive(isShown); };
    auto& picture = RequireChild(Object(), "Image_Item").Require<Image>();
    picture.SetSprite(item->picture);
    const bool isTable = type == LevelItemType::TABLE;
    // Null takes the mask off again if the tile showed a table before.
    picture.SetMask(isTable ? RequireChild(Object(), "Image_Mask").Require<Image>().GetSprite() : nullptr);
    show("Image_Frame", isTable);
    Object().Require<Button>().SetInteractable(isUnlocked && item->isChoice);
    picture.SetAlpha(isUnlocked ? 1 : 0.4f); // what it is and when it comes can be read
    ShowItemName(RequireChild(Object(), "Text_Item_Name"), item->item);
    // A locked secret hides its name but still shows its level.
    show("Text_Item_Name", !isSecret || isUnlocked);
    show("Image_Lock", !isUnlocked);
    show("Image_Secret", isSecret && !isUnlocked);
    show("Image_Unlock", isUnlocked);
    show("Image_BG", !item->IsChosen());
    for (const char* mark : {"Image_BG_Active", "Image_Shine"}) show(mark, item->IsChosen());
    SetLabelText(Object(), "Text_Level", std::to_string(level));
}

// It is the same in every scene; a mediator would do nothing but this.
void LevelItemView::Choose() { dispatcher->Dispatch(LevelEvent::SELECT_ITEM, item->item); }

// --- The grid

void LevelItemsView::SetKind(const std::string& name) {
    // Only "all" makes tiles that cannot be chosen. The kind has to be set before the mediator
    // registers, which picks its question by it.
    isChoice = name != "all";
    kind = name == "tables" ? LevelItemType::TABLE
         : name == "cards"  ? LevelItemType::CARD_BACK
         : name == "frames" ? LevelItemType::AVATAR_FRAME
                            : LevelItemType::ALL;
}

void LevelItemsMediator::OnRegister() {
    // Comes first, since Refresh may fill rows at once and they need the template.
    view->Init(TemplateId::LEVEL_ITEM);
    Refresh();
    dispatcher->Dispatch(LevelEvent::LOAD_ITEM_ATLAS);
    AskForList(view->Object(), *dispatcher,
               Event(view->kind == LevelItemType::TABLE          ? LevelEvent::REQUEST_TABLES
                     : view->kind == LevelItemType::CARD_BACK    ? LevelEvent::REQUEST_CARD_BACKS
                     : view->kind == LevelItemType::AVATAR_FRAME ? LevelEvent::REQUEST_AVATARS
                                                                 : LevelEvent::REQUEST_ALL));
}

void LevelItemsMediator::UpdateListeners(bool toAdd) {
    for (const LevelEvent change : {LevelEvent::ITEMS_CHANGED, LevelEvent::ITEM_ATLAS_LOADED, LevelEvent::ITEM_SELECTED})
        dispatcher->UpdateListener(toAdd, change, this, &LevelItemsMediator::Refresh);
}

void LevelItemsMediator::Refresh() {
    if (view->kind == LevelItemType::ALL && !leveling->hasAllItems) return; // a part would pass for the whole
    // Each tile holds a copy of its item, so a new selection shows only through new tiles. If
    // their number is the same, the grid just refreshes its cells and does not jump.
    std::vector<DataItemPtr> tiles;
    for (const LevelItem& item : leveling->Items(view->kind))
        tiles.push_back(std::make_shared<LevelTile>(item, leveling->GetThumbNail(item.id), view->isChoice));
    view->UpdateItems(std::move(tiles));
}

} // namespace pino
