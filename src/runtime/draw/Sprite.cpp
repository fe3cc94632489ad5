/*
 * Packs pictures onto texture pages and keeps track of the places in use. Write finds a place
 * under the mutex and copies the pixels there; Show then enters the region in the page's changes,
 * from which textures are updated; Add does both. IsShort and Fetch ready memory ahead of need, a
 * band of rows or a spare page at a time. Show takes no lock, so nothing else may use the page's
 * changes meanwhile.
 */
#include "runtime/draw/Sprite.h"

#include <algorithm>
#include <cstring>

#include "base/ZeroedMemory.h"

namespace pino {

namespace {

constexpr int gap = 1; // around each picture, for smooth scaling and edges
// Larger pictures, such as cards, come and go. On pages of their own they need no more memory than they have to: one that
// stays would keep a whole shared page.
constexpr int longest = 128;
constexpr int band = 256; // rows of a shared page whose memory is fetched at once

} // namespace

SpriteAtlas::Shelf* SpriteAtlas::FindShelf(Page& page, int width, int height) {
    const int comfortable = (height + 7) / 8 * 8; // so that the next ones fit, too
    Shelf* lowest = nullptr;                      // of those with room
    for (Shelf& shelf : page.shelves)
        if (shelf.height >= height && shelf.x + width + gap <= pageSize)
            if (!lowest || shelf.height < lowest->height) lowest = &shelf;
    // A shelf that wastes little is taken at once: for height 20, one of up to max(24, 27) = 27. A
    // taller one is used when no new shelf fits below.
    if (lowest && lowest->height <= std::max(comfortable, height + height / 4 + 2)) return lowest;
    const int y = page.shelves.empty() ? gap : page.shelves.back().y + page.shelves.back().height + gap;
    if (y + height + gap > pageSize) return lowest;
    return &page.shelves.emplace_back(Shelf{y, std::min(comfortable, pageSize - gap - y), gap});
}

static std::shared_ptr<TexturePage> MakeShared() {
    auto shared = std::make_shared<TexturePage>();
    shared->pixels = Pixels(SpriteAtlas::pageSize, SpriteAtlas::pageSize);
    shared->isShared = true;
    return shared;
}

bool SpriteAtlas::IsShort() {
    const std::lock_guard lock(mutex);
    // A band should be ready beyond the rows in use: with 300 used, 556 are wanted, or as many as
    // the page has.
    if (fetchedRows < std::min(usedRows + band, pageSize)) return true;
    if (next || usedRows + longest <= pageSize) return false;
    int left = 0; // beside what stands on the shelves
    for (const Page& page : pages)
        if (page.texture == newest.lock())
            for (const Shelf& shelf : page.shelves) left += pageSize - shelf.x;
    return left < 2 * pageSize;
}

void SpriteAtlas::Fetch() {
    std::unique_lock lock(mutex);
    const bool isFull = fetchedRows >= pageSize;
    const auto page = isFull ? MakeShared() : newest.lock();
    const int first = isFull ? 0 : fetchedRows;
    // Unlocked while fetching, so that Write need not wait. The shared pointer keeps the page
    // alive meanwhile.
    lock.unlock();
    if (page) FetchMemory(page->pixels.At(0, first), std::size_t(band) * pageSize * 4);
    lock.lock();
    if (isFull) next = page;
    else if (page == newest.lock()) fetchedRows += band;
}

// The mutex must be held. In each shared page a given-back place of the same size comes first,
// then room on a shelf; a new page is the last resort.
SpriteAtlas::Place SpriteAtlas::FindPlace(int width, int height) {
    if (std::max(width, height) > longest) {
        auto own = std::make_shared<TexturePage>();
        own->pixels = Pixels(width + 2 * gap, height + 2 * gap);
        return {pages.emplace_back(Page{std::move(own)}), gap, gap};
    }
    const auto take = [&](Page& page, Shelf& shelf) {
        const int x = shelf.x;
        shelf.x += width + gap;
        if (page.texture == newest.lock()) usedRows = page.shelves.back().y + page.shelves.back().height;
        return Place{page, x, shelf.y};
    };
    for (Page& page : pages) {
        if (!page.texture->isShared) continue;
        // Players come and go, and their pictures are all of one size.
        const auto free = std::ranges::find_if(page.taken, [&](const Taken& place) {
            return place.width == width && place.height == height && place.claim.expired();
        });
        if (free != page.taken.end()) {
            const Place place{page, free->x, free->y};
            page.taken.erase(free);
            return place;
        }
        if (Shelf* shelf = FindShelf(page, width, height)) return take(page, *shelf);
    }
    // A spare page from Fetch already has its first band.
    usedRows = 0, fetchedRows = next ? band : 0;
    Page& page = pages.emplace_back(Page{next ? std::exchange(next, nullptr) : MakeShared()});
    // Must come before take, which updates usedRows for the newest page alone.
    newest = page.texture;
    return take(page, *FindShelf(page, width, height));
}

static void Copy(const Pixels& picture, TexturePage& page, int x, int y) {
    for (int row = 0; row < picture.height; ++row) {
        const std::uint8_t* from = picture.At(0, row);
        std::uint8_t* to = page.pixels.At(x, y + row);
        for (int i = 0; i < picture.width; ++i, from += 4, to += 4) {
            const int alpha = from[3];
            if (alpha == 0 || alpha == 255) { // nearly all
                const std::uint8_t none[4]{};
                std::memcpy(to, alpha == 0 ? none : from, 4);
                continue;
            }
            // 200 at alpha 128 becomes (25600 + 127) / 255 = 100. Multiplied like this,
            // transparent neighbours add no colour of their own in smooth scaling. The shortcut
            // above gives the same results.
            for (int k = 0; k < 3; ++k) to[k] = static_cast<std::uint8_t>((from[k] * alpha + 127) / 255);
            to[3] = from[3];
        }
    }
}

std::shared_ptr<Sprite> SpriteAtlas::Write(const Pixels& picture, std::string name, Vec2 size, Border border) {
    auto sprite = std::make_shared<Sprite>();
    sprite->name = std::move(name);
    sprite->claim = std::make_shared<char>();
    sprite->width = picture.width, sprite->height = picture.height;
    sprite->size = size == Vec2() ? Vec2{float(picture.width), float(picture.height)} : size;
    sprite->border = border;
    constexpr int small = 64 * 64; // a glyph does not wait until memory is given back
    // Declared outside the lock, so that the pages are freed after it is released.
    std::vector<Page> unused;
    {
        const std::lock_guard lock(mutex);
        if (picture.width * picture.height > small) {
            // A count of 1 is the atlas's own pointer: no sprite is left on the page.
            const auto isUsed = [](const Page& page) { return page.texture.use_count() > 1; };
            const auto end = std::stable_partition(pages.begin(), pages.end(), isUsed);
            unused.assign(std::move_iterator(end), std::move_iterator(pages.end()));
            pages.erase(end, pages.end());
        }
        const Place place = FindPlace(picture.width, picture.height);
        sprite->page = place.page.texture;
        sprite->x = place.x, sprite->y = place.y;
        if (sprite->page->isShared)
            place.page.taken.push_back({sprite->claim, place.x, place.y, picture.width, picture.height});
    }
    // Done without the lock, since FindPlace gives the place to no other picture while this
    // sprite's claim lives.
    Copy(picture, *sprite->page, sprite->x, sprite->y);
    return sprite;
}

void SpriteAtlas::Show(const Sprite& written) {
    if (written.width > 0 && written.height > 0)
        written.page->changes.push_back({written.x, written.y, written.width, written.height});
}

SpritePtr SpriteAtlas::Add(const Pixels& picture, std::string name, Vec2 size, Border border) {
    SpritePtr sprite = Write(picture, std::move(name), size, border);
    Show(*sprite);
    return sprite;
}

const SpritePtr& SpriteAtlas::White() {
    if (!white) {
        Pixels picture(4, 4);
        std::ranges::fill(picture.data, std::uint8_t(255));
        // The block of 4 by 4 leaves white on all sides of its middle, so smoothing takes in
        // nothing else. The copy shares the claim, which keeps the place taken after the first
        // sprite is gone.
        Sprite middle = *Add(picture, "white"); // a point, whatever the scaling
        middle.x += 2, middle.y += 2, middle.width = middle.height = 0;
        middle.hasSoftEdges = false;
        white = std::make_shared<Sprite>(middle);
    }
    return white;
}

} // namespace pino
