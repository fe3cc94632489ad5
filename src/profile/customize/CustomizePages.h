#pragma once
#include "profile/inventory/Inventory.h"
#include "profile/items/ItemGrid.h"
#include "runtime/draw/Pixels.h"
#include "wiring/BaseMediator.h"

namespace pino {

class ImageUploadService;
class KavrinUser;
class Leveling;
struct LevelItem;
struct LoginData;

// The player's picture in its frame: both can be changed. What was chosen stays here until the service has it; a frame that
// was not saved goes back when the page is left.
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
    void OnFrameSelected(const LevelItem& item);
    void SelectFrame(const std::string& frameId);
    void ShowRawAvatar();
    void SelectImage();
    void OnImage(const Pixels& chosen);
    void Save();
    void KeepFrame();
    void Revert() { SelectFrame(originalFrame); }
    // Guests get an account in order to save it, and that logs them in anew: with the frame that the service knows.
    void OnNewLogin();
    Inject<ImageUploadService> files{this};
    Inject<KavrinUser> user{this};
    Inject<Leveling> leveling{this};
    Inject<LoginData> loginData{this};
    std::shared_ptr<const Pixels> picture; // chosen on this page
    std::string chosenFrame;               // the same
    std::string originalFrame;             // empty once it was saved
    bool needsAccount = false;             // he has pressed the button to save, as a guest
};

// --- Decks

struct DeckTile : ChoiceTile {
    explicit DeckTile(InventoryItem anItem) : item(std::move(anItem)) {}
    bool IsChosen() const override { return item.selected; }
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
