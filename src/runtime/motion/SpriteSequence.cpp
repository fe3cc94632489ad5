/*
 * Looks up pictures by name and hands the chosen one to the Image on the same object. Before
 * instantiation SetSprites only stores them, and OnInstantiate shows the frame.
 */
#include "runtime/motion/SpriteSequence.h"

#include <sstream>

#include "runtime/World.h"
#include "runtime/draw/Image.h"
#include "runtime/draw/Sprites.h"

namespace pino {

void SpriteSequence::SetSprites(std::vector<SpritePtr> newSprites) {
    sprites = std::move(newSprites);
    if (IsInstantiated()) SetFrame(frame);
}

void SpriteSequence::SetNames(const std::string& names) {
    std::vector<SpritePtr> found;
    std::istringstream stream(names);
    for (std::string name; stream >> name;) {
        // Collected apart from `sprites`, so a missing picture throws before the present ones are
        // replaced.
        found.push_back(GetWorld().System<Sprites>().Find(name));
        if (!found.back()) throw std::invalid_argument("picture \"" + name + "\" is missing or damaged");
    }
    SetSprites(std::move(found));
}

void SpriteSequence::SetFrame(int newFrame) {
    if (newFrame < 0 || newFrame >= int(sprites.size())) return;
    frame = newFrame;
    if (auto* image = Object().Get<Image>()) image->SetSprite(sprites[std::size_t(frame)]);
}

} // namespace pino
