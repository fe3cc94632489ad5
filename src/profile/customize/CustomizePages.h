#pragma once
#include "core/popups/PopupMediator.h"
#include "profile/inventory/Inventory.h"
#include "profile/items/ItemGrid.h"
#include "runtime/draw/Pixels.h"
#include "wiring/BaseMediator.h"

namespace pino {

class ImageUploadService;
class Leveling;

// The player's picture in its frame: both can be changed. A frame that was chosen here and not saved goes back when the
// page is left.
class CustomizeAvatarView : public BaseView {
public:
    Signal<> onSelectImage, onSave;
    Signal<> onRevert; // the player has gone on to another page

    void OnInstantiate() override;
    void SetFrame(const Leveling& leveling, const std::string& frameId);
    void SetPicture(SpritePtr picture);
};

class CustomizeAvatarMediator : public BaseMediator<CustomizeAvatarView> {
public:
    void OnRegister() override;
    void OnRemove() override { Revert(); }
    void UpdateListeners(bool toAdd) override;

private:
    void ShowFrame();
    void ShowRawAvatar();
    void SelectImage();
    void OnImage(const Pixels& chosen);
    void Save();
    void Revert();
    Inject<ImageUploadService> files{this};
    Inject<Leveling> leveling{this};
    std::shared_ptr<const Pixels> picture; // chosen on this page
    std::string originalFrame;             // empty once it was saved
};

// --- Decks

struct DeckTile : IDataItem {
    explicit DeckTile(InventoryItem anItem) : item(std::move(anItem)) {}
    InventoryItem item;
};

// TemplateId::DECK_ITEM. A press uses the deck, or leads to the shop.
class DeckItemView : public BaseView, public IDataItemView {
public:
    void OnInstantiate() override;
    void SetData(DataItemPtr newItem) override;
    DataItemPtr GetData() const override { return item; }

private:
    std::shared_ptr<const DeckTile> item;
};

// All decks at a glance, inside something else.
class DecksView : public BaseView {
public:
    bool marksChoice = true;
    void Show(std::vector<InventoryItem> decks);
};

class DecksMediator : public BaseMediator<DecksView> {
public:
    void OnRegister() override { Refresh(); }
    void UpdateListeners(bool toAdd) override;

private:
    void Refresh();
    Inject<Inventory> inventory{this};
};

// Asks a newcomer for his deck: TemplateId::POPUP_DECKS. A choice closes it.
class DecksPopupView : public BasePopupView {
public:
    void OnInstantiate() override;
};

class DecksPopupMediator : public PopupMediator<DecksPopupView> {
public:
    void OnInstantiate() override { isClosable = false; }
    void UpdateListeners(bool toAdd) override;

private:
    void Leave() { Object().Destroy(); }
};

class CustomizeDeckView : public ItemGridView {};

class CustomizeDeckMediator : public BaseMediator<CustomizeDeckView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void Refresh();
    Inject<Inventory> inventory{this};
};

} // namespace pino
