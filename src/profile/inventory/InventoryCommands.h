#pragma once
#include "connection/user/WelcomeData.h"
#include "profile/Settings.h"
#include "profile/inventory/Inventory.h"
#include "wiring/Command.h"

namespace pino {

class CookieService;

class ReadInventoryCommand : public Command {
    Inject<Inventory> inventory{this};

public:
    void Execute() override { inventory->Read(Data<WelcomeAnswer>().At("inventory")); }
};

class RoundsPlayedChangedCommand : public Command {
    Inject<Inventory> inventory{this};

public:
    void Execute() override { inventory->UpdatePlayedRounds(); }
};

class DeckChangedCommand : public Command {
    Inject<Inventory> inventory{this};
    Inject<Settings> settings{this};

public:
    void Execute() override { inventory->SelectDeckItem(settings->Deck()); }
};

// For LobbyButtonEvent::DECK: the deck is used from now on.
class SelectDeckCommand : public Command {
public:
    void Execute() override { Use(Data<DeckButtonData>().cardDeck); }

protected:
    void Use(CardDeck deck);
    Inject<Inventory> inventory{this};

private:
    Inject<CookieService> cookies{this};
};

// For InventoryEvent::SELECT_DECK: the same if the player owns the deck, or may still try it. For every other one the shop
// opens.
class SelectInventoryDeckCommand : public SelectDeckCommand {
public:
    void Execute() override;
};

} // namespace pino
