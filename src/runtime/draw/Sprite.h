#pragma once
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "runtime/Geometry.h"
#include "runtime/draw/Pixels.h"
#include "runtime/draw/SpritePtr.h"

namespace pino {

// One texture of the graphics card with its copy in memory. Many sprites and glyphs share one.
struct TexturePage : std::enable_shared_from_this<TexturePage> {
    struct Region {
        int x, y, width, height;
    };
    Pixels pixels; // premultiplied by alpha, so that scaled pictures get no dark edges
    // What can be shown, in order: a renderer uploads what came since it last looked. Elsewhere another thread may write.
    std::vector<Region> changes;
    bool isShared = false; // by many sprites
};

// A part of a page. Owned in common by everything that shows it.
struct Sprite {
    std::string name;
    std::shared_ptr<TexturePage> page;
    std::shared_ptr<const void> claim; // to the place on the page; copies and parts of the picture share it
    int x = 0, y = 0, width = 0, height = 0; // on the page, from the top left
    Vec2 size;                               // what it counts as, in pixels of the design
    Vec2 pivot{0.5f, 0.5f};
    Border border;            // keeps its size when the picture is stretched
    bool hasSoftEdges = true; // transparent pixels lie around it, which smooth the edges of rotated pictures
    // Pixels for each design pixel, when it can be had in other sizes: see Sprites::ForScale. 0: only this one.
    float scale = 0;

    // It lies on a page of its own that nobody shows: who does keeps the page.
    bool IsUnseen() const { return !page->isShared && page.use_count() == 2; } // this one's and the atlas'
};

// Packs pictures into shared pages. One that is very large gets one of its own. The place of a sprite that nobody holds
// any more goes to another of its size, or is given back when its page is empty.
class SpriteAtlas {
public:
    static constexpr int pageSize = 2048;

    // `size` none: as many design pixels as the picture has.
    SpritePtr Add(const Pixels& picture, std::string name = {}, Vec2 size = {}, Border border = {});
    // The same in two steps, because new memory takes its time: any thread writes, and the main one lets it be seen.
    std::shared_ptr<Sprite> Write(const Pixels& picture, std::string name = {}, Vec2 size = {}, Border border = {});
    static void Show(const Sprite& written);
    // A white pixel, for plain areas: on the first page, so that they need no draw call of their own.
    const SpritePtr& White();

    // A glyph shall not wait for the memory of the shared page it comes to: any thread fetches some when it runs short.
    bool IsShort();
    void Fetch();

private:
    struct Shelf { // pictures of about the same height side by side
        int y, height, x;
    };
    struct Taken { // free again when its picture and all copies are gone
        std::weak_ptr<const void> claim;
        int x, y, width, height;
    };
    struct Page {
        std::shared_ptr<TexturePage> texture;
        std::vector<Shelf> shelves = {};
        std::vector<Taken> taken = {};
    };
    struct Place {
        Page& page;
        int x, y;
    };
    Place FindPlace(int width, int height);
    static Shelf* FindShelf(Page& page, int width, int height);
    std::mutex mutex; // for all of the pages but their pixels
    std::vector<Page> pages;
    // Of the shared ones; the next one comes when the newest is full.
    std::weak_ptr<TexturePage> newest;
    int usedRows = pageSize, fetchedRows = pageSize;
    std::shared_ptr<TexturePage> next;
    SpritePtr white;
};

} // namespace pino
