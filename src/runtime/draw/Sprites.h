#pragma once
#include <map>
#include <string>
#include <string_view>

#include "runtime/World.h"
#include "runtime/draw/Sprite.h"

namespace pino {

// The pictures of the program by name, each loaded once: world.System<Sprites>().Get("cards/hearts_01").
class Sprites : public WorldSystem {
public:
    using WorldSystem::WorldSystem;
    void OnPhase(Phase) override {}

    // The pages that all pictures and glyphs share, so that a screen is a handful of draw calls.
    SpriteAtlas& Atlas() { return atlas; }

private:
    SpriteAtlas atlas;
};

} // namespace pino
