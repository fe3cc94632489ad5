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

// For InventoryEvent::SELECT_DECK: a deck that the player owns, or may still try, is used from now on. For every other
// one the shop opens.
class SelectInventoryDeckCommand : public Command {
public:
    void Execute() override;

private:
    Inject<CookieService> cookies{this};
    Inject<Inventory> inventory{this};
};

} // namespace pino
