/*
 * Holds the player's items in one list, looked up by id, and answers what is owned, on trial or in
 * use. Each full list from the service replaces the old one and is then completed with the decks
 * it did not name, so that locked decks have an entry too. Purchases raise amounts in between.
 * Ownership rests on the amount, trial on the rounds played, and the mark of the deck in use
 * follows the settings. Events tell the views when to read again.
 */
#include "profile/inventory/Inventory.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "events/InventoryEvent.h"
#include "profile/Settings.h"
#include "wiring/EventDispatcher.h"

namespace pino {

namespace {

constexpr std::string_view bundle = "bundle_ass";

// The cast needs DeckItemType to give the numbers of InventoryItemType, so the order of that enum
// must not change on its own.
InventoryItemType ToItemType(CardDeck deck) { return InventoryItemType(DeckItemType(deck)); }

// NONE for what only a newer client knows.
InventoryItemType TypeOf(std::string_view id) {
    if (id == bundle) return InventoryItemType::BUNDLE_ASS;
    const CardDeck deck = DeckFromItemId(id);
    // DeckFromItemId gives some deck for whatever id it gets, so only an id that comes back
    // unchanged is taken for a deck's.
    return DeckItemId(deck) == id ? ToItemType(deck) : InventoryItemType::NONE;
}

InventoryItem ToItem(CardDeck deck, int amount) {
    return {.id = DeckItemId(deck), .amount = amount, .type = ToItemType(deck)};
}

} // namespace

CardDeck InventoryItem::Deck() const {
    return IsDeckItemType(int(type)) ? DeckFromItemId(id) : CardDeck::QV_TOURNAMENT;
}

std::string InventoryItem::NameTerm() const { return IsDeckItemType(int(type)) ? DeckTerm(Deck()) : std::string(); }

SpritePtr ToDeckSprite(CardDeck deck, World& world) {
    return Library::GetSprite(DataAssetId::DECK_ICONS, int(deck), world);
}

SpritePtr ToInventoryIcon(const InventoryItem& item, World& world) {
    // The type is the index into the icons, so an item of unknown type gets the one at 0.
    return Library::GetSprite(DataAssetId::INVENTORY_ICONS, int(item.type), world);
}

void Inventory::OnInjected() { settings->onDeckReceived.AddListener(this, &Inventory::SelectDeckItem); }

// --- What there is

void Inventory::Read(const Json& itemList) {
    items.clear();
    for (const Json& element : itemList) {
        const std::string id = ReadText(element, "item");
        // Of two elements with the same id the first counts. This keeps each id once, which Find
        // relies on.
        if (id.empty() || Find(id)) continue;
        AddItem({.id = id, .amount = ReadInt(element, "amount"), .type = TypeOf(id)});
    }
    // Comes after the list, so that the service's amounts win: a deck it has named is not added
    // again, even with amount 0.
    AddDecks();
    dispatcher->Dispatch(InventoryEvent::CHANGED);
}

void Inventory::AddDecks() {
    // Free decks go first. In the other order, one that is also offered would be entered with 0
    // and stay locked.
    for (const CardDeck deck : FreeDecks())
        if (!Find(DeckItemId(deck))) AddItem(ToItem(deck, 1));
    for (const CardDeck deck : OfferedDecks())
        if (!Find(DeckItemId(deck))) AddItem(ToItem(deck, 0));
    if (CheckForDeckBundle()) dispatcher->Dispatch(InventoryEvent::CHANGED);
    // Last, because the mark can only be set on a deck that has its entry by now.
    SelectDeckItem(settings->Deck());
}

void Inventory::Receive(std::string_view id) {
    const auto own = [&](const std::string& one) {
        if (InventoryItem* known = Find(one))
            known->amount = std::max(known->amount, 1);
        else
            AddItem({.id = one, .amount = 1, .type = TypeOf(one)});
    };
    if (id == bundle)
        for (const CardDeck deck : OfferedDecks()) {
            if (IsAssDeck(deck)) own(DeckItemId(deck));
        }
    else
        own(std::string(id));
    // The bundle gets its own entry here, not above, and only when no offered deck is left at 0.
    CheckForDeckBundle();
    dispatcher->Dispatch(InventoryEvent::CHANGED);
}

void Inventory::AddItem(InventoryItem item) {
    // A snapshot of the moment: true at 99 rounds, false at 100. UpdatePlayedRounds renews it.
    item.demoCondition = user->RoundsPlayed() < DEMO_MODE_CONDITION;
    item.selected = item.type == ToItemType(settings->Deck());
    items.push_back(std::move(item));
}

bool Inventory::CheckForDeckBundle() {
    // Decks on trial have amount 0 and do not count. The result is true also when the bundle was
    // listed before.
    if (!std::ranges::all_of(OfferedDecks(), [&](CardDeck deck) { return GetAmount(DeckItemId(deck)) != 0; })) return false;
    if (!Find(bundle)) AddItem({.id = std::string(bundle), .amount = 1, .type = InventoryItemType::BUNDLE_ASS});
    return true;
}

// --- Questions

InventoryItem* Inventory::Find(std::string_view id) {
    // The pointer leads into the vector: it holds only until the next AddItem or Read.
    const auto found = std::ranges::find(items, id, &InventoryItem::id);
    return found == items.end() ? nullptr : &*found;
}

const InventoryItem* Inventory::GetItem(std::string_view id) const { return const_cast<Inventory*>(this)->Find(id); }

int Inventory::GetAmount(std::string_view id) const {
    const InventoryItem* item = GetItem(id);
    return item ? item->amount : 0;
}

int Inventory::GetAmountOfProduct(std::string itemId) const {
    // Takes out each "it_", wherever it stands: "it_deck3" becomes "deck3". The parameter is a
    // copy, so the caller's id stays whole.
    for (std::size_t at; (at = itemId.find("it_")) != itemId.npos;) itemId.erase(at, 3);
    return GetAmount(itemId);
}

bool Inventory::IsDemoMode(std::string_view id) const {
    // Asks for the rounds anew instead of using the item's demoCondition. An id without an entry
    // has amount 0 as well, so true does not prove that the item exists.
    return user->RoundsPlayed() < DEMO_MODE_CONDITION && GetAmount(id) == 0;
}

std::vector<InventoryItem> Inventory::GetDecks() const {
    std::vector<InventoryItem> decks;
    std::ranges::copy_if(items, std::back_inserter(decks), [](const InventoryItem& item) {
        return item.category == InventoryItemCategory::NON_CONSUMABLE && IsDeckItemType(int(item.type));
    });
    // In the order of the enum, not that of the service's list. The result holds copies, which
    // later changes don't reach.
    std::ranges::stable_sort(decks, {}, &InventoryItem::type);
    return decks;
}

std::vector<InventoryItem> Inventory::GetConsumableItems() const {
    std::vector<InventoryItem> found;
    std::ranges::copy_if(items, std::back_inserter(found),
                         [](const InventoryItem& item) { return item.category == InventoryItemCategory::CONSUMABLE; });
    return found;
}

// --- Marks

void Inventory::SelectDeckItem(CardDeck deck) {
    const InventoryItem* selected = Find(DeckItemId(deck));
    // A deck without an entry leaves the old mark in place and tells nothing.
    if (!selected) return;
    // Comparing addresses leaves exactly one item marked and clears the rest, whatever their type.
    for (InventoryItem& item : items) item.selected = &item == selected;
    dispatcher->Dispatch(InventoryEvent::ITEM_SELECTED);
}

// Has to run when the number of rounds has changed, or IsDemo() of the items lags behind
// IsDemoMode. It dispatches no event.
void Inventory::UpdatePlayedRounds() {
    for (InventoryItem& item : items) item.demoCondition = user->RoundsPlayed() < DEMO_MODE_CONDITION;
}

} // namespace pino
