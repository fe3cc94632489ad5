#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "base/Json.h"
#include "base/Ref.h"
#include "game/cards/CardDeck.h"
#include "runtime/draw/SpritePtr.h"
#include "wiring/Inject.h"

namespace pino {

class EventDispatcher;
class KavrinUser;
class Settings;
class World;

enum class InventoryItemType {
    NONE,
    CHIPS_SMALL,
    CHIPS_FAIR,
    CHIPS_MEDIUM,
    CHIPS_LARGE,
    CHIPS_HUGE,
    CHIPS_COLLOSSAL,
    FREESPINS,
    PREMIUM,
    QV_FRENCH,
    QV_TOURNAMENT,
    QV_GERMAN,
    QV_BAVARIAN,
    QV_PINOCHLE,
    AMERICAN,
    AMERICAN_BALANCED,
    AMERICAN_POKER,
    ASS_FRENCH,
    ASS_TOURNAMENT,
    ASS_GERMAN,
    ASS_BAVARIAN,
    ASS_FRANCONIAN,
    BUNDLE_ASS
};
enum class InventoryItemCategory { NONE, CONSUMABLE, NON_CONSUMABLE };

struct InventoryItem {
    std::string id; // "deck12", "bundle_ass"
    int amount = 0; // 0: known, but not owned
    InventoryItemType type = InventoryItemType::NONE;
    InventoryItemCategory category = InventoryItemCategory::NON_CONSUMABLE;
    bool selected = false;      // the deck in use
    bool demoCondition = false; // newcomers may try what they don't own

    bool IsDemo() const { return demoCondition && amount == 0; }
    bool IsUsable() const { return amount > 0 || IsDemo(); }
    CardDeck Deck() const; // QV_TOURNAMENT for what is none
    std::string NameTerm() const; // empty for what is no deck
};

// A deck that was pressed where one is chosen.
enum class DeckButtonType { LOCKED, UNLOCKED, DEMO };
struct DeckButtonData {
    CardDeck cardDeck{};
    DeckButtonType deckButtonType = DeckButtonType::LOCKED;
};

SpritePtr ToDeckSprite(CardDeck deck, World& world);
SpritePtr ToInventoryIcon(const InventoryItem& item, World& world);

// What the player owns, and every deck of the game, owned or not: one for all contexts. The service decides; each login
// brings the whole list.
//
//     if (inventory->IsAvailable("deck3")) ...
//     inventory->Receive("deck3"); // was bought just now
class Inventory : public Injectable, public Tracked {
public:
    static constexpr int DEMO_MODE_CONDITION = 100; // rounds played

    void OnInjected() override;
    // Elements are {"item": "deck3", "amount": 1}. Tells CHANGED.
    void Read(const Json& itemList);
    // Bought or given since: counts before the next login tells it. The bundle brings its five decks. Tells CHANGED.
    void Receive(std::string_view id);

    const InventoryItem* GetItem(std::string_view id) const; // or none
    int GetAmount(std::string_view id) const;
    // Products call items by the same ids with "it_" in them.
    int GetAmountOfProduct(std::string itemId) const;
    bool IsDemoMode(std::string_view id) const;
    bool IsAvailable(std::string_view id) const { return GetAmount(id) >= 1 || IsDemoMode(id); }
    std::vector<InventoryItem> GetDecks() const; // by type
    std::vector<InventoryItem> GetConsumableItems() const;

    // Only marks it, and tells ITEM_SELECTED: AppEvent::DECK_SELECTED puts a deck into force.
    void SelectDeckItem(CardDeck deck);
    void UpdatePlayedRounds();

private:
    void AddItem(InventoryItem item);
    void AddDecks();
    bool CheckForDeckBundle();
    InventoryItem* Find(std::string_view id);

    Inject<EventDispatcher> dispatcher{this};
    Inject<KavrinUser> user{this};
    Inject<Settings> settings{this};
    std::vector<InventoryItem> items; // each id once
};

} // namespace pino
