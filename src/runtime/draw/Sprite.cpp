#include "runtime/draw/Sprite.h"

#include <algorithm>
#include <cstring>

namespace pino {

namespace {

constexpr int gap = 1; // keeps smooth scaling from reading the neighbour

} // namespace

SpriteAtlas::Page& SpriteAtlas::PageFor(int width, int height) {
    if (std::max(width, height) > pageSize / 2) {
        auto own = std::make_shared<TexturePage>();
        own->pixels = Pixels(width, height);
        return pages.emplace_back(Page{std::move(own), 0, 0, pageSize});
    }
    for (Page& page : pages) {
        if (page.rowHeight == pageSize) continue; // belongs to one picture
        if (page.texture.use_count() == 1) {      // nobody shows anything of it any more
            std::ranges::fill(page.texture->pixels.data, std::uint8_t(0));
            page.rowX = page.rowY = page.rowHeight = 0;
        }
        if (page.rowX + width > pageSize)
            page.rowX = 0, page.rowY += page.rowHeight + gap, page.rowHeight = 0;
        if (page.rowY + height <= pageSize) return page;
    }
    auto shared = std::make_shared<TexturePage>();
    shared->pixels = Pixels(pageSize, pageSize);
    return pages.emplace_back(Page{std::move(shared)});
}

SpritePtr SpriteAtlas::Add(const Pixels& picture, std::string name, Vec2 size, Border border) {
    std::erase_if(pages, [](const Page& p) { return p.rowHeight == pageSize && p.texture.use_count() == 1; });
    Page& page = PageFor(picture.width, picture.height);
    auto sprite = std::make_shared<Sprite>();
    sprite->name = std::move(name);
    sprite->page = page.texture;
    sprite->x = page.rowX, sprite->y = page.rowY;
    sprite->width = picture.width, sprite->height = picture.height;
    sprite->size = size == Vec2() ? Vec2{float(picture.width), float(picture.height)} : size;
    sprite->border = border;
    for (int y = 0; y < picture.height; ++y)
        std::memcpy(page.texture->pixels.At(sprite->x, sprite->y + y), picture.At(0, y), picture.width * 4);
    ++page.texture->version;
    if (page.rowHeight < pageSize) {
        page.rowX += picture.width + gap;
        page.rowHeight = std::max(page.rowHeight, picture.height);
    }
    return sprite;
}

const SpritePtr& SpriteAtlas::White() {
    if (!white) {
        Pixels picture(4, 4); // sampled in the middle, whatever the scaling
        std::ranges::fill(picture.data, std::uint8_t(255));
        white = Add(picture, "white");
    }
    return white;
}

} // namespace pino
