/*
 * Selects a deck in the inventory, notes in a cookie that one was chosen and only then announces
 * it, so that listeners come after the change.
 */
#include "profile/inventory/InventoryCommands.h"

#include "connection/preferences/CookieService.h"
#include "events/AppEvent.h"
#include "events/ProductCategory.h"
#include "events/ShopEvent.h"

namespace pino {

void SelectDeckCommand::Use(CardDeck deck) {
    inventory->SelectDeckItem(deck);
    cookies->SetBool(CookieType::DECK_SELECTED, true);
    dispatcher->Dispatch(AppEvent::DECK_SELECTED, deck);
}

void SelectInventoryDeckCommand::Execute() {
    const InventoryItem* item = inventory->GetItem(Data<std::string>());
    if (!item) return;
    // Any item that is not usable leads to the deck category.
    if (!item->IsUsable()) return dispatcher->Dispatch(ShopEvent::JUMP_TO_CATEGORY, ProductCategory::DECK);
    Use(item->Deck());
}

} // namespace pino
