#pragma once

namespace pino {

// What the player owns, decks above all. The payload stands beside each.
enum class InventoryEvent {
    CHANGED,
    ITEM_CLICKED, // InventoryItem
    SELECT_DECK,  // std::string: its inventory id, "deck3"
    ITEM_SELECTED,
    ITEMS_CHANGED
};

} // namespace pino
