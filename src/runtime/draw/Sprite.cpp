#include "runtime/draw/Sprite.h"

#include <algorithm>

namespace pino {

namespace {

constexpr int gap = 1; // around each picture, for smooth scaling and edges

} // namespace

SpriteAtlas::Page& SpriteAtlas::PageFor(int width, int height) {
    if (std::max(width, height) > pageSize / 2) {
        auto own = std::make_shared<TexturePage>();
        own->pixels = Pixels(width + 2 * gap, height + 2 * gap);
        return pages.emplace_back(Page{std::move(own), gap, gap, pageSize});
    }
    for (Page& page : pages) {
        if (page.rowHeight == pageSize) continue; // belongs to one picture
        if (page.texture.use_count() == 1) {      // nobody shows anything of it any more
            std::ranges::fill(page.texture->pixels.data, std::uint8_t(0));
            page.texture->changes.push_back({0, 0, pageSize, pageSize});
            page.rowX = page.rowY = gap, page.rowHeight = 0;
        }
        if (page.rowX + width + gap > pageSize)
            page.rowX = gap, page.rowY += page.rowHeight + gap, page.rowHeight = 0;
        if (page.rowY + height + gap <= pageSize) return page;
    }
    auto shared = std::make_shared<TexturePage>();
    shared->pixels = Pixels(pageSize, pageSize);
    return pages.emplace_back(Page{std::move(shared), gap, gap});
}

void SpriteAtlas::Write(TexturePage& page, const Pixels& picture, int x, int y) {
    for (int row = 0; row < picture.height; ++row) {
        const std::uint8_t* from = picture.At(0, row);
        std::uint8_t* to = page.pixels.At(x, y + row);
        for (int i = 0; i < picture.width; ++i, from += 4, to += 4) {
            const int alpha = from[3];
            for (int k = 0; k < 3; ++k) to[k] = static_cast<std::uint8_t>((from[k] * alpha + 127) / 255);
            to[3] = from[3];
        }
    }
    page.changes.push_back({x, y, picture.width, picture.height});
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
    if (!picture.IsEmpty()) Write(*page.texture, picture, sprite->x, sprite->y);
    if (page.rowHeight < pageSize) {
        page.rowX += picture.width + gap;
        page.rowHeight = std::max(page.rowHeight, picture.height);
    }
    return sprite;
}

const SpritePtr& SpriteAtlas::White() {
    if (!white) {
        Pixels picture(4, 4);
        std::ranges::fill(picture.data, std::uint8_t(255));
        Sprite middle = *Add(picture, "white"); // a point, whatever the scaling
        middle.x += 2, middle.y += 2, middle.width = middle.height = 0;
        middle.hasSoftEdges = false;
        white = std::make_shared<Sprite>(middle);
    }
    return white;
}

} // namespace pino
