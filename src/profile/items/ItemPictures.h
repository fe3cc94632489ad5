#pragma once
#include <string>
#include <string_view>

#include "game/cards/CardDeck.h"
#include "runtime/draw/Sprite.h"
#include "wiring/Command.h"

namespace pino {

class GameModel;
class ImageService;
class Leveling;
class Settings;
class World;
struct ClientSetup;

// Where the pictures of chosen items lie, below `assets`, an address that ends in a slash. The ids may come from other
// players: empty for what is no id.
std::string CardBackAddress(const std::string& assets, std::string_view id, CardDeck deck);
std::string TableAddress(const std::string& assets, std::string_view id);

// The cards and the table show what the player has chosen, or what the host of the table has. A picture that comes when
// another one is wanted already is left out.
class ItemPictureCommand : public Command {
public:
    void Execute() final;

protected:
    virtual std::string Address() const = 0; // of what is wanted now; empty for nothing
    virtual void Show(const SpritePtr& picture) = 0;
    const std::string& Choose(const std::string& own, const std::string& hosts) const;

    Inject<ClientSetup> setup{this};
    Inject<GameModel> table{this};
    Inject<ImageService> images{this};
    Inject<Leveling> leveling{this};
    Inject<Settings> settings{this};
    Inject<World> world{this};
    bool isKept = true; // on the device
};

class LoadCardBackCommand : public ItemPictureCommand {
    std::string Address() const override;
    void Show(const SpritePtr& picture) override;
};

class LoadTableCommand : public ItemPictureCommand {
public:
    LoadTableCommand() { isKept = false; }

private:
    std::string Address() const override;
    void Show(const SpritePtr& picture) override;
};

} // namespace pino
