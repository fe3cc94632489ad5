#pragma once
#include <map>
#include <string>
#include <string_view>

#include "runtime/World.h"
#include "runtime/draw/Sprite.h"

namespace pino {

// The pictures of the program by name, each loaded once:
// world.System<Sprites>().Get("decks/french/hearts_01") is the file assets/decks/french/hearts_01.svg, .png
// or .jpg. A set of pictures is a folder.
class Sprites : public WorldSystem {
public:
    using WorldSystem::WorldSystem;
    void OnPhase(Phase) override {}

    // A picture that is missing or damaged gives the placeholder, which nobody overlooks, and one line in the
    // log.
    SpritePtr Get(const std::string& name);
    // None when it is missing or damaged.
    SpritePtr Find(const std::string& name);
    // Makes a picture known by name that is no file of the program, such as a downloaded set.
    void Add(const std::string& name, SpritePtr sprite);
    // The same for the content of a picture's file: SVG, PNG or JPEG. None when it is damaged.
    SpritePtr AddFile(const std::string& name, std::string content);
    // A picture of pixels that is smooth at every size, because smaller copies down to a side of `smallest` lie ready.
    // Under a name that has one of the same size it takes that one's place: for pictures that come and go.
    SpritePtr AddWithSmaller(const std::string& name, Pixels picture, int smallest);
    const SpritePtr& Placeholder();

    // The same picture drawn again with at least `scale` pixels for each design pixel, if it can be: images
    // ask for what the screen needs.
    SpritePtr ForScale(const SpritePtr& sprite, float scale);
    // The middle of a picture in the shape of a mask; made once while somebody holds it.
    SpritePtr Masked(const SpritePtr& sprite, const SpritePtr& mask);
    // For covering an area with copies of a picture: without seams.
    SpritePtr Tile(const SpritePtr& sprite);

    // The pages that all pictures and glyphs share, so that a screen is a handful of draw calls.
    SpriteAtlas& Atlas() { return atlas; }

private:
    struct Entry {
        std::string svg; // the file, when it is a vector picture
        Vec2 size;
        bool isSoft = false; // marked by data-soft: has no edges, so it is never drawn larger than its own size
        std::map<int, SpritePtr> byStep; // fixed pictures have one
    };
    struct Made {
        std::weak_ptr<const Sprite> from, mask, result;
    };
    const Entry& Load(const std::string& name);
    bool Read(Entry& entry, const std::string& name, std::string svg);
    static SpritePtr Draw(const std::string& name, const Entry& entry, int step, SpriteAtlas& atlas);
    template <class F>
    SpritePtr Make(const SpritePtr& sprite, const SpritePtr& mask, F make);

    SpriteAtlas atlas;
    std::map<std::string, Entry> entries; // without any sprite: there is none
    std::vector<Made> made;
    SpritePtr placeholder;
};

} // namespace pino
